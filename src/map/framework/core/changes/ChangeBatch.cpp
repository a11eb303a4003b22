/*
 * Gathers field changes and delivers them together. A setter that stores a new value calls
 * ScheduleChange, which has the family's batch record the element and the field's name; the first
 * record also starts a timer without delay. Deliver takes all that is pending and raises the names
 * on each element's event. An element's _notifyIdx and its entry in _pending must agree, so both
 * change together.
 */
#include "map/framework/core/changes/ChangeBatch.h"

#include "engine/core/Log.h"

namespace game::ZIV::Framework::Map {

bool ObservedElement::SetBoolAndAddChange(bool value, bool& field, std::string_view name) {
    return SetAndAddChange(value, field, name);
}
bool ObservedElement::SetByteAndAddChange(uint8_t value, uint8_t& field, std::string_view name) {
    return SetAndAddChange(value, field, name);
}
bool ObservedElement::SetShortAndAddChange(int16_t value, int16_t& field, std::string_view name) {
    return SetAndAddChange(value, field, name);
}
bool ObservedElement::SetIntAndAddChange(int value, int& field, std::string_view name) {
    return SetAndAddChange(value, field, name);
}
bool ObservedElement::SetLongAndAddChange(int64_t value, int64_t& field, std::string_view name) {
    return SetAndAddChange(value, field, name);
}
bool ObservedElement::SetFloatAndAddChange(float value, float& field, std::string_view name) {
    return SetAndAddChange(value, field, name);
}
bool ObservedElement::SetDoubleAndAddChange(double value, double& field, std::string_view name) {
    return SetAndAddChange(value, field, name);
}
bool ObservedElement::SetStringAndAddChange(std::string value, std::string& field, std::string_view name) {
    return SetAndAddChange(std::move(value), field, name);
}

void ObservedElement::ScheduleChange(std::string_view name) {
    if (!onFieldChanged.Empty()) Batch().Record(*this, name);
}

void ObservedElement::ClearFieldChange() {
    const Ref<ObservedElement> self(this);  // a listener or the batch may be its last holder
    onFieldChanged.Clear();
    // The entry stays, with a null element that Deliver skips. Erasing it would shift the places
    // that other elements hold in _notifyIdx.
    if (_notifyIdx >= 0) Batch()._pending[std::exchange(_notifyIdx, -1)].element = nullptr;
}

void ObservedElement::Clear() {
    const Ref<ObservedElement> self(this);
    Batch().Clear();
    onFieldChanged.Clear();
}

void ChangeBatch::Record(ObservedElement& element, std::string_view name) {
    if (element._notifyIdx < 0) {
        element._notifyIdx = static_cast<int>(_pending.size());
        if (_spareNames.empty()) _spareNames.emplace_back();
        _pending.push_back({&element, std::move(_spareNames.back())});
        _spareNames.pop_back();
    }
    std::vector<std::string>& names = _pending[element._notifyIdx].names;
    // A field that changes from 1 to 2 to 3 before the delivery is named once, and listeners then
    // read 3.
    if (std::ranges::find(names, name) == names.end()) names.emplace_back(name);
    if (!_delivery.Active()) engine::Timer::Schedule(_delivery, 0, [this] { Deliver(); });
}

std::vector<ChangeBatch::Changes> ChangeBatch::TakePending() {
    _delivery.Cancel();
    // The indices are reset before a listener runs. What it changes thus opens a new entry in
    // _pending, not one in the batch under delivery.
    for (const Changes& changes : _pending) {
        if (changes.element) changes.element->_notifyIdx = -1;
    }
    return std::exchange(_pending, {});
}

void ChangeBatch::Deliver() {
    std::vector<Changes> batch = TakePending();
    try {
        for (const auto& [element, names] : batch) {
            if (!element) continue;
            for (const std::string& name : names) element->onFieldChanged.RaiseUntilFailure(name);
        }
    } catch (const std::exception& failure) {
        engine::Log::Exception(failure);
    }
    for (Changes& changes : batch) _spareNames.emplace_back(std::move(changes.names)).clear();
    batch.clear();
    // Where listeners have recorded new changes, _pending must keep them, and the old vector is
    // let go.
    if (_pending.empty()) _pending.swap(batch);  // for its room
}

void ChangeBatch::Clear() {
    TakePending();
}

}  // namespace game::ZIV::Framework::Map
