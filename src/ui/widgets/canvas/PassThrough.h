#pragma once

#include "engine/canvas/PointerHandler.h"
#include "foundation/Engine.h"

namespace game {

// Hands a press or a drag on to what lies behind an object, and remembers who took it.
class PassThrough {
public:
    // To the first behind `own` that handles the event.
    void Begin(const SceneObject* own, engine::PointerEventKind event, const engine::PointerData& data);

    // To the one that took it, if any; End also forgets that one.
    void GoOn(engine::PointerEventKind event, const engine::PointerData& data) const;
    void End(engine::PointerEventKind event, const engine::PointerData& data);

private:
    Weak<SceneObject> _target;
    bool _passing = false;  // what lies behind may pass it on in turn, but never in a circle
};

}  // namespace game
