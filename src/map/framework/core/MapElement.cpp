#include "map/framework/core/MapElement.h"

#include "engine/core/Log.h"

namespace game::ZIV::Framework::Map {

void MapElement::Reinitialise() {
    set_visible(true);
    OnReinitialise();
}

void MapElement::Recycle() {
    set_visible(false);
    OnRecycle();
}

void MapElement::CollectDisplayData(VisibleQueue& queue) {
    const auto lock = Lock();
    engine::Guarded([&] { GetDisplayData(queue); });
}

void MapDisplayData::set_signature(int64_t value) {
    _signature = value;
    _signatureSet = true;
}

void MapDisplayData::set_context(const Value& value) {
    _element = value.If<MapElement>();
    _context = _element ? Value() : value;
}

void VisibleQueue::Add(MapDisplayData& record) {
    if (!_signatures.insert(record.signature()).second) return;
    _objects.emplace_back(&record);
    if (++_waiting < _objects.size()) std::swap(_objects[_waiting - 1], _objects.back());
}

Ref<MapDisplayData> VisibleQueue::GetNext() {
    if (!HasMore()) throw std::out_of_range("no display record is waiting");
    return _objects[--_waiting];
}

void VisibleQueue::Clear() {
    do {
        _signatures.clear();
        _waiting = 0;
        while (!_objects.empty()) {
            const Ref<MapDisplayData> last = std::move(_objects.back());  // its context's end may add more
            _objects.pop_back();
        }
    } while (_waiting > 0);
}

}  // namespace game::ZIV::Framework::Map
