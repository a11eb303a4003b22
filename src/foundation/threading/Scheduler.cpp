/*
 * Puts two ways of running queued tasks behind one interface, to which Scheduler forwards its
 * calls. The main-thread kind runs tasks inside Update, from a high and a normal queue. The
 * background kind has one queue, which its worker empties task by task; Stop ends that worker and
 * runs the rest on the caller's thread. TaskScheduler is the shared main-thread instance, whose
 * queues are cleared when the singletons end.
 */
#include "foundation/threading/Scheduler.h"

#include "collections/Singleton.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "foundation/threading/AsynchronousTask.h"

#include <chrono>
#include <thread>
#include <unordered_set>

namespace game::ZIV::Framework::Threading {

using Action = std::function<void()>;
using engine::Ref;

class Scheduler::ISchedulerImplement {
public:
    virtual ~ISchedulerImplement() = default;

    virtual void Add(Ref<IScheduledTask> task) = 0;
    virtual int AddHigh(Action action) = 0;
    virtual int Add(Action action) = 0;
    virtual void Update() = 0;
    virtual void Update(int taskCount) = 0;
    virtual void UpdateCountReset() = 0;
    virtual void Stop() = 0;
    virtual void Restart() = 0;
    virtual void Clear() = 0;
    virtual void Remove(int ticket) = 0;
};

namespace {

class MainThreadScheduler final : public Scheduler::ISchedulerImplement {
public:
    void Add(Ref<IScheduledTask> task) override { _tasks.Enqueue(std::move(task)); }
    int AddHigh(Action action) override { return AddTo(_tasksHigh, std::move(action)); }
    int Add(Action action) override { return AddTo(_tasks, std::move(action)); }

    void Update() override {
        // The high queue is emptied first; a high task that a normal one adds waits for the next
        // update.
        for (Queue* queue : {&_tasksHigh, &_tasks}) {
            while (const auto task = queue->Dequeue()) task->OnSchedule();
        }
    }

    void Update(int taskCount) override {
        _taskCount = taskCount;
        RunCounted(_tasksHigh);
        RunCounted(_tasks);
    }

    void UpdateCountReset() override { _taskCount = 0; }
    void Stop() override {}
    void Restart() override {}

    void Clear() override {
        _tasksHigh.Clear();
        _tasks.Clear();
        _removes.clear();
        // Also ends a counted update when one of its tasks clears the scheduler.
        _taskCount = 0;
    }

    // Only marks the ticket. The task stays queued, and counted, until RunCounted comes to it.
    void Remove(int ticket) override { _removes.insert(ticket); }

private:
    using Queue = AsynchronousNotificationQueue<IScheduledTask>;

    int AddTo(Queue& queue, Action action) {
        auto task = engine::MakeRef<AsynchronousTask>(std::move(action));
        // One counter numbers both queues. The ticket is set before Enqueue, because the queue
        // files a task under the ticket it carries.
        const int ticket = _taskTicket++;
        task->SetTicket(ticket);
        queue.Enqueue(std::move(task));
        engine::MainThread::Wake();
        return ticket;
    }

    void RunCounted(Queue& queue) {
        while (_taskCount > 0) {
            const auto task = queue.Dequeue();
            if (!task) return;
            // A removed task uses up none of the count: with tickets 5, 6 and 7 queued, 5 removed
            // and a count of 2, both 6 and 7 run.
            if (_removes.erase(task->Ticket()) > 0) continue;
            task->OnSchedule();
            // Counted after the call, so a task that resets the count to 0 leaves -1 here, which
            // ends this loop and keeps the normal queue from starting.
            --_taskCount;
        }
    }

    Queue _tasks;
    Queue _tasksHigh;
    std::unordered_set<int> _removes;
    std::atomic<int> _taskTicket = 0;
    int _taskCount = 0;  // how many more tasks the running update may run
};

class BackgroundThreadScheduler final : public Scheduler::ISchedulerImplement {
public:
    BackgroundThreadScheduler() { Start(); }

    void Add(Ref<IScheduledTask> task) override { _tasks.Enqueue(std::move(task)); }
    int AddHigh(Action action) override { return Add(std::move(action)); }
    int Add(Action action) override { return _tasks.Enqueue(engine::MakeRef<AsynchronousTask>(std::move(action))); }

