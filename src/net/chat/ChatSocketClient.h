#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/scene/routines/Routine.h"
#include "net/chat/ChatPackets.h"
#include "net/link/MessageQueue.h"

#include <deque>
#include <map>

namespace game::net {
class ConnectData;
class TcpLink;
}  // namespace game::net

namespace game::GameBase {

BOOST_DEFINE_ENUM_CLASS(EClientConnectState, ConnectStateNone, ConnectStateCanConnect, ConnectStateConnecting,
                        ConnectStateConnected, ConnectStateBreak, ConnectStateFailed)

// The TCP client of the chat server. Its operations and callbacks belong to the main thread; requests are encoded and
// replies parsed on the threads of its link.
//
// Failures are neither thrown nor logged. A broken link shows in `state`, but a failed lookup or a refused connect
// leaves that at Connecting: the owner sees that ConnectState doesn't come true.
class SocketClient : public Object {
public:
    using OnceCallback = std::function<void(bool success, const Packet&)>;

    struct Request {
        int command;
        Ref<Chat::MessageBase> message;
        OnceCallback callback;
    };

    static constexpr size_t MAX_MSG_PER_LOOP = 16;
    static constexpr int FAIL_MAX_COUNT = 3;

    // What hosts stand for. One is looked up again only when it couldn't be reached, since it may have moved.
    static inline std::map<std::string, std::vector<std::string>> dnsCache;

    // Only a client with id 0 keeps track of the requests that wait for their reply.
    explicit SocketClient(int clientId);
    ~SocketClient() override;

    const int id;
    std::atomic<EClientConnectState> state = EClientConnectState::ConnectStateNone;

    // Ignored without host or port, and for 2 whole seconds after the last that wasn't. Ends an earlier attempt or
    // connection, but keeps what is queued. `onConnected` runs early in a later frame, just before the state changes.
    void Connect(std::string_view host, int port, std::function<void()> onConnected = {});
    void ReConnect();
    int64_t connectTime() const { return _connectTime; }

    // Stays true after the server's orderly end, so that its last replies are handled. CheckNetState tells that too.
    bool ConnectState() const;
    bool CheckNetState() const;

    bool failReachMaxCount() const { return _failedCount >= FAIL_MAX_COUNT; }
    bool connectReachMaxCount() const { return _connectCount >= FAIL_MAX_COUNT; }
    void ClearConnectAndFailedCount() { _failedCount = _connectCount = 0; }

    // Queues the request. The callback is for the reply to this request: those of one command come in the order of its
    // requests. It is dropped when the link goes first, and when the same command is sent again 20 s later and there is
    // still no reply.
    void Send(int command, Ref<Chat::MessageBase> message, OnceCallback callback = {});

    // What is still queued, as if it had never been sent.
    std::vector<Request> TakeQueued();

    // While the flag is off, requests stay queued. A connect sets it; only a client with id 0 shows it.
    bool CanSendMessage() const { return id != 0 || _canSendMessage; }
    void set_CanSendMessage(bool can);

    // Whether such a request is queued or waits for its reply.
    bool ContainCMD(int command) const;
    std::map<int, SendPacketData> RecieveTimeOut() const;
    static bool IsNeedRecordTimeoutCmd(int command);

    // Makes up to 16 more replies ready for PopHandleMsg, which gives an empty packet when none is. When the unread
    // ones have 64 MiB, the next breaks the link.
    void HandleReceiveMessages() { _packetList.MoveTo(_msgCopy, MAX_MSG_PER_LOOP); }
    size_t GetMsgCount() const { return _msgCopy.Count(); }
    bool HasHandleMsg() const { return GetMsgCount() > 0; }
    Packet PopHandleMsg();

    // Ends the wait for this reply and runs its callback. One that throws is logged, and stays for a reply that nobody
    // else has asked for.
    void Answer(const Packet& reply);

    // Drops requests, replies and callbacks. Close also ends the connection or the attempt, and returns when the link's
    // threads have ended.
    void Reset();
    void Close();
    engine::Routine SafeCloseSocket(std::function<void()> onClosed);

private:
    // Whoever waits for a reply of one command, in the order of asking; also those without a callback.
    struct Asker {
        OnceCallback callback;
        int64_t time;  // whole seconds of RealTimer
    };
    struct Askers {
        std::deque<Asker> waiting;
        OnceCallback failed;  // has thrown
    };

    static engine::Routine CloseThen(Ref<SocketClient> self, std::function<void()> onClosed);
    void LookUp();
    void Dial();
    void OnDialled();
    void StartLink();
    void WakeSender();
    void NextToSend(Bytes& bytes);
    std::optional<SendPacketData> TakeRequest();
    size_t OnBytes(ByteSpan bytes);
    size_t QueuedRequests(int command) const;
    size_t UnreadReplies(int command) const;
    void AddAsker(int command, OnceCallback callback);
    OnceCallback TakeCallback(int command);
    void GiveUpUnanswered();

    static inline const ResetAtEnd _reset{dnsCache};

    std::string _host;
    int _port = 0;
    std::function<void()> _onConnected;
    int64_t _connectTime = 0;  // whole seconds of RealTimer
    int _connectCount = 0;
    int _failedCount = 0;
    std::map<int, Askers> _askers;  // by command

    std::atomic<bool> _canSendMessage = false;
    SendPacketParser _sendParser;  // the send thread's
    net::MessageQueue<SendPacketData> _sendPacketList;
    mutable std::mutex _waitingMutex;  // guards _waiting, and a request's way there from the queue
    std::map<int, SendPacketData> _waiting;
    net::MessageQueue<Packet> _packetList;
    net::MessageQueue<Packet> _msgCopy;
    std::atomic<int64_t> _unreadBytes = 0;  // of the replies in these two

    Ref<net::ConnectData> _question, _earlierQuestion;  // to the name server

    // Last, since their threads use all of the above.
    Ref<net::ConnectData> _attempt;
    std::unique_ptr<net::TcpLink> _link;

    BOOST_DESCRIBE_CLASS(SocketClient, (),
                         (id, Connect, ReConnect, connectTime, ConnectState, CheckNetState, failReachMaxCount,
                          connectReachMaxCount, ClearConnectAndFailedCount, Send, CanSendMessage, set_CanSendMessage,
                          ContainCMD, IsNeedRecordTimeoutCmd, Reset, Close),
                         (), ())
};

}  // namespace game::GameBase
