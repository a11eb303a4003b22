#include "chat/views/people/ChatFriends.h"

#include "chat/logic/ChatManager.h"
#include "chat/logic/MsgDef.h"
#include "config/Language.h"
#include "foundation/scene/Live.h"
#include "ui/util/Parts.h"

namespace game {

void ChatFriendTypeItem::OnEnabled() {
    _listeners.Add(MsgDef::MSG_FRIEND_APPEND, [this](const auto&) { UpdateRedPoint(); });
}

void ChatFriendTypeItem::SetData(ChatPlayerVO& header, std::string_view filter) {
    vo = &header;
    label->SetText(ChatManager::instance().GetFriendTypeTitle(header.type, filter));
    UpdateStatus();
    UpdateRedPoint();
}

void ChatFriendTypeItem::OnExtend() {
    const Ref<ChatPlayerVO> header = vo;
    if (!header) return;
    header->isExtend = !header->isExtend;
    UpdateStatus();
    extendHander.Raise(header.Get());
}

void ChatFriendTypeItem::UpdateStatus() const {
    arrow->transform->SetLocalAngles({0, 0, vo && vo->isExtend ? -90.0f : 0.0f});
}

void ChatFriendTypeItem::UpdateRedPoint() const {
    const bool requests = vo && vo->type == ChatPlayerType::NEW_FRIEND;
    if (redPoint)
        redPoint->SetNumber(requests ? int(ChatManager::instance().GetChatPlayerListByType(vo->type).size()) : 0);
}

void ChatFriendItem::SetData(ChatPlayerVO& player) {
    vo = &player;
    set_Visible(player.isExtend);
    if (!player.isExtend) return;
    ShowPart(ico.Get(), true);
    ShowPart(labelName.Get(), true);
    if (boxCollider) boxCollider->SetEnabled(true);
    ico->Init(player.photoName());
    labelName->SetText(player.fullName());
    ShowPart(select.Get(), player.isClickSelect);
    for (engine::Widget* part : ico->sceneObject->AllBelow<engine::Widget>()) {
        part->colour = player.isOnline ? Colour::White() : Colour::Grey();
    }
}

void ChatFriendItem::OnClickItem() {
    const Ref<ChatPlayerVO> player = vo;
    if (!player || OnClickItemHandler.Empty()) return;
    player->isClickSelect = true;
    OnClickItemHandler.Raise(player.Get());
}

// ---- The lists

void ChatFriends::OnCreated() {
    FeedList(*listView, this, &ChatFriends::GetTotalNum, &ChatFriends::ItemForRowAtIndexPath);
    listView->heightForRowAtIndexPath = [self = Weak(this)](KListView* list, int row) {
        return self->GetHeight(list, row);
    };
    ShowPart(chatGroup.Get(), true);
    txtInput->SetDefaultText(Language::GetContent("chat.search.friend"));
    SetLocalised(lblSearch, "chat.add.friend");
}

void ChatFriends::Open() {
    if (std::exchange(isOpen, true)) return;
    userName.clear();
    panel->sceneObject->SetActive(true);
    txtInput->SetValue({});
    ApplyAnchorsAbove(*panel->sceneObject);
    ApplyAnchorsBelow(*panel->sceneObject);
}

void ChatFriends::Close(bool) {
    if (!std::exchange(isOpen, false)) return;
    userName.clear();
    panel->sceneObject->SetActive(false);
}

void ChatFriends::UpdateChatFriendsList() {
    chatPlayerList = ChatManager::instance().GetChatPlayerList(userName);
    // Whoever has joined a list, or was filtered out when it was folded, goes with its header.
    for (bool extended = false; const Ref<ChatPlayerVO>& record : chatPlayerList) {
        if (record->IsHeader()) extended = record->isExtend;
        record->isExtend = extended;
    }
    if (isOpen) listView->ReloadData();
}

void ChatFriends::OnSearchFriendList() {
    userName = txtInput->GetValue();
    UpdateChatFriendsList();
}

void ChatFriends::OnExtendHandler(ChatPlayerVO* header) {
    const ChatPlayerVO& chosen = *Weak(header);
    for (int row = 0; row < GetTotalNum(listView); ++row) {
        ChatPlayerVO& record = PlayerAt(row);
        if (record.type == chosen.type) record.isExtend = chosen.isExtend;
        record.isSelect = record.type == chosen.type && record.IsHeader();
    }
    listView->ReloadData();
}

void ChatFriends::OnClickItem(ChatPlayerVO* player) {
    // Also whom the filter hides, or two would be marked once it goes.
    for (const Ref<ChatPlayerVO>& each : ChatManager::instance().GetChatPlayerList())
        each->isClickSelect = each.Get() == player;
    listView->ReloadData();
    OnClickItemHandler.Raise(player);
}

ChatPlayerVO& ChatFriends::PlayerAt(int row) const {
    return *Weak(chatPlayerList.at(row).Get());
}

Ref<IListItem> ChatFriends::ItemForRowAtIndexPath(KListView& list, int row) {
    ChatPlayerVO& record = PlayerAt(row);
    if (record.IsHeader()) {
        auto& header = TakeRow(list, *itemTypeTemplate,
                               [this](auto& made) { made.extendHander.Add(this, &ChatFriends::OnExtendHandler); });
        header.SetData(record, userName);
        return &header;
    }
    auto& player = TakeRow(list, *itemTemplate,
                           [this](auto& made) { made.OnClickItemHandler.Add(this, &ChatFriends::OnClickItem); });
    player.SetData(record);
    return &player;
}

}  // namespace game
