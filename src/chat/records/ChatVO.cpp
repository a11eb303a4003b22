#include "chat/records/ChatVO.h"

#include "chat/logic/ChatManager.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/records/ChatSource.h"
#include "config/Language.h"
#include "config/time/TimeUtils.h"
#include "engine/core/Log.h"
#include "engine/core/json/Json.h"
#include "engine/text/Text.h"
#include "engine/widgets/text/Markup.h"
#include "foundation/text/Format.h"
#include "foundation/text/Split.h"
#include "ui/util/UiUtils.h"

namespace game {
namespace {

constexpr int placeBookmark = 1;
constexpr int assistantBookmark = 2;

// The parts of a report's link, which has one more at its end.
namespace ReportPart {
enum { id, isAttacker, name, result, type, title, subtitle, time, content, pars, unused, count };
}
constexpr int attackerWon = 2;

ChatType KindOfLine(int sentType) {
    const ChatType type{sentType};
    const bool channel = type == ChatType::WORLD || type == ChatType::ALLIANCE || type == ChatType::BROAD_CAST;
    return channel ? type : ChatType::PERSONAL;
}

Ref<engine::Map> ReportFields(const std::vector<std::string>& parts) {
    const auto fields = MakeRef<engine::Map>();
    fields->Set("id", Parse<int64_t>(parts[ReportPart::id]));
    fields->Set("type", Parse<int>(parts[ReportPart::type]));
    fields->Set("title", parts[ReportPart::title]);
    fields->Set("subtitle", parts[ReportPart::subtitle]);
    fields->Set("time", Parse<int>(parts[ReportPart::time]));
    fields->Set("content", parts[ReportPart::content]);
    fields->Set("pars", parts[ReportPart::pars]);
    fields->Set("isAttacker", Parse<bool>(parts[ReportPart::isAttacker]));
    return fields;
}

std::string ReportText(const std::vector<std::string>& parts) {
    const bool attacked = Parse<bool>(parts[ReportPart::isAttacker]);
    const bool won = attacked == (Parse<int>(parts[ReportPart::result]) == attackerWon);
    const std::string key =
        fmt::format("chat.report.{}.{}", attacked ? "attack" : "defender", won ? "success" : "fail");
    return Format(Language::GetContent(key), engine::StripMarkup(parts[ReportPart::name]));
}

}  // namespace

ChatVO& LineOf(const Value& item) {
    return engine::ArgumentFrom<ChatVO&>(item);
}

void ChatSignVO::set_obj(const Value& object) {
    _line = object.If<ChatVO>();
    _other = _line ? Value() : object;
}

Ref<ChatVO> ChatVO::Make(const Protocol::ChatInfo& info, int64_t typeId) {
    Ref<ChatVO> line = MakeRef<ChatVO>();
    line->type = KindOfLine(info.Type);
    line->typeid_ = typeId;
    line->from_id = info.FromUid;
    line->TakeTimeAndParties(info);
    line->TakeSource(*info.Source);
    try {
        line->set_Src_msg(info.Message);
    } catch (const std::exception&) {
        // Any player can send such a line, so it isn't even logged.
    }
    return line;
}

void ChatVO::BecomeInvitation(const Protocol::ChatInfo& info, const Protocol::ChatAllianceInfo& alliance) {
    type = ChatType::ALLIANCE_INVITE;
    typeid_ = ChatKey::invitations;
    TakeTimeAndParties(info);
    displayTime = false;
    set_Src_msg(engine::ToJson(alliance));
}

void ChatVO::TakeTimeAndParties(const Protocol::ChatInfo& info) {
    id = send_time = info.Time;
    from_name = info.FromName;
    from_icon = info.FromIco;
    from_server = info.FromServerId;
    from_allianceid = info.FromAllianceId;
    from_alliancetag = info.FromAllianceTag;
    to_id = info.ToUid;
    to_name = info.ToName;
    to_icon = info.ToIco;
    to_server = info.ToServerId;
    to_allianceid = info.ToAllianceId;
    to_alliancetag = info.ToAllianceIdTag;
}

void ChatVO::TakeSource(std::string_view text) {
    ChatSource facts = ChatSource::Read(text);
    source = std::move(facts.language);
    _vipLevel = facts.vipLevel;
    power = facts.power;
    from_skinId = facts.skinId;
    IsBroadCast = facts.broadcast;
    IsBookMark = facts.bookmark;
    _packJson = std::move(facts.packedBody);
}

void ChatVO::Sign(ChatSignType kind, const Value& object) {
    signVo = MakeRef<ChatSignVO>();
    signVo->type = kind;
    signVo->set_obj(object);
}

void ChatVO::set_Src_msg(std::string text) {
    orgMsg = text;
    _allianceInfo = nullptr;
    _itemHeight = _itemTransHeight = 0;
    _shown = Finish(MarkKind(MarkBroadcastOrBookmark(ReadReport(std::move(text)))));
}

std::string ChatVO::ReadReport(std::string text) {
    if (isAllianceInviteMessage()) return text;  // a link in it is part of some name
    const std::vector<std::string> parts = Split(UiUtils::GetUrlFromText(text).value_or(""), '*');
    if (parts.size() != ReportPart::count) return text;
    text = ReportText(parts);
    Sign(ChatSignType::REPORT, ReportFields(parts));
    _isReport = true;
    return text;
}

std::string ChatVO::MarkBroadcastOrBookmark(std::string text) {
    if (IsBroadCast == 1 && type == ChatType::WORLD) {
        _isNotice = IsSystem();
        Sign(ChatSignType::WORLD_BROADCAST, this);
    } else if (IsBookMark == assistantBookmark) {
        Sign(ChatSignType::ASSISTANT, _packJson.empty() ? text : _packJson);
        return Language::GetContent("chat.power.title");
    } else if (IsBookMark == placeBookmark) {
        Sign(ChatSignType::BOOKMARK, this);
    }
    return text;
}

std::string ChatVO::MarkKind(std::string text) {
    if (type == ChatType::ALLIANCE && to_id != -1 && IsSystem()) {
        _isNotice = true;
        Sign(ChatSignType::ALLIANCE_BEHAVIOUR, {});
    }
    if (type != ChatType::ALLIANCE_INVITE) return text;

    _isAllianceInvite = true;
    Sign(ChatSignType::ALLIANCE, this);
    try {
        const Protocol::ChatAllianceInfo* alliance = allianceInfo();
        if (!alliance) throw std::runtime_error("the invitation names no alliance");
        return Language::GetContent("chat.alliance.invite.msg", engine::StripMarkup(*alliance->LeaderName),
                                    engine::StripMarkup(*alliance->Name));
    } catch (const std::exception& failure) {
        engine::Log::Error(fmt::format("{}::{}", engine::EnumName(type), failure.what()));
        return text;
    }
}

std::string ChatVO::Finish(std::string text) const {
    if (_isNotice && HavePack()) return ChatSystemMessage::Unpack(_packJson).Text();
    const bool keepsMarkup = signVo || IsBroadCast == 1 || type == ChatType::BROAD_CAST;
    return keepsMarkup ? text : engine::StripMarkup(text);
}

std::string ChatVO::Src_msg() {
    return engine::ReplaceAll(_shown, "[67ad3d]", "[007625]");
}

std::string ChatVO::messageSummary() {
    if (_shown.empty()) return {};
    if (isAllianceInviteMessage())
        return Language::GetContent("chat.allianceinvite.tips", engine::StripMarkup(from_name));
    return type == ChatType::ALLIANCE && to_id == -1 ? engine::ReplaceAll(Src_msg(), RALLY_COLOR, "") : Src_msg();
}

std::string ChatVO::messageSummaryWithName() {
    if (_shown.empty()) return {};
    const std::string sender = IsSystem() ? Language::GetContent("chat.system.playername")
                                          : UiUtils::AddBrackets(from_alliancetag, engine::StripMarkup(from_name));
    return sender + ":" + messageSummary();
}

std::string ChatVO::mesageTime() const {
    return TimeUtils::FormatTime(send_time);
}

std::string ChatVO::title() const {
    if (IsSystem()) return Language::GetContent("chat.system.playername");
    switch (type) {
        case ChatType::ALLIANCE: return from_name;
        case ChatType::PERSONAL: return ChatPlayerData::NameWithServer(from_id, from_alliancetag, from_name);
        case ChatType::ALLIANCE_INVITE: return Language::GetContent("chat.type.invitealliance.name");
        default: return UiUtils::AddBrackets(from_alliancetag, from_name);
    }
}

bool ChatVO::IsSelf() const {
    return from_id == ChatPlayerData::Current().GameUid;
}

bool ChatVO::IsVIP() const {
    return IsSelf() ? ChatPlayerData::Current().IsVipActive : _vipLevel > 0;
}

int ChatVO::vipLevel() const {
    return IsSelf() ? ChatPlayerData::Current().VipLevel : _vipLevel;
}

std::string ChatVO::serverId() const {
    return std::to_string(ChatPlayerData::Current().ServerId);
}

bool ChatVO::HasSign() const {
    return signVo && (_isReport || _isAllianceInvite || _isNotice || IsBroadCast == 1 || IsBookMark == placeBookmark ||
                      IsBookMark == assistantBookmark);
}

bool ChatVO::HasSignHeight() const {
    return HasSign() && !_isNotice && IsBroadCast == 0 && (IsBookMark == 0 || IsBookMark == assistantBookmark);
}

bool ChatVO::HavePack() const {
    return _packJson.starts_with(ChatSystemMessage::mark);
}

Protocol::ChatAllianceInfo* ChatVO::allianceInfo() {
    if (!isAllianceInviteMessage() || orgMsg.empty()) return nullptr;
    if (_allianceInfo) return _allianceInfo.Get();
    try {
        const auto alliance = MakeRef<Protocol::ChatAllianceInfo>();
        engine::FromJson(engine::ParseJson(orgMsg), *alliance);
        _allianceInfo = alliance;
    } catch (const engine::JsonError& failure) {
        engine::Log::Error(orgMsg + "::" + failure.what());
    }
    return _allianceInfo.Get();
}

void ChatVO::set_Trans_msg(std::string text) {
    _translation = std::move(text);
    _itemTransHeight = 0;
}

std::string ChatVO::Trans_msg() {
    if (_translation.empty()) _translation = ChatManager::instance().GetTransMsg(id, {});
    return _translation;
}

}  // namespace game