    void Update() override {}
    void Update(int) override { ThrowNotImplemented(); }
    void UpdateCountReset() override { ThrowNotImplemented(); }
    void Remove(int) override { ThrowNotImplemented(); }

    void Stop() override {
        EndWorker();
        while (RunNext()) {
        }
    }

    void Restart() override {
        Stop();
        Start();
    }

    void Clear() override {
        {
            const std::lock_guard lock(_workerMutex);
            // Asks without joining: a running task goes on to its end, and the thread is joined
            // later.
            _worker.request_stop();
        }
        _tasks.Clear();
    }

private:
    [[noreturn]] static void ThrowNotImplemented() {
        throw std::logic_error("The operation is not implemented for a background scheduler.");
    }

    void Start() {
        const std::lock_guard lock(_workerMutex);
        _worker = std::jthread([this](std::stop_token stop) { BackgroundProcess(stop); });
    }

    // Joins outside the lock, since the running task may be stopping the scheduler too.
    void EndWorker() {
        // Declared before the lock and so destroyed after it: the join comes when the mutex is
        // free.
        std::jthread ending;
        const std::lock_guard lock(_workerMutex);
        _worker.request_stop();
        // A thread can't join itself. When a task stops its own scheduler, the worker stays here
        // and leaves its loop after that task.
        if (_worker.get_id() != std::this_thread::get_id()) ending = std::move(_worker);
    }

    void BackgroundProcess(const std::stop_token& stop) {
        // Wait leaves the task queued, so that RunNext takes it under _turn; taken here, it could
        // be overtaken by later ones that Stop runs on another thread.
        while (_tasks.Wait(stop)) {
            RunNext();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // leaves the processor to the frame
        }
    }

    bool RunNext() {
        // Recursive, so that a task calling Stop can run the rest of the queue from within its own
        // turn.
        const std::lock_guard turn(_turn);
        const auto task = _tasks.Dequeue();
        if (task) engine::Guarded([&] { task->OnSchedule(); });
        return static_cast<bool>(task);
    }

    AsynchronousRequestQueue<IScheduledTask> _tasks;
    std::recursive_mutex _turn;  // held from taking a task to its end, so that tasks neither overlap nor overtake
    std::mutex _workerMutex;     // guards _worker
    // Last member, so destroyed first: its destructor joins while the queue and the mutexes still
    // exist.
    std::jthread _worker;
};

}  // namespace

Scheduler::Scheduler(Type type) {
    if (type == Type::MainThread) {
        _implement = std::make_unique<MainThreadScheduler>();
    } else {
        _implement = std::make_unique<BackgroundThreadScheduler>();
    }
}

Scheduler::~Scheduler() {
    Scheduler::Dispose();
}

int Scheduler::Schedule(Action action) {
    return _implement->Add(std::move(action));
}

int Scheduler::ScheduleHigh(Action action) {
    return _implement->AddHigh(std::move(action));
}

void Scheduler::Schedule(Ref<IScheduledTask> task) {
    _implement->Add(std::move(task));
}

void Scheduler::Update(int count) {
    _implement->Update(count);
}

void Scheduler::UpdateCountReset() {
    _implement->UpdateCountReset();
}

void Scheduler::Remove(int ticket) {
    _implement->Remove(ticket);
}

void Scheduler::Update() {
    _implement->Update();
}

void Scheduler::Stop() {
    _implement->Stop();
}

void Scheduler::Restart() {
    _implement->Restart();
    // Lets the next Dispose stop the new thread.
    _disposed = false;
}

void Scheduler::Clear() {
    _implement->Clear();
}

void Scheduler::Dispose() {
    if (!_disposed.exchange(true)) Stop();
}

TaskScheduler& TaskScheduler::instance() {
    static auto& scheduler = *new TaskScheduler;  // never freed: other threads may schedule until the process is gone
    static std::atomic<bool> inUse = false;       // in this run
    // The plain read spares later calls the exchange, which lets just one thread register the
    // cleanup. The cleanup resets the flag, so the first call of another run registers again.
    if (!inUse && !inUse.exchange(true)) {
        Singletons::AtEnd([] {
            inUse = false;
            scheduler.Clear();
        });
    }
    return scheduler;
}

}  // namespace game::ZIV::Framework::Threading
