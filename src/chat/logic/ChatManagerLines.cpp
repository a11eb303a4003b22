#include "chat/logic/ChatManager.h"

#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/records/ChatSource.h"
#include "chat/store/BroadCastManager.h"
#include "chat/text/TranslateService.h"
#include "chat/text/WordFilter.h"
#include "config/Language.h"
#include "config/time/TimeUtils.h"
#include "engine/core/json/Json.h"
#include "engine/text/Text.h"
#include "engine/widgets/text/Markup.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/text/Format.h"
#include "foundation/text/Parse.h"
#include "net/chat/ProtoDef.h"

#include <fmt/format.h>
#include <unicode/uchar.h>

namespace game {
namespace {

constexpr int repeatSeconds = 5;
constexpr int shareSeconds = 60;

bool IsEmojiLike(char32_t codePoint) {
    if (codePoint > 0xFFFF || (codePoint >= 0x2702 && codePoint <= 0x27B0)) return true;
    return U_GET_GC_MASK(codePoint) & (U_GC_CS_MASK | U_GC_CO_MASK | U_GC_CN_MASK);
}

std::string Masked(std::string_view text) {
    return WordFilter::Instance().replaceSensitive(text, 0);
}

std::string SystemName() {
    return Language::GetContent("chat.system.playername");
}

std::optional<ChatSystemMessage> AllianceNotice(AllianceBehaviourType type, const std::string& player,
                                                const std::string& leader, const std::string& rankKey) {
    using enum AllianceBehaviourType;
    using enum PackChatJsonType;
    const std::string rank = Language::GetContent(rankKey);
    switch (type) {
        case JOIN_ALLIANCE: return {{"chat.system.joinalliance", {player}, {}, ALLIANCE_JOIN}};
        case PROMOTE: return {{"chat.system.promote", {player, leader, rank}, {rankKey}, ALLIANCE_PROMOTE}};
        case DEMOTE: return {{"chat.system.demote", {player, leader, rank}, {rankKey}, ALLIANCE_DEMOTE}};
        case TRANSFER: return {{"chat.system.transfer", {leader, player}, {}, ALLIANCE_TRANSFER}};
        case REPLACE: return {{"chat.system.replace", {player, leader}, {}, ALLIANCE_REPLACE}};
    }
    return std::nullopt;
}

// Empty when the server's key and arguments don't fit together.
std::string NoticeText(std::string_view key, std::span<const Ref<Protocol::AllianceNotifyParams>> parameters) try {
    std::vector<std::string> arguments;
    for (const auto& parameter : parameters) {
        if (parameter->Type == 0 && parameter->Params.empty()) return {};
        arguments.push_back(parameter->Type == 0 ? engine::StripMarkup(parameter->Params.front()) : "");
    }
    return Language::GetContent(key, arguments);
} catch (const FormatError&) {
    return {};
}

// A notice that the player may not speak takes the whole push along.
bool HasNews(std::span<const Ref<Protocol::ChatInfo>> lines) {
    return !lines.empty() && ChatType{*lines.front()->Type} != ChatType::FORBID_MSG;
}

}  // namespace

// ---- Sending

// The marks that join several emoji to one are invisible: alone they would be a line that looks empty.
std::string ChatManager::FilterEmoji(std::string_view text) {
    constexpr char32_t joiner = U'\u200D', colourful = U'\uFE0F';
    std::string kept;
    char32_t removed = 0;  // right before
    for (size_t offset = 0; offset < text.size();) {
        const char32_t codePoint = engine::NextCodePoint(text, offset);
        const bool goesOn = removed == joiner || (removed && (codePoint == joiner || codePoint == colourful));
        removed = goesOn || IsEmojiLike(codePoint) ? codePoint : 0;
        if (!removed) engine::AppendCodePoint(kept, codePoint);
    }
    return kept;
}

bool ChatManager::CheckChat(const std::string& text) {
    ChatManager& chat = instance();
    const int now = TimeUtils::ServerTime();
    if (text == chat._lastText && int64_t(now) - chat._lastTextTime <= repeatSeconds) {
        ApplicationFacade::instance().SendNotification("ShowNotice", Language::GetContent("chat.input.cd"));
        return true;
    }
    chat._lastText = text;
    chat._lastTextTime = now;
    return false;
}

int ChatManager::GetChatVIPLevel() const {
    const ChatPlayerData& player = ChatPlayerData::Current();
    return player.IsVipActive ? player.VipLevel : -1;
}

std::string ChatManager::PackSource(bool useBroadCast, bool isPlayer, int isBookMark) const {
    return fmt::format("{}&{}&{}&{:d}&{}", TranslatorManager::ConvetLangToISO(), isPlayer ? GetChatVIPLevel() : -1,
                       ChatPlayerData::Current().Power, useBroadCast, isBookMark);
}

std::string ChatManager::PackJson(PackChatJsonType type, std::vector<std::string> otherPars, std::string languageKey,
                                  std::vector<std::string> pars) const {
    return ChatSystemMessage{std::move(languageKey), std::move(pars), std::move(otherPars), type}.Pack();
}

Ref<Protocol::ChatInfo> ChatManager::OwnLine(int type, std::string text, bool broadcast, int bookmark) const {
    const ChatPlayerData& player = ChatPlayerData::Current();
    auto line = MakeRef<Protocol::ChatInfo>();
    line->Type = type;
    line->FromUid = player.GameUid;
    line->FromName = player.Name;
    line->FromIco = player.Photo;
    line->FromServerId = player.ServerId;
    line->FromAllianceId = player.AllianceId;
    line->FromAllianceTag = player.AllianceTag;
    line->ToServerId = player.ServerId;
    line->Message = std::move(text);
    line->Source = PackSource(broadcast, true, bookmark);
    return line;
}

void ChatManager::SendToChannel(Ref<Protocol::ChatInfo> line) {
    const ChatPlayerData& player = ChatPlayerData::Current();
    if (line->Type == ChatKey::world) {
        return Send(ProtoDef::SEND_WORLD_MESSAGE, Protocol::SendMessage2WorldReq::Make(player.ServerId, line));
    }
    line->FromAllianceTag = "";
    Send(ProtoDef::SEND_ALLIANCE_MESSAGE, Protocol::SendMessage2AllianceReq::Make(player.AllianceId, line));
}

void ChatManager::SendMessage(std::string_view text, bool useBroadCast) {
    const ChatTypeVO* conversation = Cache().GetChatTypeById(CurrentTypeId);
    if (!conversation) return;
    if (conversation->type == ChatType::WORLD)
        return SendToChannel(OwnLine(ChatKey::world, Masked(text), useBroadCast, 0));
    if (conversation->type == ChatType::ALLIANCE)
        return SendToChannel(OwnLine(ChatKey::alliance, Masked(text), false, 0));

    const int64_t partner = conversation->typeid_;
    const Ref<Protocol::ChatInfo> line = OwnLine(static_cast<int32_t>(partner), Masked(text), false, 0);
    line->ToUid = partner;
    line->ToName = conversation->userName;
    line->ToIco = conversation->userIco;
    line->Time = TimeUtils::ServerTime();
    Send(ProtoDef::SEND_PERSONAL, Protocol::SendMessage2PlayerReq::Make(partner, line));
}

void ChatManager::SendAlliancePosToMessage(AllianceBehaviourType type, const std::string& playerName,
                                           const std::string& leaderName, const std::string& officerName) {
    const std::optional<ChatSystemMessage> notice = AllianceNotice(type, playerName, leaderName, officerName);
    const Ref<Protocol::ChatInfo> line = OwnLine(ChatKey::alliance, notice ? notice->Text() : "", false, 0);
    line->FromUid = ChatVO::systemSender;
    line->FromName = SystemName();
    line->FromIco = "1";
    line->ToAllianceId = line->FromAllianceId;
    line->Source = PackSource(false, false, 0) + "&" + (notice ? notice->Pack() : "");
    SendToChannel(line);
}

Ref<Protocol::TrumpetReq> ChatManager::SendBroadCast(bool buyAndUse, std::string_view text) {
    const auto message = MakeRef<Protocol::SendMessage2ScreenReq>();
    message->ServerId = ChatPlayerData::Current().ServerId;
    message->ChatInfo = OwnLine(ChatKey::world, Masked(text), true, 0);
    return Protocol::TrumpetReq::Make(ChatVO::ITEM_BROADCAST_ID, buyAndUse, message);
}

void ChatManager::ShareBookMarksTo(ChatType type) {
    const int now = TimeUtils::ServerTime();
    if (_lastShareTime && int64_t(now) - *_lastShareTime < shareSeconds) return Tip("chat.sharebookmark.time");
    if (type != ChatType::WORLD && type != ChatType::ALLIANCE) return;
    if (type == ChatType::ALLIANCE && !ChatPlayerData::Current().HasAlliance()) return Tip("chat.sharebookmark.tip");

    SendBookmarkToChannel(_bookmark.kingdom, _bookmark.x, _bookmark.y, type);
    _lastShareTime = now;
    Tip(type == ChatType::WORLD ? "chat.sharebookmark.world.success" : "chat.sharebookmark.success");
}

void ChatManager::SendBookmarkToChannel(int k, int x, int y, ChatType type) {
    const std::string text = "[000000]" + Language::GetContent("chat.bookmark.message", MapLinks::Bookmark({k, x, y}));
    const auto line = OwnLine(type == ChatType::ALLIANCE ? ChatKey::alliance : ChatKey::world, text, false, 1);
    line->FromAllianceTag = "";
    SendToChannel(line);
}

// ---- Receiving

std::optional<int64_t> ChatManager::PartnerOf(const Protocol::ChatInfo& line) {
    const int64_t own = ChatPlayerData::Current().GameUid;
    // A line without a receiver names him by its type, which has room for the low half of his id.
    const bool isForOwn = line.ToUid == own || (line.ToUid == 0 && line.Type == static_cast<int32_t>(own));
    if (!isForOwn && line.FromUid != own) return std::nullopt;
    const int64_t partner = isForOwn ? *line.FromUid : line.ToUid != 0 ? *line.ToUid : *line.Type;
    return ChatKey::IsChannel(partner) ? std::nullopt : std::optional(partner);
}

engine::List ChatManager::ParseChatInfo(LineInfos lines, int64_t key) {
    engine::List records;
    for (const Ref<Protocol::ChatInfo>& line : lines) {
        const std::optional<int64_t> typeId = ChatKey::IsChannel(key) ? key : PartnerOf(*line);
        if (typeId) records.items.emplace_back(ChatVO::Make(*line, *typeId));
    }
    return records;
}

void ChatManager::AddNewLines(LineInfos lines, int64_t key, bool isFilter) {
    Cache().AppendChatList(key, ParseChatInfo(lines, key), isFilter);
    const int64_t total = Cache().GetCountByType(key, ChatAllianceShowType::Nomal) + std::ssize(lines);
    Cache().SetCountByType(key, static_cast<int>(std::min<int64_t>(total, INT_MAX)));
    Announce(MsgDef::MSG_APPEND);
}

void ChatManager::OnReceiveWorldChatList(const Packet& packet) {
    const auto body = BodyOf<Protocol::SendMessage2WorldResp>(packet);
    if (!body || !HasNews(body->ChatInfos)) return;
    if (body->LanguageKey->empty()) return AddNewLines(body->ChatInfos, ChatKey::world, true);

    const std::string text = NoticeText(*body->LanguageKey, body->AllianceNotifyParams);
    for (const Ref<Protocol::ChatInfo>& line : body->ChatInfos) {
        line->FromUid = ChatVO::systemSender;
        line->FromName = SystemName();
        line->Message = text;
        line->Source = PackSource(false, false, 1);  // read as delivered, that is skin 0 and a broadcast
    }
    AddNewLines(body->ChatInfos, ChatKey::world, false);
}

void ChatManager::OnReceiveAllianceChatList(const Packet& packet) {
    const auto body = BodyOf<Protocol::SendMessage2AllianceResp>(packet);
    if (!body || !HasNews(body->ChatInfos) || !ChatPlayerData::Current().HasAlliance()) return;
    AddNewLines(body->ChatInfos, ChatKey::alliance, true);
}

void ChatManager::OnReceivePersonalChatList(const Packet& packet) {
    const auto body = BodyOf<Protocol::SendMessage2PlayerResp>(packet);
    if (!body || !body->ChatInfo) return;
    const LineInfos lines(&body->ChatInfo, 1);
    const std::optional<int64_t> partner = PartnerOf(*body->ChatInfo);
    if (partner && HasNews(lines)) AddNewLines(lines, *partner, true);
}

void ChatManager::OnReceiveBroadCastChatList(const Packet& packet) {
    const auto body = BodyOf<Protocol::SendMessage2ScreenResp>(packet);
    if (!body || body->ChatInfos.empty()) return;
    if (!body->LanguageKey->empty()) {
        Protocol::ChatInfo& first = *body->ChatInfos.front();
        first.FromName = SystemName();
        first.FromAllianceTag = "";
        first.Message = NoticeText(*body->LanguageKey, body->AllianceNotifyParams);
    }
    for (const Ref<Protocol::ChatInfo>& line : body->ChatInfos) {
        line->Type = static_cast<int>(ChatType::BROAD_CAST);
        BroadCastManager::instance().AddBroadCast(*ChatVO::Make(*line, ChatKey::broadcasts));
    }
}

std::vector<Ref<Protocol::AllianceNotifyParams>> ChatManager::ParseParams(std::string_view json) const {
    const Value members = engine::ValueFromJson(engine::ParseJson(json));
    std::vector<Ref<Protocol::AllianceNotifyParams>> parameters;
    for (const auto& [name, texts] : engine::ArgumentFrom<engine::Map&>(members).Entries()) {
        const std::string_view label = name.As<std::string_view>();
        parameters.push_back(Protocol::AllianceNotifyParams::Make(Parse<int>(label.substr(label.find('#') + 1)),
                                                                  engine::FromValue<std::vector<std::string>>(texts)));
    }
    return parameters;
}

}  // namespace game
