#include "net/chat/ChatSocketClient.h"

#include "engine/core/Callee.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/chat/ProtoDef.h"
#include "net/link/ConnectData.h"

#include <ranges>

namespace game::GameBase {
namespace {

using enum EClientConnectState;

constexpr int64_t connectPauseSeconds = 2;
constexpr std::chrono::seconds socketTimeout(30);
constexpr int64_t replySeconds = 20;  // as long as a silent link lives

}  // namespace

SocketClient::SocketClient(int clientId) : id(clientId) {}
SocketClient::~SocketClient() = default;

void SocketClient::Connect(std::string_view host, int port, std::function<void()> onConnected) {
    if (host.empty() || port < 1) return;
    const int64_t now = RealTimer::WholeSeconds();
    if (_connectTime >= 1 && now - _connectTime <= connectPauseSeconds) return;

    _connectTime = now;
    _host = std::string(engine::Trim(host));
    _port = port;
    _onConnected = std::move(onConnected);
    _link.reset();
    GiveUpUnanswered();
    _attempt = nullptr;
    state = ConnectStateConnecting;
    const bool isKnown = dnsCache.contains(_host);
    if (isKnown) Dial();
    if (!isKnown || _connectCount > 1) LookUp();
}

void SocketClient::ReConnect() {
    engine::Log::Warning("id:" + std::to_string(id) + " ReConnect()");
    Connect(_host, _port, _onConnected);
}

// Who knows an address waits for no answer: it may still hold. And a name server may take longer than an attempt.
void SocketClient::LookUp() {
    _earlierQuestion = std::exchange(_question, MakeRef<net::ConnectData>());
    _question->LookUp(_host, [this, host = _host](const net::HostAnswer& answer) {
        if (answer.addresses.empty()) return;
        dnsCache[host] = answer.addresses;
        const bool isNews = !_attempt || _attempt->ip != answer.addresses.front();
        if (state == ConnectStateConnecting && host == _host && isNews) Dial();
    });
}

void SocketClient::Dial() {
    ++_connectCount;
    _attempt = MakeRef<net::ConnectData>();
    const std::vector<std::string>& addresses = dnsCache[_host];
    const net::TcpOptions options{.ipv6 = std::ranges::any_of(addresses, net::IsIPv6),
                                  .receiveTimeout = socketTimeout,
                                  .sendTimeout = socketTimeout};
    try {
        _attempt->Connect(addresses.at(0), _port, options, [this](const net::ConnectData& attempt) {
            if (!attempt.error) OnDialled();
        });
    } catch (const std::exception&) {
        return;  // as a refused connect ends
    }
}

void SocketClient::OnDialled() {
    if (!_attempt->Connected()) {  // a server that has answered and closed by now is still heard
        _attempt = nullptr;
        ++_failedCount;
        state = ConnectStateFailed;
        return;
    }
    _link = std::move(_attempt->socket);

    const Ref<SocketClient> self(this);
    const Ref<net::ConnectData> attempt = _attempt;
    if (_onConnected) engine::Guarded(std::function(_onConnected));
    if (_attempt == attempt) StartLink();  // unless it has closed or connected anew
}

void SocketClient::StartLink() {
    ClearConnectAndFailedCount();
    _canSendMessage = true;
    state = ConnectStateConnected;
    _link->Start({.onBytes = [this](ByteSpan bytes) { return OnBytes(bytes); },
                  .nextToSend = [this](Bytes& bytes) { NextToSend(bytes); },
                  .onSent = {},
                  .onBroken = [this](const net::LinkBreak&) { state = ConnectStateBreak; }});
}

bool SocketClient::ConnectState() const {
    return _link && _link->Connected();
}

bool SocketClient::CheckNetState() const {
    return _link && _link->Alive();
}

void SocketClient::Send(int command, Ref<Chat::MessageBase> message, OnceCallback callback) {
    AddAsker(command, std::move(callback));
    _sendPacketList.Push({static_cast<int16_t>(command), std::move(message)});
    WakeSender();
}

// Its askers are the last of each command.
std::vector<SocketClient::Request> SocketClient::TakeQueued() {
    std::vector<Request> taken;
    while (std::optional<SendPacketData> request = _sendPacketList.Pop())
        taken.push_back({request->cmdID, std::move(request->protoData), {}});
    for (Request& request : std::views::reverse(taken)) {
        std::deque<Asker>& waiting = _askers[request.command].waiting;
        if (waiting.empty()) continue;
        request.callback = std::move(waiting.back().callback);
        waiting.pop_back();
    }
    return taken;
}

void SocketClient::set_CanSendMessage(bool can) {
    _canSendMessage = can;
    WakeSender();
}

void SocketClient::WakeSender() {
    if (_link) _link->WakeSender();
}

void SocketClient::NextToSend(Bytes& bytes) {
    const std::optional<SendPacketData> request = TakeRequest();
    if (!request) return;
    const ByteSpan frame = _sendParser.Serialize(*request);
    bytes.assign(frame.begin(), frame.end());
}

std::optional<SendPacketData> SocketClient::TakeRequest() {
    const std::lock_guard lock(_waitingMutex);
    std::optional<SendPacketData> request = _canSendMessage ? _sendPacketList.Pop() : std::nullopt;
    if (request && id == 0 && request->cmdID != ProtoDef::HEARTBEAT && IsNeedRecordTimeoutCmd(request->cmdID)) {
        _waiting.try_emplace(request->cmdID, *request);
    }
    return request;
}

bool SocketClient::ContainCMD(int command) const {
    const std::lock_guard lock(_waitingMutex);
    return _waiting.contains(command) || QueuedRequests(command) > 0;
}

size_t SocketClient::QueuedRequests(int command) const {
    return _sendPacketList.CountIf([command](const SendPacketData& request) { return request.cmdID == command; });
}

size_t SocketClient::UnreadReplies(int command) const {
    const auto answers = [command](const Packet& reply) { return reply._PacketCmdID == command; };
    return _msgCopy.CountIf(answers) + _packetList.CountIf(answers);
}

std::map<int, SendPacketData> SocketClient::RecieveTimeOut() const {
    const std::lock_guard lock(_waitingMutex);
    return _waiting;
}

bool SocketClient::IsNeedRecordTimeoutCmd(int command) {
    return command != ProtoDef::LOGIN_SUCCESSFUL && command != ProtoDef::WORDLMAP_CLOSEMAP;
}

// A packed reply can be a thousand times as long as what was sent, and frames handle only a few.
size_t SocketClient::OnBytes(ByteSpan bytes) {
    engine::ByteReader input(bytes);
    while (std::optional<Packet> reply = PacketParser::Parse(input)) {
        const auto size = int64_t(reply->data.size());
        if (_unreadBytes + size > net::maxBodyLength) throw engine::DataError("too many chat replies wait to be read");
        _unreadBytes += size;
        _packetList.Push(std::move(*reply));
    }
    return input.Position();
}

Packet SocketClient::PopHandleMsg() {
    Packet reply = _msgCopy.Pop().value_or(Packet());
    _unreadBytes -= int64_t(reply.data.size());
    return reply;
}

void SocketClient::Answer(const Packet& reply) {
    {
        const std::lock_guard lock(_waitingMutex);
        _waiting.erase(reply._PacketCmdID);
    }
    OnceCallback callback = TakeCallback(reply._PacketCmdID);
    if (!callback) return;
    const Ref<SocketClient> self(this);
    try {
        callback(reply._Status == 0, reply);
    } catch (const std::exception& failure) {
        OutputLogger::Error(std::string("network1:") + failure.what());
        _askers[reply._PacketCmdID].failed = std::move(callback);
    }
}

// Those whom the server has forgotten go first, or each later reply would reach the one who asked before.
void SocketClient::AddAsker(int command, OnceCallback callback) {
    std::deque<Asker>& waiting = _askers[command].waiting;
    const int64_t now = RealTimer::WholeSeconds();
    const auto isForgotten = [&](const Asker& asker) {
        return now - std::max(asker.time, _connectTime) > replySeconds;
    };
    if (!waiting.empty() && isForgotten(waiting.front()) && QueuedRequests(command) + UnreadReplies(command) == 0)
        std::erase_if(waiting, isForgotten);
    waiting.push_back({engine::Throwing(std::move(callback)), now});
}

SocketClient::OnceCallback SocketClient::TakeCallback(int command) {
    const auto askers = _askers.find(command);
    if (askers == _askers.end()) return {};
    std::deque<Asker>& waiting = askers->second.waiting;
    if (waiting.empty()) return std::exchange(askers->second.failed, {});
    OnceCallback callback = std::move(waiting.front().callback);
    waiting.pop_front();
    return callback;
}

// Between the replies that have come and the requests that are still queued lie those that went with the old link.
void SocketClient::GiveUpUnanswered() {
    for (auto& [command, askers] : _askers) {
        std::deque<Asker>& waiting = askers.waiting;
        const size_t answered = UnreadReplies(command),
                     sent = waiting.size() - std::min(waiting.size(), QueuedRequests(command));
        if (answered < sent) waiting.erase(waiting.begin() + answered, waiting.begin() + sent);
    }
}

void SocketClient::Reset() {
    _canSendMessage = false;
    state = ConnectStateNone;
    _msgCopy.Clear();
    _packetList.Clear();
    _unreadBytes = 0;
    _sendPacketList.Clear();
    _askers.clear();
    const std::lock_guard lock(_waitingMutex);
    _waiting.clear();
}

void SocketClient::Close() {
    const bool hadLink = _link != nullptr;
    _attempt = nullptr;
    _link.reset();
    Reset();
    if (hadLink) engine::Log::Info("SocketClient Close() end");
}

engine::Routine SocketClient::SafeCloseSocket(std::function<void()> onClosed) {
    return CloseThen(this, std::move(onClosed));
}

engine::Routine SocketClient::CloseThen(Ref<SocketClient> self, std::function<void()> onClosed) {
    self->Close();
    self->state = ConnectStateCanConnect;
    if (onClosed) onClosed();
    co_return;
}

}  // namespace game::GameBase
