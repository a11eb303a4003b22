#pragma once

#include "engine/core/Describe.h"

#include <cstdint>

namespace game {

// The process's stopwatch, for frame budgets, time-outs and time stamps. It runs from the last Reset, or else from
// its first reading. Any thread; reading never blocks.
class RealTimer {
public:
    static void Reset();

    static int64_t elapsedMilliseconds();
    static float elapsedSeconds();
    static int64_t WholeSeconds() { return elapsedMilliseconds() / 1000; }

    BOOST_DESCRIBE_CLASS(RealTimer, (), (Reset, elapsedMilliseconds, elapsedSeconds), (), ())
};

}  // namespace game
