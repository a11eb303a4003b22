/*
 * Drives a socket client and its heartbeat from one call per frame. Update first lets the
 * heartbeat send or time out, then fetches parsed replies and passes a limited number to Handle.
 * That resets the heartbeat's count before the request's own callback and the general one run.
 */
#include "net/chat/NetClient.h"

#include "engine/core/Log.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/chat/ProtoDef.h"

namespace game::GameBase {
namespace {

constexpr size_t backlogFrames = 60;

bool AllowsSending(const Packet& reply) {
    return reply._Status == 0 && (reply._PacketCmdID == 1 || reply._PacketCmdID == 3);
}

}  // namespace

void NetClient::Register(ReplyCallback onReply, ErrorCallback onFailure) {
    serverCmd = std::move(onReply);
    onError = std::move(onFailure);
}

void NetClient::Connect(std::string_view host, int port, std::function<void()> onConnected) {
    // Held weakly, so that a pending connect doesn't keep the client alive.
    socketClient->Connect(host, port, [self = Weak<NetClient>(this), onConnected = std::move(onConnected)] {
        if (self) self->heartBeat.InitTime();
        if (onConnected) onConnected();
    });
}

void NetClient::Send(int command, Ref<Chat::MessageBase> message, SocketClient::OnceCallback callback) {
    socketClient->Send(command, std::move(message), std::move(callback));
    if (command != ProtoDef::HEARTBEAT) CallIfSet(SendDataQueuAdded);
}

void NetClient::Disconnect() {
    socketBreakTime = RealTimer::WholeSeconds();
    socketClient->Close();
}

void NetClient::Update() {
    const bool broken = state() == EClientConnectState::ConnectStateBreak;  // its last replies still count
    if (!(ConnectState() || broken) || connecting()) return;
    // A callback may drop the last other reference; this one keeps the object until the loop ends.
    const Ref<NetClient> self(this);
    if (ConnectState() && HeartBeatRuns()) heartBeat.Update();

    socketClient->HandleReceiveMessages();
    // With 180 replies waiting, 3 are handled in this frame; below 120, one.
    size_t budget = std::max<size_t>(socketClient->GetMsgCount() / backlogFrames, 1);
    for (; budget > 0 && socketClient->HasHandleMsg(); --budget) {
        engine::Guarded([this] { Handle(socketClient->PopHandleMsg()); });
    }
}

bool NetClient::HeartBeatRuns() const {
    const int64_t sinceConnect = RealTimer::WholeSeconds() - socketClient->connectTime();
    // For id 0, beats sent while sending is off would stay queued, yet count towards the timeout.
    return sinceConnect > 1 && (id == 1 || (id == 0 && CanSendMessage()));
}

void NetClient::Handle(const Packet& reply) {
    if (AllowsSending(reply)) socketClient->set_CanSendMessage(true);
    heartBeat.Recv();
    socketClient->Answer(reply);
    CallIfSet(serverCmd, reply);
}

}  // namespace game::GameBase
