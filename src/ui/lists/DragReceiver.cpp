#include "ui/lists/DragReceiver.h"

#include "engine/widgets/WidgetEvents.h"
#include "engine/widgets/WidgetListener.h"

namespace game {

void DragReceiver::ListenTo(SceneObject& area) {
    const auto passTo = [this](auto handler) {
        return [self = Weak(this), handler](auto... arguments) {
            if (const auto receiver = self.Lock()) (receiver.Get()->*handler)(arguments...);
        };
    };
    engine::WidgetListener& listener = *engine::WidgetListener::Get(&area);
    _touches = {listener.onPress.Add(passTo(&DragReceiver::OnPress)),
                listener.onDragStart.Add(passTo(&DragReceiver::OnDragStart)),
                listener.onDrag.Add(passTo(&DragReceiver::OnDrag)),
                listener.onDragEnd.Add(passTo(&DragReceiver::OnDragEnd))};
}

bool DragReceiver::IsCalledByName(const Component& receiver, const SceneObject* go) {
    const engine::WidgetTouch* touch = engine::WidgetEvents::currentTouch;
    return !go && touch && touch->pressed.Get() == receiver.sceneObject.Get();
}

void DragForwarder::OnStarted() {
    _hasStarted = true;
    FindReceiver();
}

void DragForwarder::OnEnabled() {
    if (_hasStarted && (_foundByItself || !Receiver())) FindReceiver();
}

void DragForwarder::OnDisabled() {
    if (!std::exchange(_pressed, false)) return;
    if (const auto receiver = std::exchange(_ofGesture, nullptr).Lock()) receiver->OnPress(sceneObject, false);
}

void DragForwarder::FindReceiver() {
    DragReceiver* nearest = Nearest();
    if (!Receiver() || _foundByItself) SetReceiver(nearest);
    if (Receiver() == nearest) _foundByItself = true;
    _ofGesture = Receiver();
}

void DragForwarder::OnPress(bool pressed) {
    _pressed = pressed;
    if (_foundByItself && _ofGesture != Receiver()) _foundByItself = false;  // somebody has set another
    _ofGesture = Receiver();

    const Ref<DragReceiver> receiver = Listening();
    if (!receiver) return;
    receiver->OnPress(sceneObject, pressed);
    if (!pressed && _foundByItself && !Destroyed()) FindReceiver();
}

void DragForwarder::OnDragStart() {
    if (const auto receiver = Listening()) receiver->OnDragStart(sceneObject);
}

void DragForwarder::OnDrag(Vector2 delta) {
    if (const auto receiver = Listening()) receiver->OnDrag(sceneObject, delta);
}

void DragForwarder::OnDragEnd() {
    if (const auto receiver = Listening()) receiver->OnDragEnd(sceneObject);
}

}  // namespace game
