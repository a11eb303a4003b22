#include "net/game/socket/SocketClient.h"

#include "config/NetSettings.h"
#include "engine/core/MainThread.h"
#include "engine/device/Deployment.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Parse.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/game/codec/GameFrame.h"
#include "net/game/socket/ConnectRace.h"
#include "net/game/socket/SocketOptions.h"

namespace game::Communication {
namespace {

using enum EClientConnectState;
using enum NetState;

constexpr int longestSilence = 30;     // seconds
constexpr int silenceAfterPause = 20;  // seconds

}  // namespace

SocketClient::SocketClient(std::shared_ptr<IDataDecoder> decoder) : _decoder(std::move(decoder)) {}

SocketClient::~SocketClient() {
    GiveUpLink();
}

void SocketClient::GiveUpLink() {
    ++_generation;
    _attempt = nullptr;
    _race = nullptr;
    if (const Ref<net::ConnectData> link = std::move(_socketClient)) link->Close();
    _lastSent.orderId.reset();
}

void SocketClient::TryConnect() {
    const bool wasConnected = _socketClient != nullptr;
    GiveUpLink();
    _lookedUp.clear();
    _attempt = MakeRef<net::ConnectData>();
    _netState = NetConnecting;
    _connectState = ConnectStateTryConnect;
    Proceed(_generation, [&, generation = _generation] {
        _report.TryingToConnect(wasConnected);
        Connect(generation);
    });
}

void SocketClient::Proceed(int generation, const std::function<void()>& step) {
    if (generation != _generation) return;
    try {
        step();
    } catch (const std::exception& failure) {
        if (generation != _generation) return;
        Fail();
        _report.ConnectThrew(failure);
    }
}

std::optional<std::string> SocketClient::parseIp(const std::string& host) {
    if (host.empty()) return "";
    if (std::optional<std::string> address = net::ParseAddress(host)) return address;
    if (const auto found = _lookedUp.find(host); found != _lookedUp.end()) return found->second;
    LookUp(host);
    return std::nullopt;
}

void SocketClient::LookUp(const std::string& host) {
    _attempt->LookUp(host, [this, host, generation = _generation](const net::HostAnswer& answer) {
        const Ref<SocketClient> self(this);
        Proceed(generation, [&] {
            KeepAnswer(host, answer);
            Connect(generation);
        });
    });
}

void SocketClient::KeepAnswer(const std::string& host, const net::HostAnswer& answer) {
    if (!answer.error.empty()) {
        _report.LookUpFailed(host, answer.error);
    } else if (answer.addresses.empty()) {
        _report.HostHasNoAddress(host);
    }
    const auto found = std::ranges::find_if_not(answer.addresses, net::IsIPv6);
    const std::string ip = found == answer.addresses.end() ? "" : *found;
    _lookedUp[host] = ip;
    _report.LookedUp(host, ip);
}

// Begins anew after each look-up.
void SocketClient::Connect(int generation) {
    if (generation != _generation) return;
    std::optional<std::string> ip = parseIp(NetSettings::SERVER_ADDRESS2);
    if (ip && ip->empty()) ip = parseIp(NetSettings::SERVER_ADDRESS);
    if (!ip) return;
    const std::optional<std::string> proxyIp =
        parseIp(NetSettings::forceUseProxy ? engine::Deployment::Get(NetSettings::proxyHostSetting) : "");
    if (!proxyIp) return;
    if (proxyIp->empty()) _report.NoProxy(*ip);

    if (generation != _generation) return;
    if (!proxyIp->empty()) return Race(*ip, *proxyIp, generation);
    if (UsePreConnection(*ip, NetSettings::SERVER_PORT, Route::Only)) return;
    const int port = Parse<int>(NetSettings::SERVER_PORT);
    SocketReports::Dialling(*ip, port);
    _attempt->Connect(*ip, port, socketOptions, Completion(generation));
}

void SocketClient::Race(const std::string& ip, const std::string& proxyIp, int generation) {
    const int proxyPort = ConnectRace::ProxyPort(NetSettings::serverId);
    if (UsePreConnection(ip, NetSettings::SERVER_PORT, Route::Direct)) return;
    if (UsePreConnection(proxyIp, std::to_string(proxyPort), Route::Proxy)) return;

    _report.Racing(ip, false);
    const int port = Parse<int>(NetSettings::SERVER_PORT);
    SocketReports::Dialling(ip, port);
    _report.Racing(proxyIp, true);
    SocketReports::Dialling(proxyIp, proxyPort);
    if (generation != _generation) return;
    _race = MakeRef<ConnectRace>(ip, port, proxyIp, proxyPort, Completion(generation));
}

bool SocketClient::UsePreConnection(const std::string& ip, const std::string& port, Route route) {
    const Ref<net::ConnectData> early = preConnection.Take(ip, port);
    if (!early) return false;
    const std::string localEndPoint = early->GetLocalEndPoint();
    socketConnectSuccess(*early, route == Route::Proxy, port);
    _report.TookEarlySocket(ip, port, route, localEndPoint);
    return true;
}

std::function<void(net::ConnectData&)> SocketClient::Completion(int generation) {
    return [client = _self, generation](net::ConnectData& attempt) {
        const Ref<SocketClient> self = client.Lock();
        if (!self || generation != self->_generation) return;
        try {
            self->ConnectCallback(attempt);
        } catch (const std::exception& failure) {
            if (generation != self->_generation) return;
            self->Fail();
            self->_report.CompletionThrew(failure);
        }
    };
}

void SocketClient::ConnectCallback(net::ConnectData& attempt) {
    _report.AttemptEnded(attempt);
    if (attempt.Connected()) return socketConnectSuccess(attempt, attempt.isProxy, std::to_string(attempt.port));
    const Ref<net::ConnectData> failed(&attempt);
    Fail();
    _report.ConnectFailed(*failed);
}

void SocketClient::socketConnectSuccess(net::ConnectData& attempt, bool isProxy, const std::string& port) {
    NetSettings::connectedAddress = attempt.ip + '|' + port;
    NetSettings::connectedIp = attempt.ip;
    NetSettings::connectedPort = port;
    NetSettings::connectProxy = isProxy;
    NetSettings::connectFailed = 0;

    _socketClient = &attempt;
    _connectSuccessTime = RealTimer::elapsedMilliseconds();
    _netState = NetConnected;
    _connectState = ConnectStateConnected;
    StartLink();
    _report.Connected(attempt, preConnection.Close());
}

void SocketClient::StartLink() {
    // Posted, the break comes behind the link's last messages, so the frame that closes it has dispatched them first.
    const auto onBroken = [client = _self, generation = _generation](const net::LinkBreak& reason) {
        engine::MainThread::Post([client, generation, reason] {
            const Ref<SocketClient> self = client.Lock();
            if (self && generation == self->_generation) self->MarkBroken(reason);
        });
    };
    _socketClient->socket->Start({.onBytes = [this](ByteSpan bytes) { return DecodeMsg(bytes); },
                                  .nextToSend = [this](Bytes& frames) { TakeRequests(frames); },
                                  .onSent = [this] { _report.Sent(_sending, _sendStart); },
                                  .onBroken = onBroken});
}

void SocketClient::Fail() {
    GiveUpLink();
    _netState = NetIdle;
    _connectState = ConnectStateFailed;
}

void SocketClient::MarkBroken(const net::LinkBreak& reason) {
    _connectState = ConnectStateBreak;
    _report.Broken(reason, WholeSeconds() - _connectSuccessTime / 1000);
}

void SocketClient::SendMessage(const IRequestPacket& packet) {
    CheckOrder(packet);
    _sendMsgsQueue.Push(packet);
    if (_socketClient) _socketClient->socket->WakeSender();
}

void SocketClient::CheckOrder(const IRequestPacket& packet) {
    if (!packet.isOrdered) return;
    if (_lastSent.orderId && packet.orderId != static_cast<uint16_t>(*_lastSent.orderId + 1)) {
        _report.OutOfOrder(packet, *_lastSent.orderId, _lastSent.signature);
    }
    _lastSent.orderId = packet.orderId;
    _lastSent.signature = packet.signature;
}

void SocketClient::HandleReceiveMsgs() {
    _recMsgsQueue.MoveTo(_msgCopy, MAX_MSG_PER_LOOP);
}

void SocketClient::HandleAllReceivedMsgs() {
    _recMsgsQueue.MoveTo(_msgCopy, SIZE_MAX);
}

void SocketClient::Close() {
    _report.Closing();
    const bool hadSocket = _socketClient != nullptr;
    const bool wasReceiving = hadSocket && !socketError();
    GiveUpLink();
    _sendMsgsQueue.Clear();
    _recMsgsQueue.Clear();
    _msgCopy.Clear();
    _netState = NetIdle;
    _connectState = ConnectStateNone;
    if (hadSocket) lastReceivedTime = 0;
    if (wasReceiving) _report.ReceivingStopped(_connectSuccessTime);
    _report.Closed(hadSocket);
}

std::string SocketClient::GetLocalEndPoint() const {
    return _socketClient ? _socketClient->GetLocalEndPoint() : net::ConnectData::noLocalEndPoint;
}

std::string SocketClient::GetRemoteEndPoint() const {
    return _socketClient ? _socketClient->GetRemoteEndPoint() : net::ConnectData::noRemoteEndPoint;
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
    _report.Received(code);
} catch (const std::exception& failure) {
    _report.Undecodable(failure);
}

void SocketClient::TakeRequests(Bytes& frames) {
    _sendMsgsQueue.TakeAll(frames, _sending);
    _report.Sending(_sending);
    _sendStart = RealTimer::elapsedMilliseconds();
}

}  // namespace game::Communication
