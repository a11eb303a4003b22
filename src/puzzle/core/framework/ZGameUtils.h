#pragma once

#include "foundation/Engine.h"

namespace game::QelSDK {

// Chance from a generator of its own, which is seeded by the clock. Upper bounds are left out. Main thread only.
class ZGameUtils {
public:
    static int NextRandom(int max) { return NextRandom(0, max); }
    static int NextRandom(int min, int max);  // min when they are equal; std::out_of_range when max is less
    static double NextDouble();
    static void Shuffle(engine::List& list);

    BOOST_DESCRIBE_CLASS(ZGameUtils, (), ((int(int))NextRandom, (int(int, int))NextRandom, NextDouble, Shuffle), (), ())
};

}  // namespace game::QelSDK
