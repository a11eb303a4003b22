#pragma once

#include "engine/core/math/Vector.h"

namespace engine {

// A rectangle from its lowest corner. The lower edges belong to it, the upper ones don't.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect FromMinMax(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

    constexpr float XMax() const { return x + width; }
    constexpr float YMax() const { return y + height; }
    constexpr Vector2 Min() const { return {x, y}; }
    constexpr Vector2 Max() const { return {XMax(), YMax()}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Centre() const { return Min() + Size() / 2; }

    constexpr bool Contains(Vector2 point) const {
        return point.x >= x && point.x < XMax() && point.y >= y && point.y < YMax();
    }
    // Touching is not enough.
    constexpr bool Overlaps(const Rect& other) const {
        return other.XMax() > x && other.x < XMax() && other.YMax() > y && other.y < YMax();
    }

    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};
BOOST_DESCRIBE_STRUCT(Rect, (), (x, y, width, height))

// The same in whole cells.
struct RectInt {
    int32_t x = 0, y = 0, width = 0, height = 0;

    constexpr int32_t XMax() const { return x + width; }
    constexpr int32_t YMax() const { return y + height; }

    constexpr bool Contains(Vector2Int cell) const {
        return cell.x >= x && cell.x < XMax() && cell.y >= y && cell.y < YMax();
    }
    constexpr bool Overlaps(const RectInt& other) const {
        return other.XMax() > x && other.x < XMax() && other.YMax() > y && other.y < YMax();
    }

    friend constexpr bool operator==(const RectInt&, const RectInt&) = default;
};
BOOST_DESCRIBE_STRUCT(RectInt, (), (x, y, width, height))

}  // namespace engine
