#pragma once

#include "city/grid/CityConst.h"

namespace game {

// One of an unlock area's sides: 0 at -x, 1 at -y, 2 at +x and 3 at +y. Tiles count from the area's lowest.
struct AreaSide {
    static constexpr int Count = 4;

    int direction;  // in which its edge runs: counter-clockwise round the area
    int endCorner;  // the number of the corner at which it ends, less the area's
    Vector2Int middle;
    Vector2Int wall, gate;            // the first tile outside, and the gate's
    Vector2Int coversFrom, coversTo;  // the strip that a wall hides, both included

    // Nothing for another number.
    static std::optional<AreaSide> Of(int side, int stripDepth = 0) {
        if (side < 0 || side >= Count) return std::nullopt;
        const int size = std::clamp(CityConst::UNLOCK_AREA_SIZE.load(), 0, CityConst::CityLogicWidth);
        const int half = size / 2, last = size - 1, depth = stripDepth;
        const AreaSide sides[] = {
            {CityDirection::BOTTOM, 0, {0, half}, {-1, 0}, {-1, 3}, {-depth, 0}, {1 - depth, last}},
            {CityDirection::RIGHT, 1, {half, 0}, {0, -1}, {3, -1}, {0, -depth}, {last, -1}},
            {CityDirection::TOP, 1 + size, {size, half}, {size, 0}, {size, 3}, {size, 0}, {last + depth, last}},
            {CityDirection::LEFT, size, {half, size}, {0, size}, {3, size}, {0, size}, {last, last + depth}}};
        return sides[side];
    }
};

}  // namespace game
