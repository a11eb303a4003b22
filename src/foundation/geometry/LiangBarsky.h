#pragma once

#include "engine/core/Describe.h"

namespace game {

// A rectangle that cuts segments to fit.
struct LiangBarsky {
    struct Clipped {
        bool visible = false;
        float x1 = 0, y1 = 0, x2 = 0, y2 = 0;  // as given when nothing is visible

        BOOST_DESCRIBE_CLASS(Clipped, (), (visible, x1, y1, x2, y2), (), ())
    };

    // Puts reversed limits in order. ClipLine doesn't.
    void ValidateCoordinate();

    // A segment that runs along an edge is not visible.
    Clipped ClipLine(float x1, float y1, float x2, float y2) const;

    bool PointInside(float x, float y) const;
    static bool IsZero(float v);

    // Narrows the visible stretch, from tE to tL, by one edge. False when nothing is left.
    static bool ClipT(float num, float denom, float& tE, float& tL);

    float xMin = 0, yMin = 0, xMax = 0, yMax = 0;

    BOOST_DESCRIBE_CLASS(LiangBarsky, (), (xMin, yMin, xMax, yMax, ValidateCoordinate, ClipLine, PointInside), (), ())
};

}  // namespace game
