#pragma once

#include "engine/notify/Notification.h"

#include <functional>
#include <map>
#include <memory>

namespace engine {

// Keeps proxies, mediators and commands by name, and delivers notifications to them.
//
// Delivery is synchronous and in the order of registration, to those who were registered when it began. What one throws
// is logged, and the next one hears the notification.
class Facade : public virtual Object {
public:
    using CommandFactory = std::function<Ref<Command>()>;

    Facade() = default;
    Facade(const Facade&) = delete;
    ~Facade() override;

    // The facade that was set, so that every sender meets the same overrides; until then a plain one.
    static Facade& Global();
    static void SetGlobal(Facade* facade);

    // The shorter forms call the longest, and that calls NotifyObservers.
    virtual void SendNotification(const std::string& name);
    virtual void SendNotification(const std::string& name, const Value& body);
    virtual void SendNotification(const std::string& name, const Value& body, const std::string& type);
    virtual void NotifyObservers(Ref<Notification> notification);

    // Once a frame, for subclasses.
    virtual void Update() {}

    // Replaces a proxy of the same name. Retrieve and Remove give null for an unknown name, here and for mediators.
    void RegisterProxy(Ref<Proxy> proxy);
    Proxy* RetrieveProxy(std::string_view name) const;
    bool HasProxy(std::string_view name) const { return RetrieveProxy(name); }
    Ref<Proxy> RemoveProxy(std::string_view name);

    // Does nothing while another has that name.
    void RegisterMediator(Ref<Mediator> mediator);
    Mediator* RetrieveMediator(std::string_view name) const;
    bool HasMediator(std::string_view name) const { return RetrieveMediator(name); }
    Ref<Mediator> RemoveMediator(std::string_view name);
    void SetMediatorActive(std::string_view name, bool active) const;

    // One per name of a notification; a new one takes the place of the old.
    void RegisterCommand(const std::string& name, CommandFactory factory);
    bool HasCommand(std::string_view name) const { return _commands.contains(name); }
    void RemoveCommand(std::string_view name);

    // The context only tells the observers of a name apart.
    void RegisterObserver(const std::string& name, const void* context, std::function<void(Notification&)> observer);
    void RemoveObserver(std::string_view name, const void* context);

    // The same for scripts: the context is an object, and is kept for as long as its observer. That ends with the
    // component whose method it is.
    void RegisterObserver(const std::string& name, Ref<Object> context, std::function<void(Notification&)> observer);
    void RemoveObserver(std::string_view name, Ref<Object> context);

    // Lets go of all that is registered, and tells none of it.
    void Clear();

    // For the engine's end: clears the global facade, which stays set, and the plain one.
    static void ClearGlobal();

private:
    template <class T>
    using ByName = std::map<std::string, T, std::less<>>;

    struct Observer {
        const void* context;
        std::shared_ptr<std::function<void(Notification&)>> call;
        Ref<Object> kept;  // the context, where a script gave it
    };
    struct Registered {
        Ref<Mediator> mediator;
        std::vector<std::string> interests;
    };

    void Deliver(Notification& notification);
    void ExecuteCommand(const std::string& name, Notification& notification) const;

    // The first one that has it.
    template <class T>
    void Remove(std::string_view name, const T& wanted, T Observer::*member);

    ByName<std::vector<Observer>> _observers;
    ByName<Ref<Proxy>> _proxies;
    ByName<Registered> _mediators;
    ByName<CommandFactory> _commands;

    // clang-format off
    BOOST_DESCRIBE_CLASS(Facade, (),
                         (Global, (void (const std::string&)) SendNotification,
                          (void (const std::string&, const Value&)) SendNotification,
                          (void (const std::string&, const Value&, const std::string&)) SendNotification,
                          NotifyObservers, Update, RegisterProxy, RetrieveProxy, HasProxy, RemoveProxy,
                          RegisterMediator, RetrieveMediator, HasMediator, RemoveMediator, SetMediatorActive,
                          RegisterCommand, HasCommand, RemoveCommand,
                          (void (const std::string&, Ref<Object>, std::function<void(Notification&)>)) RegisterObserver,
                          (void (std::string_view, Ref<Object>)) RemoveObserver),
                         (), ())
    // clang-format on
};

}  // namespace engine
