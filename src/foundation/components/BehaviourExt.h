#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace game {

// Delayed calls that run as routines of a component, and so end with it.
class BehaviourExt {
public:
    // Scaled seconds; 0 is the next frame. Does nothing without a callback or on an inactive object.
    static engine::RoutineHandle Delay(engine::Component& owner, float time, std::function<void()> callback);

    static engine::Routine DoDelay(float time, std::function<void()> callback);
};

}  // namespace game
