#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace game {

// Delayed calls that run as routines of a component, and so end with it.
class BehaviourExt {
public:
    // Scaled seconds; 0 is the next frame. Does nothing without a callback or on an inactive object.
    static engine::RoutineHandle Delay(engine::Component& owner, float time, std::function<void()> callback);

    static void StopRoutine(engine::Component&, std::optional<engine::RoutineHandle> routine) {
        if (routine) routine->Stop();
    }

    // Plays that clip of the object's ClipPlayer alone, and calls back at its end if the owner is active. Without such
    // a clip it calls back at once and answers false; without owner or object it only answers false.
    static bool PlayObjectAnimation(engine::Component* owner, engine::SceneObject* object, std::string_view clipName,
                                    std::function<void()> callback);

    // The first direct child of that name, if the object is still there by then.
    static void DelaySetChildVisibleByName(engine::Component& owner, float delay, engine::SceneObject* object,
                                           std::string childName, bool isVisible);

    // What Delay starts.
    static engine::Ref<engine::Steps> DoDelay(float time, std::function<void()> callback);
    static engine::Ref<engine::Steps> DoDelay0(std::function<void()> callback) {
        return DoDelay(0, std::move(callback));
    }

    BOOST_DESCRIBE_CLASS(BehaviourExt, (),
                         (Delay, StopRoutine, PlayObjectAnimation, DelaySetChildVisibleByName, DoDelay, DoDelay0), (),
                         ())
};

}  // namespace game
