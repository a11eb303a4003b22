#pragma once

#include "chat/protocol/Records.h"
#include "chat/records/ChatKinds.h"
#include "chat/records/ITranslator.h"
#include "puzzle/MiniHelpEnergyVO.h"

namespace game {

// What marks a line as special.
class ChatSignVO : public Object {
public:
    ChatSignType type = ChatSignType::REPORT;

    // The line itself, a report's Map of fields, an assistant's text, or none. A line is only looked at.
    Value obj() const { return _line ? Value(_line) : _other; }
    void set_obj(const Value& object);

private:
    Weak<Object> _line;
    Value _other;

    BOOST_DESCRIBE_CLASS(ChatSignVO, (), (type, obj, set_obj), (), ())
};

// One line of a conversation. What it shows is worked out once, when its text is set.
class ChatVO : public ITranslator {
public:
    static constexpr int ITEM_BROADCAST_ID = 1042701;
    static constexpr std::string_view RALLY_COLOR = "[000000]";
    static constexpr std::string_view RALLY_SUPER_COLOR = "[C50B48]";
    static constexpr int64_t systemSender = -1000;

    // A line whose text can't be worked out shows nothing.
    static Ref<ChatVO> Make(const Protocol::ChatInfo& info, int64_t typeId);

    // Turns it into that invitation, whatever it was.
    void BecomeInvitation(const Protocol::ChatInfo& info, const Protocol::ChatAllianceInfo& alliance);

    int64_t id = 0;  // the second of its sending, so it is not unique
    ChatType type{};
    int64_t typeid_ = 0;  // see ChatKey

    int64_t from_id = 0;
    std::string from_name;
    std::string from_icon;
    int from_server = 0;
    int64_t from_allianceid = 0;
    std::string from_alliancetag;
    int from_skinId = 0;

    int64_t to_id = 0;
    std::string to_name;
    std::string to_icon;
    int to_server = 0;
    int64_t to_allianceid = 0;
    std::string to_alliancetag;
    int to_skinId = 0;

    std::string source;  // the sender's language
    int64_t power = 0;
    std::string orgMsg;  // as it was received
    int IsBroadCast = 0;
    int IsBookMark = 0;  // 1: a place on the map; 2: from the assistant
    Ref<ChatSignVO> signVo;
    int64_t send_time = 0;
    int read_at = 0;           // in server seconds; 0 while it is unread
    bool displayTime = false;  // it begins a run of lines, and shows the time

    // For views and scripts.
    int photo = 1;
    bool isFreelyOverFlow = false;
    bool isTransFreelyOverFlow = false;
    int category = 0;
    int life_time = 0;
    int status = 0;
    Ref<MiniHelpEnergyVO> helpEnergyVO;

    // ---- What is shown

    // Reading gives the text to show. Setting takes a text as received, and throws when that can't be worked out.
    std::string Src_msg() override;
    void set_Src_msg(std::string text) override;

    std::string messageSummary();
    std::string messageSummaryWithName();
    std::string mesageTime() const;
    std::string title() const;
    void set_title(std::string_view) {}
    std::string typeTitle() const { return {}; }

    // ---- The sender

    int64_t userId() const { return from_id; }
    std::string UserName() const { return from_name; }
    bool IsSelf() const;
    bool IsSystem() const { return from_id <= systemSender; }
    bool IsVIP() const;
    int vipLevel() const;
    void set_vipLevel(int level) { _vipLevel = level; }
    std::string serverId() const;  // the own player's

    // ---- The kind

    bool IsReport() const { return _isReport; }
    bool IsRally() const { return false; }  // the server sends neither
    bool IsSuperRally() const { return false; }
    bool IsAllianceInvite() const { return _isAllianceInvite; }
    bool isAllianceInviteMessage() const { return type == ChatType::ALLIANCE_INVITE; }
    bool HasSign() const;
    bool HasSignHeight() const;
    bool HavePack() const;

    // Of an invitation; null, with a line in the log, when its text is no alliance.
    Protocol::ChatAllianceInfo* allianceInfo();

    // ---- The translation; without one of its own it takes what is stored for its id

    std::string Trans_msg() override;
    void set_Trans_msg(std::string text) override;
    bool HasTranslation() override { return !Trans_msg().empty(); }
    bool IsShowTranslation() override { return _showsTranslation && !IsSelf() && HasTranslation(); }
    void set_IsShowTranslation(bool shown) override { _showsTranslation = shown; }
    bool IsTranslating() override { return _translating; }
    void set_IsTranslating(bool running) override { _translating = running; }
    float ItemHeight() override { return _itemHeight; }
    void set_ItemHeight(float height) override { _itemHeight = height; }
    float ItemTransHeight() override { return _itemTransHeight; }
    void set_ItemTransHeight(float height) override { _itemTransHeight = height; }
    std::string From_lang() override { return _fromLanguage; }
    void set_From_lang(std::string language) override { _fromLanguage = std::move(language); }
    bool CanTranslation() override { return false; }
    bool CanShowTips() override { return false; }

private:
    void TakeTimeAndParties(const Protocol::ChatInfo& info);
    void TakeSource(std::string_view text);
    void Sign(ChatSignType kind, const Value& object);

    // The steps from the received text to the shown one.
    std::string ReadReport(std::string text);
    std::string MarkBroadcastOrBookmark(std::string text);
    std::string MarkKind(std::string text);
    std::string Finish(std::string text) const;

    int _vipLevel = -1;
    bool _isReport = false;
    bool _isAllianceInvite = false;
    bool _isNotice = false;
    std::string _packJson;
    std::string _shown;
    Ref<Protocol::ChatAllianceInfo> _allianceInfo;  // read from orgMsg at its first use

    std::string _translation;
    std::string _fromLanguage;
    bool _showsTranslation = false;
    bool _translating = false;
    float _itemHeight = 0;
    float _itemTransHeight = 0;

    BOOST_DESCRIBE_CLASS(ChatVO, (ITranslator),
                         (ITEM_BROADCAST_ID, RALLY_COLOR, RALLY_SUPER_COLOR, Make, id, type, typeid_, from_id,
                          from_name, from_icon, from_server, from_allianceid, from_alliancetag, from_skinId, to_id,
                          to_name, to_icon, to_server, to_allianceid, to_alliancetag, to_skinId, source, power, orgMsg,
                          IsBroadCast, IsBookMark, signVo, send_time, read_at, displayTime, photo, isFreelyOverFlow,
                          isTransFreelyOverFlow, category, life_time, status, helpEnergyVO, messageSummary,
                          messageSummaryWithName, mesageTime, title, set_title, typeTitle, userId, UserName, IsSelf,
                          IsSystem, IsVIP, vipLevel, set_vipLevel, serverId, IsReport, IsRally, IsSuperRally,
                          IsAllianceInvite, isAllianceInviteMessage, HasSign, HasSignHeight, HavePack, allianceInfo),
                         (), ())
};

// Lines are kept in an engine::List, which cache, views and scripts share. This throws for an item that is no line.
ChatVO& LineOf(const Value& item);

}  // namespace game
