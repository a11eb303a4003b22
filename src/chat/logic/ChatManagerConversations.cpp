#include "chat/logic/ChatManager.h"

#include "chat/logic/ChatViews.h"
#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/store/ChatDB.h"
#include "chat/store/LocalDataManager.h"
#include "config/Language.h"
#include "config/time/TimeUtils.h"
#include "foundation/events/CallIfSet.h"
#include "net/chat/ProtoDef.h"

namespace game {
namespace {

constexpr std::string_view chatBarKey = "current_chatbar_type";

// In seconds. The chat server has a clock of its own, and may give later seconds to the lines of a burst.
constexpr int64_t clockTolerance = 3600;

void RemoveOtherAlliances(engine::List& lines) {
    const int64_t alliance = ChatPlayerData::Current().AllianceId;
    std::erase_if(lines.items, [&](const Value& line) { return LineOf(line).from_allianceid != alliance; });
}

}  // namespace

Ref<engine::List> ChatManager::GetChatListByType(int64_t typeId, ChatAllianceShowType showType) const {
    Ref<engine::List> lines = Cache().GetChatListByType(typeId, showType);
    if (typeId != ChatKey::alliance) return lines;
    if (showType == ChatAllianceShowType::Nomal) lines = MakeRef<engine::List>(lines->items);  // it's the cache's own
    RemoveOtherAlliances(*lines);
    return lines;
}

std::vector<Ref<ChatTypeVO>> ChatManager::GetPrivateChatTypeList() {
    std::vector<Ref<ChatTypeVO>> conversations;
    for (const Ref<engine::List> all = GetChatTypeList(); const Value& item : all->items) {
        if (ChatTypeVO& each = ConversationOf(item); each.type == ChatType::PERSONAL) conversations.emplace_back(&each);
    }
    std::ranges::stable_sort(conversations, std::greater(), [](const auto& each) {
        return each->lastChat() ? each->lastChat()->send_time : INT64_MAX;
    });
    return conversations;
}

std::string ChatManager::GetChatTitle(const ChatTypeVO& conversation) const {
    switch (conversation.type) {
        case ChatType::WORLD: return Language::GetContent("chat.type.world.name");
        case ChatType::ALLIANCE: return Language::GetContent("chat.type.alliance.name");
        case ChatType::PERSONAL: return conversation.userName;
        default: return {};
    }
}

void ChatManager::AppendTempPersonalChatType(const ChatPlayerVO& player) {
    CurrentTypeId = player.id;
    Cache().AppendTempChatType(player);
    Announce(MsgDef::MSG_CHAT_TYPE_APPEND);
}

void ChatManager::SendMessageToUser(int64_t userId, std::string userName, std::string userIco) {
    ChatViews::Instance().openWindow({userId, std::move(userName), std::move(userIco)});
}

void ChatManager::ReadChatType(int64_t typeId, bool isSend) {
    if (Cache().ReadChatType(typeId) && isSend) Announce(MsgDef::CHAT_READ_SUCCESS);
}

ChatType ChatManager::CurrentChatBarType() {
    if (LocalDataManager::GetInt(chatBarKey) == 0) {
        set_CurrentChatBarType(ChatPlayerData::Current().HasAlliance() ? ChatType::ALLIANCE : ChatType::WORLD);
    }
    return ChatType{LocalDataManager::GetInt(chatBarKey)};
}

void ChatManager::set_CurrentChatBarType(ChatType type) {
    LocalDataManager::SetInt(chatBarKey, static_cast<int>(type));
}

// ---- History. The link may outlive this manager, so its callbacks ask for the instance.

int64_t ChatManager::GetChatTimeId(int64_t typeId) {
    return _timeIds.try_emplace(typeId, TimeUtils::ServerTime()).first->second;
}

void ChatManager::ReqChatListByType(ChatType type, ChannelCallback callback) {
    const int64_t key = type == ChatType::WORLD ? ChatKey::world : ChatKey::alliance;
    Send(key == ChatKey::world ? ProtoDef::CHAT_GET_WORLD_LIST : ProtoDef::CHAT_GET_ALLIANCE_LIST,
         AboutPlayer(GetChatTimeId(ChatKey::world), GetChatTimeId(ChatKey::alliance)),
         [key, before = GetChatTimeId(key), callback = std::move(callback)](bool, const Packet& reply) {
             instance().TakeHistory(reply, key, before);
             CallIfSet(callback, static_cast<ChatType>(key));
         });
}

void ChatManager::ReqPrivateChatListByType(int64_t typeId, PrivateCallback callback) {
    const int64_t before = GetChatTimeId(typeId);
    const Ref<Protocol::ChatLoginReq> request = AboutPlayer(before, before);
    request->FromUid = request->Uid;
    request->Uid = typeId;
    Send(ProtoDef::CHAT_GET_PRIVATE_LIST, request,
         [typeId, before, callback = std::move(callback)](bool, const Packet& reply) {
             instance().TakeHistory(reply, typeId, before);
             CallIfSet(callback, typeId);
         });
}

void ChatManager::TakeHistory(const Packet& packet, int64_t key, int64_t askedBefore) {
    const auto reply = BodyOf<Protocol::ChatLoginResq>(packet);
    // Where a login has begun the lines anew since, some would be missing between them and this page.
    if (!reply || GetChatTimeId(key) != askedBefore) return;
    const LineInfos lines = key == ChatKey::world      ? reply->WorldChatInfos
                            : key == ChatKey::alliance ? reply->AllianceChatInfos
                                                       : reply->PlayersChatInfos;
    if (lines.empty()) {
        const size_t cached = Cache().GetChatListByType(key, ChatAllianceShowType::Nomal)->items.size();
        return Cache().SetCountByType(key, static_cast<int>(cached));
    }

    // Private lines may be for the account before, and a page may come twice.
    const engine::List records = ParseChatInfo(lines, key);
    if (records.items.empty()) return;
    key = LineOf(records.items.front()).typeid_;  // another partner's, where the server has skipped a request
    SetChatTimeId(key, std::min<int64_t>(GetChatTimeId(key), lines.front()->Time));
    if (key == ChatKey::alliance && !ChatPlayerData::Current().HasAlliance()) return;
    Cache().AppendHistoryChatList(key, records);
}

void ChatManager::ClearChatById(int64_t typeId) {
    const auto request = MakeRef<Protocol::ChatLoginReq>();
    request->Uid = typeId;
    request->FromUid = ChatPlayerData::Current().GameUid;
    Send(ProtoDef::CHAT_CLEAR_LIST, request, [typeId](bool success, const Packet&) {
        if (!success) return;
        Cache().ClearChatById(typeId);
        Announce(MsgDef::MSG_APPEND);
    });
}

void ChatManager::OnChangeAlliance() {
    for (const auto& mate : GetChatPlayerListByType(ChatPlayerType::ALLIANCE))
        Cache().RemovePlayerByType(mate->id, ChatPlayerType::ALLIANCE);
    if (!IsLinkUp()) return;  // the next login says it
    _changingAlliance = true;
    Send(ProtoDef::CHAT_CHANGE_ALLIANCE, Protocol::ChangeAllianceReq::Make(ChatPlayerData::Current().AllianceId));
    ReqChatFriendsList();
}

void ChatManager::OnChangeAllianceRecv(const Packet& packet) {
    if (!std::exchange(_changingAlliance, false) || packet._Status != 0) return;
    RemoveOtherAlliances(*Cache().GetChatListByType(ChatKey::alliance, ChatAllianceShowType::Nomal));
    Announce(MsgDef::MSG_APPEND);

    Cache().SetCountByType(ChatKey::alliance, ChatCache::unknownTotal);
    SetChatTimeId(ChatKey::alliance, int64_t(TimeUtils::ServerTime()) + clockTolerance);
    ReqChatListByType(ChatType::ALLIANCE, [](ChatType) { Announce(MsgDef::MSG_APPEND); });
    ReqChatFriendsList();
}

void ChatManager::ReportLine(ChatVO& line) {
    Send(ProtoDef::CHAT_REPORT, Protocol::ChatReportReq::Make(line.from_id, line.Src_msg()));
}

// ---- Translations

std::string ChatManager::GetTransMsg(int64_t id, std::string text) {
    if (!text.empty()) return text;
    if (_translationsOwner) InitChat();  // the account may have changed
    const auto stored = Cache().chatTransIds.find(id);
    return stored == Cache().chatTransIds.end() ? "" : stored->second;
}

bool ChatManager::UpdateChatById(const ChatVO& line, const std::string& translation) {
    return ChatDB::instance().UpdateChatById(line, translation);
}

}  // namespace game
