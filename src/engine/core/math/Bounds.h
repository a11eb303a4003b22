#pragma once

#include "engine/core/math/Vector.h"

namespace engine {

// A box along the axes. Its surface belongs to it.
struct Bounds {
    Vector3 centre;
    Vector3 extents;  // half the size

    constexpr Bounds() = default;
    constexpr Bounds(Vector3 middle, Vector3 size) : centre(middle), extents(size / 2) {}
    static constexpr Bounds FromMinMax(Vector3 min, Vector3 max) { return {min + (max - min) / 2, max - min}; }

    constexpr Vector3 Size() const { return extents * 2; }
    constexpr Vector3 Min() const { return centre - extents; }
    constexpr Vector3 Max() const { return centre + extents; }

    constexpr bool Contains(Vector3 point) const { return Intersects({point, {}}); }
    constexpr bool Intersects(const Bounds& other) const {
        return std::ranges::all_of(Vector3::Axes, [&](auto axis) {
            return Min().*axis <= other.Max().*axis && Max().*axis >= other.Min().*axis;
        });
    }

    // Grows until it holds the point or box.
    constexpr void Encapsulate(Vector3 point) { Encapsulate(Bounds(point, {})); }
    constexpr void Encapsulate(const Bounds& other) {
        *this = FromMinMax(engine::Min(Min(), other.Min()), engine::Max(Max(), other.Max()));
    }

    friend constexpr bool operator==(const Bounds&, const Bounds&) = default;
};
BOOST_DESCRIBE_STRUCT(Bounds, (), (centre, extents))

}  // namespace engine
