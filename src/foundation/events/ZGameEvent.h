#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"

#include <typeindex>
#include <unordered_map>

namespace game {

class ZEventListener;

// What travels on the typed event bus, ZEventManager. Its exact class says who hears it.
class ZGameEvent : public Object {
    BOOST_DESCRIBE_CLASS(ZGameEvent, (), (), (), ())
};

// Keeps one sent event of each class for the next Create. Nothing is cleared: an event stays readable after it was
// sent, until it is taken again, and then still has the old values wherever the sender sets none. Main thread only.
class ZEventObjectPool : public Singleton<ZEventObjectPool> {
public:
    ~ZEventObjectPool();

    template <class T>
    Ref<T> GetNew() {
        ZGameEvent* cached = Take(typeid(T)).Detach();
        return cached ? Ref<T>::Adopt(static_cast<T*>(cached)) : MakeRef<T>();
    }

    // Drops the event when one of its class is kept already.
    void Free(Ref<ZGameEvent> event);

    void Clear();

private:
    Ref<ZGameEvent> Take(std::type_index type);

    std::unordered_map<std::type_index, Ref<ZGameEvent>> _cached;  // null while handed out
};

// The base of the event class T.
template <class T>
class ZGameEventBase : public ZGameEvent {
public:
    static Ref<T> Create() { return ZEventObjectPool::Instance().GetNew<T>(); }

    // ZEventManager::Listen<T> of the single bus. Defined in ZEventManager.h.
    static Ref<ZEventListener> Listen(std::function<void(T*)> callback);
};

template <class T>
using ZGameEventBaseNoDefaultCreate = ZGameEventBase<T>;

template <class Pointer>
struct EventField;
template <class Field, class Class>
struct EventField<Field Class::*> {
    using Type = Field;
    using Event = Class;
};

// The Create of an event with a payload, stated by the fields that its arguments go to:
//
//     static constexpr Sets<&PauseMusic::pause, &PauseMusic::where> Create{};
//
// It is called like a function. Being a template, it is compiled only where it is called, so that only the senders and
// listeners of an event need the headers of what it carries.
template <auto first, auto... others>
struct Sets {
    using T = typename EventField<decltype(first)>::Event;

    // Sets nothing.
    Ref<T> operator()() const { return ZGameEventBase<T>::Create(); }

    // Ends with the event's SetTheRest, if it has one.
    Ref<T> operator()(typename EventField<decltype(first)>::Type value,
                      typename EventField<decltype(others)>::Type... values) const {
        Ref<T> event = (*this)();
        event.Get()->*first = std::move(value);
        ((event.Get()->*others = std::move(values)), ...);
        if constexpr (requires { event->SetTheRest(); }) event->SetTheRest();
        return event;
    }
};

}  // namespace game
