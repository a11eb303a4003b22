#pragma once

#include "foundation/Engine.h"

namespace game {

// A section of a story's time line that loops, in seconds.
struct CircleData {
    std::string marker;
    float start = 0, end = 0;
};
BOOST_DESCRIBE_STRUCT(CircleData, (), (marker, start, end))

}  // namespace game
