#pragma once

#include <ranges>

#include "engine/core/math/Vector.h"

namespace engine {

// Chance for looks and small decisions, never for secrets. A seed gives the same numbers on every machine; without
// one, each run differs. Any thread.
class Random {
public:
    static void Seed(uint32_t seed);

    // `below` itself is left out, also where it is the lower one. Int(a, a) is a.
    static int Int(int from, int below);

    // One of the choices; a default value when there are none.
    template <std::ranges::random_access_range Choices>
    static std::ranges::range_value_t<Choices> Of(const Choices& choices) {
        if (choices.empty()) return {};
        return choices[Int(0, static_cast<int>(choices.size()))];
    }

    // Both ends included, in either order.
    static float Float(float a, float b);

    // Evenly spread over the disc of radius 1.
    static Vector2 InDisc();

    BOOST_DESCRIBE_CLASS(Random, (), (Seed, Int, Float, InDisc), (), ())
};

}  // namespace engine
