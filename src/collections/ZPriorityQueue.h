#pragma once

#include <algorithm>
#include <functional>
#include <mutex>
#include <utility>
#include <vector>

namespace game {

// A queue that gives its smallest element first. Any thread: each operation is atomic.
//
// Its heap has a root with the one child 1; every other i has the children 2i and 2i + 1. That decides the order of
// equal elements, which differs from ZMinHeap's.
template <class T>
class ZPriorityQueue {
public:
    // Negative, 0 or positive as the first belongs before, with or after the second.
    using Comparer = std::function<int(const T&, const T&)>;

    explicit ZPriorityQueue(Comparer comparer) : _comparer(std::move(comparer)) {}

    // A null element is ignored.
    void push(T element) {
        if constexpr (std::convertible_to<std::nullptr_t, T> && std::constructible_from<bool, T>) {
            if (!element) return;
        }
        const std::lock_guard lock(_mutex);
        _data.push_back(std::move(element));
        for (size_t i = _data.size() - 1; i > 0 && _comparer(_data[i / 2], _data[i]) > 0; i /= 2) {
            std::swap(_data[i / 2], _data[i]);
        }
    }

    // Both give T's default when the queue is empty.
    T top() const {
        const std::lock_guard lock(_mutex);
        return _data.empty() ? T() : _data.front();
    }
    T pop() {
        const std::lock_guard lock(_mutex);
        if (_data.empty()) return T();
        std::ranges::swap(_data.front(), _data.back());
        T smallest = std::move(_data.back());
        _data.pop_back();
        SiftDown();
        return smallest;
    }

    int size() const {
        const std::lock_guard lock(_mutex);
        return static_cast<int>(_data.size());
    }
    bool empty() const { return size() == 0; }

    // Both go by T's ==, not by the comparer.
    bool isExist(const T& element) const {
        const std::lock_guard lock(_mutex);
        return std::ranges::find(_data, element) != _data.end();
    }
    void remove(const T& element) {
        const std::lock_guard lock(_mutex);
        if (const auto found = std::ranges::find(_data, element); found != _data.end()) _data.erase(found);
        remake();
    }

    // Restores the order after ranks have changed.
    void remake() {
        const std::lock_guard lock(_mutex);
        for (T& element : std::exchange(_data, {})) push(std::move(element));
    }

    // Ascending. Equal elements may come out of the queue in another order afterwards.
    std::vector<T> toArray() {
        const std::lock_guard lock(_mutex);
        std::vector<T> sorted;
        sorted.reserve(_data.size());
        while (!_data.empty()) sorted.push_back(pop());
        _data = sorted;
        return sorted;
    }

    // Visits what toArray gives, under the lock. An action that fails loses no element.
    void forEach(const std::function<void(const T&)>& action) {
        if (!action) return;
        const std::lock_guard lock(_mutex);
        for (const T& element : toArray()) action(element);
        remake();  // the action may have changed ranks
    }

    void clear() {
        const std::lock_guard lock(_mutex);
        _data.clear();
    }

private:
    void SiftDown() {
        // The root's two candidates are itself and its only child.
        for (size_t parent = 0, child = 0; child < _data.size(); parent = child, child *= 2) {
            if (child + 1 < _data.size() && _comparer(_data[child + 1], _data[child]) < 0) ++child;
            if (child == parent || _comparer(_data[parent], _data[child]) <= 0) return;
            std::swap(_data[parent], _data[child]);
        }
    }

    mutable std::recursive_mutex _mutex;  // guards _data
    std::vector<T> _data;
    const Comparer _comparer;
};

}  // namespace game
