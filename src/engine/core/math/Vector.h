#pragma once

#include "engine/core/Describe.h"
#include "engine/core/math/Scalar.h"

// y is up, z forward, x to the right: a left-handed system. Vectors of floats are equal when they are less than 1e-5
// apart, and one shorter than that is normalised to zero.

namespace engine {

namespace detail {

inline constexpr float SameSpot = 1e-10f;  // a squared distance

template <class V>
V Normalised(V vector) {
    const float length = vector.Length();
    return length > 1e-5f ? vector / length : V{};
}

}  // namespace detail

struct Vector2 {
    float x = 0, y = 0;

    static constexpr Vector2 Zero() { return {}; }
    static constexpr Vector2 One() { return {1, 1}; }
    static constexpr Vector2 Right() { return {1, 0}; }
    static constexpr Vector2 Left() { return {-1, 0}; }
    static constexpr Vector2 Up() { return {0, 1}; }
    static constexpr Vector2 Down() { return {0, -1}; }

    float operator[](int axis) const { return this->*Axes[axis]; }
    float& operator[](int axis) { return this->*Axes[axis]; }

    constexpr float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vector2 Normalised() const { return detail::Normalised(*this); }

    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float factor) { return {a.x * factor, a.y * factor}; }
    friend constexpr Vector2 operator/(Vector2 a, float divisor) { return {a.x / divisor, a.y / divisor}; }
    friend constexpr bool operator==(Vector2 a, Vector2 b) { return (a - b).SquaredLength() < detail::SameSpot; }

    static constexpr float Vector2::*Axes[] = {&Vector2::x, &Vector2::y};
};
BOOST_DESCRIBE_STRUCT(Vector2, (), (x, y))

struct Vector3 {
    float x = 0, y = 0, z = 0;

    static constexpr Vector3 Zero() { return {}; }
    static constexpr Vector3 One() { return {1, 1, 1}; }
    static constexpr Vector3 Right() { return {1, 0, 0}; }
    static constexpr Vector3 Left() { return {-1, 0, 0}; }
    static constexpr Vector3 Up() { return {0, 1, 0}; }
    static constexpr Vector3 Down() { return {0, -1, 0}; }
    static constexpr Vector3 Forward() { return {0, 0, 1}; }
    static constexpr Vector3 Back() { return {0, 0, -1}; }

    constexpr Vector2 XY() const { return {x, y}; }
    constexpr Vector2 XZ() const { return {x, z}; }
    float operator[](int axis) const { return this->*Axes[axis]; }
    float& operator[](int axis) { return this->*Axes[axis]; }

    constexpr float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vector3 Normalised() const { return detail::Normalised(*this); }

    friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vector3 operator*(Vector3 a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
    friend constexpr Vector3 operator/(Vector3 a, float divisor) {
        return {a.x / divisor, a.y / divisor, a.z / divisor};
    }
    friend constexpr bool operator==(Vector3 a, Vector3 b) { return (a - b).SquaredLength() < detail::SameSpot; }

    static constexpr float Vector3::*Axes[] = {&Vector3::x, &Vector3::y, &Vector3::z};
};
BOOST_DESCRIBE_STRUCT(Vector3, (), (x, y, z))

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    static constexpr Vector4 Zero() { return {}; }
    static constexpr Vector4 One() { return {1, 1, 1, 1}; }

    constexpr Vector3 XYZ() const { return {x, y, z}; }
    float operator[](int axis) const { return this->*Axes[axis]; }
    float& operator[](int axis) { return this->*Axes[axis]; }

    constexpr float SquaredLength() const { return x * x + y * y + z * z + w * w; }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vector4 Normalised() const { return detail::Normalised(*this); }

