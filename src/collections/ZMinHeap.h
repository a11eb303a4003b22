#pragma once

#include "engine/core/Object.h"

#include <vector>

namespace game {

class IMinHeapElement : public virtual engine::Object {
public:
    // Negative when this belongs before the other, 0 when they rank equal.
    virtual int Compare(const IMinHeapElement& other) const = 0;
};

// A binary heap of elements that order themselves, the smallest first. Ranks may change in place as long as their
// order holds. Equal elements come out in an order that the standard heap hasn't.
template <class T>
class ZMinHeap {
public:
    int Count() const { return static_cast<int>(_list.size()); }

    void Push(engine::Ref<T> element) {
        _list.push_back(std::move(element));
        for (size_t i = _list.size() - 1; i > 0 && Before(i, (i - 1) / 2); i = (i - 1) / 2) {
            std::swap(_list[i], _list[(i - 1) / 2]);
        }
    }

    // Null when empty.
    T* GetMin() const { return _list.empty() ? nullptr : _list.front().Get(); }

    // Null when empty.
    engine::Ref<T> Pop() {
        if (_list.empty()) return nullptr;
        std::swap(_list.front(), _list.back());
        engine::Ref<T> smallest = std::move(_list.back());
        _list.pop_back();
        SiftDown();
        return smallest;
    }

    // Calls action(T&) in the order of storage. The action must not push or pop.
    template <class Action>
    void Traverse(Action&& action) const {
        for (size_t i = 0; i < _list.size(); ++i) action(*_list[i]);
    }

private:
    bool Before(size_t a, size_t b) const { return _list[a]->Compare(*_list[b]) < 0; }

    void SiftDown() {
        for (size_t parent = 0;;) {
            size_t choice = parent;
            for (const size_t child : {2 * parent + 1, 2 * parent + 2}) {
                if (child < _list.size() && Before(child, choice)) choice = child;
            }
            if (choice == parent) return;
            std::swap(_list[parent], _list[choice]);
            parent = choice;
        }
    }

    std::vector<engine::Ref<T>> _list;
};

}  // namespace game
