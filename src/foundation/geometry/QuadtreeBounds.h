#pragma once

#include "engine/core/math/Vector.h"

namespace game {

// The rectangle that the content of a cell of the map's quadtree covers. A new one is empty and meets nothing.
// Shared edges count, both for lying inside and for meeting.
struct QuadtreeBounds {
    enum class IntersectsResult { Null = 0, Subset = 1, Intersection = 2 };  // Subset: the other lies wholly inside
    BOOST_DESCRIBE_NESTED_ENUM(IntersectsResult, Null, Subset, Intersection)

    engine::Vector2 minimum{engine::Infinity, engine::Infinity};
    engine::Vector2 maximum{-engine::Infinity, -engine::Infinity};

    void SetNull() { *this = {}; }

    void Merge(const QuadtreeBounds& other) {
        minimum = engine::Min(minimum, other.minimum);
        maximum = engine::Max(maximum, other.maximum);
    }

    bool IsInclude(engine::Vector2 min, engine::Vector2 max) const {
        return min.x >= minimum.x && min.y >= minimum.y && max.x <= maximum.x && max.y <= maximum.y;
    }
    bool IsIntersection(engine::Vector2 min, engine::Vector2 max) const {
        return maximum.x >= min.x && maximum.y >= min.y && max.x >= minimum.x && max.y >= minimum.y;
    }
    IntersectsResult Intersect(const QuadtreeBounds& other) const {
        if (!IsIntersection(other.minimum, other.maximum)) return IntersectsResult::Null;
        return IsInclude(other.minimum, other.maximum) ? IntersectsResult::Subset : IntersectsResult::Intersection;
    }

    BOOST_DESCRIBE_CLASS(QuadtreeBounds, (), (minimum, maximum, SetNull, Merge, IsInclude, IsIntersection, Intersect),
                         (), ())
};

}  // namespace game
