#include "engine/time/Timer.h"

#include "engine/core/Callee.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <limits>
#include <map>
#include <memory>
#include <vector>

namespace engine {
namespace {

struct Bound {
    void operator()() const { call(argument); }

    std::function<void(Value)> call;
    Value argument;
};

std::function<void()> WithArgument(std::function<void(Value)> call, Value argument) {
    if (!call) return {};
    return Bound{std::move(call), std::move(argument)};
}

bool IsOver(const std::function<void()>& run) {
    const Bound* bound = run.target<Bound>();
    return bound ? HasLostObject(bound->call) : HasLostObject(run);
}

}  // namespace

// Calls are always taken out before they are destroyed: what they captured may own other handles.
struct Timer::Queue {
    using Place = std::pair<double, uint64_t>;  // due time, number of the scheduling

    struct Call {
        std::shared_ptr<std::function<void()>> run;  // shared, so that it may cancel itself
        TimerHandle* handle = nullptr;
        int times = 1;
        float interval = 0;
        bool (*isOver)(const std::function<void()>& run) = nullptr;  // asked before each call
    };

    static Queue& Get() {
        static Queue queue;
        return queue;
    }

    ~Queue() { Clear(); }

    void Add(float delay, Call call) {
        MainThread::Require("schedules calls");
        Put({Clock::Now() + std::max(0.0f, delay), ++lastNumber}, std::move(call));
    }

    void Put(Place place, Call call) {
        if (TimerHandle* handle = call.handle) {
            handle->_remaining = place.first - Clock::Now();
            if (handle->_paused) place.first = std::numeric_limits<double>::infinity();
            handle->_place = place;
        }
        calls.emplace(place, std::move(call));
    }

    Call Take(Place place) {
        Call call = std::move(calls.extract(place).mapped());
        if (call.handle) call.handle->_place.reset();
        return call;
    }

    void Move(Place place, double due) { Put({due, place.second}, Take(place)); }

    void Run(Place place) {
        Call call = Take(place);
        const auto run = call.run;
        if (call.isOver && call.isOver(*run)) return;
        if (call.times != 1) {
            call.times = std::max(0, call.times - 1);
            // Counted from the due time, so that it doesn't drift; but calls that a long frame missed are dropped.
            const double next = std::max(place.first + call.interval, Clock::Now());
            Put({next, place.second}, std::move(call));
        }
        if (*run) Guarded(*run);
    }

    void Clear() {
        while (!calls.empty()) Take(calls.begin()->first);
    }

    std::map<Place, Call> calls;
    uint64_t lastNumber = 0;
};

void TimerHandle::Cancel() {
    if (_place) Timer::Queue::Get().Take(*_place);
}

void TimerHandle::Pause() {
    if (std::exchange(_paused, true) || !_place) return;
    Timer::Queue::Get().Move(*_place, _place->first);
}

void TimerHandle::Resume() {
    if (!std::exchange(_paused, false) || !_place) return;
    Timer::Queue::Get().Move(*_place, Clock::Now() + _remaining);
}

void Timer::Schedule(TimerHandle& handle, float delay, std::function<void()> call, int times, float interval) {
    Queue& queue = Queue::Get();
    const Queue::Call replaced = handle._place ? queue.Take(*handle._place) : Queue::Call();
    queue.Add(delay, {std::make_shared<std::function<void()>>(std::move(call)), &handle, times,
                      std::max(0.0f, interval), IsOver});
}

// Called in any case: it may tidy up after its component.
void Timer::Schedule(float delay, std::function<void()> call) {
    Queue::Get().Add(delay, {std::make_shared<std::function<void()>>(std::move(call))});
}

void Timer::Schedule(TimerHandle& handle, float delay, std::function<void(Value)> call, Value argument, int times,
                     float interval) {
    Schedule(handle, delay, WithArgument(std::move(call), std::move(argument)), times, interval);
}

void Timer::Schedule(float delay, std::function<void(Value)> call, Value argument) {
    Schedule(delay, WithArgument(std::move(call), std::move(argument)));
}

void Timer::CancelAll() {
    Queue::Get().Clear();
}

void Timer::RunDue() {
    if (Clock::scale <= 0) return;

    Queue& queue = Queue::Get();
    std::vector<Queue::Place> due;
    for (const auto& [place, call] : queue.calls) {
        if (!Clock::Reached(Clock::Now(), place.first)) break;
        due.push_back(place);
    }
    for (const Queue::Place& place : due) {
        if (queue.calls.contains(place)) queue.Run(place);
    }
}

}  // namespace engine
