#pragma once

#include <atomic>

namespace game {

// The layout numbers of the world map.
struct MapPlaceConfig {
    // In cells. The thread that loads the settings replaces them.
    static inline std::atomic<int> HALF_BLACK_AREA_SIZE = 13;
    static inline std::atomic<int> HALF_BLACK_FORBIDDEN_AREA_SIZE = 3;
};

}  // namespace game
