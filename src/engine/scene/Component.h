#pragma once

#include "engine/core/EngineObject.h"
#include "engine/scene/routines/Routine.h"

#include <vector>

namespace engine {

class Camera;
class RenderTexture;
class SceneObject;
class Transform;

// A Weak that only the scene can set.
template <class T>
class SceneTie : public Weak<T> {
public:
    using ShownAs = Weak<T>;

    SceneTie() = default;
    SceneTie(const SceneTie&) = default;
    SceneTie& operator=(const SceneTie&) = delete;

private:
    friend class Lifecycle;

    void Set(T* object) { Weak<T>::operator=(object); }
};

// A piece of behaviour or data on a scene object, which makes and owns it: see SceneObject::Add.
//
// Its life: constructor (without an object yet), OnCreated, OnEnabled, OnStarted, the per-frame calls, OnDisabled,
// OnDestroyed. Each callback is guarded alone. Templates fill, and copies keep, the described fields of listed classes.
class Component : public EngineObject {
public:
    Component();
    Component(const Component&) = delete;
    ~Component() override;

    // A disabled component gets no per-frame calls; all else works, and its routines go on.
    void SetEnabled(bool enabled);
    bool Enabled() const { return _enabled; }
    bool ActiveAndEnabled() const;

    // The first step runs inside the call. A routine ends with its component, and for good when the object becomes
    // inactive in the hierarchy; on an inactive object it is refused, with an empty handle.
    RoutineHandle StartRoutine(Routine routine);
    RoutineHandle StartRoutine(Ref<Steps> steps);
    void StopRoutines();

    // Null once destroyed.
    SceneTie<SceneObject> sceneObject;
    SceneTie<Transform> transform;

protected:
    // Once, when the object is first active in the hierarchy: for an active one inside Add or Copy. Where several
    // components come to life together, all are created before the first is enabled, parents before children.
    virtual void OnCreated() {}

    // These two follow ActiveAndEnabled.
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}

    // Once, before the first per-frame call; never inside the call that made the component.
    virtual void OnStarted() {}

    // Only where OnCreated ran. The object and its children are still there, but inactive if they go too.
    virtual void OnDestroyed() {}

    // On the object of a renderer: when the first camera sees it, when none does any more, and before each draws it.
    virtual void OnVisible() {}
    virtual void OnInvisible() {}
    virtual void OnBeforeDraw(Camera&) {}

    // On the object of a camera, with its finished picture.
    virtual void OnImage(RenderTexture& /*from*/, RenderTexture& /*to*/) {}

    virtual void OnPaused(bool) {}
    virtual void OnFocused(bool) {}
    virtual void OnQuit() {}

private:
    // What follows is called often. One that isn't overridden costs nothing: the body here takes the component off that
    // list, which is why an override can't call it.

    // The per-frame calls, in the order in which components were made.
    virtual void OnFixedStep();
    virtual void OnFrame();
    virtual void OnAfterFrame();
    virtual void OnGui();

    // The object's pose in the world has changed, by its own transform or one above. Enabled or not, and unguarded,
    // inside the setter: only take note here. It isn't called again until LocalToWorld of the object has been read.
    virtual void OnMoved();

    friend class Lifecycle;
    friend class SceneLoop;
    friend class SceneObject;
    friend class Transform;

    enum class Life : uint8_t { Made, Creating, Created, Ending };

    SceneObject* _owner = nullptr;
    Ref<Component> (*_makeAnother)() = nullptr;  // known where it was added by its C++ type
    std::vector<RoutineHandle> _routines;
    Life _life = Life::Made;
    bool _enabled = true;
    bool _live = false;  // between OnEnabled and OnDisabled
    bool _started = false;
    uint8_t _phases = 0;                 // a bit for each per-frame list that it stands in
    Component* _nextListener = nullptr;  // to the moves of its object

    BOOST_DESCRIBE_CLASS(Component, (EngineObject),
                         (sceneObject, transform, SetEnabled, Enabled, ActiveAndEnabled,
                          (RoutineHandle(Ref<Steps>))StartRoutine, StopRoutines),
                         (), ())
};

}  // namespace engine
