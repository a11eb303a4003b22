#pragma once

#include "net/protocol/IGameProtocol.h"

#include <map>

namespace game::Communication {

class ICommunicationMessageHandler : public virtual Object {
public:
    // The time is RealTimer's milliseconds when the message arrived.
    virtual void HandleMessage(IGameProtocol& message, int64_t responseTime) = 0;

    BOOST_DESCRIBE_CLASS(ICommunicationMessageHandler, (), (HandleMessage), (), ())
};

// Gets the messages that have no handler.
class ICommunicationMessageBroadcaster : public virtual Object {
public:
    virtual void Broadcast(std::string_view messageSignature, IGameProtocol& messageBody) = 0;

    BOOST_DESCRIBE_CLASS(ICommunicationMessageBroadcaster, (), (Broadcast), (), ())
};

class ICommunicationMessageHandlerRegistry : public virtual Object {
public:
    virtual void RegistMessageHandler(std::string_view signature, Ref<ICommunicationMessageHandler> handler) = 0;
    virtual void UnRegistMessageHandler(std::string_view signature) = 0;
    virtual Ref<ICommunicationMessageHandler> GetMessageHandler(std::string_view signature) const = 0;
    virtual void Reset() = 0;
};

// One handler per signature: the first stays, until anybody unregisters it.
class BaseCommunicationMessageHandlerRegistry : public ICommunicationMessageHandlerRegistry {
public:
    void RegistMessageHandler(std::string_view signature, Ref<ICommunicationMessageHandler> handler) override;
    void UnRegistMessageHandler(std::string_view signature) override;
    Ref<ICommunicationMessageHandler> GetMessageHandler(std::string_view signature) const override;
    void Reset() override;

private:
    std::map<std::string, Ref<ICommunicationMessageHandler>, std::less<>> _handlerMap;
};

// Announces a message as a notification of the application's facade, named by its signature.
class NoHandlerMessageBroadcaster : public ICommunicationMessageBroadcaster {
public:
    void Broadcast(std::string_view messageSignature, IGameProtocol& messageBody) override;

    bool enable = true;

    BOOST_DESCRIBE_CLASS(NoHandlerMessageBroadcaster, (ICommunicationMessageBroadcaster), (enable), (), ())
};

}  // namespace game::Communication
