#pragma once

#include "chat/protocol/Messages.h"
#include "chat/store/ChatCache.h"
#include "chat/text/MapLinks.h"
#include "engine/notify/Dispatcher.h"
#include "net/chat/ChatSocketClient.h"

#include <set>

namespace game {

class GeneralPhoto;

// The chat's logic: it sends the requests, puts replies and pushes into the ChatCache, and says on the dispatcher what
// has changed there (MSG_APPEND, MSG_FRIEND_APPEND, MSG_CHAT_TYPE_APPEND, CHAT_SEARCH_RESULT). A reply that is refused
// or can't be read changes nothing. Main thread only.
//
// It is wide because scripts and views know it so; each section below has a source file of its own.
class ChatManager : public Object, public Singleton<ChatManager> {
public:
    // ---- Life and login

    // While CHAT_IP is empty the host is this deployment setting.
    static constexpr std::string_view hostSetting = "chat.host";
    static inline std::string CHAT_IP;
    static inline int CHAT_PORT = 2357;

    static ChatManager& instance() { return Instance(); }

    bool isConnectChatServer = false;  // the link was started
    bool isConnect = false;            // the player is logged in; each new link begins without

    void Listen();  // a second call adds nothing
    void Dispose() { _subscriptions.clear(); }

    // Opens the player's database and loads his translations, unless they are his already.
    void InitChat();

    // After it, the next login push starts anew.
    void ClearData();

    void LoginChatServer();  // unless isConnect

    // A dispatcher message, at once.
    static void Announce(std::string_view message, Value data = {});

    // ---- Lines. One that is sent enters the cache only with the server's answer.

    int64_t CurrentTypeId = 0;      // the conversation that SendMessage goes to
    bool isBroadCastState = false;  // the input bar's toggle

    // Without all beyond U+FFFF, private and unassigned characters, and the dingbats U+2702 to U+27B0. What is joined
    // to one of them goes too.
    static std::string FilterEmoji(std::string_view text);

    // True, with a notice for the player, when the same text has passed within the last 5 seconds.
    static bool CheckChat(const std::string& text);

    // Masks listed words. Sends nothing when the cache has no such conversation.
    void SendMessage(std::string_view text, bool useBroadCast);

    // A system line for the alliance. officerName is the key of a rank's name.
    void SendAlliancePosToMessage(AllianceBehaviourType type, const std::string& playerName,
                                  const std::string& leaderName, const std::string& officerName);

    // Only makes the request: it is for the game server.
    Ref<Protocol::TrumpetReq> SendBroadCast(bool buyAndUse, std::string_view text);

    // Keeps a place until the player has chosen the channel. ShareBookMarksTo sends it, at most once a minute, and
    // tells him how that went.
    void ShareBookMarks(int k, int x, int y) { _bookmark = {k, x, y}; }
    void ShareBookMarksTo(ChatType type);
    void SendBookmarkToChannel(int k, int x, int y, ChatType type);

    void ReportLine(ChatVO& line);  // to the moderators

    // See ChatSource.h.
    std::string PackSource(bool useBroadCast, bool isPlayer, int isBookMark) const;
    std::string PackJson(PackChatJsonType type, std::vector<std::string> otherPars, std::string languageKey,
                         std::vector<std::string> pars) const;
    int GetChatVIPLevel() const;

    // The arguments of a notice from {"0": ["text"], "second#0": ["text"]}. Throws for anything else.
    std::vector<Ref<Protocol::AllianceNotifyParams>> ParseParams(std::string_view json) const;

    // ---- Conversations

    using ChannelCallback = std::function<void(ChatType)>;
    using PrivateCallback = std::function<void(int64_t typeId)>;

    // As the cache's, but for the alliance a new list with only the lines of the present one.
    Ref<engine::List> GetChatListByType(int64_t typeId, ChatAllianceShowType showType) const;
    ChatVO* GetChatVOByUid(int64_t uid) const { return Cache().GetChatVOByUid(uid); }

    Ref<engine::List> GetChatTypeList() { return Cache().GetChatTypeList(); }
    std::vector<Ref<ChatTypeVO>> GetPrivateChatTypeList();  // those without a line first, then the most recent
    std::string GetChatTitle(const ChatTypeVO& conversation) const;

    // Makes the player's conversation the current one.
    void AppendTempPersonalChatType(const ChatPlayerVO& player);
    void SendMessageToUser(int64_t userId, std::string userName, std::string userIco);  // opens the window

