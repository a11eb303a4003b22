#pragma once

#include "engine/core/math/Vector.h"

namespace engine {

// A rotation; the identity by default. Angles are in degrees, and Euler angles turn about z, then x, then y.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static constexpr Quaternion Identity() { return {}; }
    static Quaternion Euler(Vector3 angles);
    static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }

    // These three give the identity for a zero direction.
    static Quaternion AngleAxis(float degrees, Vector3 axis);
    static Quaternion LookRotation(Vector3 forward, Vector3 up = Vector3::Up());
    static Quaternion FromTo(Vector3 from, Vector3 to);

    // Euler angles, each from 0 to below 360.
    Vector3 Angles() const;

    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalised() const;
};
BOOST_DESCRIBE_STRUCT(Quaternion, (), (x, y, z, w))

constexpr float Dot(Quaternion a, Quaternion b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
constexpr bool operator==(Quaternion a, Quaternion b) {
    return Dot(a, b) > 0.999999f;
}

// First b, then a.
Quaternion operator*(Quaternion a, Quaternion b);
Vector3 operator*(Quaternion rotation, Vector3 point);

// The turn between the two, 0 to 180.
float Angle(Quaternion a, Quaternion b);

// Both go the shorter way, at an even pace.
Quaternion Slerp(Quaternion from, Quaternion to, float factor);
Quaternion SlerpUnclamped(Quaternion from, Quaternion to, float factor);

}  // namespace engine
