#pragma once

#include "foundation/Engine.h"

namespace game {

// Converts between the coordinates of the world map. Its blocks are numbered row by row. What tables need of
// MapUtils, which derives from it.
struct MapGrid {
    static Vector2Int BlockGridPosToGlobalGridPos(int blockIndex, int x, int y);

    BOOST_DESCRIBE_CLASS(MapGrid, (), (BlockGridPosToGlobalGridPos), (), ())
};

}  // namespace game