    bool HasNewPrivateChat() const { return Cache().HasNewPrivateChat(); }
    bool HaveNewChatByTypeId(int64_t typeId) const { return Cache().HaveNewChatByTypeId(typeId); }
    void ReadChatType(int64_t typeId, bool isSend);  // isSend: announces it when a line was unread

    // The channel that the chat bar shows; stored for each player.
    ChatType CurrentChatBarType();
    void set_CurrentChatBarType(ChatType type);

    // Ask for older lines. The callback runs with the reply, also a refusal; never when the link goes before.
    void ReqChatListByType(ChatType type, ChannelCallback callback = {});
    void ReqPrivateChatListByType(int64_t typeId, PrivateCallback callback = {});

    // The server time before which lines are asked for next; at first, now.
    int64_t GetChatTimeId(int64_t typeId);
    void SetChatTimeId(int64_t typeId, int64_t time) { _timeIds[typeId] = time; }

    void ClearChatById(int64_t typeId);  // on the server, then here

    // The text, or when that is empty what was stored for the line's id before this run.
    std::string GetTransMsg(int64_t id, std::string text);
    bool UpdateChatById(const ChatVO& line, const std::string& translation);  // whether it is stored

    // ---- Friends and invitations

    std::vector<Ref<Protocol::ChatPlayerInfo>> searchPlayers;  // the last result

    void ReqChatFriendsList();
    void AddFriend(int64_t userId);
    void AcceptFriend(int64_t userId, bool accept);
    void DeleteFriend(int64_t userId);
    void BlockFriend(ChatPlayerVO& player, bool isOn);
    void SearchFriends(std::string name);
    void ClearSearchPlayers() { searchPlayers.clear(); }
    int GetSearchPlayerCount() const { return static_cast<int>(searchPlayers.size()); }

    bool IsRequestFriend(int64_t uid) const { return Cache().IsFriendRelation(uid, ChatPlayerType::REQUEST_FRIEND); }
    bool IsNewFriend(int64_t uid) const { return Cache().IsFriendRelation(uid, ChatPlayerType::NEW_FRIEND); }
    bool IsFriendWithMe(int64_t uid) const { return Cache().IsFriendRelation(uid, ChatPlayerType::MY_FRIEND); }
    bool IsBlackFriend(int64_t uid) const { return Cache().IsFriendRelation(uid, ChatPlayerType::BLACK_FRIEND); }
    ChatPlayerVO* GetChatPlayerById(int64_t uid) const { return Cache().GetChatPlayerById(uid); }
    ChatPlayers GetChatPlayerListByType(ChatPlayerType type) const { return Cache().GetChatPlayerListByType(type); }

    // Of the players whose names hold userName. The list has all headers.
    ChatPlayers GetChatPlayerList(std::string_view userName = {}) const;
    std::string GetFriendTypeTitle(ChatPlayerType type, std::string_view userName) const;

    // Whether the number of friends has differed from the one that the game server last confirmed.
    bool hasSend() const { return _friendCountIsDue; }

    // For scripts. It is defined beside the widget, since the logic includes no view.
    void SetGeneralPhoto(GeneralPhoto& photo, int64_t uid, std::string_view userIco);

    void GetAllianceInviteList();
    int GetAllianceInviteCount() const;
    void UpdateAllianceInviteChatList(ChatVO* line);

    // ---- Known to scripts, and without effect

    void AcceptAlliance(ChatVO*) {}
    void AddAllianceMembers() {}
    void ChatReport(std::string_view) {}
    void GetUserSkinInfo(int64_t, std::function<void(int skinId)>) {}
    int GetChatSkinID(int) const { return -1; }

private:
    friend Singleton;
    using Packet = GameBase::Packet;
    using LineInfos = std::span<const Ref<Protocol::ChatInfo>>;

    ChatManager() = default;

    static ChatCache& Cache() { return ChatCache::instance(); }
    static bool IsLinkUp();
    static void Send(int command, Ref<Chat::MessageBase> request, GameBase::SocketClient::OnceCallback onReply = {});
    static void Tip(std::string_view languageKey);

    // Null when the server has refused, and for bytes that can't be read.
    template <class Body>
    static Ref<Body> BodyOf(const Packet& packet) {
        Ref<Body> body = MakeRef<Body>();
        return ReadBody(packet, *body) ? body : nullptr;
    }
    static bool ReadBody(const Packet& packet, Chat::MessageBase& body);

    // Who the player is, with the times before which he wants lines.
    static Ref<Protocol::ChatLoginReq> AboutPlayer(int64_t worldTime, int64_t allianceTime);

