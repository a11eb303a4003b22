#pragma once

#include "engine/core/EngineObject.h"

#include <boost/unordered/unordered_flat_map.hpp>

#include <deque>
#include <functional>
#include <list>
#include <stdexcept>
#include <unordered_set>

namespace game {

// Keeps idle scene objects or components (V) by key, and on demand destroys those that have been idle longest.
// The scene owns them: one that is destroyed meanwhile counts as missing. Main thread only; callbacks may use the pool.
template <class K, class V>
class LRUPool {
public:
    using Action = std::function<void(V*)>;

    // Each callback may be empty.
    explicit LRUPool(uint16_t capacity, std::function<V*(const K&)> create = {}, Action push = {}, Action pop = {},
                     Action destroy = {})
        : _capacity(capacity),
          _create(std::move(create)),
          _onPush(std::move(push)),
          _onPop(std::move(pop)),
          _destroy(std::move(destroy)) {}
    LRUPool(const LRUPool&) = delete;
    LRUPool& operator=(const LRUPool&) = delete;

    // The key's oldest idle object, else a new one, else null. The pop callback gets the result, null too.
    V* Pop(const K& key) {
        V* object = Take(key);
        if (!object && _create) object = _create(key);
        if (_onPop) _onPop(object);
        return object;
    }

    // Ignores a missing object; one that is idle already is a std::invalid_argument.
    void Push(const K& key, V* object) {
        if (!object || object->Destroyed()) return;
        if (!_idleIds.insert(object->Id()).second) {
            throw std::invalid_argument("LRUPool: \"" + object->name + "\" is idle already");
        }
        _byKey[key].push_back(_byAge.insert(_byAge.end(), {key, object, object->Id()}));
        if (_onPush) _onPush(object);
    }

    // Leaves no more idle objects than the capacity.
    void WeedOut() { DestroyDownTo(_capacity); }

    void Clear() { DestroyDownTo(0); }

private:
    struct Idle {
        K key;
        engine::Weak<V> object;
        int32_t id;
    };

    V* Take(const K& key) {
        const auto queue = _byKey.find(key);
        if (queue == _byKey.end()) return nullptr;
        const auto idle = queue->second.front();
        queue->second.pop_front();
        if (queue->second.empty()) _byKey.erase(queue);
        V* object = idle->object;
        _idleIds.erase(idle->id);
        _byAge.erase(idle);
        return object;
    }

    void DestroyDownTo(size_t count) {
        while (_byAge.size() > count) {
            V* oldest = Take(_byAge.front().key);  // the oldest of all is the oldest of its key
            if (oldest && _destroy) _destroy(oldest);
        }
    }

    std::list<Idle> _byAge;  // oldest first, as are the queues
    boost::unordered_flat_map<K, std::deque<typename std::list<Idle>::iterator>, std::hash<K>> _byKey;
    std::unordered_set<int32_t> _idleIds;
    uint16_t _capacity;
    std::function<V*(const K&)> _create;
    Action _onPush;
    Action _onPop;
    Action _destroy;
};

}  // namespace game
