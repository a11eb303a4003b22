#pragma once

#include <algorithm>
#include <deque>
#include <limits>
#include <stdexcept>
#include <vector>

namespace game {

// A first-in first-out queue that drops its oldest item to make room for a new one.
template <class T>
class LimitedQueue : private std::deque<T> {
    using Items = std::deque<T>;

public:
    LimitedQueue() = default;
    explicit LimitedQueue(int limit) : Limit(limit) {
        if (limit < 0) throw std::out_of_range("limit");
    }
    // Takes the whole collection, also beyond the limit.
    template <class Collection>
    LimitedQueue(int limit, const Collection& collection)
        : Items(std::begin(collection), std::end(collection)), Limit(limit) {}

    // Drops one item at most, so a queue that is over its limit keeps its length, and the newest item is always kept.
    void Enqueue(T item) {
        const bool full = Count() >= Limit && !empty();
        Items::push_back(std::move(item));
        if (full) Dequeue();
    }

    // Both throw std::out_of_range when the queue is empty.
    const T& Peek() const { return Items::at(0); }
    T Dequeue() {
        T item = std::move(Items::at(0));
        Items::pop_front();
        return item;
    }

    int Count() const { return static_cast<int>(size()); }
    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }
    std::vector<T> ToArray() const { return {begin(), end()}; }
    void Clear() { Items().swap(*this); }

    // Oldest first.
    using Items::begin;
    using Items::empty;
    using Items::end;
    using Items::size;
    using typename Items::const_iterator;
    using typename Items::value_type;

    int Limit = std::numeric_limits<int>::max();
};

}  // namespace game
