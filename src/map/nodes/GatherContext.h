#pragma once

#include "foundation/Engine.h"

namespace game {

// The gathering on an occupied field.
class GatherContext : public Object {
public:
    GatherContext(int64_t startTime, double speed) : startTime(startTime), speed(speed) {}
    static Ref<GatherContext> Make(int64_t startTime, double speed) { return MakeRef<GatherContext>(startTime, speed); }

    int64_t startTime;
    double speed;

    BOOST_DESCRIBE_CLASS(GatherContext, (), (Make, startTime, speed), (), ())
};

}  // namespace game
