/*
 * Answers questions about two rectangles by turning position and size into corners and leaving the
 * comparison to QuadtreeBounds. The overloads for two Rects convert the second and pass on to
 * those that take bounds.
 */
#pragma once

#include "engine/core/math/Rect.h"
#include "foundation/geometry/QuadtreeBounds.h"

namespace game {

// How another rectangle lies to `rect`. Shared edges count, both for lying inside and for meeting.
class RectExtensions {
public:
    using IntersectsResult = QuadtreeBounds::IntersectsResult;

    // Empty bounds count as inside, since their infinite corners pass each comparison, yet
    // Intersect gives Null for them because it asks for meeting first.
    static bool IsInclude(engine::Rect rect, const QuadtreeBounds& other) {
        return Corners(rect).IsInclude(other.minimum, other.maximum);
    }
    static bool IsIntersection(engine::Rect rect, const QuadtreeBounds& other) {
        return Corners(rect).IsIntersection(other.minimum, other.maximum);
    }
    static IntersectsResult Intersect(engine::Rect rect, const QuadtreeBounds& other) {
        return Corners(rect).Intersect(other);
    }

    static bool IsInclude(engine::Rect rect, engine::Rect other) { return IsInclude(rect, Corners(other)); }
    static bool IsIntersection(engine::Rect rect, engine::Rect other) { return IsIntersection(rect, Corners(other)); }
    // For {0, 0, 10, 10}, {5, 5, 5, 5} is a Subset and {5, 5, 10, 10}, which ends at 15, an
    // Intersection.
    static IntersectsResult Intersect(engine::Rect rect, engine::Rect other) { return Intersect(rect, Corners(other)); }

private:
    static QuadtreeBounds Corners(engine::Rect rect) { return {rect.Min(), rect.Max()}; }

    BOOST_DESCRIBE_CLASS(RectExtensions, (), ((bool(engine::Rect, engine::Rect))IsIntersection), (), ())
};

// A rectangle of cells, by two corners.
struct RectPoint {
    engine::Vector2Int min, max;

    // Corner by corner, so the same two corners in swapped order don't match.
    bool Compare(const RectPoint& rc) const { return min == rc.min && max == rc.max; }
};

}  // namespace game
