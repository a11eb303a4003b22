#pragma once

#include "foundation/Engine.h"

namespace game::QelSDK {

// Chance for scripts. Upper bounds are left out.
class ZGameUtils {
public:
    static int NextRandom(int max) { return NextRandom(0, max); }
    static int NextRandom(int min, int max);  // min when they are equal; std::out_of_range when max is less
    static double NextDouble();
    static void Shuffle(engine::List& list);

    BOOST_DESCRIBE_CLASS(ZGameUtils, (), ((int(int))NextRandom, (int(int, int))NextRandom, NextDouble, Shuffle), (), ())
};

}  // namespace game::QelSDK
