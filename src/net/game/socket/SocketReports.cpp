#include "net/game/socket/SocketReports.h"

#include "config/NetSettings.h"
#include "engine/core/MainThread.h"
#include "foundation/device/BiUtil.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/game/socket/SocketClient.h"

#include <fmt/format.h>
#include <unistd.h>

namespace game::Communication {
namespace {

constexpr int64_t slowestSend = 200;  // milliseconds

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

std::string AddressOf(const net::ConnectData& attempt) {
    return fmt::format("Adress({}:{})", attempt.ip, attempt.port);
}

}  // namespace

SocketReports::SocketReports(SocketClient& client) : _client(client), _later(&client) {}

void SocketReports::TryingToConnect(bool wasConnected) const {
    _client.OnBILog(fmt::format("Try connect {} {} serverId:{}", NetSettings::SERVER_ADDRESS,
                                NetSettings::SERVER_ADDRESS2, NetSettings::serverId));
    if (!wasConnected) return;
    _client.OnError("_receiveThread is not null");
    _client.OnError("StartSendMsgThread_sendThread_not_null");
}

void SocketReports::HostHasNoAddress(const std::string& host) const {
    _client.OnError("can't find adress by hostname:" + host);
}

void SocketReports::LookUpFailed(const std::string& host, const std::string& error) const {
    _client.OnBILog(fmt::format("parse host failed:{} {}", host, error));
}

void SocketReports::LookedUp(const std::string& host, const std::string& ip) const {
    _client.OnBILog(fmt::format("parse game server ip:{} {}", ip, host));
}

void SocketReports::NoProxy(const std::string& ip) {
    BiUtil::SendMsg("ConnectNotUseProxy", {ip});
}

void SocketReports::Racing(const std::string& ip, bool isProxy) {
    BiUtil::SendMsg(isProxy ? "ConnectProxy" : "ConnectDirectly", {ip});
}

void SocketReports::Dialling(const std::string& ip, int port) {
    OutputLogger::Log(fmt::format("Try Connect : Address({}), Port({}) ServerId:{}", ip, port, NetSettings::serverId));
}

void SocketReports::AttemptEnded(const net::ConnectData& attempt) {
    const bool connected = attempt.Connected();
    OutputLogger::Log(fmt::format("{} connected:{} {} {}", AddressOf(attempt), Value(connected).ToText(),
                                  attempt.GetLocalEndPoint(), attempt.GetRemoteEndPoint()));
    if (connected) OutputLogger::Log(AddressOf(attempt) + " connect successful!" + attempt.GetLocalEndPoint());
}

void SocketReports::ConnectThrew(const std::exception& failure) const {
    _client.OnError("ConnectStateFailed: " + FailureText(failure));
}

void SocketReports::CompletionThrew(const std::exception& failure) const {
    _client.OnError("ConnectStateFailed 2:" + FailureText(failure));
}

void SocketReports::ConnectFailed(const net::ConnectData& attempt) const {
    _client.OnError(AddressOf(attempt) + " connect failed, try connect again.socket state Blocking:True Available:0");
    BiUtil::SendMsg("ConnectCB_Fail");
}

void SocketReports::Connected(const net::ConnectData& link, bool earlySocketWasClosed) const {
    const Value endPoints[] = {link.GetLocalEndPoint(), link.GetRemoteEndPoint()};
    if (earlySocketWasClosed) {
        BiUtil::SendMsg("Close_PreSocket");
        _client.OnError("Close_PreSocket");
    }
    BiUtil::SendMsg("ConnectCB_Succ", endPoints);
}

void SocketReports::TookEarlySocket(const std::string& ip, const std::string& port, Route route,
                                    const std::string& localEndPoint) const {
    const char* remark = route == Route::Proxy ? " localPort" : route == Route::Direct ? " localPort:" : "";
    _client.OnBILog(fmt::format("PreAdress({}:{}) connect successful!{}{}", ip, port, remark, localEndPoint));
}

void SocketReports::Broken(const net::LinkBreak& reason, int64_t ageSeconds) const {
    for (const std::string& text : BreakReports(reason, ageSeconds)) _client.OnError(text);
}

void SocketReports::Closing() const {
    _client.OnBILog("SocketClient Close() start");
}

void SocketReports::ReceivingStopped(int64_t connectTime) const {
    PostError(fmt::format("stopFlag < _socketClientStopFlag, {}<{}", connectTime, RealTimer::elapsedMilliseconds()));
}

void SocketReports::Closed(bool hadSocket) const {
    _client.OnBILog(hadSocket ? "SocketClient Close() start finish"
                              : "SocketClient Close() finish _socketClient is null");
}

void SocketReports::OutOfOrder(const IRequestPacket& packet, uint16_t lastOrderId,
                               const std::string& lastSignature) const {
    PostError(fmt::format("orderId error, sendOrder:{} current:{} {} {}", lastOrderId, packet.orderId, packet.signature,
                          lastSignature));
}

void SocketReports::Received(int code) {
    if (code == playerInfoCode) BiUtil::SendMsg("ReciveThread_PlayerInfo");
    if (code == cityInfoCode) BiUtil::SendMsg("ReciveThread_CityInfo");
}

void SocketReports::Undecodable(const std::exception& failure) const {
    PostError("Socket receive thrift exception: " + FailureText(failure));
}

void SocketReports::Sending(std::span<const RequestQueue::Entry> requests) {
    for (const RequestQueue::Entry& request : requests) {
        if (request.code == loginCode) BiUtil::SendMsg("SendThread_CgLogin");
        if (request.code == enterMapCode) BiUtil::SendMsg("SendThread_CgEnterMap");
    }
}

void SocketReports::Sent(std::span<const RequestQueue::Entry> requests, int64_t sendStart) const {
    const int64_t now = RealTimer::elapsedMilliseconds();
    for (const RequestQueue::Entry& request : requests) {
        if (now - request.time <= slowestSend) continue;
        const std::string line =
            fmt::format("EndSend OrderID[{}] time:{}, wait:{}, thread:{}, sendByte:{}", request.orderId,
                        now - sendStart, now - request.time, gettid(), request.size);
        OutputLogger::Log(line);
        PostError("Send Warning: > 200 " + line);
    }
}

void SocketReports::PostError(std::string text) const {
    engine::MainThread::Post([client = _later, text = std::move(text)] {
        if (const Ref<SocketClient> alive = client.Lock()) alive->OnError(text);
    });
}

}  // namespace game::Communication
