#pragma once

#include "engine/core/Log.h"
#include "engine/time/Timer.h"

#include <deque>
#include <functional>
#include <optional>

namespace game {

// A cache whose content goes to a handler at a fixed interval, unless somebody acquires it first. Main thread only.
// The handler may use the pool, but not delete it.
template <class T>
class FixedTimeRecycleObjectPool {
public:
    FixedTimeRecycleObjectPool(std::function<void(T)> recycleHandler, float intervalSeconds)
        : _interval(intervalSeconds), _handler(std::move(recycleHandler)) {}

    void CacheObject(T object) { _cached.push_back(std::move(object)); }

    // The oldest.
    std::optional<T> AcquireObject() {
        if (_cached.empty()) return std::nullopt;
        std::optional<T> object = std::move(_cached.front());
        _cached.pop_front();
        return object;
    }

    // The first pass comes with the next delayed calls, the others by scaled time. Does nothing while running.
    void StartRecycle() {
        if (_timer.Active()) return;
        engine::Timer::Schedule(
            _timer, 0, [this] { OnRecycle(); }, 0, _interval);
    }

    void StopRecycle() { _timer.Cancel(); }

    // Stops, hands over all that is cached and forgets the handler.
    void Dispose() {
        StopRecycle();
        OnRecycle();
        _handler = nullptr;
        _cached.clear();
    }

private:
    void OnRecycle() {
        const auto handler = _handler;
        // What the handler caches again waits for the next pass.
        for (size_t left = _cached.size(); left > 0 && !_cached.empty(); --left) {
            T object = *AcquireObject();
            if (handler) engine::Guarded([&] { handler(std::move(object)); });
        }
    }

    float _interval;
    std::deque<T> _cached;
    std::function<void(T)> _handler;
    engine::TimerHandle _timer;
};

}  // namespace game
