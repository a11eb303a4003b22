#include "chat/views/people/ChatNewFriendView.h"

#include "chat/logic/ChatManager.h"
#include "chat/logic/MsgDef.h"
#include "config/Language.h"
#include "ui/util/Parts.h"

namespace game {

namespace {

// The record's own list counts where that says anything about friendship.
ChatPlayerType RelationTo(const ChatPlayerVO& player) {
    using enum ChatPlayerType;
    if (player.type == NEW_FRIEND || player.type == REQUEST_FRIEND || player.type == MY_FRIEND) return player.type;
    if (ChatManager::instance().IsRequestFriend(player.id)) return REQUEST_FRIEND;
    return ChatManager::instance().IsFriendWithMe(player.id) ? MY_FRIEND : CHAT;
}

}  // namespace

Ref<ChatPlayerVO> ChatNewFriendView::GenerateData(const ChatVO& line) {
    using enum ChatPlayerType;
    const ChatManager& chat = ChatManager::instance();
    auto player = MakeRef<ChatPlayerVO>();
    player->id = line.from_id;
    player->name = line.from_name;
    player->icos = {line.from_icon};
    player->power = line.power;
    player->skinGroupId = line.from_skinId;
    player->type = chat.IsFriendWithMe(line.from_id)    ? MY_FRIEND
                   : chat.IsRequestFriend(line.from_id) ? REQUEST_FRIEND
                   : chat.IsNewFriend(line.from_id)     ? NEW_FRIEND
                                                        : CHAT;
    return player;
}

void ChatNewFriendView::OnEnabled() {
    _listeners.Add(MsgDef::MSG_FRIEND_APPEND, [this](const auto&) { UpdateUI(); });
    // The knob has moved before the answer, which may be a refusal.
    _listeners.Add(MsgDef::CHAT_NET_STATUSERROR, [this](const auto&) {
        if (vo) ShowBlocked(ChatManager::instance().IsBlackFriend(vo->id));
    });
}

void ChatNewFriendView::SetData(ChatPlayerVO& player) {
    // The friend lists don't know his power, but what he says does.
    const ChatVO* line = player.power > 0 ? nullptr : ChatManager::instance().GetChatVOByUid(player.id);
    const int64_t power = line ? line->power : player.power;
    if (power > 0 || !vo || vo->id != player.id || lblPower->Text().empty()) {
        lblPower->SetText(Language::GetContent("buildingUpgrade_5") + " : " + (power > 0 ? std::to_string(power) : ""));
        ShowPart(lblPower.Get(), power > 0);
    }
    vo = &player;
    ico->Init(player.photoName());
    lblName->SetText(player.fullName());
    ShowBlocked(ChatManager::instance().IsBlackFriend(player.id));
    ShowRelation(RelationTo(player));
    SetLocalised(lblBlack, "chat.friend.forbid");
    SetLocalised(lblDelete, "chat.friend.delete");
    SetLocalised(lblClearHistory, "chat.clearhistory");
    SetLocalised(lblClearApply, "chat.clearfriendapply");
    SetLocalised(lblChat, "chat.private.msg");
}

void ChatNewFriendView::ShowBlocked(bool blocked) {
    isOn = blocked;
    sprToggle->transform->SetLocalPosition({blocked ? 17.0f : -17.0f, 0, 0});
}

void ChatNewFriendView::ShowRelation(ChatPlayerType relation) const {
    using enum ChatPlayerType;
    ShowPart(btnClearApply.Get(), relation == NEW_FRIEND);
    ShowPart(btnClearHistory.Get(), relation != NEW_FRIEND);
    ShowPart(btnDelete.Get(), relation == MY_FRIEND);
    ShowPart(btnCommon.Get(), relation != MY_FRIEND);
    if (relation == MY_FRIEND) return;
    btnCommon->SetInteractive(relation != REQUEST_FRIEND);
    SetLocalised(lblCommon, relation == NEW_FRIEND       ? "chat.friend.accept"
                            : relation == REQUEST_FRIEND ? "chat.friend.haveadd"
                                                         : "chat.friend.add");
}

void ChatNewFriendView::UpdateUI() {
    if (!vo) return;
    if (ChatPlayerVO* listed = ChatManager::instance().GetChatPlayerById(vo->id)) return SetData(*listed);
    if (const ChatVO* line = ChatManager::instance().GetChatVOByUid(vo->id)) return SetData(*line);
    // He is in no list. The record of the last deletion may be another player's.
    const Ref<ChatPlayerVO> deleted = ChatCache::instance().CacheDelectPlayData;
    const Ref<ChatPlayerVO> stranger = deleted && deleted->id == vo->id ? deleted : vo;
    stranger->type = ChatPlayerType::CHAT;
    SetData(*stranger);
}

void ChatNewFriendView::OnToggle() {
    if (!vo) return;
    ShowBlocked(!isOn);
    ChatManager::instance().BlockFriend(*vo, isOn);
}

void ChatNewFriendView::OnClickCommon() {
    if (!vo) return;
    if (ChatManager::instance().IsBlackFriend(vo->id)) return ShowFloatingTip("chat.addfriend.blacktips");
    vo->type == ChatPlayerType::NEW_FRIEND ? ChatManager::instance().AcceptFriend(vo->id, true) : AddFriend();
}

void ChatNewFriendView::AddFriend() {
    if (!vo) return;
    ChatManager::instance().AddFriend(vo->id);
    ShowRelation(ChatPlayerType::REQUEST_FRIEND);
    ShowFloatingTip("chat.friend.haverequest");
}

void ChatNewFriendView::OnClickDelete() {
    if (!vo) return;
    ChatCache::instance().CacheDelectPlayData = vo;
    ChatManager::instance().DeleteFriend(vo->id);
}

void ChatNewFriendView::OnClickClear() {
    if (vo) ChatManager::instance().ClearChatById(vo->id);
}

void ChatNewFriendView::OnChat() {
    if (const Ref<ChatPlayerVO> player = vo) sendMessageHandler.Raise(player.Get());
}

}  // namespace game
