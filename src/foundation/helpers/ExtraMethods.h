#pragma once

#include "foundation/Engine.h"
#include "foundation/text/DateTime.h"

namespace game {

class ExtraMethods {
public:
    // To the parent's own pose.
    static void Reset(Transform& trans);

    // The nearest second, whatever the date's kind. Throws std::overflow_error beyond 32 bits.
    static int ToUnixTime(DateTime date);
    static DateTime ToDateTime(int seconds);  // UTC

    BOOST_DESCRIBE_CLASS(ExtraMethods, (), (Reset, ToUnixTime, ToDateTime), (), ())
};

}  // namespace game
