#pragma once

#include "foundation/Engine.h"

namespace game {

// Converts between the tiles of the inner city, their indexes and its unlock areas. What tables need of CityUtils,
// which derives from it. Any thread.
struct CityGrid {
    // -1 for a negative coordinate; there is no upper bound.
    static int CityGridPosToIndex(int x, int y);

    // Whether the tile is within the border.
    static bool PositonInCityRange(int x, int y);

    // An area's column and row, and its lower left tile. Areas are numbered row by row from the lower left.
    static Vector2Int UnlockIdToAreaCoord(int id);
    static Vector2Int UnlockIdToCoordinate(int id);

protected:
    // Scripts write the measures. One to divide by that isn't positive is a std::domain_error.
    static int Divisor(int measure);

    BOOST_DESCRIBE_CLASS(CityGrid, (),
                         (CityGridPosToIndex, PositonInCityRange, UnlockIdToAreaCoord, UnlockIdToCoordinate), (), ())
};

}  // namespace game
