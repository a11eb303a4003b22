#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Value.h"

#include <string>
#include <vector>

namespace engine {

// A named message on its way through a Facade.
class Notification : public virtual Object {
public:
    explicit Notification(std::string name = {}, Value body = {}, std::string type = {})
        : name(std::move(name)), body(std::move(body)), type(std::move(type)) {}

    // Called once: after the last observer, or in place of the delivery when cancelled is set.
    virtual void Dispose() {}

    std::string name;
    Value body;
    std::string type;
    bool cancelled = false;

    BOOST_DESCRIBE_CLASS(Notification, (), (name, body, type, cancelled, Dispose), (), ())
};

// Keeps a part of the game's data, under a name.
class Proxy : public virtual Object {
public:
    explicit Proxy(std::string name = "Proxy") : _name(std::move(name)) {}

    virtual std::string ProxyName() const { return _name; }
    virtual Value Data() const { return _data; }
    virtual void SetData(const Value& data) { _data = data; }

    virtual void OnRegister() {}
    virtual void OnRemove() {}

private:
    std::string _name;
    Value _data;

    BOOST_DESCRIBE_CLASS(Proxy, (), (ProxyName, Data, SetData, OnRegister, OnRemove), (), ())
};

// Stands between a view and the notifications that concern it.
class Mediator : public virtual Object {
public:
    explicit Mediator(std::string name = "Mediator") : _name(std::move(name)) {}

    virtual std::string MediatorName() const { return _name; }
    virtual Value ViewComponent() const { return _view; }
    virtual void SetViewComponent(const Value& view) { _view = view; }

    virtual void OnRegister() {}
    virtual void OnRemove() {}

    // Both are read once, when it is registered. For a name on the second list UpdateMediatorActiveState is called
    // first, and a mediator that is not active then doesn't get the notification.
    virtual std::vector<std::string> ListNotificationInterests() { return {}; }
    virtual std::vector<std::string> ListNotificationIgnorWhenInactive() { return {}; }

    virtual void HandleNotification(Notification&) {}
    virtual void UpdateMediatorActiveState() {}
    virtual void UpdateMediatorDontRecycleOnce() {}

    bool active = true;

private:
    std::string _name;
    Value _view;

    BOOST_DESCRIBE_CLASS(Mediator, (),
                         (active, MediatorName, ViewComponent, SetViewComponent, OnRegister, OnRemove,
                          ListNotificationInterests, ListNotificationIgnorWhenInactive, HandleNotification,
                          UpdateMediatorActiveState, UpdateMediatorDontRecycleOnce),
                         (), ())
};

// Made anew for each notification of the name that it is registered for.
class Command : public virtual Object {
public:
    virtual void Execute(Notification&) {}

    BOOST_DESCRIBE_CLASS(Command, (), (Execute), (), ())
};

}  // namespace engine
