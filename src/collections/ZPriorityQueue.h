#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/core/RaisedFlag.h"

#include <algorithm>
#include <functional>
#include <mutex>
#include <stdexcept>
#include <utility>
#include <vector>

namespace game {

// A queue that gives its smallest element first. Any thread: each operation is atomic. One that fails, because the
// comparer or an action throws, loses no element.
//
// Its heap has a root with the one child 1; every other i has the children 2i and 2i + 1. That decides the order of
// equal elements, which differs from ZMinHeap's.
template <class T>
class ZPriorityQueue : public engine::Object {
public:
    // Negative, 0 or positive as the first belongs before, with or after the second.
    using Comparer = std::function<int(const T&, const T&)>;

    explicit ZPriorityQueue(Comparer comparer) : _comparer(std::move(comparer)) {}
    static engine::Ref<ZPriorityQueue> Make(Comparer comparer) {
        if (!comparer) throw std::invalid_argument("A queue needs a comparer");
        return engine::MakeRef<ZPriorityQueue>(std::move(comparer));
    }

    // A null element is ignored.
    void push(T element) {
        if constexpr (std::convertible_to<std::nullptr_t, T> && std::constructible_from<bool, T>) {
            if (!element) return;
        }
        if constexpr (requires { element.IsNone(); }) {
            if (element.IsNone()) return;
        }
        const auto lock = LockToChange();
        _data.push_back(std::move(element));
        SiftUp(_data.size() - 1);
    }

    // Both give T's default when the queue is empty.
    T top() const {
        const std::lock_guard lock(_mutex);
        return _data.empty() ? T() : _data.front();
    }
    T pop() {
        const auto lock = LockToChange();
        if (_data.empty()) return T();
        MoveSmallestTo(_data.size() - 1);
        T smallest = std::move(_data.back());
        _data.pop_back();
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
        const auto lock = LockToChange();
        if (const auto found = std::ranges::find(_data, element); found != _data.end()) _data.erase(found);
        remake();
    }

    // Restores the order after ranks have changed.
    void remake() {
        const auto lock = LockToChange();
        for (size_t i = 0; i < _data.size(); ++i) SiftUp(i);
    }

    // Ascending. Equal elements may come out of the queue in another order afterwards.
    std::vector<T> toArray() {
        const auto lock = LockToChange();
        for (size_t left = _data.size(); left > 0; --left) MoveSmallestTo(left - 1);
        std::ranges::reverse(_data);
        return _data;
    }

    // Visits what toArray gives, under the lock.
    void forEach(const std::function<void(const T&)>& action) {
        if (!action) return;
        const std::lock_guard lock(_mutex);
        for (const T& element : toArray()) action(element);
        remake();  // the action may have changed ranks
    }

    void clear() {
        const auto lock = LockToChange();
        _data.clear();
    }

private:
    // A comparer could pull the elements from under the operation that asks it.
    [[nodiscard]] std::unique_lock<std::recursive_mutex> LockToChange() {
        std::unique_lock lock(_mutex);
        if (_comparing) throw std::logic_error("A comparer can't change its queue");
        return lock;
    }

    int Compare(size_t a, size_t b) {
        const engine::RaisedFlag comparing(_comparing);
        return _comparer(_data[a], _data[b]);
    }

    // These two only swap, so that no element is lost when the comparer throws.
    void SiftUp(size_t i) {
        for (; i > 0 && Compare(i / 2, i) > 0; i /= 2) std::swap(_data[i / 2], _data[i]);
    }

    // Of the elements up to the last; those before it stay a heap.
    void MoveSmallestTo(size_t last) {
        std::swap(_data[0], _data[last]);
        // The root's two candidates are itself and its only child.
        for (size_t parent = 0, child = 0; child < last; parent = child, child *= 2) {
            if (child + 1 < last && Compare(child + 1, child) < 0) ++child;
            if (child == parent || Compare(parent, child) <= 0) return;
            std::swap(_data[parent], _data[child]);
        }
    }

    mutable std::recursive_mutex _mutex;  // guards _data and _comparing
    std::vector<T> _data;
    bool _comparing = false;
    const Comparer _comparer;

    BOOST_DESCRIBE_CLASS(ZPriorityQueue, (),
                         (Make, push, top, pop, size, empty, isExist, remove, remake, toArray, forEach, clear), (), ())
};

}  // namespace game
