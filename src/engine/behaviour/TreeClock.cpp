#include "engine/behaviour/TreeClock.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"

namespace engine::behaviour {
namespace {

Ref<TreeClock> sharedClock;

}  // namespace

TreeClock& TreeClock::Shared() {
    if (!sharedClock) sharedClock = MakeRef<TreeClock>();
    return *sharedClock;
}

void TreeClock::Update(float seconds) {
    const Ref<TreeClock> self(this);
    _delta = std::max(0.0f, seconds);
    _now += _delta;
    ++_ticks;
    // What is set meanwhile is due no earlier than now, and so stands behind all that was due.
    while (!_alarms.empty() && _alarms.begin()->first <= _now && _alarms.begin()->second->_setInTick < _ticks) {
        Alarm& alarm = *_alarms.begin()->second;
        const std::function<void()> call = std::move(alarm._call);
        alarm.Cancel();
        Guarded(call);
    }
    tick.Raise();
}

void TreeClock::UpdateShared() {
    if (sharedClock) sharedClock->Update(Clock::Delta());
}

void TreeClock::DropShared() {
    if (sharedClock) sharedClock->tick.Clear();
    sharedClock = nullptr;
}

void Alarm::Set(TreeClock& clock, float seconds, std::function<void()> call) {
    constexpr double lostByRounding = 1e-5;
    Cancel();
    _clock = &clock;
    _place = clock._alarms.emplace(clock._now + std::max(0.0, seconds - lostByRounding), this);
    _setInTick = clock._ticks;
    _call = std::move(call);
}

void Alarm::Cancel() {
    if (!_clock) return;
    _clock->_alarms.erase(_place);
    _clock = nullptr;
    _call = nullptr;
}

}  // namespace engine::behaviour
