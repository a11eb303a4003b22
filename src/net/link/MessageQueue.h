#pragma once

#include <algorithm>
#include <mutex>
#include <optional>
#include <vector>

namespace game::net {

// First in, first out, between a socket's thread and the main thread. Any thread. Unlike a deque it keeps its room,
// so steady traffic allocates nothing.
template <class T>
class MessageQueue {
public:
    void Push(T item) {
        const std::lock_guard lock(_mutex);
        _items.push_back(std::move(item));
    }

    std::optional<T> Pop() {
        const std::lock_guard lock(_mutex);
        if (_first == _items.size()) return std::nullopt;
        std::optional<T> item = std::move(_items[_first]);
        Drop(1);
        return item;
    }

    // Appends the oldest items, `most` at most, to another queue.
    void MoveTo(MessageQueue& target, size_t most) {
        const std::scoped_lock lock(_mutex, target._mutex);
        const size_t count = std::min(most, _items.size() - _first);
        std::move(_items.begin() + _first, _items.begin() + _first + count, std::back_inserter(target._items));
        Drop(count);
    }

    size_t Count() const {
        const std::lock_guard lock(_mutex);
        return _items.size() - _first;
    }

    template <class Test>
    size_t CountIf(Test test) const {
        const std::lock_guard lock(_mutex);
        return std::count_if(_items.begin() + _first, _items.end(), test);
    }

    void Clear() {
        std::vector<T> dropped;  // their destructors run without the lock
        const std::lock_guard lock(_mutex);
        dropped.swap(_items);
        _first = 0;
    }

private:
    void Drop(size_t count) {
        _first += count;
        if (_first * 2 < _items.size()) return;
        _items.erase(_items.begin(), _items.begin() + _first);
        _first = 0;
    }

    mutable std::mutex _mutex;  // guards the two below
    std::vector<T> _items;
    size_t _first = 0;  // those before it were taken
};

}  // namespace game::net
