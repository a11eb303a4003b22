#include "chat/logic/ChatSocket.h"

#include "chat/logic/ChatManager.h"
#include "chat/logic/ChatViews.h"
#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "config/Language.h"
#include "engine/core/Log.h"
#include "engine/core/types/TypeOf.h"
#include "engine/device/Application.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/time/Clock.h"
#include "net/chat/NetworkService.h"
#include "net/chat/ProtoDef.h"
#include "ui/widgets/Indicator.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::Dispatcher;

void PublishPacket(const GameBase::Packet& packet) {
    const Value data = engine::ToValue(packet);
    if (packet._PacketCmdID != ProtoDef::HEARTBEAT)
        Dispatcher::Post(std::string(MsgDef::MSG_RECEIVE_PROTOMESSAGE), data);
    if (packet._Status != 0) {
        Dispatcher::Post(std::string(MsgDef::CHAT_NET_STATUSERROR),
                         Language::GetContent(std::to_string(packet._Status)));
    }
    Dispatcher::Post(fmt::format("{}{}", MsgDef::MSG_CHAT_RECEIVE_PROTOCOL, packet._PacketCmdID), data);
}

// After a login, what has waited would put back an older name, alliance or photo.
bool IsReplacedByLogin(const GameBase::SocketClient::Request& request) {
    constexpr int commands[] = {ProtoDef::CHAT_LOGIN, ProtoDef::HEARTBEAT, ProtoDef::CHAT_CHANGE_PLAYER,
                                ProtoDef::CHAT_CHANGE_ALLIANCE, ProtoDef::CHAT_CHANGE_AVATAR};
    return std::ranges::count(commands, request.command) > 0;
}

void KeepForTheRun(Component& component) {
    if (!component.transform->Parent()) engine::World::KeepAcrossScenes(*component.sceneObject);
}

}  // namespace

void ChatSocket::OnStarted() {
    BaseGameSingleton::OnStarted();
    _subscriptions.push_back(engine::Heartbeat::beat.Add([this] { OnHeartbeatUpdate(); }));
    _subscriptions.push_back(Dispatcher::Add(MsgDef::CHAT_CONNECT_ERROR, [this](const auto&) { OnChatNetError(); }));
    _subscriptions.push_back(Dispatcher::Add(MsgDef::MSG_CHAT_SOCKET_CONNECT_ERROR_LOG, [](const auto& message) {
        engine::Log::Error("chatNewConnectError!!!" + message.data.ToText());
    }));
}

void ChatSocket::OnDestroyed() {
    _subscriptions.clear();
    BaseGameSingleton::OnDestroyed();
}

void ChatSocket::Connect(std::string ip, int port) {
    _ip = std::move(ip);
    _port = port;
    if (_connecting) return;
    NetConnectState() ? ConnectSuccess() : ConnectChatServer();
}

void ChatSocket::Send(int command, Ref<Chat::MessageBase> request, GameBase::SocketClient::OnceCallback onReply) {
    if (!client) return;
    const int64_t player = ChatPlayerData::Current().GameUid;
    if (std::exchange(_player, player) != player) {
        _waiting.clear();
        client->socketClient->TakeQueued();
    }
    if (command == ProtoDef::CHAT_LOGIN) {
        std::erase_if(_waiting, IsReplacedByLogin);
    } else if (!ChatManager::instance().isConnect || !NetConnectState()) {
        return _waiting.push_back({command, std::move(request), std::move(onReply)});
    }
    client->Send(command, std::move(request), std::move(onReply));
}

void ChatSocket::SendWaiting() {
    for (auto& [command, request, onReply] : std::exchange(_waiting, {}))
        Send(command, std::move(request), std::move(onReply));
}

bool ChatSocket::ContainCMD(int command) const {
    return client && (client->ContainCMD(command) || std::ranges::count(_waiting, command, &Request::command) > 0);
}

void ChatSocket::ConnectChatServer() {
    _connecting = true;
    ChatManager::Announce(MsgDef::CHAT_CONNECTING);
    if (!client) MakeClient();
    const std::vector<Request> unsent = client->socketClient->TakeQueued();  // by the last link
    _waiting.insert(_waiting.begin(), unsent.begin(), unsent.end());
    client->Connect(_ip, _port, [self = Weak<ChatSocket>(this)] {
        if (self) self->ConnectSuccess();
    });
}

void ChatSocket::MakeClient() {
    using GameBase::NetworkService;
    KeepForTheRun(*this);
    KeepForTheRun(NetworkService::instance());
    client = NetworkService::CreateClient(1);
    client->Register(PublishPacket, [self = Weak<ChatSocket>(this)](const std::string& text, bool, float) {
        if (self) self->OnError(text);
    });
}

void ChatSocket::ConnectSuccess() {
    _connecting = false;
    _connectDelay = delayStep;
    ChatManager::Announce(MsgDef::CHAT_CONNECT_SUCCESS);
}

void ChatSocket::OnError(const std::string& text) {
    Dispatcher::Post(std::string(MsgDef::MSG_CHAT_SOCKET_CONNECT_ERROR_LOG), text);
    if (!std::exchange(_connecting, false)) return;
    _connectDelay = std::min(_connectDelay + delayStep, longestDelay);
    Dispatcher::PostAfter(_connectDelay, std::string(MsgDef::CHAT_CONNECT_ERROR));
}

void ChatSocket::OnChatNetError() {
    if (!NetConnectState()) ConnectChatServer();
}

void ChatSocket::OnHeartbeatUpdate() {
    const double now = engine::Clock::UnscaledNow();
    if (std::abs(now - _lastCheck) > 1) {
        _lastCheck = now;
        CheckIndicator();
        CheckSocket();
    }
    if (std::abs(now - _lastCheckLogin) > REQUEST_TIMEOUT) {
        _lastCheckLogin = now;
        if (NetConnectState()) ChatManager::instance().LoginChatServer();
    }
}

void ChatSocket::CheckIndicator() {
    const int key = ChatViews::Instance().isWindowOpen() ? CHAT_KEY : CHAT_BAR;
    const bool waiting = Indicator::Instance().GetIndicator(key);
    if (engine::Application::reachability == engine::Reachability::NotReachable) {
        if (!waiting) ChatManager::Announce(MsgDef::CHAT_CONNECT_ERROR);
    } else if (waiting && NetConnectState() && ChatManager::instance().isConnect) {
        Indicator::Instance().Hide(key);
        ChatManager::Announce(MsgDef::MSG_ON_CHAT_LOGIN_SUCCESS);
    }
}

// Where the server has closed a link that had served, it is made anew at once, and takes along what is queued. A server
// that closes it before the login is left in peace for a while.
void ChatSocket::CheckSocket() {
    if (!client || NetConnectState()) return;
    const bool hasServed = IsBroken() && ChatManager::instance().isConnect;
    const double now = engine::Clock::UnscaledNow();
    if (!_lastReport) _lastReport = now;
    if (!hasServed && std::abs(now - *_lastReport) <= REQUEST_TIMEOUT) return;
    _lastReport = now;
    ChatManager::Announce(MsgDef::CHAT_CONNECT_ERROR);
}

}  // namespace game