    void OnRecvLoginPush();
    void OnConnecting();
    void OnConnectChatSuccess();
    void OnChatLoginSuccess(const Packet& packet);
    void TakeLoginLines(const Protocol::ChatLoginResq& reply);
    void ReceiveChatReport(const Packet& packet);

    // The key of a private line's conversation. Nothing when that would be a channel's, or it is between others: it may
    // have been for the account before.
    static std::optional<int64_t> PartnerOf(const Protocol::ChatInfo& line);
    static engine::List ParseChatInfo(LineInfos lines, int64_t key);
    Ref<Protocol::ChatInfo> OwnLine(int type, std::string text, bool broadcast, int bookmark) const;
    static void SendToChannel(Ref<Protocol::ChatInfo> line);
    void AddNewLines(LineInfos lines, int64_t key, bool isFilter);
    void OnReceiveWorldChatList(const Packet& packet);
    void OnReceiveAllianceChatList(const Packet& packet);
    void OnReceivePersonalChatList(const Packet& packet);
    void OnReceiveBroadCastChatList(const Packet& packet);

    void TakeHistory(const Packet& packet, int64_t key, int64_t askedBefore);
    void OnChangeAlliance();
    void OnChangeAllianceRecv(const Packet& packet);

    void MergePlayers(const ChatPlayers& players);
    void MergePlayers(const Protocol::ChatLoginResq& reply);
    void OnGetChatFriends(const Packet& packet);
    void OnFriendJoins(const Packet& packet);
    void OnFriendLeaves(const Packet& packet);
    void OnRecvBlockFriend(const ChatPlayerVO& player, bool isOn);
    void OnSearchPlayerRecv(const Packet& packet);
    void OnChangeName();
    void OnChangeIco();
    void PushGetChatFriendCount();
    void OnReceiveFriendCount();
    void OnReceiveAllianceInvite(const Packet& packet);
    void OnReceiveAllianceResp(const Packet& packet);
    bool TakeInvitation(const Protocol::SendMessage2PlayerAllianceResp& invitation, const engine::List& known);

    std::vector<Subscription> _subscriptions;
    std::optional<std::pair<int, int64_t>> _translationsOwner;  // server and player
    std::map<int64_t, int64_t> _timeIds;

    std::optional<std::string> _lastText;  // that has passed CheckChat
    int _lastTextTime = 0;
    LinkedPlace _bookmark;
    std::optional<int> _lastShareTime;

    // What waits for a reply.
    std::set<int64_t> _refusedFriends;
    bool _changingAlliance = false;

    int _confirmedFriendCount = -1;
    bool _friendCountIsDue = false;

    BOOST_DESCRIBE_CLASS(ChatManager, (),
                         (CHAT_IP, CHAT_PORT, instance, isConnectChatServer, isConnect, Dispose, InitChat, ClearData,
                          LoginChatServer, CurrentTypeId, isBroadCastState, FilterEmoji, CheckChat, SendMessage,
                          SendAlliancePosToMessage, SendBroadCast, ShareBookMarks, ShareBookMarksTo,
                          SendBookmarkToChannel, PackSource, PackJson, GetChatVIPLevel, ParseParams, GetChatListByType,
                          GetChatVOByUid, GetChatTypeList, GetPrivateChatTypeList, GetChatTitle,
                          AppendTempPersonalChatType, SendMessageToUser, HasNewPrivateChat, HaveNewChatByTypeId,
                          ReadChatType, CurrentChatBarType, set_CurrentChatBarType, ReqChatListByType,
                          ReqPrivateChatListByType, GetChatTimeId, SetChatTimeId, ClearChatById, GetTransMsg,
                          UpdateChatById, searchPlayers, ReqChatFriendsList, AddFriend, AcceptFriend, DeleteFriend,
                          BlockFriend, SearchFriends, ClearSearchPlayers, GetSearchPlayerCount, IsRequestFriend,
                          IsNewFriend, IsFriendWithMe, IsBlackFriend, GetChatPlayerById, GetChatPlayerListByType,
                          GetChatPlayerList, GetFriendTypeTitle, hasSend, GetAllianceInviteList, GetAllianceInviteCount,
                          UpdateAllianceInviteChatList, AcceptAlliance, AddAllianceMembers, ChatReport, GetUserSkinInfo,
                          GetChatSkinID, ReportLine, SetGeneralPhoto),
                         (), ())
};

}  // namespace game
