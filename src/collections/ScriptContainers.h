#pragma once

#include "collections/Cachable.h"
#include "collections/LimitedQueue.h"
#include "engine/script/Ordering.h"

#include <algorithm>
#include <functional>
#include <unordered_map>
#include <vector>

// The containers that script classes derive from. Taking from an empty one, a wrong index and a missing key throw
// std::out_of_range. What is taken out ends only when the container is whole again: its destructor may come back to it.
namespace game {

// Passes for a List, so native code can share it.
class ObjectList : public engine::List {
public:
    using Value = engine::Value;

    int Count() const { return static_cast<int>(items.size()); }
    Value get_opIndex(int index) const { return items.at(index); }
    int IndexOf(const Value& item) const;
    bool Contains(const Value& item) const { return IndexOf(item) >= 0; }

    void set_opIndex(int index, const Value& item) { items.at(index) = item; }
    void Add(const Value& item) { items.push_back(item); }
    void Insert(int index, const Value& item);
    void RemoveAt(int index);
    bool Remove(const Value& item);
    void Clear() { std::exchange(items, {}); }

    // Stable. Without a comparison the items order themselves: see engine::CompareValues.
    void Sort(const std::function<int(const Value&, const Value&)>& compare = {});

    BOOST_DESCRIBE_CLASS(ObjectList, (engine::List),
                         (Count, get_opIndex, IndexOf, Contains, set_opIndex, Add, Insert, RemoveAt, Remove, Clear,
                          Sort),
                         (), ())
};

// Passes for a Map. Key is int32_t, int64_t or std::string.
template <class Key>
class KeyedDictionary : public engine::Map {
public:
    using Value = engine::Value;

    int Count() const { return static_cast<int>(Map::Count()); }
    bool ContainsKey(const Key& key) const { return Find(key) != nullptr; }
    Value TryGetValue(const Key& key) const { return ContainsKey(key) ? *Find(key) : Value(); }
    Value get_opIndex(const Key& key) const {
        if (!ContainsKey(key)) throw std::out_of_range("there is no key " + Value(key).ToText());
        return *Find(key);
    }

    // In the order of adding.
    std::vector<Value> Keys() const { return Column(&Entry::first); }
    std::vector<Value> Values() const { return Column(&Entry::second); }

    void set_opIndex(const Key& key, const Value& value) { Set(key, value); }
    void Add(const Key& key, const Value& value) {
        if (ContainsKey(key)) throw std::invalid_argument("there is a key " + Value(key).ToText() + " already");
        Set(key, value);
    }
    bool Remove(const Key& key) { return Map::Remove(key); }

private:
    std::vector<Value> Column(Value Entry::*part) const {
        std::vector<Value> column;
        for (const Entry& entry : Entries()) column.push_back(entry.*part);
        return column;
    }

    BOOST_DESCRIBE_CLASS(KeyedDictionary, (engine::Map),
                         (Count, ContainsKey, TryGetValue, get_opIndex, Keys, Values, set_opIndex, Add, Remove, Clear),
                         (), ())
};

struct DictionaryLong : KeyedDictionary<int64_t> {};
struct DictionaryInt : KeyedDictionary<int32_t> {};
struct DictionaryString : KeyedDictionary<std::string> {};
BOOST_DESCRIBE_STRUCT(DictionaryLong, (KeyedDictionary<int64_t>), ())
BOOST_DESCRIBE_STRUCT(DictionaryInt, (KeyedDictionary<int32_t>), ())
BOOST_DESCRIBE_STRUCT(DictionaryString, (KeyedDictionary<std::string>), ())

// The scripts' LimitedQueue too: without a limit it is a plain queue.
class ObjectQueue : public engine::Object {
public:
    using Value = engine::Value;

    static engine::Ref<ObjectQueue> Make(int limit, const std::vector<Value>& collection = {});

    int Limit() const { return _items.Limit; }
    void set_Limit(int limit) { _items.Limit = limit; }

    void Enqueue(const Value& item) { _items.Enqueue(item); }
    Value Peek() const { return _items.Peek(); }
    Value Dequeue() { return _items.Dequeue(); }
    void Clear() { _items.Clear(); }

    int Count() const { return _items.Count(); }
    bool Contains(const Value& item) const {
        return std::ranges::any_of(_items, std::bind_front(engine::AreEqual, item));
    }
    std::vector<Value> ToArray() const { return _items.ToArray(); }
    void opAssign(const ObjectQueue& other) {
        ObjectQueue copy = other;
        std::swap(*this, copy);
    }

private:
    LimitedQueue<Value> _items;

    BOOST_DESCRIBE_CLASS(ObjectQueue, (),
                         (Make, Limit, set_Limit, Enqueue, Peek, Dequeue, Clear, Count, Contains, ToArray, opAssign),
                         (), ())
};

template <class T>
class StackOf : public engine::Object {
public:
    void Push(T item) { _items.push_back(std::move(item)); }
    T Peek() const {
        if (_items.empty()) throw std::out_of_range("the stack is empty");
        return _items.back();
    }
    T Pop() {
        T top = Peek();
        _items.pop_back();
        return top;
    }
    void Clear() { std::exchange(_items, {}); }

    int Count() const { return static_cast<int>(_items.size()); }
    bool Contains(const T& item) const { return std::ranges::any_of(_items, std::bind_front(engine::AreEqual, item)); }
    std::vector<T> ToArray() const { return {_items.rbegin(), _items.rend()}; }  // the top first
    void opAssign(const StackOf& other) {
        StackOf copy = other;
        std::swap(*this, copy);
    }

private:
    std::vector<T> _items;

    BOOST_DESCRIBE_CLASS(StackOf, (), (Push, Peek, Pop, Clear, Count, Contains, ToArray, opAssign), (), ())
};

struct ObjectStack : StackOf<engine::Value> {};
struct StackInt : StackOf<int> {};
BOOST_DESCRIBE_STRUCT(ObjectStack, (StackOf<engine::Value>), ())
BOOST_DESCRIBE_STRUCT(StackInt, (StackOf<int>), ())

// A CachableDictionary together with its map, since a script can't promise that a map of its own lives long enough.
using CloneablesByKey = std::unordered_map<engine::Value, engine::Ref<ICloneable>>;
class ObjectCachableDictionary : public engine::Object,
                                 private std::tuple<CloneablesByKey>,
                                 public CachableDictionary<CloneablesByKey> {
public:
    explicit ObjectCachableDictionary(Item prototype)
        : CachableDictionary(std::get<0>(static_cast<tuple&>(*this)), std::move(prototype)) {}
    static engine::Ref<ObjectCachableDictionary> Make(Item prototype) {
        return engine::MakeRef<ObjectCachableDictionary>(std::move(prototype));
    }

    BOOST_DESCRIBE_CLASS(ObjectCachableDictionary, (),
                         (Make, Count, Add, Get, Set, ContainsKey, Keys, Values, CopyTo, IsReadOnly, Remove, Clear), (),
                         ())
};

}  // namespace game
