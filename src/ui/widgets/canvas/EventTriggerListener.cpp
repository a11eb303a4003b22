#include "ui/widgets/canvas/EventTriggerListener.h"

#include "engine/canvas/Pointer.h"
#include "engine/device/Screen.h"
#include "foundation/events/CallIfSet.h"

namespace game {

using engine::PointerEventKind;

bool EventTriggerListener::IsPointPressSceneObject(const PointerData& data, std::string_view objectName) const {
    const auto* raycaster = sceneObject->Above<engine::Raycaster>();
    return raycaster && std::ranges::count(raycaster->Hits(data), objectName, &SceneObject::name) > 0;
}

void EventTriggerListener::UnregisterAllEvents() {
    onUp = onBeginDrag = onDraging = onEndDrag = nullptr;
}

void EventTriggerListener::OnPointerDown(const PointerData& data) {
    PointerTrigger::OnPointerDown(data);
    CallIfSet(onDown, sceneObject.Get(), data);
    if (penetrable) _press.Begin(sceneObject, PointerEventKind::Down, data);
}

void EventTriggerListener::OnPointerUp(const PointerData& data) {
    PointerTrigger::OnPointerUp(data);
    CallIfSet(onUp, sceneObject.Get(), data);
    if (penetrable) _press.End(PointerEventKind::Up, data);
}

void EventTriggerListener::OnPointerClick(const PointerData& data) {
    const bool isNear = Distance(data.pressPosition, data.position) < 5 * engine::screen.dpi / 96;
    if (isNear) CallIfSet(onClick, sceneObject.Get(), data);
}

void EventTriggerListener::OnBeginDrag(const PointerData& data) {
    PointerTrigger::OnBeginDrag(data);
    CallIfSet(onBeginDrag, sceneObject.Get(), data);
    if (penetrable) _drag.Begin(sceneObject, PointerEventKind::BeginDrag, data);
}

void EventTriggerListener::OnDrag(const PointerData& data) {
    PointerTrigger::OnDrag(data);
    CallIfSet(onDraging, sceneObject.Get(), data);
    if (penetrable) _drag.GoOn(PointerEventKind::Drag, data);
}

void EventTriggerListener::OnEndDrag(const PointerData& data) {
    PointerTrigger::OnEndDrag(data);
    CallIfSet(onEndDrag, sceneObject.Get(), data);
    if (penetrable) _drag.End(PointerEventKind::EndDrag, data);
}

}  // namespace game
