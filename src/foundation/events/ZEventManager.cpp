/*
 * Delivers events synchronously to listeners kept per class, and answers new listeners with a
 * property's current value. Listen registers a callback and then sends a question event; the
 * callbacks made by AddObserver hear it and hand the getter's value to that listener alone.
 * Removal marks a listener first, and Purge takes it out once no dispatch of its class is running.
 */
#include "foundation/events/ZEventManager.h"

#include "engine/core/Callee.h"
#include "engine/core/Log.h"
#include "engine/core/types/TypeInfo.h"

#include <algorithm>

namespace game {

namespace {

// The event's class is logged too, since the exception alone doesn't tell it. As this is noexcept,
// whatever got past Guarded would end the program.
void CallGuarded(const std::type_info& eventType, const auto& call) noexcept {
    engine::Guarded([&] {
        try {
            call();
        } catch (const std::exception& failure) {
            engine::Log::Error("Exception in listener: " + engine::NameOf(eventType));
            engine::Log::Exception(failure);
        }
    });
}

}  // namespace

bool ZEventListener::IsDeleted() const {
    return _isDeleted || HasLostObject(_call);
}

void ZEventListener::CallDelegate(ZGameEvent* event) const noexcept {
    CallGuarded(_eventType, [&] { _call(event); });
}

Ref<ZEventListener> ZEventManager::Listen(const std::type_info& type, Ask ask,
                                          std::function<void(ZGameEvent*)> callback) {
    // Registered before asking, as the answer goes straight to it. Without a getter nobody hears
    // the question, and the callback waits for the first event.
    const Ref<ZEventListener> listener = Add(type, engine::Throwing(std::move(callback)));
    const Ref<ZGameListenEventBase> question = ask();
    question->listener = listener;
    Send(question);
    return listener;
}

void ZEventManager::Send(Ref<ZGameEvent> event) {
    if (!event) return;
    Dispatch(typeid(*event), event.Get());
    ZEventObjectPool::Instance().Free(std::move(event));
}

void ZEventManager::RemoveListener(ZEventListener* listener) {
    Dispatcher* dispatcher = listener ? Find(listener->eventType()) : nullptr;
    if (!dispatcher || std::ranges::count(dispatcher->listeners, listener, &Ref<ZEventListener>::Get) == 0) return;
    listener->MarkDeleted();
    dispatcher->hasDeleted = true;
    dispatcher->Purge();
}

void ZEventManager::RemoveAllListenersForEvent(const ZGameEvent* ofItsClass) {
    Dispatcher* dispatcher = ofItsClass ? Find(typeid(*ofItsClass)) : nullptr;
    if (!dispatcher) return;
    for (const Ref<ZEventListener>& listener : dispatcher->listeners) listener->MarkDeleted();
    dispatcher->hasDeleted = true;
    dispatcher->Purge();
}

Ref<ZEventListener> ZEventManager::Add(const std::type_info& type, std::function<void(ZGameEvent*)> call) {
    return _dispatchers[type].listeners.emplace_back(MakeRef<ZEventListener>(type, std::move(call)));
}

// The owner of a property is a listener too: of the event that asks for the value.
Ref<ZEventListener> ZEventManager::AddObserver(const std::type_info& listenType, Getter getter) {
    const Ref<ZEventListener> observer =
        Add(listenType, [this, &listenType, getter = std::move(getter)](ZGameEvent* question) {
            // It stays null when the getter throws: an asker then gets null, while Send ignores
            // it.
            Ref<ZGameEvent> value;
            CallGuarded(listenType, [&] { value = getter(); });
            const Ref<ZEventListener> asker =
                question ? static_cast<ZGameListenEventBase*>(question)->listener.Lock() : nullptr;
            if (asker) {
                asker->CallDelegate(value.Get());
            } else {
                Send(std::move(value));
            }
        });
    // With no question there is no asker, so the first value goes to all listeners of the
    // property.
    observer->CallDelegate(nullptr);
    return observer;
}

ZEventManager::Dispatcher* ZEventManager::Find(const std::type_info& type) {
    const auto found = _dispatchers.find(type);
    return found == _dispatchers.end() ? nullptr : &found->second;
}

void ZEventManager::Dispatch(const std::type_info& type, ZGameEvent* event) {
    Dispatcher* dispatcher = Find(type);
    if (!dispatcher) return;
    const Ref self(this);
    ++dispatcher->running;
    // Counting down from the size at the start leaves out listeners added meanwhile: with three,
    // 2, 1 and 0 are visited, and a new one lands at 3. Nothing is erased while running is above
    // 0, so the indexes hold.
    for (size_t i = dispatcher->listeners.size(); i-- > 0;) {
        const ZEventListener& listener = *dispatcher->listeners[i];
        if (listener.IsDeleted()) {
            // A listener whose object is gone may never have passed through RemoveListener, so the
            // flag is set here.
            dispatcher->hasDeleted = true;
        } else {
            listener.CallDelegate(event);
        }
    }
    --dispatcher->running;
    dispatcher->Purge();
}

void ZEventManager::Dispatcher::Purge() {
    // While a dispatch runs, hasDeleted stays set, so the outermost one cleans up as it ends.
    if (running > 0 || !std::exchange(hasDeleted, false)) return;
    // They end when the list is in order again: what their callbacks hold may use the bus as it goes.
    const std::vector<Ref<ZEventListener>> before = listeners;
    std::erase_if(listeners, [](const Ref<ZEventListener>& listener) { return listener->IsDeleted(); });
}

}  // namespace game