    friend constexpr Vector4 operator+(Vector4 a, Vector4 b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend constexpr Vector4 operator-(Vector4 a, Vector4 b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
    friend constexpr Vector4 operator*(Vector4 a, float factor) {
        return {a.x * factor, a.y * factor, a.z * factor, a.w * factor};
    }
    friend constexpr Vector4 operator/(Vector4 a, float divisor) {
        return {a.x / divisor, a.y / divisor, a.z / divisor, a.w / divisor};
    }
    friend constexpr bool operator==(Vector4 a, Vector4 b) { return (a - b).SquaredLength() < detail::SameSpot; }

    static constexpr float Vector4::*Axes[] = {&Vector4::x, &Vector4::y, &Vector4::z, &Vector4::w};
};
BOOST_DESCRIBE_STRUCT(Vector4, (), (x, y, z, w))

struct Vector2Int {
    int32_t x = 0, y = 0;

    constexpr Vector2 ToFloat() const { return {static_cast<float>(x), static_cast<float>(y)}; }

    friend constexpr Vector2Int operator+(Vector2Int a, Vector2Int b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2Int operator-(Vector2Int a, Vector2Int b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2Int operator*(Vector2Int a, int32_t factor) { return {a.x * factor, a.y * factor}; }
    friend constexpr bool operator==(Vector2Int, Vector2Int) = default;
};
BOOST_DESCRIBE_STRUCT(Vector2Int, (), (x, y))

struct Vector3Int {
    int32_t x = 0, y = 0, z = 0;

    constexpr Vector3 ToFloat() const { return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)}; }

    friend constexpr Vector3Int operator+(Vector3Int a, Vector3Int b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vector3Int operator-(Vector3Int a, Vector3Int b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vector3Int operator*(Vector3Int a, int32_t factor) {
        return {a.x * factor, a.y * factor, a.z * factor};
    }
    friend constexpr bool operator==(Vector3Int, Vector3Int) = default;
};
BOOST_DESCRIBE_STRUCT(Vector3Int, (), (x, y, z))

constexpr Vector3 ToVector3(Vector2 xy, float z = 0) {
    return {xy.x, xy.y, z};
}

template <class V>
concept FloatVector = std::same_as<V, Vector2> || std::same_as<V, Vector3> || std::same_as<V, Vector4>;

template <FloatVector V>
constexpr V operator-(V a) {
    return a * -1;
}
template <FloatVector V>
constexpr V operator*(float factor, V a) {
    return a * factor;
}
template <FloatVector V>
constexpr V& operator+=(V& a, std::type_identity_t<V> b) {
    return a = a + b;
}
template <FloatVector V>
constexpr V& operator-=(V& a, std::type_identity_t<V> b) {
    return a = a - b;
}
template <FloatVector V>
constexpr V& operator*=(V& a, float factor) {
    return a = a * factor;
}
template <FloatVector V>
constexpr V& operator/=(V& a, float divisor) {
    return a = a / divisor;
}

// Scale, Min and Max work axis by axis.
template <FloatVector V>
constexpr V Scale(V a, std::type_identity_t<V> b) {
    for (const auto axis : V::Axes) a.*axis *= b.*axis;
    return a;
}
template <FloatVector V>
constexpr V Min(V a, std::type_identity_t<V> b) {
    for (const auto axis : V::Axes) a.*axis = std::min(a.*axis, b.*axis);
    return a;
}
template <FloatVector V>
constexpr V Max(V a, std::type_identity_t<V> b) {
    for (const auto axis : V::Axes) a.*axis = std::max(a.*axis, b.*axis);
    return a;
}

constexpr float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}
constexpr float Dot(Vector3 a, Vector3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr float Dot(Vector4 a, Vector4 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

// Positive when b lies counter-clockwise of a.
constexpr float Cross(Vector2 a, Vector2 b) {
    return a.x * b.y - a.y * b.x;
}
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

template <FloatVector V>
float Distance(V a, std::type_identity_t<V> b) {
    return (a - b).Length();
}

template <FloatVector V>
constexpr V LerpUnclamped(V from, std::type_identity_t<V> to, float factor) {
    return from + (to - from) * factor;
}
template <FloatVector V>
constexpr V Lerp(V from, std::type_identity_t<V> to, float factor) {
    return LerpUnclamped(from, to, Clamp01(factor));
}

template <FloatVector V>
V MoveTowards(V from, std::type_identity_t<V> to, float maxStep) {
    const float distance = Distance(from, to);
    return distance == 0 || distance <= maxStep ? to : from + (to - from) / distance * maxStep;
}

template <FloatVector V>
V ClampLength(V vector, float maxLength) {
    return vector.SquaredLength() > maxLength * maxLength ? vector.Normalised() * maxLength : vector;
}

// The part of the vector that lies along the direction; zero for a zero direction.
template <FloatVector V>
constexpr V Project(V vector, std::type_identity_t<V> direction) {
    const float squaredLength = direction.SquaredLength();
    return squaredLength > 0 ? direction * Dot(vector, direction) / squaredLength : V{};
}

// In degrees, 0 to 180; 0 when either is zero.
template <FloatVector V>
float Angle(V a, std::type_identity_t<V> b) {
    const float lengths = std::sqrt(a.SquaredLength() * b.SquaredLength());
    return lengths < 1e-15f ? 0 : Acos(Clamp(Dot(a, b) / lengths, -1, 1)) * RadiansToDegrees;
}
inline float SignedAngle(Vector2 from, Vector2 to) {
    return Angle(from, to) * Sign(Cross(from, to));
}
inline float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) {
    return Angle(from, to) * Sign(Dot(axis, Cross(from, to)));
}

}  // namespace engine
