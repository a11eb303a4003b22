/*
 * Turns the engine's gestures into the events that scripts listen to. The constructor subscribes
 * once to each gesture it passes on, and Forward copies the gesture's fields into an event and
 * raises that. For taps and long presses, a handler registered for the picked object is called
 * instead of the general event. Simulated taps and wheel pinches are raised as engine gestures, so
 * they take the same path as real ones.
 */
#include "map/framework/input/TouchManager.h"

#include "engine/input/Gestures.h"
#include "engine/input/Input.h"
#include "engine/input/Physics.h"
#include "engine/time/Clock.h"
#include "foundation/MacroDefinition.h"
#include "foundation/scene/Live.h"

namespace game {
namespace {

using engine::Gesture;
using engine::Gestures;

constexpr float simulatedPinch = 30;

void SetHandler(ILDictionary<int32_t, TouchManager::PointerEventDelegate>& handlers, const SceneObject* object,
                TouchManager::PointerEventDelegate handler) {
    // A missing object has no usable id, so the call changes nothing. An empty handler removes the
    // entry, which is how the UnRegister methods work.
    if (IsMissing(object)) return;
    if (!handler) return handlers.Remove(object->Id());
    handlers.Set(object->Id(), std::move(handler));
}

}  // namespace

TouchManager::TouchManager() {
    Forward(Gestures::tap, onClick, &_clickHandlers);
    Forward(Gestures::touchStart, onPress);
    Forward(Gestures::touchUp, onUp);
    Forward(Gestures::cancel, onCancel);
    Forward(Gestures::longTapStart, onLongPress, &_longPressHandlers);
    Forward(Gestures::swipeStart, onDragStart);
    Forward(Gestures::swipe, onDrag);
    Forward(Gestures::swipeEnd, onDragEnd);
    Forward(Gestures::dragStart, onDragStart);
    Forward(Gestures::drag, onDrag);
    Forward(Gestures::dragEnd, onDragEnd);
    Forward(Gestures::pinch, onPinch);
    Forward(Gestures::pinchIn, onPinchIn);
    Forward(Gestures::pinchOut, onPinchOut);
    Forward(Gestures::pinchEnd, onPinchEnd);
    Forward(Gestures::cancelTwoFingers, onCancel2Fingers);
}

void TouchManager::Forward(Event<const Gesture&>& from, Event<const PointerEvent&>& to, Handlers* ofObjects) {
    // The lambda keeps a reference and a pointer to members of this object. _subscriptions is
    // declared after those members and is therefore destroyed before them.
    _subscriptions.push_back(from.Add([&to, ofObjects](const Gesture& gesture) {
        const PointerEvent event{gesture.finger,        gesture.touchCount, gesture.picked,
                                 gesture.startPosition, gesture.position,   gesture.deltaPosition,
                                 gesture.actionTime,    gesture.deltaTime,  gesture.isOverUi};
        // A copy, so the handler may replace or unregister itself while it runs.
        const PointerEventDelegate own = ofObjects && gesture.picked ? (*ofObjects)[gesture.picked->Id()] : nullptr;
        if (own) return own(event);
        to.Raise(event);
    }));
}

void TouchManager::Forward(Event<const Gesture&>& from, Event<const TwoPointerEvent&>& to) {
    _subscriptions.push_back(from.Add([&to](const Gesture& gesture) {
        to.Raise({gesture.finger, gesture.touchCount, gesture.deltaPinch, gesture.deltaTime, gesture.isOverUi});
    }));
}

void TouchManager::Start() {
    Gestures::twistEnabled = false;
    // Only PinchByWheel looks at this; touches are governed by the flags of Gestures.
    _isInit = true;
}

// Those who listen to the general events, such as onClick, stay subscribed.
void TouchManager::Clear() {
    _clickHandlers.Clear();
    _longPressHandlers.Clear();
    _isInit = false;
    SetTempDisabled(true);
    Gestures::Reset();
}

// Suspending and enabling are separate flags, so setting one leaves the other as it was.
void TouchManager::SetTempDisabled(bool disabled) {
    Gestures::suspended = disabled;
}

void TouchManager::SetEnabled(bool enabled) {
    Gestures::enabled = enabled;
}

void TouchManager::SetPinchEnable(bool enabled) {
    Gestures::pinchEnabled = enabled;
}

void TouchManager::RegisterSceneObjectClick(SceneObject* object, PointerEventDelegate handler) {
    SetHandler(_clickHandlers, object, std::move(handler));
}

void TouchManager::RegisterSceneObjectLongPress(SceneObject* object, PointerEventDelegate handler) {
    SetHandler(_longPressHandlers, object, std::move(handler));
}

void TouchManager::SimulateClick(float screenX, float screenY) {
    // Entries whose camera is gone are passed over. Just the first usable camera is tried, even if
    // its ray hits nothing.
    const auto usable = std::ranges::find_if(Gestures::cameras, [](const auto& entry) { return entry.camera.Get(); });
    if (usable == Gestures::cameras.end()) return;

    Gesture tap;
    tap.finger = -1;
    tap.position = {screenX, screenY};
    const engine::Ray ray = usable->camera->ScreenRay(tap.position);
    if (const auto hit = engine::Physics::Cast(ray, engine::Physics::endless, Gestures::pickableLayers)) {
        tap.picked = hit->object;
        tap.pickedCamera = usable->camera;
    }
    // Raised after a miss too: with no picked object, the tap goes to onClick.
    Gestures::tap.Raise(tap);
}

void TouchManager::Update() {
    if (MacroDefinition::ENGINE_EDITOR()) PinchByWheel();
}

void TouchManager::PinchByWheel() {
    if (!_isInit || engine::Input::wheel == 0) return;
    Gesture step;
    // The same amount for either direction and however far the wheel turned; the choice of pinchIn
    // or pinchOut tells the direction. onPinch gets nothing from the wheel.
    step.deltaPinch = simulatedPinch;
    step.deltaTime = engine::Clock::Delta();
    (engine::Input::wheel > 0 ? Gestures::pinchIn : Gestures::pinchOut).Raise(step);
    // Each frame with wheel movement is a complete pinch, so listeners that wait for the end get
    // one.
    Gestures::pinchEnd.Raise(step);
}

// Must come before EnterWorld and EnterPreload, which go straight through touchRoot. Objects after
// the first are ignored.
void SceneOriginalView::Init(const std::vector<Weak<SceneObject>>& objects) {
    if (objects.empty()) throw std::invalid_argument("SceneOriginalView needs the touch root");
    touchRoot = objects.front();
}

}  // namespace game
