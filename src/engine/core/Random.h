#pragma once

#include "engine/core/math/Vector.h"

namespace engine {

// Chance for looks and small decisions, never for secrets. A seed gives the same numbers on every machine; without
// one, each run differs. Any thread.
class Random {
public:
    static void Seed(uint32_t seed);

    // `below` itself is left out, also where it is the lower one. Int(a, a) is a.
    static int Int(int from, int below);

    // Both ends included, in either order.
    static float Float(float a, float b);

    // Evenly spread over the disc of radius 1.
    static Vector2 InDisc();

    BOOST_DESCRIBE_CLASS(Random, (), (Seed, Int, Float, InDisc), (), ())
};

}  // namespace engine
