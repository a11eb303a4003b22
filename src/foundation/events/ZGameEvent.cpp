/*
 * Keeps at most one spare event per class: Free fills an empty slot, and Take empties it again.
 */
#include "foundation/events/ZGameEvent.h"

namespace game {

// Events sent while others end land in the pool again, so it is cleared until nothing is left.
ZEventObjectPool::~ZEventObjectPool() {
    while (!_cached.empty()) Clear();
}

void ZEventObjectPool::Free(Ref<ZGameEvent> event) {
    if (!event) return;
    Ref<ZGameEvent>& cached = _cached[typeid(*event)];
    if (!cached) cached = std::move(event);
}

void ZEventObjectPool::Clear() {
    std::exchange(_cached, {});  // what they carry may send events as it ends
}

Ref<ZGameEvent> ZEventObjectPool::Take(std::type_index type) {
    const auto found = _cached.find(type);
    return found == _cached.end() ? nullptr : std::move(found->second);
}

}  // namespace game
