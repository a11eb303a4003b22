#include "config/grids/MapGrid.h"

#include "config/constants/MapPlaceConfig.h"

namespace game {

Vector2Int MapGrid::BlockGridPosToGlobalGridPos(int blockIndex, int x, int y) {
    const int64_t column = blockIndex % MapPlaceConfig::MAP_BLOCK_WIDTH;
    const int64_t row = blockIndex / MapPlaceConfig::MAP_BLOCK_WIDTH;
    return {static_cast<int>(x + column * MapPlaceConfig::mapBlockGridWidth),
            static_cast<int>(y + row * MapPlaceConfig::mapBlockGridHeight)};
}

}  // namespace game
