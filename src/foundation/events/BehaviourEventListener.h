/*
 * Forwards the engine's callbacks for a component to public std::function slots. Each private
 * override hands its slot to Call, which goes through CallIfSet with the component's scene object
 * as the argument. An empty slot is skipped, so users set just what they need.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"
#include "foundation/events/CallIfSet.h"

#include <functional>

namespace engine {
// An enum class without a stated base has int beneath it, so this declaration is enough to name
// Key in a delegate's signature.
enum class Key;
}

namespace game {

// Turns the engine's callbacks for one object into calls that anyone may set. A call may replace or clear itself.
class BehaviourEventListener : public Component {
public:
    using VoidDelegate = std::function<void(SceneObject*)>;

    // Shapes for its users; it calls none of them.
    using BoolDelegate = std::function<void(SceneObject*, bool state)>;
    using FloatDelegate = std::function<void(SceneObject*, float delta)>;
    using VectorDelegate = std::function<void(SceneObject*, Vector2 delta)>;
    using ObjectDelegate = std::function<void(SceneObject*, SceneObject* draggedObject)>;
    using KeyCodeDelegate = std::function<void(SceneObject*, engine::Key key)>;

    // The object's own, added if need be.
    static BehaviourEventListener& Get(SceneObject& object) { return *object.GetOrAdd<BehaviourEventListener>(); }

    // Carried along for whoever sets it; the callbacks don't pass it on.
    Value parameter;  // the user's

    // A slot holds one function: assigning to it replaces what another user of the same component
    // has set.
    VoidDelegate onAwake;
    VoidDelegate onStart;
    VoidDelegate onFixedUpdate;
    VoidDelegate onUpdate;
    VoidDelegate onLateUpdate;
    VoidDelegate onEnable;
    VoidDelegate onDisable;
    VoidDelegate onDestroy;
    VoidDelegate onBecameVisible;
    VoidDelegate onBecameInvisible;

private:
    void OnCreated() override { Call(onAwake); }
    void OnStarted() override { Call(onStart); }
    void OnFixedStep() override { Call(onFixedUpdate); }
    void OnFrame() override { Call(onUpdate); }
    void OnAfterFrame() override { Call(onLateUpdate); }
    void OnEnabled() override { Call(onEnable); }
    void OnDisabled() override { Call(onDisable); }
    void OnDestroyed() override { Call(onDestroy); }
    void OnVisible() override { Call(onBecameVisible); }
    void OnInvisible() override { Call(onBecameInvisible); }

    // CallIfSet takes the function by value, so the copy runs on even when the callback assigns to
    // its own slot.
    void Call(const VoidDelegate& callback) const { CallIfSet(callback, sceneObject.Get()); }

    BOOST_DESCRIBE_CLASS(BehaviourEventListener, (Component),
                         (Get, parameter, onAwake, onStart, onFixedUpdate, onUpdate, onLateUpdate, onEnable, onDisable,
                          onDestroy, onBecameVisible, onBecameInvisible),
                         (), ())
};

}  // namespace game
