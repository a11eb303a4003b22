#pragma once

#include "engine/behaviour/TreeClock.h"
#include "engine/core/Value.h"

#include <deque>

namespace engine::behaviour {

BOOST_DEFINE_ENUM_CLASS(Change, Added, Changed, Removed)

// Where the changes of one key arrive.
class KeyChannel : public Object {
public:
    Event<Change, Value> onChange;

private:
    friend class Blackboard;
    friend class Guard;

    Event<> _forGuards;  // apart, so that an observer's exception can't keep a tree from hearing

    BOOST_DESCRIBE_CLASS(KeyChannel, (), (onChange), (), ())
};

// What a tree and the game tell each other, by key. Writing an equal value tells nobody; other writes and removals
// reach the observers in the next tick, in their order.
//
// It reads what it lacks from its parent, and writes there what the parent holds. Its observers hear the parent's
// changes only while its tree runs.
class Blackboard : public Object {
public:
    explicit Blackboard(Ref<Blackboard> parent = nullptr, TreeClock& clock = TreeClock::Shared());

    // Without the key or a value, T's default; a value of another kind throws.
    template <class T>
    T Get(std::string_view key) const {
        const Value* value = Find(key);
        return value && !value->IsNone() ? value->As<T>() : T();
    }
    Value Get(std::string_view key) const { return Get<Value>(key); }
    bool IsSet(std::string_view key) const { return Find(key); }  // also without a value

    void Set(std::string_view key, Value value = {});
    void Unset(std::string_view key);  // not the parent's

    // After the key they take what Event's Add and Remove take.
    template <class... Handler>
    auto Observe(std::string_view key, Handler&&... handler) {
        return Channel(key).onChange.Add(std::forward<Handler>(handler)...);
    }
    template <class T, class Method>
    void Unobserve(std::string_view key, T* object, Method method) {
        Channel(key).onChange.Remove(object, method);
    }
    KeyChannel& Channel(std::string_view key);

    TreeClock& GetClock() const { return *_clock; }

    std::string name;  // whose it is, for messages

private:
    friend class Root;

    struct Notice {
        std::string key;
        Change change;
        Value value;
        int64_t tick;
    };

    const Value* Find(std::string_view key) const;
    void HearParent(bool hears);
    void Post(std::string_view key, Change change, Value value);
    void DeliverDue();
    void Deliver(const Notice& notice);

    Ref<Blackboard> _parent;
    Ref<TreeClock> _clock;
    std::map<std::string, Value, std::less<>> _values;
    std::map<std::string, Ref<KeyChannel>, std::less<>> _channels;
    std::deque<Notice> _notices;
    Alarm _delivery;
    Event<const Notice&> _toChildren;

    BOOST_DESCRIBE_CLASS(Blackboard, (), ((Value(std::string_view) const)Get, IsSet, Set, Unset, Channel), (), ())
};

}  // namespace engine::behaviour
