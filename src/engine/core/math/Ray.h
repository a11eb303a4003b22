#pragma once

#include "engine/core/math/Vector.h"

namespace engine {

struct Ray {
    Vector3 origin;
    Vector3 direction;  // of length 1, or zero

    Ray() = default;
    Ray(Vector3 start, Vector3 towards) : origin(start), direction(towards.Normalised()) {}

    Vector3 PointAt(float distance) const { return origin + direction * distance; }
};
BOOST_DESCRIBE_STRUCT(Ray, (), (origin, direction))

// The points p with Dot(normal, p) + offset = 0.
struct Plane {
    Vector3 normal;  // of length 1, or zero
    float offset = 0;

    Plane() = default;
    Plane(Vector3 facing, Vector3 point) : normal(facing.Normalised()), offset(-Dot(normal, point)) {}

    // Negative behind the plane.
    float Distance(Vector3 point) const { return Dot(normal, point) + offset; }

    // How far along the ray the plane lies: negative behind its origin, 0 for a parallel ray.
    float Distance(const Ray& ray) const {
        const float approach = Dot(ray.direction, normal);
        return Approximately(approach, 0) ? 0 : -Distance(ray.origin) / approach;
    }
};
BOOST_DESCRIBE_STRUCT(Plane, (), (normal, offset))

}  // namespace engine
