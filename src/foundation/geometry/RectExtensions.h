#pragma once

#include "engine/core/math/Rect.h"
#include "foundation/geometry/QuadtreeBounds.h"

namespace game {

// How another rectangle lies to `rect`. Shared edges count, both for lying inside and for meeting.
class RectExtensions {
public:
    enum class IntersectsResult { Null = 0, Subset = 1, Intersection = 2 };  // Subset: the other lies wholly inside
    BOOST_DESCRIBE_NESTED_ENUM(IntersectsResult, Null, Subset, Intersection)

    static bool IsInclude(engine::Rect rect, const QuadtreeBounds& other) {
        return rect.x <= other.minimum.x && rect.y <= other.minimum.y && rect.XMax() >= other.maximum.x &&
               rect.YMax() >= other.maximum.y;
    }
    static bool IsIntersection(engine::Rect rect, const QuadtreeBounds& other) {
        return rect.XMax() >= other.minimum.x && rect.YMax() >= other.minimum.y && rect.x <= other.maximum.x &&
               rect.y <= other.maximum.y;
    }
    static IntersectsResult Intersect(engine::Rect rect, const QuadtreeBounds& other) {
        if (!IsIntersection(rect, other)) return IntersectsResult::Null;
        return IsInclude(rect, other) ? IntersectsResult::Subset : IntersectsResult::Intersection;
    }

    static bool IsInclude(engine::Rect rect, engine::Rect other) { return IsInclude(rect, Corners(other)); }
    static bool IsIntersection(engine::Rect rect, engine::Rect other) { return IsIntersection(rect, Corners(other)); }
    static IntersectsResult Intersect(engine::Rect rect, engine::Rect other) { return Intersect(rect, Corners(other)); }

private:
    static QuadtreeBounds Corners(engine::Rect rect) { return {rect.Min(), rect.Max()}; }

    BOOST_DESCRIBE_CLASS(RectExtensions, (), ((bool(engine::Rect, engine::Rect))IsIntersection), (), ())
};

// A rectangle of cells, by two corners.
struct RectPoint {
    engine::Vector2Int min, max;

    bool Compare(const RectPoint& rc) const { return min == rc.min && max == rc.max; }
};

}  // namespace game
