/*
 * Reads archives one after another on a background thread and gives each result back through a
 * future. Add creates the worker on first use and queues the task, the worker's loop runs it, and
 * Wait sleeps until the queue is empty. Stop destroys the worker, so a later Add starts a new one.
 */
#include "engine/assets/ArchiveThread.h"

#include <condition_variable>
#include <deque>
#include <thread>

namespace engine {
namespace {

using Reading = std::packaged_task<ZipReader()>;

class Worker {
public:
    void Add(Reading reading) {
        const std::lock_guard lock(_mutex);
        _unfinished.push_back(std::move(reading));
        _changed.notify_all();
    }

    void Wait() {
        std::unique_lock lock(_mutex);
        _changed.wait(lock, [this] { return _unfinished.empty(); });
    }

private:
    void Run(std::stop_token stop) {
        std::unique_lock lock(_mutex);
        while (_changed.wait(lock, stop, [this] { return !_unfinished.empty(); }) && !stop.stop_requested()) {
            // The task stays in the queue while it runs, so Wait counts it as unfinished. The lock
            // is open meanwhile, but push_back on a deque leaves this reference valid.
            Reading& reading = _unfinished.front();
            lock.unlock();
            reading();
            lock.lock();
            _unfinished.pop_front();
            _changed.notify_all();
        }
    }

    std::mutex _mutex;  // guards _unfinished
    std::condition_variable_any _changed;
    std::deque<Reading> _unfinished;
    // Declared last: it starts once the other members exist, and is stopped and joined before they
    // go.
    std::jthread _thread{[this](std::stop_token stop) { Run(stop); }};
};

std::optional<Worker> worker;

}  // namespace

std::future<ZipReader> ArchiveThread::Add(Reading reading) {
    std::future<ZipReader> archive = reading.get_future();
    if (!worker) worker.emplace();
    worker->Add(std::move(reading));
    return archive;
}

void ArchiveThread::Wait() {
    if (worker) worker->Wait();
}

void ArchiveThread::Stop() {
    worker.reset();
}

}  // namespace engine
