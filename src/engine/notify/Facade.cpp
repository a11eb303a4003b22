#include "engine/notify/Facade.h"

#include "engine/core/Callee.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <atomic>

namespace engine {
namespace {

std::atomic<Facade*> global = nullptr;  // the game sets it on whichever thread asks first

Facade& PlainFacade() {
    static Facade& plain = *new Facade;
    return plain;
}

}  // namespace

Facade::~Facade() {
    Facade* self = this;
    global.compare_exchange_strong(self, nullptr);
    Clear();
}

Facade& Facade::Global() {
    Facade* set = global;
    return set ? *set : PlainFacade();
}

void Facade::SetGlobal(Facade* facade) {
    global = facade;
}

void Facade::SendNotification(const std::string& name) {
    SendNotification(name, {}, {});
}

void Facade::SendNotification(const std::string& name, const Value& body) {
    SendNotification(name, body, {});
}

void Facade::SendNotification(const std::string& name, const Value& body, const std::string& type) {
    NotifyObservers(MakeRef<Notification>(name, body, type));
}

void Facade::NotifyObservers(Ref<Notification> notification) {
    if (!notification) return;
    if (!notification->cancelled) Deliver(*notification);
    notification->Dispose();
}

void Facade::Deliver(Notification& notification) {
    const auto found = _observers.find(notification.name);
    if (found == _observers.end()) return;

    const Ref<Facade> self(this);
    const std::vector<Observer> snapshot = found->second;
    for (const Observer& observer : snapshot) {
        if (HasLostObject(*observer.call)) {
            Remove(notification.name, observer.call, &Observer::call);
        } else {
            Guarded([&] { (*observer.call)(notification); });
        }
    }
}

void Facade::RegisterProxy(Ref<Proxy> proxy) {
    if (!proxy) throw std::invalid_argument("there is no proxy to register");
    const std::string name = proxy->ProxyName();
    const Ref<Proxy> replaced = std::exchange(_proxies[name], proxy);
    proxy->OnRegister();
}

Proxy* Facade::RetrieveProxy(std::string_view name) const {
    const auto found = _proxies.find(name);
    return found == _proxies.end() ? nullptr : found->second.Get();
}

Ref<Proxy> Facade::RemoveProxy(std::string_view name) {
    const Ref<Proxy> proxy = RetrieveProxy(name);
    if (!proxy) return nullptr;
    _proxies.erase(_proxies.find(name));
    proxy->OnRemove();
    return proxy;
}

void Facade::RegisterMediator(Ref<Mediator> mediator) {
    if (!mediator) throw std::invalid_argument("there is no mediator to register");
    const std::string name = mediator->MediatorName();
    if (HasMediator(name)) return;

    const std::vector<std::string> interests = mediator->ListNotificationInterests();
    const std::vector<std::string> ignorable = mediator->ListNotificationIgnorWhenInactive();
    _mediators[name] = {mediator, interests};
    for (const std::string& interest : interests) {
        const bool mayIgnore = std::ranges::count(ignorable, interest) > 0;
        RegisterObserver(interest, mediator.Get(), [mediator, mayIgnore](Notification& notification) {
            if (mayIgnore) mediator->UpdateMediatorActiveState();
            if (!mayIgnore || mediator->active) mediator->HandleNotification(notification);
        });
    }
    mediator->OnRegister();
}

Mediator* Facade::RetrieveMediator(std::string_view name) const {
    const auto found = _mediators.find(name);
    return found == _mediators.end() ? nullptr : found->second.mediator.Get();
}

Ref<Mediator> Facade::RemoveMediator(std::string_view name) {
    const auto found = _mediators.find(name);
    if (found == _mediators.end()) return nullptr;

    const Registered removed = std::move(_mediators.extract(found).mapped());
    for (const std::string& interest : removed.interests) RemoveObserver(interest, removed.mediator.Get());
    removed.mediator->OnRemove();
    return removed.mediator;
}

void Facade::SetMediatorActive(std::string_view name, bool active) const {
    if (Mediator* mediator = RetrieveMediator(name)) mediator->active = active;
}

void Facade::RegisterCommand(const std::string& name, CommandFactory factory) {
    if (!factory) throw std::invalid_argument("there is no command to register for " + name);
    if (!HasCommand(name)) RegisterObserver(name, &_commands, std::bind_front(&Facade::ExecuteCommand, this, name));
    _commands[name].swap(factory);
}

void Facade::ExecuteCommand(const std::string& name, Notification& notification) const {
    const auto found = _commands.find(name);
    if (found == _commands.end()) return;

    const CommandFactory factory = found->second;
    if (const Ref<Command> command = factory()) command->Execute(notification);
}

void Facade::RemoveCommand(std::string_view name) {
    RemoveObserver(name, &_commands);
    if (const auto found = _commands.find(name); found != _commands.end()) _commands.extract(found);
}

void Facade::RegisterObserver(const std::string& name, const void* context,
                              std::function<void(Notification&)> observer) {
    if (!observer) return;
    _observers[name].push_back({context, std::make_shared<decltype(observer)>(std::move(observer))});
}

void Facade::RegisterObserver(const std::string& name, Ref<Object> context,
                              std::function<void(Notification&)> observer) {
    if (!observer) return;
    RegisterObserver(name, context.Get(), std::move(observer));
    _observers[name].back().kept = std::move(context);
}

void Facade::RemoveObserver(std::string_view name, const void* context) {
    Remove(name, context, &Observer::context);
}

void Facade::RemoveObserver(std::string_view name, Ref<Object> context) {
    RemoveObserver(name, context.Get());
}

template <class T>
void Facade::Remove(std::string_view name, const T& wanted, T Observer::*member) {
    const auto found = _observers.find(name);
    if (found == _observers.end()) return;

    std::vector<Observer>& observers = found->second;
    const auto observer = std::ranges::find(observers, wanted, member);
    if (observer == observers.end()) return;

    const Observer removed = std::move(*observer);  // goes last: what it captured may use the facade
    observers.erase(observer);
    if (observers.empty()) _observers.erase(found);
}

void Facade::Clear() {
    // All are taken out before the first goes.
    const std::tuple taken{std::exchange(_observers, {}), std::exchange(_proxies, {}), std::exchange(_mediators, {}),
                           std::exchange(_commands, {})};
}

void Facade::ClearGlobal() {
    Global().Clear();
    PlainFacade().Clear();
}

}  // namespace engine
