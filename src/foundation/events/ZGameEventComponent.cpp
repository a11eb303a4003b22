/*
 * Records what an object registers on its bus and removes it again when the component ends.
 * Records and bus are both held weakly, so either may be gone first.
 */
#include "foundation/events/ZGameEventComponent.h"

namespace game {

// An existing component keeps the bus it has as long as that lives, whatever manager is passed.
ZGameEventComponent& ZGameEventComponent::Create(SceneObject& object, ZEventManager* manager) {
    auto* component = object.Get<ZGameEventComponent>();
    if (!component) {
        component = object.Add<ZGameEventComponent>();
        component->flags = dontSaveFlags;
        component->_eventManager = manager;
    }
    if (!component->_eventManager) component->_eventManager = &ZEventManager::Instance();
    return *component;
}

// On an object that was never active, OnDestroyed doesn't run.
ZGameEventComponent::~ZGameEventComponent() {
    ClearListeners();
}

void ZGameEventComponent::Send(Ref<ZGameEvent> event) {
    if (_eventManager) _eventManager->Send(std::move(event));
}

void ZGameEventComponent::RemoveListener(ZEventListener* listener) {
    std::erase_if(_listeners, [&](const Weak<ZEventListener>& recorded) { return !recorded || recorded == listener; });
    if (_eventManager) _eventManager->RemoveListener(listener);
}

void ZGameEventComponent::ClearListeners() {
    // The list is taken out first, since RemoveListener erases from _listeners and would upset a
    // loop over it.
    for (ZEventListener* listener : std::exchange(_listeners, {})) RemoveListener(listener);
}

Ref<ZEventListener> ZGameEventComponent::Record(Ref<ZEventListener> listener) {
    if (listener) _listeners.emplace_back(listener);
    return listener;
}

}  // namespace game
