#pragma once

#include "net/game/IChannel.h"
#include "net/game/MessageHandlers.h"

namespace game::Communication {

// The message layer of the game connection: sends requests, keeps the last ones for after a reconnect, and hands
// received messages to their handlers within a budget per frame. Main thread only.
class CommunicationManager {
public:
    static constexpr size_t MAX_SEND_MSG_CACHE = 20;
    static constexpr double dispatchBudget = 0.002;  // seconds

    // The channel and the factory must outlive it. Without a registry it makes the plain one.
    CommunicationManager(IChannel& channel, ICommunicationMessageFactory& factory,
                         Ref<ICommunicationMessageHandlerRegistry> registry,
                         Ref<ICommunicationMessageBroadcaster> broadcaster);

    // On a connection that resumes a session, requests with an order id wait for SendMessageReconnect.
    void TryConnect(bool resumes = false);
    void SendMessage(Ref<Object> message, bool withoutOrderId, bool addCache);

    // Handles at least one message when one waits. A handler's exception ends the call; the other messages stay.
    void Update(bool forceReceiveAll);

    // Sends the cached requests behind that order id again, under new ids, and drops the others. They stay cached,
    // since the link may break once more before they arrive; until then, a second call does nothing.
    // False, with the cache as it was, when the server lacks requests that are no longer in it.
    bool SendMessageReconnect(int serverReceiveOrderId);
    void ClearSendCacheQueue() { _sendMsgsCacheQueue.clear(); }

    void RegistMessageHandler(std::string_view signature, Ref<ICommunicationMessageHandler> handler);
    void UnRegistMessageHandler(std::string_view signature) { _registry->UnRegistMessageHandler(signature); }
    void Reset() { _registry->Reset(); }

    // Is offered every message first; true consumes it.
    std::function<bool(std::string_view signature, IGameProtocol& message)> messageInterpretor;

    // The last sequence but 0 among the messages that were dispatched.
    int ProcessedServerSeq = 0;

private:
    struct SendCache {
        Ref<Object> message;
        std::optional<uint16_t> orderId;
        uint16_t follows = 0;  // the order id before its own; of the first that was resent, the server's last by then
    };

    enum class Link { Fresh, Resuming, Resumed };

    void Send(const IRequestPacket& packet);
    void Dispatch(const IResponsePacket& packet);

    Link _link = Link::Fresh;
    IChannel& _socketClient;
    ICommunicationMessageFactory& _messageFactory;
    const Ref<ICommunicationMessageHandlerRegistry> _registry;
    const Ref<ICommunicationMessageBroadcaster> _messageBroadcaster;
    std::vector<SendCache> _sendMsgsCacheQueue;  // oldest first
};

}  // namespace game::Communication
