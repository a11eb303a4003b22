#include "net/game/socket/SocketClient.h"

#include "config/NetSettings.h"
#include "engine/core/MainThread.h"
#include "engine/device/Deployment.h"
#include "foundation/device/BiUtil.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Parse.h"
#include "foundation/threading/RealTimer.h"
#include "net/game/codec/GameFrame.h"
#include "net/game/socket/ConnectRace.h"
#include "net/link/Addresses.h"

#include <fmt/format.h>
#include <unistd.h>

namespace game::Communication {
namespace {

using enum EClientConnectState;
using enum NetState;

constexpr int longestSilence = 30;     // seconds
constexpr int silenceAfterPause = 20;  // seconds
constexpr int64_t slowestSend = 200;   // milliseconds

// The steps of a login, which analytics follows through the socket's threads.
constexpr int loginCode = 1;
constexpr int enterMapCode = 2;
constexpr int playerInfoCode = 100;
constexpr int cityInfoCode = 200;

// Coarse, so that the reports can be counted by their text.
int64_t RoundedAge(int64_t seconds) {
    if (seconds <= 10) return seconds;
    if (seconds <= 120) return seconds / 10 * 10;
    return std::min<int64_t>(seconds / 100 * 100, 1000);
}

std::vector<std::string> BreakReports(const net::LinkBreak& reason, int64_t age) {
    switch (reason.cause) {
        case net::LinkBreak::Cause::PeerClosed:
            return {"Socket receive error: 0", fmt::format("Socket Break, Time:{}", RoundedAge(age))};
        case net::LinkBreak::Cause::ReceiveFailed:
            return {fmt::format("Socket EndReceive Exception, ErrorCode = {}, SocketErrorCode = {}",
                                reason.error.value(), reason.text)};
        case net::LinkBreak::Cause::SendFailed: return {"SendMsgError:" + reason.text};
        case net::LinkBreak::Cause::BadData: break;
    }
    return {fmt::format("receive msg failed threadId:{} {}", reason.thread, reason.text),
            "Socket fatal exception, disconnect...", "Socket receive other exception: " + reason.text};
}

Ref<ConnectData> NewAttempt(const std::string& ip, int port, bool isProxy) {
    OutputLogger::Log(fmt::format("Try Connect : Address({}), Port({}) ServerId:{}", ip, port, NetSettings::serverId));
    return MakeRef<ConnectData>(ip, port, isProxy);
}

}  // namespace

SocketClient::SocketClient(std::shared_ptr<IDataDecoder> decoder) : _decoder(std::move(decoder)) {}

SocketClient::~SocketClient() {
    GiveUpLink();
}

void SocketClient::GiveUpLink() {
    ++_generation;
    _attempt = nullptr;
    _race = nullptr;
    if (const Ref<ConnectData> link = std::move(_socketClient)) link->Close();
    _lastSent.orderId.reset();
}

void SocketClient::TryConnect() {
    const bool wasConnected = _socketClient != nullptr;
    GiveUpLink();
    const int generation = _generation;
    _netState = NetConnecting;
    _connectState = ConnectStateTryConnect;
    try {
        OnBILog(fmt::format("Try connect {} {} serverId:{}", NetSettings::SERVER_ADDRESS, NetSettings::SERVER_ADDRESS2,
                            NetSettings::serverId));
        if (wasConnected) {
            OnError("_receiveThread is not null");
            OnError("StartSendMsgThread_sendThread_not_null");
        }
        Connect(generation);
    } catch (const std::exception& failure) {
        if (generation == _generation) Fail("ConnectStateFailed: " + FailureText(failure));
    }
}

std::string SocketClient::parseIp(const std::string& host) {
    if (host.empty()) return {};
    if (const std::optional<std::string> address = net::ParseAddress(host)) return *address;

    std::string ip;
    try {
        const std::vector<std::string> addresses = net::ResolveHost(host);
        if (addresses.empty()) OnError("can't find adress by hostname:" + host);
        if (const auto found = std::ranges::find_if_not(addresses, net::IsIPv6); found != addresses.end()) ip = *found;
    } catch (const std::runtime_error& failure) {
        OnBILog(fmt::format("parse host failed:{} {}", host, failure.what()));
    }
    OnBILog(fmt::format("parse game server ip:{} {}", ip, host));
    return ip;
}

void SocketClient::Connect(int generation) {
    std::string ip = parseIp(NetSettings::SERVER_ADDRESS2);
    if (ip.empty()) ip = parseIp(NetSettings::SERVER_ADDRESS);
    const std::string proxyIp =
        NetSettings::forceUseProxy ? parseIp(engine::Deployment::Get(NetSettings::proxyHostSetting)) : "";
    if (proxyIp.empty()) BiUtil::SendMsg("ConnectNotUseProxy", {ip});

    if (generation != _generation) return;
    if (!proxyIp.empty()) return Race(ip, proxyIp, generation);
    if (UsePreConnection(ip, NetSettings::SERVER_PORT, false, "")) return;
    _attempt = NewAttempt(ip, Parse<int>(NetSettings::SERVER_PORT), false);
    _attempt->Connect(Completion(generation));
}

void SocketClient::Race(const std::string& ip, const std::string& proxyIp, int generation) {
    const int proxyPort = ConnectRace::ProxyPort(NetSettings::serverId);
    if (UsePreConnection(ip, NetSettings::SERVER_PORT, false, " localPort:")) return;
    if (UsePreConnection(proxyIp, std::to_string(proxyPort), true, " localPort")) return;

    BiUtil::SendMsg("ConnectDirectly", {ip});
    Ref<ConnectData> direct = NewAttempt(ip, Parse<int>(NetSettings::SERVER_PORT), false);
    BiUtil::SendMsg("ConnectProxy", {proxyIp});
    Ref<ConnectData> proxy = NewAttempt(proxyIp, proxyPort, true);
    if (generation != _generation) return;
    _race = MakeRef<ConnectRace>(std::move(direct), std::move(proxy), Completion(generation));
}

bool SocketClient::UsePreConnection(const std::string& ip, const std::string& port, bool isProxy,
                                    std::string_view remark) {
    const Ref<ConnectData> early = preConnection.Take(ip, port);
    if (!early) return false;
    const std::string report =
        fmt::format("PreAdress({}:{}) connect successful!{}{}", ip, port, remark, early->GetLocalEndPoint());
    socketConnectSuccess(*early, isProxy, port);
    OnBILog(report);
    return true;
}

std::function<void(ConnectData&)> SocketClient::Completion(int generation) {
    return [client = _self, generation](ConnectData& attempt) {
        const Ref<SocketClient> self = client.Lock();
        if (!self || generation != self->_generation) return;
        try {
            self->ConnectCallback(attempt);
        } catch (const std::exception& failure) {
            if (generation == self->_generation) self->Fail("ConnectStateFailed 2:" + FailureText(failure));
        }
    };
}

void SocketClient::ConnectCallback(ConnectData& attempt) {
    const std::string address = fmt::format("Adress({}:{})", attempt.ip, attempt.port);
    const bool connected = attempt.Connected();
    OutputLogger::Log(fmt::format("{} connected:{} {} {}", address, Value(connected).ToText(),
                                  attempt.GetLocalEndPoint(), attempt.GetRemoteEndPoint()));
    if (connected) {
        OutputLogger::Log(address + " connect successful!" + attempt.GetLocalEndPoint());
        return socketConnectSuccess(attempt, attempt.isProxy, std::to_string(attempt.port));
    }
    Fail(address + " connect failed, try connect again.socket state Blocking:True Available:0");
    BiUtil::SendMsg("ConnectCB_Fail");
}

void SocketClient::socketConnectSuccess(ConnectData& attempt, bool isProxy, const std::string& port) {
    NetSettings::connectedAddress = attempt.ip + '|' + port;
    NetSettings::connectedIp = attempt.ip;
    NetSettings::connectedPort = port;
    NetSettings::connectProxy = isProxy;
    NetSettings::connectFailed = 0;

    _socketClient = &attempt;
    _connectSuccessTime = RealTimer::elapsedMilliseconds();
    _netState = NetConnected;
    _connectState = ConnectStateConnected;

    // Posted, the break comes behind the link's last messages, so the frame that closes it has dispatched them first.
    const auto onBroken = [client = _self, generation = _generation](const net::LinkBreak& reason) {
        engine::MainThread::Post([client, generation, reason] {
            const Ref<SocketClient> self = client.Lock();
            if (self && generation == self->_generation) self->MarkBroken(reason);
        });
    };
    attempt.socket->Start({.onBytes = [this](ByteSpan bytes) { return DecodeMsg(bytes); },
                           .nextToSend = [this](Bytes& frames) { TakeRequests(frames); },
                           .onSent = [this] { ReportSlowRequests(); },
                           .onBroken = onBroken});

    const Value endPoints[] = {attempt.GetLocalEndPoint(), attempt.GetRemoteEndPoint()};
    if (preConnection.Close()) {
        BiUtil::SendMsg("Close_PreSocket");
        OnError("Close_PreSocket");
    }
    BiUtil::SendMsg("ConnectCB_Succ", endPoints);
}

void SocketClient::Fail(const std::string& text) {
    GiveUpLink();
    _netState = NetIdle;
    _connectState = ConnectStateFailed;
    OnError(text);
}

void SocketClient::MarkBroken(const net::LinkBreak& reason) {
    _connectState = ConnectStateBreak;
    for (const std::string& text : BreakReports(reason, WholeSeconds() - _connectSuccessTime / 1000)) OnError(text);
}

void SocketClient::SendMessage(const IRequestPacket& packet) {
    CheckOrder(packet);
    _sendMsgsQueue.Push(packet);
    if (_socketClient) _socketClient->socket->WakeSender();
}

void SocketClient::CheckOrder(const IRequestPacket& packet) {
    if (_lastSent.orderId && packet.orderId != static_cast<uint16_t>(*_lastSent.orderId + 1)) {
        PostError(fmt::format("orderId error, sendOrder:{} current:{} {} {}", *_lastSent.orderId, packet.orderId,
                              packet.signature, _lastSent.signature));
    }
    _lastSent.orderId = packet.orderId;
    _lastSent.signature = packet.signature;
}

void SocketClient::HandleReceiveMsgs() {
    _recMsgsQueue.MoveTo(_msgCopy, MAX_MSG_PER_LOOP);
}

void SocketClient::Close() {
    OnBILog("SocketClient Close() start");
    const bool hadSocket = _socketClient != nullptr;
    const bool wasReceiving = hadSocket && !socketError();
    GiveUpLink();
    _sendMsgsQueue.Clear();
    _recMsgsQueue.Clear();
    _msgCopy.Clear();
    _netState = NetIdle;
    _connectState = ConnectStateNone;
    if (!hadSocket) return OnBILog("SocketClient Close() finish _socketClient is null");

    lastReceivedTime = 0;
    if (wasReceiving) {
        PostError(fmt::format("stopFlag < _socketClientStopFlag, {}<{}", _connectSuccessTime,
                              RealTimer::elapsedMilliseconds()));
    }
    OnBILog("SocketClient Close() start finish");
}

std::string SocketClient::GetLocalEndPoint() const {
    return _socketClient ? _socketClient->GetLocalEndPoint() : ConnectData::noLocalEndPoint;
}

std::string SocketClient::GetRemoteEndPoint() const {
    return _socketClient ? _socketClient->GetRemoteEndPoint() : ConnectData::noRemoteEndPoint;
}

int32_t SocketClient::WholeSeconds() {
    return static_cast<int32_t>(RealTimer::WholeSeconds());
}

bool SocketClient::IsHeartTimeout() const {
    const int32_t last = lastReceivedTime;
    return last != 0 && WholeSeconds() - last > longestSilence;
}

void SocketClient::ResetHeartTimeoutFromApplicationPause() {
    const int32_t now = WholeSeconds();
    if (now - lastReceivedTime >= silenceAfterPause) lastReceivedTime = now - silenceAfterPause;
}

void SocketClient::OnError(const std::string& text) {
    OutputLogger::Log(text, LoggingTarget::Runtime);
    OutputLogger::Log(text, LoggingTarget::Network);
    CallIfSet(OnErrorEventHandle, text);
}

void SocketClient::OnBILog(const std::string& text) {
    OutputLogger::Log(text, LoggingTarget::Network);
    CallIfSet(OnBiEventHandle, text);
}

size_t SocketClient::DecodeMsg(ByteSpan bytes) {
    lastReceivedTime = WholeSeconds();
    size_t used = 0;
    while (const std::optional<ByteSpan> frame = FirstFrame(bytes.subspan(used))) {
        QueueMessage(*frame);
        used += frame->size();
    }
    return used;
}

void SocketClient::QueueMessage(ByteSpan frame) try {
    std::optional<IResponsePacket> packet = _decoder->Decode(frame);
    if (!packet) return;
    const int code = packet->code;
    _recMsgsQueue.Push(std::move(*packet));
    if (code == playerInfoCode) BiUtil::SendMsg("ReciveThread_PlayerInfo");
    if (code == cityInfoCode) BiUtil::SendMsg("ReciveThread_CityInfo");
} catch (const std::exception& failure) {
    PostError("Socket receive thrift exception: " + FailureText(failure));
}

void SocketClient::TakeRequests(Bytes& frames) {
    _sendMsgsQueue.TakeAll(frames, _sending);
    for (const RequestQueue::Entry& request : _sending) {
        if (request.code == loginCode) BiUtil::SendMsg("SendThread_CgLogin");
        if (request.code == enterMapCode) BiUtil::SendMsg("SendThread_CgEnterMap");
    }
    _sendStart = RealTimer::elapsedMilliseconds();
}

void SocketClient::ReportSlowRequests() {
    const int64_t now = RealTimer::elapsedMilliseconds();
    for (const RequestQueue::Entry& request : _sending) {
        if (now - request.time <= slowestSend) continue;
        const std::string line =
            fmt::format("EndSend OrderID[{}] time:{}, wait:{}, thread:{}, sendByte:{}", request.orderId,
                        now - _sendStart, now - request.time, gettid(), request.size);
        OutputLogger::Log(line);
        PostError("Send Warning: > 200 " + line);
    }
}

void SocketClient::PostError(std::string text) {
    engine::MainThread::Post([client = _self, text = std::move(text)] {
        if (const Ref<SocketClient> self = client.Lock()) self->OnError(text);
    });
}

}  // namespace game::Communication
