#pragma once

#include "collections/Singleton.h"
#include "config/NetSettings.h"
#include "net/game/CommunicationManager.h"
#include "net/game/socket/SocketClient.h"

#include <thread>

namespace game {

namespace Communication {
class DefaultCommunicationMessageFactory;
}

// The game connection as the scripts see it. They drive it: nothing else connects it or calls Update.
//
// Main thread only, but for SendMessage. Every callback runs on the main thread and may close and connect.
class NetFacade : public Object, public Singleton<NetFacade>, public NetSettings {
public:
    using EClientConnectState = Communication::EClientConnectState;
    using NetState = Communication::NetState;
    using ConnectChangeDelegate = std::function<void(EClientConnectState)>;

    static NetFacade& instance() { return Instance(); }
    NetFacade();
    ~NetFacade() override;

    void SetProtocolFactory(Ref<IGameProtocolFactory> factory);

    // Opens a socket to the "ip|port" that the preferences hold under the key, for TryConnect to take over.
    void preConnect(std::string_view key);

    // Closes, then connects; always true. A new connection starts all counting anew, a reconnect keeps order ids,
    // sequences and the cache for SendMessageReconnect, for which requests with an order id then wait. The first
    // parameter has no effect.
    bool TryConnect(bool resetHandlerMap, bool isNewConnect);
    void CloseConnection();

    // With an order id, and cached. From another thread it goes through the main thread's scheduler.
    void SendMessage(Ref<IGameProtocol> message);
    void SendMessageWithExtraParam(Ref<IGameProtocol> message, bool withoutOrderId, bool addCache);
    bool SendMessageReconnect(int serverReceiveOrderId) { return _manager.SendMessageReconnect(serverReceiveOrderId); }
    void ClearSendCacheQueue() { _manager.ClearSendCacheQueue(); }
    void ResetSendOrderId() {}  // only a new connection resets it

    void RegistMessageHandler(std::string_view signature, Ref<Communication::ICommunicationMessageHandler> handler);
    void UnRegistMessageHandler(std::string_view signature) { _manager.UnRegistMessageHandler(signature); }
    void Reset() { _manager.Reset(); }

    // Is offered every message before the handlers; true consumes it.
    using MessageInterpretor = std::function<bool(std::string_view signature, IGameProtocol& message)>;
    MessageInterpretor messageInterpretor() const { return _manager.messageInterpretor; }
    void set_messageInterpretor(MessageInterpretor interpret) { _manager.messageInterpretor = std::move(interpret); }

    // Once a frame: dispatches, beats the heart, closes a broken or silent link, and tells the state. A break is told
    // twice: as ConnectStateBreak, and as ConnectStateNone in the next update. All that arrived whole is dispatched
    // before.
    void Update();

    // Adds one more, which is called at the end of each update.
    void SetUpdateCallback(std::function<void(NetState)> callback) { _updateAction.Add(std::move(callback)).Keep(); }

    bool isConnected() const { return _socket->IsConnected(); }
    Communication::SocketClient& socket() const { return *_socket; }
    int lastServerSequence() const;
    int ProcessedServerSeq() const { return _manager.ProcessedServerSeq; }

    void ResetHeartTimeoutFromApplicationPause();
    void OnSocketError(const std::string& text);
    void ChangeConnectState(EClientConnectState state);

    Event<EClientConnectState> connectStateChangeEvent;
    std::function<void()> heartBeatAction;  // every 5 s while connected
    float heartbeatTime = 0;                // RealTimer's seconds when it last ran

    // The socket client gets these two at each TryConnect.
    std::function<void(const std::string&)> onSocketErrorEvent;
    std::function<void(const std::string&)> onSocketBILogEvent;

    // Hears the steps of connecting: a hook, which SDKManager fills.
    static inline void (*reportFunnel)(std::string_view eventId) = nullptr;

private:
    void DispatchLastMessages();
    void BeatHeart();
    bool SilentTooLong();
    void Break(const std::string& reason);

    const std::shared_ptr<Communication::DefaultCommunicationMessageFactory> _messageFactory;
    const Ref<Communication::SocketClient> _socket;
    Communication::CommunicationManager _manager;
    EClientConnectState _connectState = EClientConnectState::ConnectStateNone;  // as it was last told
    Event<NetState> _updateAction;
    const std::thread::id _mainThreadId = std::this_thread::get_id();

    BOOST_DESCRIBE_CLASS(NetFacade, (NetSettings),
                         (instance, SetProtocolFactory, preConnect, TryConnect, CloseConnection, SendMessage,
                          SendMessageWithExtraParam, SendMessageReconnect, ClearSendCacheQueue, ResetSendOrderId,
                          RegistMessageHandler, UnRegistMessageHandler, Reset, messageInterpretor,
                          set_messageInterpretor, Update, SetUpdateCallback, isConnected, lastServerSequence,
                          ProcessedServerSeq, ResetHeartTimeoutFromApplicationPause, OnSocketError, ChangeConnectState,
                          connectStateChangeEvent, heartBeatAction, heartbeatTime, onSocketErrorEvent,
                          onSocketBILogEvent, socket),
                         (), ())
};

}  // namespace game
