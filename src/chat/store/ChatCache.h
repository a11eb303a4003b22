#pragma once

#include "chat/records/ChatPlayerVO.h"
#include "chat/records/ChatTypeVO.h"
#include "chat/store/ConversationLines.h"
#include "collections/ILDictionary.h"
#include "collections/Singleton.h"

#include <map>

namespace game {

// All that the chat knows in this run: lines, conversations and friend lists. The logic fills it, the views read it.
//
// Lists of lines are Lists of ChatVO, newest first. New lines come in a new list, so one that a view holds doesn't
// shift under it; removing from the current one changes the cache.
class ChatCache : public Object, public Singleton<ChatCache> {
public:
    // The count of a conversation whose oldest line hasn't been reached.
    static constexpr int unknownTotal = 1000;

    static ChatCache& instance() { return Instance(); }

    // Pleas for energy, which the alliance's channel shows among its lines. Set by scripts.
    static inline std::function<Ref<engine::List>()> GetAllianceHelpList;

    std::map<int64_t, std::string> chatTransIds;  // stored translations, by the line's id
    Ref<ChatPlayerVO> CacheDelectPlayData;        // whose removal the views last asked for

    void InitChatSummary();  // loads the translations
    void InitCache();        // forgets all but them

    // ---- Lines. For login and new lines the conversation is that of the first line, not typeId.

    // They replace what is there, unless their oldest is there already: then those that are missing join it. Returns
    // whether they did.
    bool AppendLoginChatList(int64_t typeId, const engine::List& lines);
    void AppendHistoryChatList(int64_t typeId, const engine::List& lines);
    void AppendChatList(int64_t typeId, const engine::List& lines, bool isFilter);
    void UpdateAllianceInviteChat(ChatVO*) {}  // it was changed in place
    void ClearChatById(int64_t typeId);

    // Of lines with one id and sender (of invitations: alliance) the first stays. Only when isFilter.
    void RemoveDuplicate(int64_t typeId, bool isFilter);

    // The cache's own list; a new one where it has none, and for the alliance with its pleas.
    Ref<engine::List> GetChatListByType(int64_t typeId, ChatAllianceShowType showType) const;
    ChatVO* GetChatVOByUid(int64_t uid) const;  // the first that he has sent

    // The first of all that the player sees there: so many, and any more whose id is above seenId. For views, which ask
    // after each new line.
    Ref<engine::List> GetNewestLines(int64_t typeId, size_t count, int64_t seenId = INT64_MAX) const;

    // How many lines the server has; the views ask for older ones until they show that many.
    void SetCountByType(int64_t typeId, int count) { _totals[typeId] = count; }
    int GetCountByType(int64_t typeId, ChatAllianceShowType showType);

    static void SortAllChat(engine::List& lines);

    // Also sets displayTime where 15 minutes have passed since the last line that has it, which was sent at lastTime
    // (0: there is none). Returns the new lastTime.
    static int64_t SortChatListByTime(engine::List& lines, int64_t lastTime);

    // ---- Red points. They outlast the run, and a conversation that was never read has one.

    bool HaveNewChatByTypeId(int64_t typeId) const;
    bool HasNewPrivateChat() const;
    bool ReadChatType(int64_t typeId);  // whether a line was unread

    // ---- Conversations, in the order of their coming

    Ref<engine::List> GetChatTypeList();  // the cache's own, of ChatTypeVO; brings their last lines up to date
    ChatTypeVO* GetChatTypeById(int64_t typeId) const;
    void AppendTempChatType(const ChatPlayerVO& player);

    // ---- Friend lists

    // Each joins the list of his type, or renews his record there.
    void AppendPlayerList(const ChatPlayers& players);
    void RemovePlayerByType(int64_t uid, ChatPlayerType type);
    void RemovePlayerListByType(ChatPlayerType type) { _players.Remove(type); }

    bool IsFriendRelation(int64_t uid, ChatPlayerType type) const { return FindPlayer(_players[type], uid); }
    ChatPlayerVO* GetChatPlayerById(int64_t uid) const;
    ChatPlayers GetChatPlayerListByType(ChatPlayerType type) const;  // without the header
    ChatPlayers GetChatPlayerList() const;                           // with headers, without the requests sent

private:
    friend Singleton;
    ChatCache() = default;

    static ChatPlayerVO* FindPlayer(const ChatPlayers& players, int64_t uid);

    Ref<engine::List> ListOf(int64_t typeId) const;
    Ref<ChatTypeVO> AddConversation(ChatType type, int64_t typeId);
    Ref<ChatTypeVO> AddConversation(ChatType type, ChatVO& lastLine);

    const Ref<engine::List> _conversations = MakeRef<engine::List>();
    ILDictionary<int64_t, ConversationLines> _lines;
    std::map<int64_t, int64_t> _stampTimes;  // of the newest line that shows its time
    std::map<int64_t, int> _totals;
    ILDictionary<ChatPlayerType, ChatPlayers> _players;

    BOOST_DESCRIBE_CLASS(ChatCache, (),
                         (instance, GetAllianceHelpList, chatTransIds, CacheDelectPlayData, InitChatSummary, InitCache,
                          AppendLoginChatList, AppendHistoryChatList, AppendChatList, UpdateAllianceInviteChat,
                          ClearChatById, RemoveDuplicate, GetChatListByType, GetChatVOByUid, SetCountByType,
                          GetCountByType, SortAllChat, SortChatListByTime, HaveNewChatByTypeId, HasNewPrivateChat,
                          ReadChatType, GetChatTypeList, GetChatTypeById, AppendTempChatType, AppendPlayerList,
                          RemovePlayerByType, RemovePlayerListByType, IsFriendRelation, GetChatPlayerById,
                          GetChatPlayerListByType, GetChatPlayerList),
                         (), ())
};

}  // namespace game
