#include "engine/canvas/CanvasButton.h"

#include "engine/canvas/Graphic.h"

namespace engine {

void CanvasButton::OnPointerDown(const PointerData&) {
    auto* graphic = sceneObject->Get<Graphic>();
    if (graphic && interactable && !_restColour)
        _restColour = std::exchange(graphic->colour, graphic->colour * pressedTint);
}

void CanvasButton::OnPointerClick(const PointerData&) {
    if (interactable) NotifyAs(*this, onClick, calls);
}

void CanvasButton::LetGo() {
    if (auto* graphic = sceneObject->Get<Graphic>(); graphic && _restColour) graphic->colour = *_restColour;
    _restColour.reset();
}

}  // namespace engine
