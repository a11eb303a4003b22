#pragma once

#include "net/chat/ChatSocketClient.h"
#include "net/chat/HeartBeat.h"

namespace game::GameBase {

// A chat link as the chat logic uses it: a socket client with its heartbeat, whose replies are handed over a few per
// frame. Main thread only. Any callback may send, connect, disconnect or drop the client.
class NetClient : public Object {
public:
    using ReplyCallback = std::function<void(const Packet&)>;
    using ErrorCallback = std::function<void(const std::string& text, bool showAlert, float delaySeconds)>;

    // The chat's has id 1.
    explicit NetClient(int clientId) : id(clientId), socketClient(MakeRef<SocketClient>(clientId)) {}
    ~NetClient() override { socketClient->Close(); }

    const int id;
    const Ref<SocketClient> socketClient;
    HeartBeat heartBeat{*this};

    ReplyCallback serverCmd;                   // every reply, after its own callback
    ErrorCallback onError;                     // the heartbeat has timed out; Disconnect follows
    std::function<void()> onHeartBeatTimeOut;  // instead of both, for id 0
    std::function<void()> SendDataQueuAdded;   // not for heartbeats
    int64_t socketBreakTime = 0;               // of the last Disconnect, in whole seconds of RealTimer

    // The chat logic's own.
    int recieveDataTimeOut = 10;
    int CONNECT_TIME_OUT = 10;
    int64_t connectSuccessTime = 0;
    int startConnectRetryCount = 0;
    std::function<void()> onConfirmReconnectTime;
    std::function<void(int)> sendDataTimeOut;

    void Register(ReplyCallback onReply, ErrorCallback onFailure);

    // As the socket client's; a success also starts the heartbeat anew.
    void Connect(std::string_view host, int port, std::function<void()> onConnected = {});
    void Send(int command, Ref<Chat::MessageBase> message, SocketClient::OnceCallback callback = {});
    void Disconnect();
    void OnDestroy() { Disconnect(); }

    // Once per frame. Handles one reply, or a sixtieth of a longer backlog.
    void Update();

    bool ConnectState() const { return socketClient->ConnectState(); }
    bool CanSendMessage() const { return socketClient->CanSendMessage(); }
    bool ContainCMD(int command) const { return socketClient->ContainCMD(command); }
    std::map<int, SendPacketData> RecieveTimeOut() const { return socketClient->RecieveTimeOut(); }
    EClientConnectState state() const { return socketClient->state; }
    void set_state(EClientConnectState state) { socketClient->state = state; }
    bool connecting() const { return state() == EClientConnectState::ConnectStateConnecting; }
    bool NeedLagTips() const { return heartBeat.NeedLagTips(); }

private:
    bool HeartBeatRuns() const;
    void Handle(const Packet& reply);

    BOOST_DESCRIBE_CLASS(NetClient, (),
                         (id, socketClient, onHeartBeatTimeOut, SendDataQueuAdded, Register, Connect, Send, Disconnect,
                          ConnectState, CanSendMessage, ContainCMD, state, set_state, connecting, NeedLagTips),
                         (), ())
};

}  // namespace game::GameBase
