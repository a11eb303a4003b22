#pragma once

#include <atomic>

namespace game {

// The layout numbers of the world map.
struct MapPlaceConfig {
    // The blocks of the map, and the cells of a block. Conversions read the variables, not the defaults.
    static constexpr int MAP_BLOCK_WIDTH = 3, MAP_BLOCK_HEIGHT = 3;
    static constexpr int DEFAULT_MAP_BLOCK_GRID_WIDTH = 1200, DEFAULT_MAP_BLOCK_GRID_HEIGHT = 1200;
    static inline int mapBlockGridWidth = DEFAULT_MAP_BLOCK_GRID_WIDTH;
    static inline int mapBlockGridHeight = DEFAULT_MAP_BLOCK_GRID_HEIGHT;

    // In cells. The thread that loads the settings replaces them.
    static inline std::atomic<int> HALF_BLACK_AREA_SIZE = 13;
    static inline std::atomic<int> HALF_BLACK_FORBIDDEN_AREA_SIZE = 3;
};

}  // namespace game
