#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Event.h"

#include <map>

namespace engine::behaviour {

class Alarm;

// The time of behaviour trees and blackboards. A tick costs what is due in it, not what waits.
class TreeClock : public Object {
public:
    static TreeClock& Shared();  // the engine moves it by the scaled frame step, after OnFrame

    void Update(float seconds);  // one tick: the alarms that are due, by their time; then the event

    float Delta() const { return _delta; }
    int64_t Ticks() const { return _ticks; }

    Event<> tick;

    // For the frame loop.
    static void UpdateShared();
    static void DropShared();

private:
    friend class Alarm;

    using Alarms = std::multimap<double, Alarm*>;

    Alarms _alarms;
    double _now = 0;
    float _delta = 0;
    int64_t _ticks = 0;

    BOOST_DESCRIBE_CLASS(TreeClock, (), (Shared, Delta, tick), (), ())
};

// One guarded call at a later tick; with 0 seconds, at the next. It goes with its owner.
class Alarm {
public:
    Alarm() = default;
    Alarm(const Alarm&) = delete;
    ~Alarm() { Cancel(); }

    void Set(TreeClock& clock, float seconds, std::function<void()> call);  // takes the place of an earlier one
    void Cancel();
    bool IsSet() const { return static_cast<bool>(_clock); }

private:
    friend class TreeClock;

    Ref<TreeClock> _clock;
    TreeClock::Alarms::iterator _place;
    int64_t _setInTick = 0;
    std::function<void()> _call;
};

}  // namespace engine::behaviour
