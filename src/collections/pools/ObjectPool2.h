#pragma once

#include "engine/core/Object.h"

#include <deque>
#include <functional>

namespace game {

// Keeps records for reuse, the one recycled first coming back first. T::Dispose() resets a record. Main thread only.
template <class T>
class ObjectPool2 {
public:
    using Factory = std::function<engine::Ref<T>()>;

    // Without a factory, records are made by their constructor. The queue grows as it must, whatever the capacity.
    explicit ObjectPool2([[maybe_unused]] int initialCapacity = -1, Factory factory = {})
        : _factory(factory ? std::move(factory) : DefaultFactoryFunc) {}

    static engine::Ref<T> DefaultFactoryFunc() { return engine::MakeRef<T>(); }

    engine::Ref<T> Allocate() {
        if (_recycled.empty()) return _factory();
        engine::Ref<T> object = std::move(_recycled.front());
        _recycled.pop_front();
        return object;
    }

    // Null is ignored. A record that is recycled twice is handed out twice.
    void Recycle(engine::Ref<T> object) {
        if (!object) return;
        object->Dispose();
        _recycled.push_back(std::move(object));
    }

    // Recycles each item and leaves the collection empty.
    template <class Collection>
        requires requires(Collection collection) { collection.clear(); }
    void Recycle(Collection& objects) {
        for (const auto& object : std::exchange(objects, {})) Recycle(engine::Ref<T>(object));
    }

    void Dispose() { _recycled.clear(); }

private:
    std::deque<engine::Ref<T>> _recycled;
    Factory _factory;
};

}  // namespace game
