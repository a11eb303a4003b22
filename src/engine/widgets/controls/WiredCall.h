#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A callback that a template states: "calls": [["", "OnClickSend"]]. It is sent to the object, so a method with a
// parameter gets the control.
struct WiredCall {
    Weak<SceneObject> target;
    std::string method;
};
BOOST_DESCRIBE_STRUCT(WiredCall, (), (target, method))

// Runs a control's wired calls, then its event; meanwhile it is its class's `current`.
template <class Control>
void NotifyAs(Control& control, const Event<>& event, std::vector<WiredCall> calls = {}) {
    struct Restore {
        Weak<Control> outer;
        ~Restore() { Control::current = outer; }
    } restore{std::exchange(Control::current, &control)};

    const Ref<Control> self(&control);
    for (const WiredCall& call : calls) {
        if (call.target) call.target->Send(call.method, self);
    }
    event.Raise();
}

}  // namespace engine
