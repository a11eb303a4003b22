#include "chat/store/ChatCache.h"

#include "chat/logic/MsgDef.h"
#include "chat/store/ChatDB.h"
#include "chat/store/LocalDataManager.h"
#include "config/time/TimeUtils.h"
#include "engine/notify/Dispatcher.h"

#include <boost/unordered/unordered_flat_set.hpp>

#include <ranges>

namespace game {
namespace {

constexpr uint64_t secondsBetweenStamps = 900;

enum RedPointState { conversationUnread, conversationRead };

std::string RedPointKey(int64_t typeId) {
    return "chat_redpoint_" + std::to_string(typeId);
}

std::vector<Value> HelpEntries() {
    const auto supplier = ChatCache::GetAllianceHelpList;
    const Ref<engine::List> entries = supplier ? supplier() : nullptr;
    return entries ? entries->items : std::vector<Value>();
}

// The server sends the oldest first, so of two lines of one second the later is the newer.
engine::List Reversed(const engine::List& lines) {
    return engine::List({lines.items.rbegin(), lines.items.rend()});
}

// What tells it from others. An invitation has no sender.
std::pair<int64_t, int64_t> IdentityOf(const Value& item) {
    const ChatVO& line = LineOf(item);
    return {line.id, line.isAllianceInviteMessage() ? line.from_allianceid : line.from_id};
}

}  // namespace

void ChatCache::InitChatSummary() {
    chatTransIds = ChatDB::instance().GetChatTransIds();
}

void ChatCache::InitCache() {
    _conversations->items.clear();
    _lines.Clear();
    _stampTimes.clear();
    _totals.clear();
    _players.Clear();

    AddConversation(ChatType::WORLD, ChatKey::world);
    AddConversation(ChatType::ALLIANCE, ChatKey::alliance);
    using enum ChatPlayerType;
    for (const auto list : {NEW_FRIEND, MY_FRIEND, ALLIANCE, BLACK_FRIEND})
        _players.Set(list, {ChatPlayerVO::Header(list)});
    _players.Set(REQUEST_FRIEND, {});
}

// ---- Lines

bool ChatCache::AppendLoginChatList(int64_t, const engine::List& lines) {
    if (lines.items.empty()) return false;
    const int64_t key = LineOf(lines.items.front()).typeid_;
    engine::List sorted = Reversed(lines);
    SortAllChat(sorted);

    const auto isKnown = [known = LinesOf(key)](const Value& line) {
        return std::ranges::find(known, IdentityOf(line), IdentityOf) != known.end();
    };
    const bool joins = isKnown(sorted.items.back());
    if (joins) std::erase_if(sorted.items, isKnown);
    _stampTimes[key] = SortChatListByTime(sorted, joins ? _stampTimes[key] : 0);
    Install(key, sorted.items, joins ? LinesOf(key) : std::span<const Value>(), true);
    if (joins) SortAllChat(*_lines[key]);  // a blocked player's lines come only now, and belong among the others
    return joins;
}

void ChatCache::AppendHistoryChatList(int64_t typeId, const engine::List& lines) {
    if (lines.items.empty()) return;
    engine::List sorted = Reversed(lines);
    SortChatListByTime(sorted, 0);
    Install(typeId, LinesOf(typeId), sorted.items, true);
}

void ChatCache::AppendChatList(int64_t, const engine::List& lines, bool isFilter) {
    if (lines.items.empty()) return;
    const int64_t key = LineOf(lines.items.front()).typeid_;
    LocalDataManager::SetInt(RedPointKey(key), conversationUnread);
    engine::List sorted = Reversed(lines);
    _stampTimes[key] = SortChatListByTime(sorted, _stampTimes[key]);
    Install(key, sorted.items, LinesOf(key), isFilter);

    ChatVO& newest = LineOf(sorted.items.front());
    if (ChatTypeVO* conversation = GetChatTypeById(key)) return conversation->set_lastChat(&newest);
    const ChatType type = key == ChatKey::invitations ? ChatType::ALLIANCE_INVITE : ChatType::PERSONAL;
    AddConversation(type, newest)->typeid_ = key;
    engine::Dispatcher::SendNow(std::string(MsgDef::MSG_CHAT_TYPE_APPEND));
}

void ChatCache::RemoveDuplicate(int64_t typeId, bool isFilter) {
    if (isFilter && !LinesOf(typeId).empty()) Install(typeId, LinesOf(typeId), {}, true);
}

void ChatCache::Install(int64_t typeId, std::span<const Value> newer, std::span<const Value> older, bool isFilter) {
    const auto list = MakeRef<engine::List>();
    list->items.reserve(newer.size() + older.size());
    boost::unordered_flat_set<std::pair<int64_t, int64_t>> seen(isFilter ? list->items.capacity() : 0);
    for (const std::span<const Value> part : {newer, older}) {
        for (const Value& item : part) {
            if (!isFilter || seen.insert(IdentityOf(item)).second) list->items.push_back(item);
        }
    }
    _lines.Set(typeId, list);
}

void ChatCache::ClearChatById(int64_t typeId) {
    if (const Ref<engine::List> lines = _lines[typeId]) lines->items.clear();
    _lines.Remove(typeId);
    if (ChatTypeVO* conversation = GetChatTypeById(typeId)) conversation->set_lastChat(nullptr);
}

std::span<const Value> ChatCache::LinesOf(int64_t typeId) const {
    const Ref<engine::List>& lines = _lines[typeId];
    return lines ? lines->items : std::span<const Value>();
}

Ref<engine::List> ChatCache::GetChatListByType(int64_t typeId, ChatAllianceShowType showType) const {
    if (typeId != ChatKey::alliance || showType == ChatAllianceShowType::Nomal) {
        return _lines[typeId] ? _lines[typeId] : MakeRef<engine::List>();
    }
    const auto list = MakeRef<engine::List>(HelpEntries());
    if (showType == ChatAllianceShowType::All) {
        const std::span<const Value> lines = LinesOf(typeId);
        list->items.insert(list->items.end(), lines.begin(), lines.end());
    }
    SortAllChat(*list);
    return list;
}

ChatVO* ChatCache::GetChatVOByUid(int64_t uid) const {
    for (const auto& [key, lines] : _lines) {
        for (const Value& item : lines->items) {
            if (ChatVO& line = LineOf(item); line.from_id == uid) return &line;
        }
    }
    return nullptr;
}

int ChatCache::GetCountByType(int64_t typeId, ChatAllianceShowType showType) {
    if (!ChatKey::IsChannel(typeId)) return _totals.try_emplace(typeId, unknownTotal).first->second;
    if (!_totals.contains(typeId)) return 0;
    const int lines = _totals[typeId];
    if (typeId != ChatKey::alliance || showType == ChatAllianceShowType::Nomal) return lines;
    return static_cast<int>(std::ssize(HelpEntries()) + (showType == ChatAllianceShowType::All ? lines : 0));
}

void ChatCache::SortAllChat(engine::List& lines) {
    const auto sendTime = [](const Value& item) { return LineOf(item).send_time; };
    std::ranges::for_each(lines.items, sendTime);  // a stranger among them throws now, not in the middle of the sort
    if (!std::ranges::is_sorted(lines.items, std::greater(), sendTime)) {
        std::ranges::stable_sort(lines.items, std::greater(), sendTime);
    }
}

int64_t ChatCache::SortChatListByTime(engine::List& lines, int64_t lastTime) {
    SortAllChat(lines);
    for (const Value& item : std::views::reverse(lines.items)) {
        ChatVO& line = LineOf(item);
        const uint64_t passed = line.send_time > lastTime ? uint64_t(line.send_time) - uint64_t(lastTime) : 0;
        line.displayTime = lastTime == 0 || passed >= secondsBetweenStamps;
        if (line.displayTime) lastTime = line.send_time;
    }
    return lastTime;
}

// ---- Red points

bool ChatCache::HaveNewChatByTypeId(int64_t typeId) const {
    return LocalDataManager::GetInt(RedPointKey(typeId)) == conversationUnread;
}

bool ChatCache::HasNewPrivateChat() const {
    const auto isPrivate = [](const Value& item) { return LineOf(item).type == ChatType::PERSONAL; };
    for (const auto& [key, lines] : _lines) {
        if (HaveNewChatByTypeId(key) && std::ranges::any_of(lines->items, isPrivate)) return true;
    }
    return false;
}

bool ChatCache::ReadChatType(int64_t typeId) {
    const int now = TimeUtils::ServerTime();
    bool changed = false;
    for (const Value& item : LinesOf(typeId)) {
        ChatVO& line = LineOf(item);
        if (line.read_at >= 1) continue;
        line.read_at = now;
        changed = true;
    }
    LocalDataManager::SetInt(RedPointKey(typeId), conversationRead);
    return changed;
}

// ---- Conversations

Ref<engine::List> ChatCache::GetChatTypeList() {
    for (const int64_t channel : {ChatKey::world, ChatKey::alliance}) {
        if (ChatTypeVO* conversation = GetChatTypeById(channel)) conversation->set_lastChat(nullptr);
    }
    for (const Ref<engine::List>& lines : _lines.ToList()) {
        if (lines->items.empty()) continue;
        const Ref<ChatVO> newest = &LineOf(lines->items.front());
        if (ChatTypeVO* conversation = GetChatTypeById(newest->typeid_)) {
            conversation->set_lastChat(newest.Get());
        } else {
            AddConversation(ChatType::PERSONAL, *newest)->allianceTag = ChatPartner::Of(*newest).allianceTag;
        }
    }
    return _conversations;
}

ChatTypeVO* ChatCache::GetChatTypeById(int64_t typeId) const {
    for (const Value& item : _conversations->items) {
        if (ChatTypeVO& conversation = ConversationOf(item); conversation.typeid_ == typeId) return &conversation;
    }
    return nullptr;
}

void ChatCache::AppendTempChatType(const ChatPlayerVO& player) {
    if (GetChatTypeById(player.id)) return;
    const Ref<ChatTypeVO> conversation = AddConversation(ChatType::PERSONAL, player.id);
    conversation->userName = player.name;
    conversation->userIco = player.icos.empty() ? "0" : player.icos.front();
    conversation->skinGroupId = player.skinGroupId;
}

Ref<ChatTypeVO> ChatCache::AddConversation(ChatType type, int64_t typeId) {
    Ref<ChatTypeVO> conversation = MakeRef<ChatTypeVO>();
    _conversations->items.emplace_back(conversation);
    conversation->type = type;
    conversation->typeid_ = typeId;
    return conversation;
}

Ref<ChatTypeVO> ChatCache::AddConversation(ChatType type, ChatVO& lastLine) {
    const ChatPartner partner = ChatPartner::Of(lastLine);
    Ref<ChatTypeVO> conversation = AddConversation(type, lastLine.typeid_);
    conversation->userName = partner.name;
    conversation->userIco = partner.icon;
    conversation->skinGroupId = partner.skinId;
    conversation->set_lastChat(&lastLine);
    return conversation;
}

// ---- Friend lists

ChatPlayerVO* ChatCache::FindPlayer(const ChatPlayers& players, int64_t uid) {
    const auto found = std::ranges::find(players, uid, [](const auto& each) { return each->id; });
    return found == players.end() ? nullptr : found->Get();
}

void ChatCache::AppendPlayerList(const ChatPlayers& players) {
    for (const Ref<ChatPlayerVO>& player : players) {
        if (!player) throw std::invalid_argument("a player for the friend lists is null");
        if (!_players.ContainsKey(player->type)) _players.Set(player->type, {ChatPlayerVO::Header(player->type)});
        ChatPlayers& list = *_players.Find(player->type);
        if (ChatPlayerVO* known = FindPlayer(list, player->id)) {
            known->Seed(*player);
        } else {
            list.push_back(player);
        }
    }
}

void ChatCache::RemovePlayerByType(int64_t uid, ChatPlayerType type) {
    if (const ChatPlayerVO* player = FindPlayer(_players[type], uid)) std::erase(*_players.Find(type), player);
}

ChatPlayerVO* ChatCache::GetChatPlayerById(int64_t uid) const {
    for (const auto& [type, list] : _players) {
        if (ChatPlayerVO* player = FindPlayer(list, uid)) return player;
    }
    return nullptr;
}

ChatPlayers ChatCache::GetChatPlayerListByType(ChatPlayerType type) const {
    ChatPlayers players = _players[type];
    std::erase_if(players, [](const auto& player) { return player->id <= 0; });
    return players;
}

ChatPlayers ChatCache::GetChatPlayerList() const {
    ChatPlayers players;
    for (const auto& [type, list] : _players) {
        if (type != ChatPlayerType::REQUEST_FRIEND) players.insert(players.end(), list.begin(), list.end());
    }
    return players;
}

}  // namespace game
