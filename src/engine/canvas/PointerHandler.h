#pragma once

#include "engine/core/Event.h"
#include "engine/widgets/controls/WiredCall.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(PointerEventKind, Down, Up, Click, Enter, Exit, BeginDrag, Drag, EndDrag)

// Pixels from the bottom left.
struct PointerData {
    Vector2 position;
    Vector2 pressPosition;
    Vector2 delta;  // since the last frame
    bool dragging = false;
    int finger = 0;
};
BOOST_DESCRIBE_STRUCT(PointerData, (), (position, pressPosition, delta, dragging, finger))

// Hears of touches on the graphics on and below its object, while it is enabled. It handles the events whose methods it
// overrides; the others go on upward. Each call is guarded alone.
//
//     Enter, Down
//     BeginDrag, then Drag with each move    beyond the drag threshold; if another object has the press, that gets Up
//     Up, Click, EndDrag, Exit               Click to what holds both the graphic of the press and that of the release
//
// Enter and Exit also come as the finger moves, to every object from the graphic's upward.
class PointerHandler : public Component {
private:
    friend class Pointer;

    virtual void OnPointerDown(const PointerData&) { _passed = true; }
    virtual void OnPointerUp(const PointerData&) { _passed = true; }
    virtual void OnPointerClick(const PointerData&) { _passed = true; }
    virtual void OnPointerEnter(const PointerData&) { _passed = true; }
    virtual void OnPointerExit(const PointerData&) { _passed = true; }
    virtual void OnBeginDrag(const PointerData&) { _passed = true; }
    virtual void OnDrag(const PointerData&) { _passed = true; }
    virtual void OnEndDrag(const PointerData&) { _passed = true; }

    bool _passed = false;

    BOOST_DESCRIBE_CLASS(PointerHandler, (Component), (), (), ())
};

struct PointerCall {
    PointerEventKind event;
    WiredCall call;
};
BOOST_DESCRIBE_STRUCT(PointerCall, (), (event, call))

// Handles every event, by the calls that its template states: "calls": [["Click", ["", "OnClose"]]].
class PointerTrigger : public PointerHandler {
public:
    void OnPointerDown(const PointerData&) override { Run(PointerEventKind::Down); }
    void OnPointerUp(const PointerData&) override { Run(PointerEventKind::Up); }
    void OnPointerClick(const PointerData&) override { Run(PointerEventKind::Click); }
    void OnPointerEnter(const PointerData&) override { Run(PointerEventKind::Enter); }
    void OnPointerExit(const PointerData&) override { Run(PointerEventKind::Exit); }
    void OnBeginDrag(const PointerData&) override { Run(PointerEventKind::BeginDrag); }
    void OnDrag(const PointerData&) override { Run(PointerEventKind::Drag); }
    void OnEndDrag(const PointerData&) override { Run(PointerEventKind::EndDrag); }

    std::vector<PointerCall> calls;

private:
    void Run(PointerEventKind event) {
        for (const auto& [kind, call] : std::vector(calls)) {
            if (kind == event && call.target) call.target->Send(call.method, this);
        }
    }

    BOOST_DESCRIBE_CLASS(PointerTrigger, (PointerHandler), (calls), (), ())
};

}  // namespace engine
