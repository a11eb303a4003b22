#include "engine/core/math/Quaternion.h"

namespace engine {
namespace {

constexpr double DegreesPerRadian = 180 / std::numbers::pi;

// Worked out in double precision, so that right angles come out as exactly as a float can hold them.
Quaternion AboutUnitAxis(float degrees, Vector3 axis) {
    const double half = degrees / DegreesPerRadian / 2;
    const Vector3 part = axis * static_cast<float>(std::sin(half));
    return {part.x, part.y, part.z, static_cast<float>(std::cos(half))};
}

Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward) {
    // Each row is the result times four times one of its own parts; the largest part loses the fewest digits.
    const Vector4 rows[] = {
        {1 + right.x - up.y - forward.z, right.y + up.x, forward.x + right.z, up.z - forward.y},
        {right.y + up.x, 1 - right.x + up.y - forward.z, up.z + forward.y, forward.x - right.z},
        {forward.x + right.z, up.z + forward.y, 1 - right.x - up.y + forward.z, right.y - up.x},
        {up.z - forward.y, forward.x - right.z, right.y - up.x, 1 + right.x + up.y + forward.z},
    };
    int best = 3;
    for (int i = 0; i < 3; ++i) {
        if (rows[i][i] > rows[best][best]) best = i;
    }
    return Quaternion{rows[best].x, rows[best].y, rows[best].z, rows[best].w}.Normalised();
}

// Rounding noise just below 0 must not turn into 359.9999.
float PositiveDegrees(double radians) {
    const double degrees = radians * DegreesPerRadian;
    if (std::abs(degrees) < 1e-4) return 0;
    return static_cast<float>(degrees < 0 ? degrees + 360 : degrees);
}

Quaternion Mix(Quaternion a, float aWeight, Quaternion b, float bWeight) {
    if (Dot(a, b) < 0) bWeight = -bWeight;
    const Vector4 sum = Vector4{a.x, a.y, a.z, a.w} * aWeight + Vector4{b.x, b.y, b.z, b.w} * bWeight;
    return Quaternion{sum.x, sum.y, sum.z, sum.w}.Normalised();
}

}  // namespace

Quaternion Quaternion::Euler(Vector3 angles) {
    return AboutUnitAxis(angles.y, Vector3::Up()) * AboutUnitAxis(angles.x, Vector3::Right()) *
           AboutUnitAxis(angles.z, Vector3::Forward());
}

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
    axis = axis.Normalised();
    return axis == Vector3::Zero() ? Identity() : AboutUnitAxis(degrees, axis);
}

Quaternion Quaternion::LookRotation(Vector3 forward, Vector3 up) {
    forward = forward.Normalised();
    const Vector3 right = Cross(up, forward).Normalised();
    if (right == Vector3::Zero()) return FromTo(Vector3::Forward(), forward);
    return FromAxes(right, Cross(forward, right), forward);
}

Quaternion Quaternion::FromTo(Vector3 from, Vector3 to) {
    from = from.Normalised();
    to = to.Normalised();
    if (from == Vector3::Zero() || to == Vector3::Zero()) return Identity();

    const Vector3 halfway = (from + to).Normalised();
    if (halfway == Vector3::Zero()) {
        const Vector3 other = std::abs(from.x) < 0.9f ? Vector3::Right() : Vector3::Forward();
        return AngleAxis(180, Cross(from, other));
    }
    const Vector3 axis = Cross(from, halfway);
    return Quaternion{axis.x, axis.y, axis.z, Dot(from, halfway)}.Normalised();
}

Vector3 Quaternion::Angles() const {
    const double i = x, j = y, k = z, r = w;
    const double sinPitch = 2 * (r * i - j * k);
    const double sinYaw = 2 * (i * k + r * j), cosYaw = r * r - i * i - j * j + k * k;
    const double cosPitch = std::hypot(sinYaw, cosYaw);

    // Straight up or down, y and z turn about the same axis: y gets all of it.
    if (cosPitch < 1e-5) {
        const double yaw = std::atan2(2 * (r * j - i * k), r * r + i * i - j * j - k * k);
        return {PositiveDegrees(std::atan2(sinPitch, 0)), PositiveDegrees(yaw), 0};
    }
    const double roll = std::atan2(2 * (i * j + r * k), r * r - i * i + j * j - k * k);
    return {PositiveDegrees(std::atan2(sinPitch, cosPitch)), PositiveDegrees(std::atan2(sinYaw, cosYaw)),
            PositiveDegrees(roll)};
}

Quaternion Quaternion::Normalised() const {
    const float length = std::sqrt(Dot(*this, *this));
    return length > 0 ? Quaternion{x / length, y / length, z / length, w / length} : Identity();
}

Quaternion operator*(Quaternion a, Quaternion b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vector3 operator*(Quaternion rotation, Vector3 point) {
    const Vector3 axis{rotation.x, rotation.y, rotation.z};
    const Vector3 sideways = Cross(axis, point) * 2;
    return point + sideways * rotation.w + Cross(axis, sideways);
}

float Angle(Quaternion a, Quaternion b) {
    const Quaternion turn = a.Inverse() * b;
    return 2 * Atan2(Vector3{turn.x, turn.y, turn.z}.Length(), std::abs(turn.w)) * RadiansToDegrees;
}

Quaternion Slerp(Quaternion from, Quaternion to, float factor) {
    return SlerpUnclamped(from, to, Clamp01(factor));
}

Quaternion SlerpUnclamped(Quaternion from, Quaternion to, float factor) {
    const float arc = Angle(from, to) * DegreesToRadians / 2;
    if (arc < 1e-3f) return Mix(from, 1 - factor, to, factor);
    return Mix(from, Sin((1 - factor) * arc), to, Sin(factor * arc));
}

}  // namespace engine
