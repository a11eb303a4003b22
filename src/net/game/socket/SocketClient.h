#pragma once

#include "net/game/IChannel.h"
#include "net/game/socket/PreConnection.h"
#include "net/game/socket/RequestQueue.h"
#include "net/game/socket/SocketReports.h"
#include "net/link/MessageQueue.h"

#include <map>
#include <optional>

namespace game::Communication {

class ConnectRace;

enum class NetState { NetIdle, NetConnecting, NetConnected };
BOOST_DESCRIBE_ENUM(NetState, NetIdle, NetConnecting, NetConnected)

enum class EClientConnectState {
    ConnectStateNone,
    ConnectStateFailed,
    ConnectStateCanReconnect,
    ConnectStateTryConnect,
    ConnectStateConnected,
    ConnectStateDoTryConnect,
    ConnectStateBreak,
};
BOOST_DESCRIBE_ENUM(EClientConnectState, ConnectStateNone, ConnectStateFailed, ConnectStateCanReconnect,
                    ConnectStateTryConnect, ConnectStateConnected, ConnectStateDoTryConnect, ConnectStateBreak)

// The TCP channel to the game server that NetSettings name. Main thread only.
//
// The socket's threads only decode and write. What else happens on them is posted to the main thread, so the state
// changes, and the two callbacks run, only there; the callbacks may close and connect. Failures are reported and never
// thrown. A broken link is only marked: the owner closes it.
class SocketClient final : public Object, public IChannel {
public:
    static constexpr size_t MAX_MSG_PER_LOOP = 16;

    explicit SocketClient(std::shared_ptr<IDataDecoder> decoder);
    ~SocketClient() override;

    // An earlier attempt is given up.
    void TryConnect() override;

    // What is sent before the connection is up waits for it.
    void SendMessage(const IRequestPacket& packet) override;
    void HandleReceiveMsgs() override;
    void HandleAllReceivedMsgs();  // without the limit
    std::optional<IResponsePacket> PopHandleMsg() override { return _msgCopy.Pop(); }

    // Ends the connection or the attempt, and drops all that waits in either direction.
    void Close();

    bool IsConnected() const { return _socketClient && _socketClient->Connected(); }
    bool socketError() const { return _connectState == EClientConnectState::ConnectStateBreak; }
    NetState SocketNetState() const { return _netState; }
    EClientConnectState connectState() const { return _connectState; }
    std::string GetLocalEndPoint() const;
    std::string GetRemoteEndPoint() const;

    // More than 30 s without a received byte, counted from the first.
    bool IsHeartTimeout() const;

    // Leaves at least 10 s before the time-out.
    void ResetHeartTimeoutFromApplicationPause();

    // Both log the text and give it to their callback.
    void OnError(const std::string& text);
    void OnBILog(const std::string& text);

    std::function<void(const std::string&)> OnErrorEventHandle;
    std::function<void(const std::string&)> OnBiEventHandle;

    // RealTimer's whole seconds; 0 before the first byte. Written by the receive thread too.
    std::atomic<int32_t> lastReceivedTime = 0;
    static int32_t WholeSeconds();

    PreConnection preConnection;

private:
    struct SentRequest {
        std::optional<uint16_t> orderId;
        std::string signature;
    };

    void GiveUpLink();
    void Proceed(int generation, const std::function<void()>& step);  // what it throws fails the connect
    std::optional<std::string> parseIp(const std::string& host);      // nothing while it must be looked up
    void LookUp(const std::string& host);
    void KeepAnswer(const std::string& host, const net::HostAnswer& answer);
    void Connect(int generation);
    void Race(const std::string& ip, const std::string& proxyIp, int generation);
    bool UsePreConnection(const std::string& ip, const std::string& port, Route route);
    std::function<void(net::ConnectData&)> Completion(int generation);
    void ConnectCallback(net::ConnectData& attempt);
    void socketConnectSuccess(net::ConnectData& attempt, bool isProxy, const std::string& port);
    void StartLink();
    void Fail();
    void MarkBroken(const net::LinkBreak& reason);
    void CheckOrder(const IRequestPacket& packet);

    // On the socket's threads.
    size_t DecodeMsg(ByteSpan bytes);
    void QueueMessage(ByteSpan frame);
    void TakeRequests(Bytes& frames);

    const std::shared_ptr<IDataDecoder> _decoder;
    const Weak<SocketClient> _self{this};
    const SocketReports _report{*this};

    NetState _netState = NetState::NetIdle;
    EClientConnectState _connectState = EClientConnectState::ConnectStateNone;
    int _generation = 0;              // grows with each connect and close: tells that a callback did either meanwhile
    int64_t _connectSuccessTime = 0;  // RealTimer's milliseconds
    std::map<std::string, std::string> _lookedUp;  // what host names stand for, for this attempt
    SentRequest _lastSent;

    RequestQueue _sendMsgsQueue;
    net::MessageQueue<IResponsePacket> _recMsgsQueue;
    net::MessageQueue<IResponsePacket> _msgCopy;

    // The send thread's own.
    std::vector<RequestQueue::Entry> _sending;
    int64_t _sendStart = 0;

    // Last, so that their threads end before what they use.
    Ref<net::ConnectData> _attempt;
    Ref<ConnectRace> _race;
    Ref<net::ConnectData> _socketClient;

    BOOST_DESCRIBE_CLASS(SocketClient, (),
                         (TryConnect, Close, IsConnected, socketError, SocketNetState, connectState, GetLocalEndPoint,
                          GetRemoteEndPoint, IsHeartTimeout, ResetHeartTimeoutFromApplicationPause, OnError, OnBILog,
                          lastReceivedTime),
                         (), ())
};

}  // namespace game::Communication
