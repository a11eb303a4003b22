#pragma once

#include "foundation/components/ZSingleton.h"
#include "foundation/events/ZGameEvent.h"

#include <functional>
#include <typeindex>
#include <unordered_map>
#include <vector>

namespace game {

// A registration on the bus: the handle by which it is removed.
class ZEventListener : public Object {
public:
    ZEventListener(const std::type_info& eventType, std::function<void(ZGameEvent*)> call)
        : _eventType(eventType), _call(std::move(call)) {}

    const std::type_info& eventType() const { return _eventType; }

    void MarkDeleted() { _isDeleted = true; }
    bool IsDeleted() const;  // or a method of a component that is gone

    // What the callback throws is logged.
    void CallDelegate(ZGameEvent* event) const noexcept;

private:
    const std::type_info& _eventType;
    std::function<void(ZGameEvent*)> _call;
    bool _isDeleted = false;
};

// Asks the owners of a property for its value.
class ZGameListenEventBase : public ZGameEvent {
public:
    Weak<ZEventListener> listener;  // the new one that is to get it; null for all
};

template <class T>
class ZGameListenEvent : public ZGameListenEventBase {
public:
    static Ref<ZGameListenEvent> Create(ZEventListener* listener) {
        Ref<ZGameListenEvent> event = ZEventObjectPool::Instance().GetNew<ZGameListenEvent>();
        event->listener = listener;
        return event;
    }
};

// The puzzle's typed event bus. An event reaches the listeners of exactly its class, the newest first. Components
// usually listen through their ZGameEventComponent. Main thread only.
//
// A callback may send, listen and remove: a listener that is added waits for the next event, one that is removed is not
// called any more. What a callback throws is logged, and the next one is called.
class ZEventManager : public ZSingleton::Singleton<ZEventManager> {
public:
    // Where T is a property, the callback gets the current value of each of its getters before this returns. Its
    // argument is null after Send<T>(), and for a getter that gave none. An empty callback gives null.
    template <class T>
    Ref<ZEventListener> Listen(std::function<void(T*)> callback) {
        if (!callback) return nullptr;
        return Listen(typeid(T), AskFor<T>,
                      [callback = std::move(callback)](ZGameEvent* event) { callback(static_cast<T*>(event)); });
    }

    // The same for who knows the class only at run time, as scripts do. `ask` is its AskFor.
    using Ask = Ref<ZGameListenEventBase> (*)();
    Ref<ZEventListener> Listen(const std::type_info& type, Ask ask, std::function<void(ZGameEvent*)> callback);
    template <class T>
    static Ref<ZGameListenEventBase> AskFor() {
        return Ref<ZGameListenEventBase>::Adopt(ZEventObjectPool::Instance().GetNew<ZGameListenEvent<T>>().Detach());
    }

    // Makes T a property, whose current value the getter gives, and sends that value. An empty getter gives null.
    template <class T>
    Ref<ZEventListener> ObserveListen(std::function<Ref<T>()> getter) {
        return getter ? AddObserver(typeid(ZGameListenEvent<T>), std::move(getter)) : nullptr;
    }

    // Afterwards the event goes to the pool, where the sender may still read what listeners wrote. Null is ignored.
    void Send(Ref<ZGameEvent> event);

    // Calls the listeners of T with null.
    template <class T>
    void Send() {
        Dispatch(typeid(T), nullptr);
    }

    // Null is ignored.
    void RemoveListener(ZEventListener* listener);
    void RemoveAllListenersForEvent(const ZGameEvent* ofItsClass);

private:
    using Getter = std::function<Ref<ZGameEvent>()>;

    // The listeners of one class, oldest first.
    struct Dispatcher {
        void Purge();

        std::vector<Ref<ZEventListener>> listeners;
        int running = 0;  // dispatches, nested ones too; while there are any, removed listeners are only marked
        bool hasDeleted = false;
    };

    Ref<ZEventListener> Add(const std::type_info& type, std::function<void(ZGameEvent*)> call);
    Ref<ZEventListener> AddObserver(const std::type_info& listenType, Getter getter);
    Dispatcher* Find(const std::type_info& type);
    void Dispatch(const std::type_info& type, ZGameEvent* event);

    std::unordered_map<std::type_index, Dispatcher> _dispatchers;  // never erased: dispatches hold on to them

    BOOST_DESCRIBE_CLASS(ZEventManager, (ZSingleton::Singleton<ZEventManager>),
                         ((void(Ref<ZGameEvent>))Send, RemoveListener, RemoveAllListenersForEvent), (), ())
};

template <class T>
Ref<ZEventListener> ZGameEventBase<T>::Listen(std::function<void(T*)> callback) {
    return ZEventManager::Instance().Listen<T>(std::move(callback));
}

}  // namespace game
