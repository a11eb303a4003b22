#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Value.h"

#include <functional>
#include <optional>
#include <utility>

namespace engine {

// Owns at most one delayed call, and takes it along when it goes. Usually a plain member, one per method to be called.
class TimerHandle : public virtual Object {
public:
    TimerHandle() = default;
    TimerHandle(const TimerHandle&) = delete;
    TimerHandle& operator=(const TimerHandle&) = delete;
    ~TimerHandle() override { Cancel(); }

    // A paused call counts. Inside the last of its calls a handle is idle already, and may be armed again.
    bool Active() const { return _place.has_value(); }
    void Cancel();

    // Holds until Resume, also for a call that is scheduled meanwhile.
    void Pause();
    void Resume();

    // For scripts that copy an object with a handle: the call stays with the first.
    void opAssign(const TimerHandle&) { Cancel(); }

private:
    friend class Timer;

    std::optional<std::pair<double, uint64_t>> _place;  // of its call in the queue
    bool _paused = false;
    double _remaining = 0;  // while paused

    BOOST_DESCRIBE_CLASS(TimerHandle, (), (Active, Cancel, Pause, Resume, opAssign), (), ())
};

// Delayed calls, in scaled time. They run after the tweens and before OnAfterFrame, by due time, equals in the order of
// scheduling; never inside Schedule, and what a delayed call schedules waits for the next frame.
class Timer {
public:
    // Replaces the handle's call. Repeated calls come at most once a frame; times 0 means without end.
    static void Schedule(TimerHandle& handle, float delay, std::function<void()> call, int times = 1,
                         float interval = 0);
    static void Schedule(float delay, std::function<void()> call);

    // The same for scripts, whose functions can't use the locals around them.
    static void Schedule(TimerHandle& handle, float delay, std::function<void(Value)> call, Value argument,
                         int times = 1, float interval = 0);
    static void Schedule(float delay, std::function<void(Value)> call, Value argument);

    static void CancelAll();

    // For the frame loop.
    static void RunDue();

private:
    friend class TimerHandle;
    struct Queue;

    // clang-format off
    BOOST_DESCRIBE_CLASS(Timer, (),
                         ((void (TimerHandle&, float, std::function<void()>, int, float)) Schedule,
                          (void (float, std::function<void()>)) Schedule,
                          (void (TimerHandle&, float, std::function<void(Value)>, Value, int, float)) Schedule,
                          (void (float, std::function<void(Value)>, Value)) Schedule, CancelAll),
                         (), ())
    // clang-format on
};

}  // namespace engine
