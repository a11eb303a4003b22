#include "ui/widgets/canvas/PassThrough.h"

#include "engine/canvas/Pointer.h"
#include "engine/core/RaisedFlag.h"

namespace game {

using engine::Pointer;

void PassThrough::Begin(const SceneObject* own, engine::PointerEventKind event, const engine::PointerData& data) {
    if (_passing) return;
    const engine::RaisedFlag passing(_passing);
    const std::vector<SceneObject*> hits = Pointer::Hits(data);
    _target = nullptr;
    for (auto hit = std::ranges::find(hits, own); hit != hits.end() && !_target; ++hit) {
        if (*hit != own) _target = Pointer::ExecuteUp(*hit, event, data);
    }
    if (_target == own) _target = nullptr;
}

void PassThrough::GoOn(engine::PointerEventKind event, const engine::PointerData& data) const {
    Pointer::Execute(_target, event, data);
}

void PassThrough::End(engine::PointerEventKind event, const engine::PointerData& data) {
    Pointer::Execute(std::exchange(_target, nullptr), event, data);
}

}  // namespace game
