#pragma once

#include "engine/core/Describe.h"
#include "engine/script/Ordering.h"

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

namespace game {

namespace hashtable_detail {
// Throw std::invalid_argument.
int CheckedCapacity(int capacity);
float CheckedLoadFactor(float loadFactor);
}  // namespace hashtable_detail

// The scripts' table from int keys to objects or texts (T is a Ref, a Value or a string). Its keys come in the order of
// its chains: last bucket first, and in a bucket the newest first. Refilling it after Clear allocates nothing.
template <class T>
class IntHashtable : public engine::Object {
public:
    struct IntHashtableEntry {
        int Key = 0;
        T Value{};
    };

    // Hands out the entries that the table had when the iterator was made.
    class IntHashtableIterator {
    public:
        explicit IntHashtableIterator(std::vector<IntHashtableEntry> entries) : _entries(std::move(entries)) {}

        bool HasNext() const { return _next < _entries.size(); }
        IntHashtableEntry Next() {
            if (!HasNext()) throw std::logic_error("inthashtableiterator");
            return _entries[_next++];
        }

    private:
        std::vector<IntHashtableEntry> _entries;
        size_t _next = 0;
    };

    IntHashtable() : IntHashtable(101) {}
    // A capacity of 0 counts as 1.
    explicit IntHashtable(int initialCapacity, float loadFactor = 0.75f)
        : _heads(hashtable_detail::CheckedCapacity(initialCapacity), none),
          _loadFactor(hashtable_detail::CheckedLoadFactor(loadFactor)) {}

    int Size() const { return static_cast<int>(_nodes.size() - _free.size()); }
    bool IsEmpty() const { return Size() == 0; }

    void Set(int key, T value) {
        if (const int node = Find(key); node != none) return std::swap(_nodes[node].entry.Value, value);
        while (static_cast<float>(Size() + 1) > static_cast<float>(_heads.size()) * _loadFactor) Rehash();
        if (_free.empty()) {
            _free.push_back(static_cast<int>(_nodes.size()));
            _nodes.emplace_back();
        }
        const int node = _free.back();
        _free.pop_back();
        _nodes[node].entry = {key, std::move(value)};
        Link(node);
    }

    // Null or empty for an absent key.
    T Get(int key) const { return TryGetValue(key).value_or(T()); }

    // The scripts' table[key].
    T get_opIndex(int key) const { return Get(key); }
    void set_opIndex(int key, T value) { Set(key, std::move(value)); }

    std::optional<T> TryGetValue(int key) const {
        const int node = Find(key);
        return node == none ? std::nullopt : std::optional<T>(_nodes[node].entry.Value);
    }

    bool ContainsKey(int key) const { return Find(key) != none; }

    // Objects are compared by identity, and numbers in a Value by what they are worth.
    bool Contains(const T& value) const {
        return std::ranges::any_of(Order(), [&](int node) {
            if constexpr (std::same_as<T, engine::Value>) return engine::AreEqual(_nodes[node].entry.Value, value);
            return _nodes[node].entry.Value == value;
        });
    }

    // Returns what Get would have.
    T Remove(int key) {
        int* link = &_heads[Bucket(key)];
        while (*link != none && _nodes[*link].entry.Key != key) link = &_nodes[*link].next;
        if (*link == none) return T();
        Node& node = _nodes[*link];
        _free.push_back(std::exchange(*link, node.next));
        return std::exchange(node.entry.Value, T());
    }

    void Clear() {
        std::ranges::fill(_heads, none);
        _free.clear();
        // The values end while the table is in order, since their destructors may use it.
        std::vector<Node> removed = std::exchange(_nodes, {});
        removed.clear();
        if (_nodes.empty()) _nodes = std::move(removed);
    }

    // Shares the objects with this table.
    engine::Ref<IntHashtable> Clone() const { return engine::MakeRef<IntHashtable>(*this); }
    void opAssign(const IntHashtable& other) {
        IntHashtable copy = other;
        std::swap(*this, copy);
    }

    std::vector<int> GetKeys() const {
        std::vector<int> keys = Order();
        for (int& node : keys) node = _nodes[node].entry.Key;
        return keys;
    }

    std::vector<int> ToOrderedKeys() const {
        std::vector<int> keys = GetKeys();
        std::ranges::sort(keys);
        return keys;
    }

    IntHashtableIterator GetEntryIterator() const {
        std::vector<IntHashtableEntry> entries;
        for (const int node : Order()) entries.push_back(_nodes[node].entry);
        return IntHashtableIterator(std::move(entries));
    }

private:
    static constexpr int none = -1;

    struct Node {
        IntHashtableEntry entry;
        int next = none;
    };

    size_t Bucket(int key) const { return static_cast<size_t>(key & 0x7FFFFFFF) % _heads.size(); }

    int Find(int key) const {
        int node = _heads[Bucket(key)];
        while (node != none && _nodes[node].entry.Key != key) node = _nodes[node].next;
        return node;
    }

    void Link(int node) { _nodes[node].next = std::exchange(_heads[Bucket(_nodes[node].entry.Key)], node); }

    std::vector<int> Order() const {
        std::vector<int> order;
        order.reserve(Size());
        for (auto head = _heads.rbegin(); head != _heads.rend(); ++head) {
            for (int node = *head; node != none; node = _nodes[node].next) order.push_back(node);
        }
        return order;
    }

    void Rehash() {
        const std::vector<int> order = Order();
        _heads.assign(2 * _heads.size() + 1, none);
        for (const int node : order) Link(node);
    }

    std::vector<int> _heads;  // of each bucket's chain, as an index into _nodes
    float _loadFactor;
    std::vector<Node> _nodes;
    std::vector<int> _free;  // nodes that are in no chain

    BOOST_DESCRIBE_CLASS(IntHashtable, (),
                         (Size, IsEmpty, Get, Set, get_opIndex, set_opIndex, TryGetValue, ContainsKey, Contains, Remove,
                          Clear, Clone, opAssign, GetKeys, ToOrderedKeys),
                         (), ())
};

}  // namespace game
