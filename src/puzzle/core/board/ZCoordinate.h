#pragma once

#include "engine/core/Describe.h"

namespace game {

// A cell of the puzzle board.
struct ZCoordinate {
    int x = 0;  // column, from the left
    int y = 0;  // row, from the bottom

    bool operator==(const ZCoordinate&) const = default;
};
BOOST_DESCRIBE_STRUCT(ZCoordinate, (), (x, y))

}  // namespace game
