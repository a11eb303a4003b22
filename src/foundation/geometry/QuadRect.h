#pragma once

#include "engine/core/math/Rect.h"

#include <string>
#include <string_view>

namespace game {

// The rectangle of QuadTree. Its top is the smaller y. Writing x or y moves it; the setters move one edge.
struct QuadRect : engine::Rect {
    QuadRect() = default;
    QuadRect(float left, float top, float wide, float high) : Rect{left, top, wide, high} {}
    static QuadRect MinMaxRect(float left, float top, float right, float bottom) {
        return {left, top, right - left, bottom - top};
    }

    void Set(float left, float top, float wide, float high) { *this = {left, top, wide, high}; }
    void SetXMin(float value) { Set(value, y, width + (x - value), height); }
    void SetYMin(float value) { Set(x, value, width, height + (y - value)); }
    void SetXMax(float value) { width = value - x; }
    void SetYMax(float value) { height = value - y; }

    bool Contains(float pointX, float pointY) const { return Rect::Contains({pointX, pointY}); }

    // Unlike ==, these take NaN as equal to NaN.
    bool Equals(const QuadRect& other) const;
    int32_t GetHashCode() const;

    std::string ToString(std::string_view format = "F2") const;
};

}  // namespace game
