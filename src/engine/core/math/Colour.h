#pragma once

#include "engine/core/math/Vector.h"

#include <optional>
#include <string_view>

namespace engine {

// Channels from 0 to 1; opaque black by default.
struct Colour {
    float r = 0, g = 0, b = 0, a = 1;

    static constexpr Colour Clear() { return {0, 0, 0, 0}; }
    static constexpr Colour Black() { return {0, 0, 0}; }
    static constexpr Colour Grey() { return {0.5f, 0.5f, 0.5f}; }
    static constexpr Colour White() { return {1, 1, 1}; }
    static constexpr Colour Red() { return {1, 0, 0}; }
    static constexpr Colour Green() { return {0, 1, 0}; }
    static constexpr Colour Blue() { return {0, 0, 1}; }

    static constexpr Colour FromVector(Vector4 v) { return {v.x, v.y, v.z, v.w}; }
    constexpr Vector4 ToVector() const { return {r, g, b, a}; }
    constexpr Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    // Channel by channel, alpha included.
    friend constexpr Colour operator+(Colour x, Colour y) { return FromVector(x.ToVector() + y.ToVector()); }
    friend constexpr Colour operator-(Colour x, Colour y) { return FromVector(x.ToVector() - y.ToVector()); }
    friend constexpr Colour operator*(Colour x, Colour y) { return FromVector(Scale(x.ToVector(), y.ToVector())); }
    friend constexpr Colour operator*(Colour x, float factor) { return FromVector(x.ToVector() * factor); }
    friend constexpr bool operator==(Colour x, Colour y) { return x.ToVector() == y.ToVector(); }
};
BOOST_DESCRIBE_STRUCT(Colour, (), (r, g, b, a))

struct Colour32 {
    uint8_t r = 0, g = 0, b = 0, a = 255;

    friend constexpr bool operator==(Colour32, Colour32) = default;
};
BOOST_DESCRIBE_STRUCT(Colour32, (), (r, g, b, a))

constexpr Colour ToColour(Colour32 c) {
    return {c.r / 255.0f, c.g / 255.0f, c.b / 255.0f, c.a / 255.0f};
}
// Clamps and rounds.
inline Colour32 ToColour32(Colour c) {
    return {Round<uint8_t>(c.r * 255), Round<uint8_t>(c.g * 255), Round<uint8_t>(c.b * 255), Round<uint8_t>(c.a * 255)};
}

constexpr Colour LerpUnclamped(Colour from, Colour to, float factor) {
    return from + (to - from) * factor;
}
constexpr Colour Lerp(Colour from, Colour to, float factor) {
    return LerpUnclamped(from, to, Clamp01(factor));
}

// "#RRGGBB" or "#RRGGBBAA", in either case.
std::optional<Colour> ParseColour(std::string_view text);

}  // namespace engine
