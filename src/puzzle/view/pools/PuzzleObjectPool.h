#pragma once

#include "engine/core/Log.h"
#include "foundation/Engine.h"

#include <functional>
#include <vector>

namespace game {

// A stack of idle objects of the class T, an Object. Main thread only.
template <class T>
class PuzzleObjectPool {
public:
    using Action = std::function<void(T&)>;  // may be empty

    explicit PuzzleObjectPool(Action onGet = {}, Action onRelease = {})
        : _onGet(std::move(onGet)), _onRelease(std::move(onRelease)) {}

    Ref<T> Get() {
        if (_idle.empty()) {
            _idle.push_back(MakeRef<T>());
            ++_countAll;
        }
        const Ref<T> object = _idle.back();
        _idle.pop_back();
        if (_onGet) _onGet(*object);
        return object;
    }

    // It notices a second release only of the object that came back last.
    void Release(T& object) {
        if (!_idle.empty() && _idle.back().Get() == &object) {
            return engine::Log::Error("Internal error. Trying to destroy object that is already released to pool.");
        }
        if (_onRelease) _onRelease(object);
        _idle.emplace_back(&object);
    }

    int countAll() const { return _countAll; }
    int countInactive() const { return int(_idle.size()); }
    int countActive() const { return countAll() - countInactive(); }

private:
    std::vector<Ref<T>> _idle;
    Action _onGet, _onRelease;
    int _countAll = 0;
};

}  // namespace game
