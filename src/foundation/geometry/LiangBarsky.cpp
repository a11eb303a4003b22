#include "foundation/geometry/LiangBarsky.h"

#include <cmath>

namespace game {

void LiangBarsky::ValidateCoordinate() {
    if (xMin > xMax) std::swap(xMin, xMax);
    if (yMin > yMax) std::swap(yMin, yMax);
}

LiangBarsky::Clipped LiangBarsky::ClipLine(float x1, float y1, float x2, float y2) const {
    const float dx = x2 - x1, dy = y2 - y1;
    if (IsZero(dx) && IsZero(dy) && PointInside(x1, y1)) return {true, x1, y1, x2, y2};

    float enter = 0, leave = 1;
    const bool visible = ClipT(xMin - x1, dx, enter, leave) && ClipT(x1 - xMax, -dx, enter, leave) &&
                         ClipT(yMin - y1, dy, enter, leave) && ClipT(y1 - yMax, -dy, enter, leave);
    if (visible && leave < 1) {
        x2 = x1 + dx * leave;
        y2 = y1 + dy * leave;
    }
    if (visible && enter > 0) {
        x1 += dx * enter;
        y1 += dy * enter;
    }
    return {visible, x1, y1, x2, y2};
}

bool LiangBarsky::PointInside(float x, float y) const {
    return xMin <= x && x <= xMax && yMin <= y && y <= yMax;
}

bool LiangBarsky::IsZero(float v) {
    return std::abs(v) < 0.000001f;
}

bool LiangBarsky::ClipT(float num, float denom, float& tE, float& tL) {
    if (IsZero(denom)) return num < 0;

    const float t = num / denom;
    if (denom > 0) {
        if (t > tL) return false;
        tE = std::max(tE, t);
    } else {
        if (t < tE) return false;
        tL = std::min(tL, t);
    }
    return true;
}

}  // namespace game
