#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

#include <functional>
#include <memory>

namespace game::ZIV::Framework::Threading {

class IScheduledTask;

// Runs queued work in the order of its tickets: on the main thread when it is updated, or one piece after another on
// a thread of its own, where what the work holds ends too. Any thread may schedule.
class Scheduler : public engine::Object {
public:
    enum class Type { MainThread, BackgroundThread };
    class ISchedulerImplement;

    explicit Scheduler(Type type);
    ~Scheduler() override;  // disposes; never from one of the scheduler's own tasks

    // Both return the ticket. Only the main-thread kind has priorities.
    int Schedule(std::function<void()> action);
    int ScheduleHigh(std::function<void()> action);

    // The main-thread kind keeps the ticket that the task carries, and refuses one that is already queued.
    void Schedule(engine::Ref<IScheduledTask> task);

    // These three are for the main-thread kind, on the main thread; the background kind throws std::logic_error.
    //
    // Update runs up to `count` tasks, high ones first, also those scheduled meanwhile. A task's exception ends it
    // and reaches the caller; the other tasks stay. UpdateCountReset ends it after the running task.
    void Update(int count);
    void UpdateCountReset();
    void Remove(int ticket);

    // Runs all tasks of the main-thread kind, even removed ones.
    void Update();

    // Ends the background kind's thread, then runs what is queued on the calling one. What is scheduled afterwards
    // waits for another Stop, or for Restart, which stops and then starts a new thread.
    void Stop();
    void Restart();

    // Drops what is queued. The background kind stops too.
    void Clear();

    // Stops, the first time.
    virtual void Dispose();

private:
    std::unique_ptr<ISchedulerImplement> _implement;
    std::atomic<bool> _disposed = false;

    BOOST_DESCRIBE_CLASS(Scheduler, (),
                         ((int(std::function<void()>))Schedule, ScheduleHigh, UpdateCountReset, Remove, Clear), (), ())
};

// The main-thread scheduler that the main loop updates once a frame.
class TaskScheduler : public Scheduler {
public:
    TaskScheduler() : Scheduler(Type::MainThread) {}

    // Lives as long as the process, but what is queued ends with the singletons: no task reaches into the next run.
    static TaskScheduler& instance();

    BOOST_DESCRIBE_CLASS(TaskScheduler, (Scheduler), (instance), (), ())
};

}  // namespace game::ZIV::Framework::Threading

namespace game {
using ZIV::Framework::Threading::Scheduler;
using ZIV::Framework::Threading::TaskScheduler;
}  // namespace game
