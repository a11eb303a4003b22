#include "chat/store/ChatCache.h"

#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/store/ChatDB.h"
#include "chat/store/LocalDataManager.h"
#include "config/time/TimeUtils.h"
#include "engine/notify/Dispatcher.h"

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

    ConversationLines& known = _lines.GetOrAdd(key);
    const auto isKnown = [&known](const Value& line) { return known.Holds(LineOf(line)); };
    const bool joins = isKnown(sorted.items.back());
    if (joins) std::erase_if(sorted.items, isKnown);
    _stampTimes[key] = SortChatListByTime(sorted, joins ? _stampTimes[key] : 0);
    if (!joins) known = {};
    known.AddMissing(sorted.items);  // a blocked player's lines come only now, and belong among the others
    return joins;
}

void ChatCache::AppendHistoryChatList(int64_t typeId, const engine::List& lines) {
    if (lines.items.empty()) return;
    engine::List sorted = Reversed(lines);
    SortChatListByTime(sorted, 0);
    _lines.GetOrAdd(typeId).AddOlder(sorted.items);
}

void ChatCache::AppendChatList(int64_t, const engine::List& lines, bool isFilter) {
    if (lines.items.empty()) return;
    const int64_t key = LineOf(lines.items.front()).typeid_;
    LocalDataManager::SetInt(RedPointKey(key), conversationUnread);
    engine::List sorted = Reversed(lines);
    _stampTimes[key] = SortChatListByTime(sorted, _stampTimes[key]);
    _lines.GetOrAdd(key).AddNew(sorted.items, isFilter);

    ChatVO& newest = LineOf(sorted.items.front());
    if (ChatTypeVO* conversation = GetChatTypeById(key)) return conversation->set_lastChat(&newest);
    const ChatType type = key == ChatKey::invitations ? ChatType::ALLIANCE_INVITE : ChatType::PERSONAL;
    AddConversation(type, newest)->typeid_ = key;
    engine::Dispatcher::SendNow(std::string(MsgDef::MSG_CHAT_TYPE_APPEND));
}

void ChatCache::RemoveDuplicate(int64_t typeId, bool isFilter) {
    if (ConversationLines* lines = _lines.Find(typeId); lines && isFilter) lines->RemoveDuplicates();
}

void ChatCache::ClearChatById(int64_t typeId) {
    if (const ConversationLines* lines = _lines.Find(typeId)) lines->List()->items.clear();
    _lines.Remove(typeId);
    if (ChatTypeVO* conversation = GetChatTypeById(typeId)) conversation->set_lastChat(nullptr);
}

Ref<engine::List> ChatCache::ListOf(int64_t typeId) const {
    const ConversationLines* lines = _lines.Find(typeId);
    return lines ? lines->List() : MakeRef<engine::List>();
}

Ref<engine::List> ChatCache::GetChatListByType(int64_t typeId, ChatAllianceShowType showType) const {
    if (typeId != ChatKey::alliance || showType == ChatAllianceShowType::Nomal) return ListOf(typeId);
    const auto list = MakeRef<engine::List>(HelpEntries());
    if (showType == ChatAllianceShowType::All) {
        const Ref<engine::List> lines = ListOf(typeId);
        list->items.insert(list->items.end(), lines->items.begin(), lines->items.end());
    }
    SortAllChat(*list);
    return list;
}

Ref<engine::List> ChatCache::GetNewestLines(int64_t typeId, size_t count, int64_t seenId) const {
    const bool isAlliance = typeId == ChatKey::alliance;
    const auto isForPlayer = [&](const Value& line) {
        return !isAlliance || LineOf(line).from_allianceid == ChatPlayerData::Current().AllianceId;
    };
    const auto newest = MakeRef<engine::List>();
    if (isAlliance) std::ranges::copy_if(HelpEntries(), std::back_inserter(newest->items), isForPlayer);

    const ConversationLines& lines = _lines[typeId];
    size_t taken = 0;
    for (size_t place = 0; place < lines.Count(); ++place) {
        ChatVO& line = lines.At(place);
        if (taken >= count && line.id <= seenId) break;
        if (!isForPlayer(&line)) continue;
        newest->items.emplace_back(&line);
        ++taken;
    }
    if (isAlliance) SortAllChat(*newest);
    // A plea may be older than the lines that were left out.
    newest->items.resize(std::min(newest->items.size(), std::max(count, taken)));
    return newest;
}

ChatVO* ChatCache::GetChatVOByUid(int64_t uid) const {
    for (const auto& [key, lines] : _lines) {
        if (ChatVO* line = lines.Find([&](const ChatVO& each) { return each.from_id == uid; })) return line;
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
    std::vector<std::pair<int64_t, Value>> dated;  // a stranger among them throws now, not in the middle of the sort
    for (const Value& item : lines.items) dated.emplace_back(LineOf(item).send_time, item);
    std::ranges::stable_sort(dated, std::greater(), [](const auto& each) { return each.first; });
    std::ranges::copy(std::views::values(dated), lines.items.begin());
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
    return std::ranges::any_of(
        _lines, [this](const auto& entry) { return HaveNewChatByTypeId(entry.first) && entry.second.HasPrivate(); });
}

bool ChatCache::ReadChatType(int64_t typeId) {
    LocalDataManager::SetInt(RedPointKey(typeId), conversationRead);
    ConversationLines* lines = _lines.Find(typeId);
    return lines && lines->Read(TimeUtils::ServerTime());
}

// ---- Conversations

Ref<engine::List> ChatCache::GetChatTypeList() {
    for (const int64_t channel : {ChatKey::world, ChatKey::alliance}) {
        if (ChatTypeVO* conversation = GetChatTypeById(channel)) conversation->set_lastChat(nullptr);
    }
    std::vector<Ref<ChatVO>> newestLines;
    for (const auto& [key, lines] : _lines) {
        if (lines.Count() > 0) newestLines.emplace_back(&lines.At(0));
    }
    for (const Ref<ChatVO>& newest : newestLines) {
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
