#pragma once

#include "engine/core/Describe.h"
#include "engine/core/MergeSort.h"
#include "engine/core/Object.h"

#include <algorithm>
#include <deque>
#include <functional>
#include <span>
#include <stdexcept>
#include <vector>

// Containers that make their items by cloning a prototype (`Ref<T> T::Clone()`) and never throw one away: an addition
// returns a removed item, as its last user left it, before it makes a new one. The caller fills it in.
namespace game {

// The items of the scripts' lists.
class ICloneable : public virtual engine::Object {
public:
    virtual engine::Ref<ICloneable> Clone() = 0;

    BOOST_DESCRIBE_CLASS(ICloneable, (), (Clone), (), ())
};

// A wrong position is a std::out_of_range and changes nothing.
template <class T>
class CachableList : public engine::Object {
public:
    using Item = engine::Ref<T>;

    explicit CachableList(Item prototype) : _prototype(std::move(prototype)) {
        if (!_prototype) throw std::invalid_argument("prototype");
    }

    static engine::Ref<CachableList> Make(Item prototype) {
        return engine::MakeRef<CachableList>(std::move(prototype));
    }

    int Count() const { return _activeCount; }

    Item Add() {
        if (_activeCount == std::ssize(_items)) _items.push_back(_prototype->Clone());
        return _items[_activeCount++];
    }

    Item Insert(int index) {
        if (index < 0 || index > _activeCount) throw std::out_of_range("index");
        Add();
        std::ranges::rotate(Active().subspan(index), Active().end() - 1);
        return _items[index];
    }

    // Adds or removes at the end.
    void EnsureCount(int count) {
        if (count < _activeCount) RemoveRange(count, _activeCount - count);
        while (_activeCount < count) Add();
    }

    Item Get(int index) const { return _items[Checked(index)]; }
    void Set(int index, Item value) { _items[Checked(index)] = std::move(value); }

    Item get_opIndex(int index) const { return Get(index); }
    void set_opIndex(int index, Item value) { Set(index, std::move(value)); }
    bool IsReadOnly() const { return false; }

    // The items are handed out again, so no copy of them would stay true.
    void CopyTo(std::vector<Item>&, int) const { throw std::logic_error("CachableList.CopyTo is not implemented"); }

    // By T's own == where it has one, else by identity. -1 when no active item matches.
    int IndexOf(const Item& item) const {
        for (int i = 0; i < _activeCount; ++i) {
            if (Equal(_items[i], item)) return i;
        }
        return -1;
    }
    bool Contains(const Item& item) const { return IndexOf(item) >= 0; }

    void Swap(int i, int j) { std::swap(_items[Checked(i)], _items[Checked(j)]); }

    // `compare` gives a negative number when its first item belongs before the second.
    void Sort(const std::function<int(const Item&, const Item&)>& compare) {
        // On a copy: a script's comparison may fail half-way, or change the list.
        std::vector<Item> sorted(Active().begin(), Active().end());
        engine::MergeSort(sorted, [&](const Item& a, const Item& b) { return compare(a, b) < 0; });
        std::ranges::move(sorted, _items.begin());
    }

    bool Remove(const Item& item) {
        const int index = IndexOf(item);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }

    // Does nothing on an empty list, whatever the index.
    void RemoveAt(int index) {
        if (_activeCount > 0) RemoveRange(index, 1);
    }

    // The removed items are the next to be reused, in their order.
    void RemoveRange(int index, int count) {
        const std::span<Item> rest = Active().subspan(Checked(index));
        if (count < 0 || count > _activeCount) throw std::out_of_range("count");
        if (count > std::ssize(rest)) throw std::invalid_argument("count+index > activeCount");
        std::ranges::rotate(rest, rest.begin() + count);
        _activeCount -= count;
    }

    void Clear() { _activeCount = 0; }

private:
    static bool Equal(const Item& a, const Item& b) {
        if constexpr (std::equality_comparable<T>) {
            if (a && b) return *a == *b;
        }
        return a == b;
    }

    std::span<Item> Active() { return std::span(_items).first(_activeCount); }

    int Checked(int index) const {
        if (index < 0 || index >= _activeCount) throw std::out_of_range("index");
        return index;
    }

    std::vector<Item> _items;  // the active ones, then those to be reused
    Item _prototype;
    int _activeCount = 0;

    BOOST_DESCRIBE_CLASS(CachableList, (),
                         (Make, Count, Add, Insert, EnsureCount, Get, Set, get_opIndex, set_opIndex, IsReadOnly, CopyTo,
                          IndexOf, Contains, Swap, Sort, Remove, RemoveAt, RemoveRange, Clear),
                         (), ())
};

// Keeps its entries in the caller's map from keys to Ref<T>, which must outlive it. Entries that the map holds already
// count as its own. Values are reused in the order of their removal.
template <class Map>
class CachableDictionary {
public:
    using Key = typename Map::key_type;
    using Item = typename Map::mapped_type;

    CachableDictionary(Map& dictionary, Item prototype) : _entries(dictionary), _prototype(std::move(prototype)) {
        if (!_prototype) throw std::invalid_argument("prototype");
    }

    int Count() const { return static_cast<int>(_entries.size()); }

    Item Add(const Key& key) {
        if (ContainsKey(key)) throw std::invalid_argument("key exists");
        if (_available.empty()) _available.push_back(_prototype->Clone());
        const Item item = _entries.emplace(key, _available.front()).first->second;
        _available.pop_front();
        return item;
    }

    // Throws std::out_of_range for an absent key.
    Item Get(const Key& key) const { return _entries.at(key); }

    // Adds or replaces; a replaced value is not reused.
    void Set(const Key& key, Item value) { _entries.insert_or_assign(key, std::move(value)); }

    bool ContainsKey(const Key& key) const { return _entries.contains(key); }

    std::vector<Key> Keys() const {
        std::vector<Key> keys;
        for (const auto& entry : _entries) keys.push_back(entry.first);
        return keys;
    }

    std::vector<Item> Values() const {
        std::vector<Item> values;
        for (const auto& entry : _entries) values.push_back(entry.second);
        return values;
    }

    // Overwrites the pairs from `index` on. Throws std::out_of_range, and changes nothing, when they are too few.
    void CopyTo(std::vector<std::pair<Key, Item>>& array, int index) const {
        if (index < 0 || std::ssize(array) - index < Count()) throw std::out_of_range("index");
        std::ranges::copy(_entries, array.begin() + index);
    }
    bool IsReadOnly() const { return false; }

    auto begin() const { return _entries.cbegin(); }
    auto end() const { return _entries.cend(); }

    bool Remove(const Key& key) {
        if constexpr (std::convertible_to<std::nullptr_t, Key> && std::constructible_from<bool, Key>) {
            if (!key) throw std::invalid_argument("key is null");
        }
        const auto found = _entries.find(key);
        if (found == _entries.end()) return false;
        _available.push_back(found->second);
        _entries.erase(found);
        return true;
    }

    void Clear() {
        for (const auto& entry : _entries) _available.push_back(entry.second);
        _entries.clear();
    }

private:
    Map& _entries;
    std::deque<Item> _available;
    Item _prototype;
};

}  // namespace game
