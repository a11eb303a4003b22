#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <numbers>
#include <type_traits>

namespace engine {

inline constexpr float Pi = std::numbers::pi_v<float>;
inline constexpr float DegreesToRadians = Pi / 180;
inline constexpr float RadiansToDegrees = 180 / Pi;
inline constexpr float Infinity = std::numeric_limits<float>::infinity();

// Unlike std::clamp it takes limits in the wrong order: the lower one is asked first.
template <class T>
constexpr T Clamp(T value, std::type_identity_t<T> low, std::type_identity_t<T> high) {
    return value < low ? low : value > high ? high : value;
}
constexpr float Clamp01(float value) {
    return Clamp(value, 0, 1);
}

// 1 for 0.
constexpr float Sign(float value) {
    return value >= 0 ? 1.0f : -1.0f;
}

// The four conversions to an integer saturate, and give 0 for NaN.
template <std::integral Int = int32_t>
constexpr Int Truncate(double value) {
    using Limits = std::numeric_limits<Int>;
    if (value != value) return 0;
    if (value <= static_cast<double>(Limits::min())) return Limits::min();
    if (value >= static_cast<double>(Limits::max())) return Limits::max();
    return static_cast<Int>(value);
}
// Halves go to the even neighbour.
template <std::integral Int = int32_t>
Int Round(double value) {
    return Truncate<Int>(std::rint(value));
}
template <std::integral Int = int32_t>
Int Floor(double value) {
    return Truncate<Int>(std::floor(value));
}
template <std::integral Int = int32_t>
Int Ceiling(double value) {
    return Truncate<Int>(std::ceil(value));
}

// The C library's functions of floats, other than sqrt and what rounds, differ in the last bit from processor to
// processor. Those of doubles do too, which the rounding to a float hides.
inline float Sin(float radians) {
    return static_cast<float>(std::sin(double{radians}));
}
inline float Cos(float radians) {
    return static_cast<float>(std::cos(double{radians}));
}
inline float Tan(float radians) {
    return static_cast<float>(std::tan(double{radians}));
}
inline float Asin(float sine) {
    return static_cast<float>(std::asin(double{sine}));
}
inline float Acos(float cosine) {
    return static_cast<float>(std::acos(double{cosine}));
}
inline float Atan2(float y, float x) {
    return static_cast<float>(std::atan2(double{y}, double{x}));
}
inline float Exp(float power) {
    return static_cast<float>(std::exp(double{power}));
}
inline float Exp2(float power) {
    return static_cast<float>(std::exp2(double{power}));
}
inline float Ln(float value) {
    return static_cast<float>(std::log(double{value}));
}
inline float Pow(float base, float power) {
    return static_cast<float>(std::pow(double{base}, double{power}));
}

// Equal to a millionth of the larger one.
inline bool Approximately(float a, float b) {
    constexpr float least = 8 * std::numeric_limits<float>::denorm_min();
    return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), least);
}

constexpr float LerpUnclamped(float from, float to, float factor) {
    return from + (to - from) * factor;
}
constexpr float Lerp(float from, float to, float factor) {
    return LerpUnclamped(from, to, Clamp01(factor));
}
// The factor, 0 to 1, for which Lerp gives the value; 0 when both ends are the same.
constexpr float InverseLerp(float from, float to, float value) {
    return from == to ? 0 : Clamp01((value - from) / (to - from));
}

inline float MoveTowards(float from, float to, float maxStep) {
    return std::abs(to - from) <= maxStep ? to : from + Sign(to - from) * maxStep;
}

// The value wrapped into 0 to length, also from below.
inline float Repeat(float value, float length) {
    return Clamp(value - std::floor(value / length) * length, 0, length);
}

// The shorter turn from one angle to another, in degrees: above -180, up to 180.
inline float DeltaAngle(float from, float to) {
    const float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}

}  // namespace engine
