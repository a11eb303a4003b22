#include "chat/logic/ChatManager.h"

#include "chat/logic/ChatSocket.h"
#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/store/ChatDB.h"
#include "config/Language.h"
#include "config/time/TimeUtils.h"
#include "engine/core/Log.h"
#include "engine/core/types/TypeOf.h"
#include "engine/device/Deployment.h"
#include "engine/time/Clock.h"
#include "net/chat/ProtoDef.h"

#include <fmt/format.h>

namespace game {
namespace {

// What a login has in the place of the history's times; the server expects it.
constexpr int loginTimeId = 1646201709;

std::string FromChatServer(int command) {
    return fmt::format("{}{}", MsgDef::MSG_CHAT_RECEIVE_PROTOCOL, command);
}

std::string FromGame(int id) {
    return fmt::format("{}{}", MsgDef::MSG_RECEIVE_PROTOCOL, id);
}

}  // namespace

void ChatManager::Listen() {
    const std::pair<std::string, void (ChatManager::*)()> events[] = {
        {FromGame(ProtoDef::PUSH_LOGIN_PUSH), &ChatManager::OnRecvLoginPush},
        {std::string(MsgDef::CHAT_CONNECTING), &ChatManager::OnConnecting},
        {std::string(MsgDef::CHAT_CONNECT_SUCCESS), &ChatManager::OnConnectChatSuccess},
        {FromGame(ProtoDef::GENERAL_CHANGE_NAME), &ChatManager::OnChangeName},
        {FromChatServer(ProtoDef::CHAT_CHANGE_PLAYER), &ChatManager::ReqChatFriendsList},
        {FromGame(ProtoDef::GENERAL_CHANGE_PHOTO), &ChatManager::OnChangeIco},
        {std::string(MsgDef::MSG_ALLIANCE_ALLIANCE_ID_UPDATE), &ChatManager::OnChangeAlliance},
        {FromGame(ProtoDef::PUSH_GET_CHAT_FRIEND_COUNT), &ChatManager::PushGetChatFriendCount},
        {FromGame(ProtoDef::SEND_CHAT_FRIEND_COUNT), &ChatManager::OnReceiveFriendCount},
    };
    const std::pair<std::string, void (ChatManager::*)(const Packet&)> packets[] = {
        {FromChatServer(ProtoDef::CHAT_LOGIN), &ChatManager::OnChatLoginSuccess},
        {FromChatServer(ProtoDef::SEND_WORLD_MESSAGE), &ChatManager::OnReceiveWorldChatList},
        {FromChatServer(ProtoDef::PUSH_WORLD_MESSAGE), &ChatManager::OnReceiveWorldChatList},
        {FromChatServer(ProtoDef::SEND_ALLIANCE_MESSAGE), &ChatManager::OnReceiveAllianceChatList},
        {FromChatServer(ProtoDef::PUSH_ALLIANCE_MESSAGE), &ChatManager::OnReceiveAllianceChatList},
        {FromChatServer(ProtoDef::PUSH_PERSONAL_MESSAGE), &ChatManager::OnReceivePersonalChatList},
        {FromChatServer(ProtoDef::PUSH_BROADCAST_MESSAGE), &ChatManager::OnReceiveBroadCastChatList},
        {FromChatServer(ProtoDef::CHAT_GET_FRIENDS_LIST), &ChatManager::OnGetChatFriends},
        {FromChatServer(ProtoDef::CHAT_ADD_FRIEND), &ChatManager::OnFriendJoins},
        {FromChatServer(ProtoDef::PUSH_ADD_FRIEND), &ChatManager::OnFriendJoins},
        {FromChatServer(ProtoDef::CHAT_ACCEPT_FRIEND), &ChatManager::OnFriendJoins},
        {FromChatServer(ProtoDef::PUSH_ACCEPT_FRIEND), &ChatManager::OnFriendJoins},
        {FromChatServer(ProtoDef::CHAT_DELETE_FRIEND), &ChatManager::OnFriendLeaves},
        {FromChatServer(ProtoDef::PUSH_DELETE_FRIEND), &ChatManager::OnFriendLeaves},
        {FromChatServer(ProtoDef::CHAT_SEARCH_FRIEND), &ChatManager::OnSearchPlayerRecv},
        {FromChatServer(ProtoDef::CHAT_CHANGE_ALLIANCE), &ChatManager::OnChangeAllianceRecv},
        {FromChatServer(ProtoDef::PUSH_ALLIANCE_INVITE), &ChatManager::OnReceiveAllianceInvite},
        {FromChatServer(ProtoDef::CHAT_GET_ALLIANCE_INVITE_LIST), &ChatManager::OnReceiveAllianceResp},
        {FromGame(ProtoDef::CHAT_REPORT), &ChatManager::ReceiveChatReport},
    };

    if (!_subscriptions.empty()) return;
    for (const auto& [name, handler] : events) {
        _subscriptions.push_back(
            engine::Dispatcher::Add(name, [this, handler = handler](const engine::Message&) { (this->*handler)(); }));
    }
    for (const auto& [name, handler] : packets) {
        _subscriptions.push_back(
            engine::Dispatcher::Add(name, [this, handler = handler](const engine::Message& message) {
                (this->*handler)(engine::ArgumentFrom<const Packet&>(message.data));
            }));
    }
}

void ChatManager::InitChat() {
    const ChatPlayerData& player = ChatPlayerData::Current();
    const std::pair owner(player.ServerId, player.GameUid);
    if (std::exchange(_translationsOwner, owner) == owner) return;
    ChatDB::instance().InitDB();
    Cache().InitChatSummary();
}

void ChatManager::ClearData() {
    _timeIds.clear();
    isConnectChatServer = false;
    _confirmedFriendCount = -1;
    _friendCountIsDue = false;
}

void ChatManager::Announce(std::string_view message, Value data) {
    engine::Dispatcher::SendNow(std::string(message), std::move(data));
}

void ChatManager::Tip(std::string_view languageKey) {
    Announce(MsgDef::MSG_LOG_UIMSG, Language::GetContent(languageKey));
}

bool ChatManager::IsLinkUp() {
    return ChatSocket::instance().NetConnectState();
}

void ChatManager::Send(int command, Ref<Chat::MessageBase> request, GameBase::SocketClient::OnceCallback onReply) {
    ChatSocket::instance().Send(command, std::move(request), std::move(onReply));
}

bool ChatManager::ReadBody(const Packet& packet, Chat::MessageBase& body) try {
    const bool isPush = packet._PacketCmdID >= ProtoDef::PUSH_WORLD_MESSAGE;
    if (packet._Status != 0 && !isPush) return false;
    GameBase::NetObjDecoder::DeSerialize(packet.data, body);
    return true;
} catch (const engine::DataError& failure) {
    engine::Log::Error(fmt::format("The chat's message {} is dropped: {}", packet._PacketCmdID, failure.what()));
    return false;
}

void ChatManager::OnRecvLoginPush() {
    if (std::exchange(isConnectChatServer, true)) return;
    isConnect = false;
    Cache().InitCache();
    ChatSocket::instance().Connect(CHAT_IP.empty() ? engine::Deployment::Get(hostSetting) : CHAT_IP, CHAT_PORT);
}

void ChatManager::OnConnecting() {
    isConnect = false;
}

void ChatManager::OnConnectChatSuccess() {
    ChatSocket::instance()._lastCheckLogin = engine::Clock::UnscaledNow();
    LoginChatServer();
}

Ref<Protocol::ChatLoginReq> ChatManager::AboutPlayer(int64_t worldTime, int64_t allianceTime) {
    const ChatPlayerData& player = ChatPlayerData::Current();
    auto request = MakeRef<Protocol::ChatLoginReq>();
    request->Uid = player.GameUid;
    request->ServerId = player.ServerId;
    request->AllianceId = player.AllianceId;
    request->World = static_cast<int32_t>(worldTime);
    request->Alliance = allianceTime;
    request->Name = player.Name;
    request->Ico = player.Photo;
    request->ServerName = std::to_string(player.ServerId);
    request->AllianceTag = player.AllianceTag;
    request->Pftoken = player.Pftoken;
    return request;
}

void ChatManager::LoginChatServer() {
    if (isConnect) return;
    const Ref<Protocol::ChatLoginReq> request = AboutPlayer(loginTimeId, loginTimeId);
    request->Version = ChatPlayerData::Current().GAME_VERSION;
    request->PtUserId = ChatPlayerData::Current().PtUserId;
    // Its reply counts even when one from the link before has just passed for it.
    Send(ProtoDef::CHAT_LOGIN, request, [](bool success, const Packet&) {
        if (success) instance().isConnect = false;
    });
}

void ChatManager::OnChatLoginSuccess(const Packet& packet) {
    if (isConnect || ChatSocket::instance().IsConnecting()) return;  // then it is a late one, of the last link
    const auto reply = BodyOf<Protocol::ChatLoginResq>(packet);
    if (!reply) return;
    try {
        TakeLoginLines(*reply);
    } catch (const std::exception& failure) {
        engine::Log::Error(failure.what());
    }
    MergePlayers(*reply);

    isConnect = true;
    ChatSocket::instance().SendWaiting();
    Announce(MsgDef::MSG_ON_CHAT_LOGIN_SUCCESS);
    if (!ChatPlayerData::Current().HasAlliance()) GetAllianceInviteList();
}

void ChatManager::TakeLoginLines(const Protocol::ChatLoginResq& reply) {
    const auto takeChannel = [&](int64_t key, LineInfos lines, bool wanted) {
        Cache().SetCountByType(key, ChatCache::unknownTotal);
        const bool joined = wanted && Cache().AppendLoginChatList(key, ParseChatInfo(lines, key));
        if (!joined && !lines.empty()) SetChatTimeId(key, lines.front()->Time);
    };
    takeChannel(ChatKey::world, reply.WorldChatInfos, true);
    takeChannel(ChatKey::alliance, reply.AllianceChatInfos, ChatPlayerData::Current().HasAlliance());

    for (const Ref<Protocol::ChatInfo>& line : reply.PlayersChatInfos) {
        const std::optional<int64_t> partner = PartnerOf(*line);
        if (!partner) continue;
        Cache().SetCountByType(*partner, ChatCache::unknownTotal);
        if (!Cache().AppendLoginChatList(*partner, ParseChatInfo({&line, 1}, *partner)))
            SetChatTimeId(*partner, std::max<int64_t>(TimeUtils::ServerTime(), line->Time));  // the clocks may differ
    }
}

void ChatManager::ReceiveChatReport(const Packet& packet) {
    if (packet._Status == 0) Tip("common.reportchat.success");
}

}  // namespace game
