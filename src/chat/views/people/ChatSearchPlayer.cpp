#include "chat/views/people/ChatSearchPlayer.h"

#include "chat/logic/ChatManager.h"
#include "chat/logic/MsgDef.h"
#include "config/Language.h"

namespace game {

void ChatSearchItem::SetData(Protocol::ChatPlayerInfo& player) {
    vo = &player;
    if (!player.Ico.empty()) ico->Init(player.Ico.front());
    lblDesc->SetText(std::string(player.Name));
    const bool asked = ChatManager::instance().IsRequestFriend(player.Id);
    btnAdd->SetInteractive(!asked);
    SetLocalised(lblBtnAdd, asked ? "chat.friend.haveadd" : "chat.button.addfriend");
}

void ChatSearchItem::OnAddFriend() const {
    if (!vo) return;
    if (ChatManager::instance().IsBlackFriend(vo->Id)) return ShowFloatingTip("chat.addfriend.blacktips");
    ChatManager::instance().AddFriend(vo->Id);
    ShowFloatingTip("chat.friend.haverequest");
}

void ChatSearchPlayer::OnCreated() {
    txtInput->SetDefaultText(Language::GetContent("chat.search.default"));
    FeedList(*listView, this, &ChatSearchPlayer::GetTotalNum, &ChatSearchPlayer::ItemForRowAtIndexPath);
    SetLocalised(lblNoChat, "chat.search.noresult");
    ShowPart(noChat.Get(), false);
}

void ChatSearchPlayer::OnEnabled() {
    for (const std::string_view message : {MsgDef::CHAT_SEARCH_RESULT, MsgDef::MSG_FRIEND_APPEND}) {
        _listeners.Add(message, [this](const auto&) { UpdateUI(); });
    }
}

void ChatSearchPlayer::OnShow(std::span<const Value>) {
    if (basePopup)
        basePopup->InitPopup(Language::GetContent("chat.search.title"), [self = Weak(this)] { self->CloseSelf(); });
    ApplyAnchorsBelow(*sceneObject);
    ChatManager::instance().ClearSearchPlayers();
    UpdateUI();
}

void ChatSearchPlayer::OnSearchPlayer() {
    if (txtInput->GetValue().empty()) return;
    ChatManager::instance().SearchFriends(txtInput->GetValue());
    txtInput->SetValue({});
}

// Also without a result, or the last one's rows would stay under the note.
void ChatSearchPlayer::UpdateUI() {
    ShowPart(noChat.Get(), GetTotalNum(listView) == 0);
    listView->ResetPosition();
    listView->ReloadData();
}

int ChatSearchPlayer::GetTotalNum(KListView*) const {
    return ChatManager::instance().GetSearchPlayerCount();
}

Ref<IListItem> ChatSearchPlayer::ItemForRowAtIndexPath(KListView& list, int row) {
    ChatSearchItem& item = TakeRow(list, *itemTemplate);
    item.SetData(*Weak(ChatManager::instance().searchPlayers.at(row).Get()));
    return &item;
}

}  // namespace game
