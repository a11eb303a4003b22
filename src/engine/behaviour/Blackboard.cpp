/*
 * Stores values by key and tells observers of changes in a later tick. Set and Unset queue a
 * notice and set one alarm; when it rings, DeliverDue passes on the notices of earlier ticks.
 * Deliver raises the key's channel, then hands the notice to the child blackboards that listen.
 */
#include "engine/behaviour/Blackboard.h"

#include "engine/core/Log.h"

namespace engine::behaviour {

Blackboard::Blackboard(Ref<Blackboard> parent, TreeClock& clock) : _parent(std::move(parent)), _clock(&clock) {}

void Blackboard::Set(std::string_view key, Value value) {
    // The parent comes first, even if this blackboard has a value of its own for the key.
    if (_parent && _parent->IsSet(key)) return _parent->Set(key, std::move(value));
    const auto known = _values.find(key);
    if (known != _values.end() && known->second == value) return;
    Post(key, known == _values.end() ? Change::Added : Change::Changed, value);
    std::swap(_values[std::string(key)], value);  // the old value goes last: its end may write here too
}

void Blackboard::Unset(std::string_view key) {
    const auto known = _values.find(key);
    if (known == _values.end()) return;
    Post(key, Change::Removed, {});
    // Taken out of the map before it is destroyed, since the end of a value may write here.
    _values.extract(known);
}

KeyChannel& Blackboard::Channel(std::string_view key) {
    auto known = _channels.find(key);
    if (known == _channels.end()) known = _channels.emplace(key, MakeRef<KeyChannel>()).first;
    return *known->second;
}

const Value* Blackboard::Find(std::string_view key) const {
    if (const auto known = _values.find(key); known != _values.end()) return &known->second;
    return _parent ? _parent->Find(key) : nullptr;
}

void Blackboard::HearParent(bool hears) {
    if (!_parent) return;
    // Removed first, so that a repeated call doesn't add it twice.
    _parent->_toChildren.Remove(this, &Blackboard::Deliver);
    if (hears) _parent->_toChildren.Add(this, &Blackboard::Deliver);
}

void Blackboard::Post(std::string_view key, Change change, Value value) {
    _notices.push_back({std::string(key), change, std::move(value), _clock->Ticks()});
    if (!_delivery.IsSet()) _delivery.Set(*_clock, 0, [this] { DeliverDue(); });
}

void Blackboard::DeliverDue() {
    // Keeps this alive if an observer drops the last other reference.
    const Ref<Blackboard> self(this);
    // A notice from tick 7 waits until the clock shows 8. What an observer writes meanwhile bears
    // the current tick, so it ends the loop instead of prolonging it.
    while (!_notices.empty() && _notices.front().tick < _clock->Ticks()) {
        const Notice notice = std::move(_notices.front());
        _notices.pop_front();
        Deliver(notice);
    }
    if (!_notices.empty()) _delivery.Set(*_clock, 0, [this] { DeliverDue(); });
}

void Blackboard::Deliver(const Notice& notice) {
    const Ref<Blackboard> self(this);
    if (const auto channel = _channels.find(notice.key); channel != _channels.end()) {
        Guarded([&] { channel->second->onChange.Raise(notice.change, notice.value); });
        channel->second->_forGuards.Raise();
    }
    // Children get it at once, without queueing it again.
    _toChildren.Raise(notice);
}

}  // namespace engine::behaviour
