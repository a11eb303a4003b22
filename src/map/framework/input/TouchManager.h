#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace engine {
struct Gesture;
}

namespace game {

// What one finger does. Positions are pixels from the bottom left.
struct PointerEvent {
    int fingerIndex = 0;  // -1 for a simulated tap
    int touchCount = 0;
    Weak<SceneObject> pickedObject;
    Vector2 startPosition, position, deltaPosition;
    float actionTime = 0, deltaTime = 0;
    bool isOverGui = false;
};
BOOST_DESCRIBE_STRUCT(PointerEvent, (),
                      (fingerIndex, touchCount, pickedObject, startPosition, position, deltaPosition, actionTime,
                       deltaTime, isOverGui))

struct TwoPointerEvent {
    int fingerIndex = 0, touchCount = 0;
    float deltaPinch = 0, deltaTime = 0;
    bool isOverGui = false;
};
BOOST_DESCRIBE_STRUCT(TwoPointerEvent, (), (fingerIndex, touchCount, deltaPinch, deltaTime, isOverGui))

// The scripts' way to touches in the scenes: passes the engine's gestures on as events of its own. Main thread only.
class TouchManager : public Object, public Singleton<TouchManager> {
public:
    using PointerEventDelegate = std::function<void(const PointerEvent&)>;
    using TwoPointerEventDelegate = std::function<void(const TwoPointerEvent&)>;

    static TouchManager& instance() { return Instance(); }

    // Clear forgets the handlers of objects and suspends the gestures. Only SetTempDisabled(false) undoes that.
    void Start();
    void Clear();

    void SetTempDisabled(bool disabled);
    void SetEnabled(bool enabled);
    void SetPinchEnable(bool enabled);

    // One handler for exactly that object, which takes the place of onClick or onLongPress when it is picked.
    void RegisterSceneObjectClick(SceneObject* object, PointerEventDelegate handler);
    void UnRegisterSceneObjectClick(SceneObject* object) { RegisterSceneObjectClick(object, nullptr); }
    void RegisterSceneObjectLongPress(SceneObject* object, PointerEventDelegate handler);
    void UnRegisterSceneObjectLongPress(SceneObject* object) { RegisterSceneObjectLongPress(object, nullptr); }

    // A tap through the first of the gestures' cameras; without one, nothing.
    void SimulateClick(float screenX, float screenY);

    // Once a frame. In an editor build it calls PinchByWheel.
    void Update();
    void PinchByWheel();

    // Swipes count as drags.
    Event<const PointerEvent&> onClick, onPress, onUp, onLongPress, onCancel, onDragStart, onDrag, onDragEnd;
    Event<const TwoPointerEvent&> onPinch, onPinchIn, onPinchOut, onPinchEnd, onCancel2Fingers;

private:
    friend Singleton;
    using Handlers = ILDictionary<int32_t, PointerEventDelegate>;  // by the object's id

    TouchManager();

    void Forward(Event<const engine::Gesture&>& from, Event<const PointerEvent&>& to, Handlers* ofObjects = nullptr);
    void Forward(Event<const engine::Gesture&>& from, Event<const TwoPointerEvent&>& to);

    Handlers _clickHandlers, _longPressHandlers;
    std::vector<Subscription> _subscriptions;
    bool _isInit = false;

    BOOST_DESCRIBE_CLASS(TouchManager, (),
                         (instance, Start, Clear, SetTempDisabled, SetEnabled, SetPinchEnable, RegisterSceneObjectClick,
                          UnRegisterSceneObjectClick, RegisterSceneObjectLongPress, UnRegisterSceneObjectLongPress,
                          SimulateClick, Update, onClick, onPress, onUp, onLongPress, onCancel, onDragStart, onDrag,
                          onDragEnd, onPinch, onPinchIn, onPinchOut, onPinchEnd, onCancel2Fingers),
                         (), ())
};

// Switches the object that carries the gestures: on in the world, off while loading.
class SceneOriginalView : public Object, public Singleton<SceneOriginalView> {
public:
    void Init(const std::vector<Weak<SceneObject>>& objects);  // the first is that object

    void EnterWorld() { SetTouchRootActive(true); }
    void EnterPreload() { SetTouchRootActive(false); }
    void SetTouchRootActive(bool active) { touchRoot->SetActive(active); }

    Weak<SceneObject> touchRoot;

private:
    friend Singleton;

    SceneOriginalView() = default;

    BOOST_DESCRIBE_CLASS(SceneOriginalView, (Singleton<SceneOriginalView>),
                         (Init, EnterWorld, EnterPreload, SetTouchRootActive, touchRoot), (), ())
};

}  // namespace game
