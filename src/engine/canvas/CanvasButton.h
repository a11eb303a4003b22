#pragma once

#include "engine/canvas/PointerHandler.h"

namespace engine {

// A button of the canvas. The graphic beside it is tinted while it is held.
class CanvasButton : public PointerHandler {
public:
    static inline Weak<CanvasButton> current;  // the one whose event is being raised

    bool interactable = true;
    Colour pressedTint{0.78f, 0.78f, 0.78f};
    std::vector<WiredCall> calls;  // run with onClick
    Event<> onClick;

protected:
    void OnDisabled() override { LetGo(); }

private:
    void OnPointerDown(const PointerData&) override;
    void OnPointerUp(const PointerData&) override { LetGo(); }
    void OnPointerClick(const PointerData&) override;
    void LetGo();

    std::optional<Colour> _restColour;  // while it is held

    BOOST_DESCRIBE_CLASS(CanvasButton, (PointerHandler), (current, interactable, pressedTint, calls, onClick), (), ())
};

}  // namespace engine
