#pragma once

#include "net/game/BaseProxy.h"
#include "net/protocol/ProtoStreams.h"
#include "scripting/adapters/Adapter.h"

#include <set>

namespace game {

// clang-format off
// Its name is that of the constructor, else "Proxy": the name and the data are not forwarded.
class BaseProxyAdapter : public Adaptor<BaseProxy> {
public:
    using Adaptor::Adaptor;

private:
    void OnRegister() override { Override("OnRegister", [&] { BaseProxy::OnRegister(); }); }
    void DoOnRemove() override { Override("DoOnRemove", [&] { BaseProxy::DoOnRemove(); }); }
};
// clang-format on

class ProtocolAdapter : public Adaptor<IGameProtocol> {
    void Encode(ProtoWriter& output) override { Implement("Encode", output); }
    void Decode(ProtoReader& input) override { Implement("Decode", input); }
    int messageCode() override { return Implement<int>(Own("messageCode")); }
    std::string_view signature() override;

    // The name of the class, whatever its ToString says.
    std::string ScriptText() const override { return Class() ? Class()->Name() : ""; }

    std::mutex _mutex;                  // guards _signatures
    std::set<std::string> _signatures;  // every answer so far, since callers keep views of them
};

class IGameProtocolFactoryAdapter : public Adaptor<IGameProtocolFactory> {
    Ref<IGameProtocol> CreateProtocol(int messageCode) override {
        return Implement<Ref<IGameProtocol>>("CreateProtocol", messageCode);
    }
};

class ICommunicationMessageHandlerAdapter : public Adaptor<Communication::ICommunicationMessageHandler> {
    void HandleMessage(IGameProtocol& message, int64_t responseTime) override {
        Implement("HandleMessage", message, responseTime);
    }
};

class ICommunicationMessageBroadcasterAdapter : public Adaptor<Communication::ICommunicationMessageBroadcaster> {
    void Broadcast(std::string_view messageSignature, IGameProtocol& messageBody) override {
        Implement(Marked(Marking::Lasting, "Broadcast"), messageSignature, messageBody);
    }
};

}  // namespace game
