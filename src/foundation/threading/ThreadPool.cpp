#include "foundation/threading/ThreadPool.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"

#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <vector>

namespace game {
namespace {

class Pool {
public:
    void Queue(std::function<void()> work) {
        const std::lock_guard lock(_mutex);
        if (_queue.size() + _busy >= _threads.size() && _threads.size() < ThreadPool::threadLimit) {
            _threads.emplace_back([this](std::stop_token stop) { Serve(stop); });
        }
        _queue.push_back(std::move(work));
        _filled.notify_one();
    }

    void Close() {
        std::vector<std::jthread> ending;  // joined after the lock is given up
        std::unique_lock lock(_mutex);
        _drained.wait(lock, [this] { return _queue.empty() && _busy == 0; });
        ending.swap(_threads);
        for (std::jthread& thread : ending) thread.request_stop();
    }

private:
    void Serve(const std::stop_token& stop) {
        std::unique_lock lock(_mutex);
        while (_filled.wait(lock, stop, [this] { return !_queue.empty(); }) && !stop.stop_requested()) {
            auto work = std::move(_queue.front());
            _queue.pop_front();
            ++_busy;
            lock.unlock();
            engine::Guarded(work);
            engine::MainThread::Post([done = std::move(work)] {});
            lock.lock();
            if (--_busy == 0) _drained.notify_all();
        }
    }

    std::mutex _mutex;  // guards all below
    std::condition_variable_any _filled;
    std::condition_variable _drained;
    std::deque<std::function<void()>> _queue;
    size_t _busy = 0;
    std::vector<std::jthread> _threads;
};

// Never freed, so that other statics may use it while they end.
Pool& ThePool() {
    static Pool& pool = (std::atexit(ThreadPool::Close), *new Pool);
    return pool;
}

}  // namespace

void ThreadPool::Queue(std::function<void()> work) {
    if (!work) throw std::invalid_argument("the thread pool was given no work");
    ThePool().Queue(std::move(work));
}

void ThreadPool::Queue(std::function<void(engine::Value)> work, engine::Value argument) {
    if (!work) return Queue(nullptr);
    Queue(std::bind_front(std::move(work), std::move(argument)));
}

void ThreadPool::Close() {
    ThePool().Close();
}

}  // namespace game
