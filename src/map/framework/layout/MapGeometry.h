#pragma once

#include "foundation/Engine.h"

namespace game {

// Points, segments and rectangles; touching counts as meeting. Part of MapUtils.
struct MapGeometry {
    static constexpr float eps = 1e-5f;

    static int Dcmp(float value) { return std::abs(value) < eps ? 0 : value < 0 ? -1 : 1; }
    static float Dot(Vector2 a, Vector2 b) { return engine::Dot(a, b); }
    static float Cross(Vector2 a, Vector2 b) { return engine::Cross(a, b); }

    static bool InSegment(Vector2 point, Vector2 a, Vector2 b);
    static bool SegmentIntersection(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2);

    // The rectangle by its low and its high corner. A segment inside it counts.
    static bool IsRectIntersectionSeg(float x1, float y1, float x2, float y2, float startX, float startY, float endX,
                                      float endY);

    BOOST_DESCRIBE_CLASS(MapGeometry, (),
                         (eps, Dcmp, Dot, Cross, InSegment, SegmentIntersection, IsRectIntersectionSeg), (), ())
};

}  // namespace game
