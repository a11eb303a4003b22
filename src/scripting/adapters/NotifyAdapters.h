#pragma once

#include "engine/notify/Notification.h"
#include "scripting/adapters/Adapter.h"

namespace game {

// clang-format off
class MediatorAdapter : public Adaptor<engine::Mediator> {
    std::vector<std::string> ListNotificationInterests() override {
        return Override("ListNotificationInterests", [&] { return Mediator::ListNotificationInterests(); });
    }
    std::vector<std::string> ListNotificationIgnorWhenInactive() override {
        return Override("ListNotificationIgnorWhenInactive", [&] { return Mediator::ListNotificationIgnorWhenInactive(); });
    }
    void UpdateMediatorActiveState() override {
        Override("UpdateMediatorActiveState", [&] { Mediator::UpdateMediatorActiveState(); });
    }
    void HandleNotification(engine::Notification& notification) override;  // an error line when the script has none
    void OnRegister() override { Override("OnRegister", [&] { Mediator::OnRegister(); }); }
    void OnRemove() override { Override("OnRemove", [&] { Mediator::OnRemove(); }); }
    std::string MediatorName() const override {
        return Override(Own("MediatorName"), [&] { return Mediator::MediatorName(); });
    }
    Value ViewComponent() const override {
        return Override(Own("ViewComponent"), [&] { return Mediator::ViewComponent(); });
    }
    void SetViewComponent(const Value& view) override {
        Override(Own("SetViewComponent"), [&] { Mediator::SetViewComponent(view); }, view);
    }
};

class ProxyAdapter : public Adaptor<engine::Proxy> {
    void OnRegister() override { Override("OnRegister", [&] { Proxy::OnRegister(); }); }
    void OnRemove() override { Override("OnRemove", [&] { Proxy::OnRemove(); }); }
    std::string ProxyName() const override { return Override(Own("ProxyName"), [&] { return Proxy::ProxyName(); }); }
    Value Data() const override { return Override(Own("Data"), [&] { return Proxy::Data(); }); }
    void SetData(const Value& data) override { Override(Own("SetData"), [&] { Proxy::SetData(data); }, data); }
};

class HeskCommandAdapter : public Adaptor<engine::Command> {
    void Execute(engine::Notification& notification) override {
        Override("Execute", [&] { Command::Execute(notification); }, notification);
    }
};
// clang-format on

}  // namespace game
