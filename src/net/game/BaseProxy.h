#pragma once

#include "engine/notify/Notification.h"
#include "net/game/MessageHandlers.h"

namespace game {

// A proxy that receives game messages, through one action per signature. Main thread only.
class BaseProxy : public engine::Proxy, public Communication::ICommunicationMessageHandler {
public:
    using Action = std::function<void(IGameProtocol& message)>;
    using Proxy::Proxy;

    // Replaces this proxy's earlier action. While another handler has the signature at NetFacade, nothing arrives.
    void RegisterMessageHandler(std::string_view signature, Action action);

    // Frees the signature at NetFacade, whoever has it.
    void UnRegisterMessageHandler(std::string_view signature);

    // An action's exception is logged, so it never ends a frame's dispatch.
    void HandleMessage(IGameProtocol& message, int64_t responseTime) final;

    // DoOnRemove, then all signatures are unregistered.
    void OnRemove() final;
    virtual void DoOnRemove() {}

private:
    std::map<std::string, std::shared_ptr<const Action>, std::less<>> _messageMapping;  // shared with a running call

    BOOST_DESCRIBE_CLASS(BaseProxy, (engine::Proxy, Communication::ICommunicationMessageHandler),
                         (RegisterMessageHandler, UnRegisterMessageHandler, DoOnRemove), (), ())
};

}  // namespace game
