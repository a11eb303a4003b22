#include "chat/logic/ChatManager.h"

#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "config/Language.h"
#include "net/chat/ProtoDef.h"

#include <fmt/format.h>

namespace game {
namespace {

// What a reply or push does with the player that it names.
struct FriendMove {
    int command;
    std::optional<ChatPlayerType> from;
    ChatPlayerType to;
};

constexpr FriendMove friendMoves[] = {
    {ProtoDef::CHAT_ADD_FRIEND, {}, ChatPlayerType::REQUEST_FRIEND},
    {ProtoDef::PUSH_ADD_FRIEND, {}, ChatPlayerType::NEW_FRIEND},
    {ProtoDef::CHAT_ACCEPT_FRIEND, ChatPlayerType::NEW_FRIEND, ChatPlayerType::MY_FRIEND},
    {ProtoDef::PUSH_ACCEPT_FRIEND, ChatPlayerType::REQUEST_FRIEND, ChatPlayerType::MY_FRIEND},
};

std::string_view ListNameKey(ChatPlayerType type) {
    switch (type) {
        case ChatPlayerType::NEW_FRIEND: return "chat.friend.newtype";
        case ChatPlayerType::MY_FRIEND: return "chat.friend.mytype";
        case ChatPlayerType::ALLIANCE: return "chat.friend.grouptype";
        case ChatPlayerType::BLACK_FRIEND: return "chat.friend.blacktype";
        default: return {};
    }
}

ChatPlayers Narrowed(ChatPlayers players, std::string_view namePart) {
    std::erase_if(players,
                  [&](const auto& each) { return !each->IsHeader() && each->name.find(namePart) == namePart.npos; });
    return players;
}

Ref<ChatPlayerVO> ListEntry(ChatPlayerType list, int64_t id, std::string name, std::vector<std::string> icons) {
    Ref<ChatPlayerVO> player = MakeRef<ChatPlayerVO>();
    player->type = list;
    player->id = id;
    player->name = std::move(name);
    player->icos = std::move(icons);
    return player;
}

}  // namespace

ChatPlayers ChatManager::GetChatPlayerList(std::string_view userName) const {
    return Narrowed(Cache().GetChatPlayerList(), userName);
}

std::string ChatManager::GetFriendTypeTitle(ChatPlayerType type, std::string_view userName) const {
    const std::string_view key = ListNameKey(type);
    if (key.empty()) return {};
    const ChatPlayers players = Narrowed(GetChatPlayerListByType(type), userName);
    const auto online = std::ranges::count_if(players, [](const auto& each) { return each->isOnline; });
    return fmt::format("{}({}/{})", Language::GetContent(key), online, players.size());
}

// ---- Requests

void ChatManager::ReqChatFriendsList() {
    const auto request = MakeRef<Protocol::ChatLoginReq>();
    request->Uid = ChatPlayerData::Current().GameUid;
    Send(ProtoDef::CHAT_GET_FRIENDS_LIST, request);
}

void ChatManager::AddFriend(int64_t userId) {
    Send(ProtoDef::CHAT_ADD_FRIEND, Protocol::AddFriendsReq::Make(userId));
}

void ChatManager::AcceptFriend(int64_t userId, bool accept) {
    _refusedFriends.erase(userId);
    if (!accept) _refusedFriends.insert(userId);
    Send(ProtoDef::CHAT_ACCEPT_FRIEND, Protocol::AcceptReq::Make(userId, accept));
}

void ChatManager::DeleteFriend(int64_t userId) {
    Send(ProtoDef::CHAT_DELETE_FRIEND, Protocol::DeleteFriendReq::Make(userId));
}

void ChatManager::BlockFriend(ChatPlayerVO& player, bool isOn) {
    Send(ProtoDef::CHAT_BLOCK_FRIEND, Protocol::BlockFriendReq::Make(player.id, isOn),
         [player = Ref(&player), isOn](bool success, const Packet&) {
             if (success) instance().OnRecvBlockFriend(*player, isOn);
         });
}

void ChatManager::SearchFriends(std::string name) {
    Send(ProtoDef::CHAT_SEARCH_FRIEND, Protocol::SearchFriends::Make(std::move(name)));
}

void ChatManager::OnChangeName() {
    Send(ProtoDef::CHAT_CHANGE_PLAYER, Protocol::ChangeNameReq::Make(ChatPlayerData::Current().Name));
}

void ChatManager::OnChangeIco() {
    if (IsLinkUp()) Send(ProtoDef::CHAT_CHANGE_AVATAR, Protocol::ChangeHeadReq::Make(ChatPlayerData::Current().Photo));
}

// ---- Replies and pushes

void ChatManager::MergePlayers(const ChatPlayers& players) {
    Cache().AppendPlayerList(players);
    PushGetChatFriendCount();
}

void ChatManager::MergePlayers(const Protocol::ChatLoginResq& reply) {
    ChatPlayers players;
    for (const auto& info : reply.Players) players.push_back(ChatPlayerVO::Make(*info));
    MergePlayers(players);
}

void ChatManager::OnGetChatFriends(const Packet& packet) {
    const auto reply = BodyOf<Protocol::ChatLoginResq>(packet);
    if (!reply) return;
    MergePlayers(*reply);
    Announce(MsgDef::MSG_FRIEND_APPEND);
}

void ChatManager::OnFriendJoins(const Packet& packet) {
    const FriendMove* move = std::ranges::find(friendMoves, packet._PacketCmdID, &FriendMove::command);
    const auto other = BodyOf<Protocol::AddFriendsResp>(packet);
    if (!other || move == std::end(friendMoves)) return;

    // The reply to a refusal looks like that to an acceptance.
    const bool refused = move->command == ProtoDef::CHAT_ACCEPT_FRIEND && _refusedFriends.erase(other->Uid) > 0;
    if (move->from) Cache().RemovePlayerByType(other->Uid, *move->from);
    if (!refused) MergePlayers({ListEntry(move->to, other->Uid, other->Name, {other->Ico})});
    Announce(MsgDef::MSG_FRIEND_APPEND);
}

void ChatManager::OnFriendLeaves(const Packet& packet) {
    const auto other = BodyOf<Protocol::Int64Resp>(packet);
    if (!other) return;
    Cache().RemovePlayerByType(other->Param, ChatPlayerType::MY_FRIEND);
    if (packet._PacketCmdID == ProtoDef::CHAT_DELETE_FRIEND) {
        Cache().RemovePlayerByType(other->Param, ChatPlayerType::NEW_FRIEND);
    }
    Announce(MsgDef::MSG_FRIEND_APPEND);
}

void ChatManager::OnRecvBlockFriend(const ChatPlayerVO& player, bool isOn) {
    if (IsBlackFriend(player.id)) {
        Cache().RemovePlayerByType(player.id, ChatPlayerType::BLACK_FRIEND);
    } else if (isOn) {
        Cache().RemovePlayerByType(player.id, ChatPlayerType::MY_FRIEND);
        const Ref<ChatPlayerVO> blocked = ListEntry(ChatPlayerType::BLACK_FRIEND, player.id, player.name, player.icos);
        blocked->skinGroupId = player.skinGroupId;
        MergePlayers({blocked});
    }
    Announce(MsgDef::MSG_FRIEND_APPEND);
}

void ChatManager::OnSearchPlayerRecv(const Packet& packet) {
    const auto reply = BodyOf<Protocol::SearchFriendsResp>(packet);
    if (!reply) return;
    searchPlayers = std::move(reply->Infos);
    Announce(MsgDef::CHAT_SEARCH_RESULT);
}

void ChatManager::PushGetChatFriendCount() {
    _friendCountIsDue |= std::ssize(GetChatPlayerListByType(ChatPlayerType::MY_FRIEND)) != _confirmedFriendCount;
}

void ChatManager::OnReceiveFriendCount() {
    _confirmedFriendCount = static_cast<int>(GetChatPlayerListByType(ChatPlayerType::MY_FRIEND).size());
    _friendCountIsDue = false;
}

// ---- Invitations

void ChatManager::GetAllianceInviteList() {
    const auto request = MakeRef<Protocol::ChatLoginReq>();
    request->Uid = ChatPlayerData::Current().GameUid;
    request->ServerId = ChatPlayerData::Current().ServerId;
    Send(ProtoDef::CHAT_GET_ALLIANCE_INVITE_LIST, request);
}

int ChatManager::GetAllianceInviteCount() const {
    const Ref<engine::List> lines = GetChatListByType(ChatKey::invitations, ChatAllianceShowType::Nomal);
    return static_cast<int>(
        std::ranges::count_if(lines->items, [](const Value& line) { return LineOf(line).isAllianceInviteMessage(); }));
}

void ChatManager::UpdateAllianceInviteChatList(ChatVO* line) {
    Cache().UpdateAllianceInviteChat(line);
    Announce(MsgDef::MSG_APPEND);
}

void ChatManager::OnReceiveAllianceInvite(const Packet& packet) {
    const auto invitation = BodyOf<Protocol::SendMessage2PlayerAllianceResp>(packet);
    const Ref<engine::List> known = GetChatListByType(ChatKey::invitations, ChatAllianceShowType::Nomal);
    if (invitation && TakeInvitation(*invitation, *known)) Announce(MsgDef::MSG_APPEND);
}

void ChatManager::OnReceiveAllianceResp(const Packet& packet) {
    const auto reply = BodyOf<Protocol::InvatePlayerAllianceResp>(packet);
    if (!reply || reply->SendMessage2PlayerAllianceResp.empty()) return;
    const Ref<engine::List> known = GetChatListByType(ChatKey::invitations, ChatAllianceShowType::Nomal);
    for (const auto& invitation : reply->SendMessage2PlayerAllianceResp) TakeInvitation(*invitation, *known);
    Announce(MsgDef::MSG_APPEND);
}

// Whether it is a new line; a known one of the same alliance is rewritten instead.
bool ChatManager::TakeInvitation(const Protocol::SendMessage2PlayerAllianceResp& invitation,
                                 const engine::List& known) {
    if (!invitation.ChatInfo || !invitation.AllianceInfo) return false;
    const auto earlier = std::ranges::find(known.items, *invitation.AllianceInfo->Allianceid,
                                           [](const Value& line) { return LineOf(line).from_allianceid; });
    const bool isNew = earlier == known.items.end();
    const Ref<ChatVO> line = isNew ? MakeRef<ChatVO>() : Ref(&LineOf(*earlier));
    line->BecomeInvitation(*invitation.ChatInfo, *invitation.AllianceInfo);
    if (isNew) {
        Cache().AppendChatList(ChatKey::invitations, engine::List({line}), true);
    } else {
        UpdateAllianceInviteChatList(line.Get());
    }
    return isNew;
}

}  // namespace game
