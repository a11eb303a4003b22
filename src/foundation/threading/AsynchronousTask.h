#pragma once

#include "foundation/threading/AsynchronousQueues.h"

#include <atomic>
#include <functional>

namespace game::ZIV::Framework::Threading {

// What a scheduler runs.
class IScheduledTask : public IAsynchronousRequest {
public:
    virtual void OnSchedule() = 0;

    // Logs a line that says what the task is.
    virtual void Output() = 0;
};

// An action as a task.
class AsynchronousTask : public IScheduledTask {
public:
    explicit AsynchronousTask(std::function<void()> action) : _action(std::move(action)) {}

    int Ticket() const override { return _ticket; }
    void SetTicket(int ticket) override { _ticket = ticket; }
    void OnSchedule() override;
    void Output() override;

    // Any thread. The task still takes its turn, but does nothing in it.
    void Cancel() { _cancelled = true; }
    bool Cancelled() const { return _cancelled; }

private:
    int _ticket = 0;
    std::function<void()> _action;
    std::atomic<bool> _cancelled = false;
};

}  // namespace game::ZIV::Framework::Threading
