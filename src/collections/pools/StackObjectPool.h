#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <vector>

namespace game::Pylon::CM {

// A pool of plain objects that hands out the one released last. Any thread, Init excepted.
template <class T>
class ObjectPool {
public:
    using CreateFunc = std::function<std::unique_ptr<T>()>;
    using ResetAction = std::function<void(T&)>;

    explicit ObjectPool(int poolSize, CreateFunc create = {}, ResetAction reset = {}) {
        Init(poolSize, std::move(create), std::move(reset));
    }

    // Begins anew with that many objects. Without `create` they are made by their constructor; `reset` is given each
    // released one. Both run outside the lock.
    void Init(int poolSize, CreateFunc create = {}, ResetAction reset = {}) {
        if (poolSize < 0) throw std::out_of_range("poolSize");
        _create = create ? std::move(create) : [] { return std::make_unique<T>(); };
        _reset = std::move(reset);
        _stack.resize(poolSize);
        std::ranges::generate(_stack, _create);
    }

    std::unique_ptr<T> GetObject() {
        if (const std::lock_guard lock(_mutex); !_stack.empty()) {
            std::unique_ptr<T> object = std::move(_stack.back());
            _stack.pop_back();
            return object;
        }
        return _create();
    }

    // Null is ignored.
    void ReleaseObject(std::unique_ptr<T> object) {
        if (!object) return;
        if (_reset) _reset(*object);
        const std::lock_guard lock(_mutex);
        _stack.push_back(std::move(object));
    }

    int Count() const {
        const std::lock_guard lock(_mutex);
        return static_cast<int>(_stack.size());
    }

    // The pooled objects, the next to be handed out first. For a time when no other thread uses the pool.
    std::vector<T*> GetIter() const {
        std::vector<T*> objects;
        for (auto object = _stack.rbegin(); object != _stack.rend(); ++object) objects.push_back(object->get());
        return objects;
    }

    void Clear() {
        const std::lock_guard lock(_mutex);
        _stack.clear();
    }

private:
    mutable std::mutex _mutex;  // guards _stack
    std::vector<std::unique_ptr<T>> _stack;
    CreateFunc _create;
    ResetAction _reset;
};

}  // namespace game::Pylon::CM
