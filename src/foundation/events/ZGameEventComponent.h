#pragma once

#include "foundation/events/ZEventManager.h"

namespace game {

// An object's way onto the typed event bus: what listens through it is removed when the object is destroyed. Once its
// bus is destroyed it neither sends nor registers, until Create binds it to the new one.
class ZGameEventComponent : public Component {
public:
    // In `flags`: neither saved with the scene nor unloaded as unused.
    static constexpr int dontSaveFlags = 1;

    // The object's component, added if need be. Without a manager it is bound to the single bus.
    static ZGameEventComponent& Create(SceneObject& object, ZEventManager* manager = nullptr);

    ~ZGameEventComponent() override;

    // See ZEventManager::Listen.
    template <class T>
    Ref<ZEventListener> Listen(std::function<void(T*)> callback) {
        return _eventManager ? Record(_eventManager->Listen<T>(std::move(callback))) : nullptr;
    }

    // The method is not called any more once its owner is destroyed, though the object may stay.
    template <class T, class Owner, class Class>
    Ref<ZEventListener> Listen(Owner* owner, void (Class::*method)(T*)) {
        return Listen<T>([owner = Weak<Owner>(owner), method](T* event) {
            if (const Ref<Owner> alive = owner.Lock()) (alive.Get()->*method)(event);
        });
    }

    // See ZEventManager::ObserveListen.
    template <class T>
    Ref<ZEventListener> DefineProperty(std::function<Ref<T>()> getter) {
        return _eventManager ? Record(_eventManager->ObserveListen<T>(std::move(getter))) : nullptr;
    }

    // Has every getter of T send its value to all listeners.
    template <class T>
    void NotifyProperty() {
        Send(ZGameListenEvent<T>::Create(nullptr));
    }

    void Send(Ref<ZGameEvent> event);

    template <class T>
    void Send() {
        if (_eventManager) _eventManager->Send<T>();
    }

    void RemoveListener(ZEventListener* listener);
    void ClearListeners();

private:
    void OnDestroyed() override { ClearListeners(); }

    Ref<ZEventListener> Record(Ref<ZEventListener> listener);

    Weak<ZEventManager> _eventManager;
    std::vector<Weak<ZEventListener>> _listeners;  // the bus owns them
};

}  // namespace game
