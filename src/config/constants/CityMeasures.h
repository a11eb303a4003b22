#pragma once

#include "foundation/Engine.h"

#include <atomic>

namespace game {

// The measures of the inner city, in tiles. What tables need of CityConst, which derives from it.
struct CityMeasures {
    static constexpr int CityLogicWidth = 68;  // of a side, the border included

    // Atomic, since the thread that loads the tables reads them.
    static inline std::atomic<int> CityBorderWidth = 2;
    static inline std::atomic<int> UNLOCK_AREA_SIZE = 8;
    static inline std::atomic<int> UNLOCK_AREA_X_COUNT = 8, UNLOCK_AREA_Y_COUNT = 8;

private:
    BOOST_DESCRIBE_CLASS(CityMeasures, (),
                         (CityLogicWidth, CityBorderWidth, UNLOCK_AREA_SIZE, UNLOCK_AREA_X_COUNT, UNLOCK_AREA_Y_COUNT),
                         (), ())
};

}  // namespace game
