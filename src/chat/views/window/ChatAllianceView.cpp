#include "chat/views/window/ChatAllianceView.h"

#include "chat/logic/ChatManager.h"
#include "chat/logic/MsgDef.h"
#include "ui/util/UiUtils.h"

namespace game {

void ChatAllianceView::OnCreated() {
    constexpr float width = 660, above = 270;
    const auto screenHeight = float(UiUtils::screenHeight());
    const float height = screenHeight - above;
    boxCollider->centre = {width / 2, -height / 2, 1};
    boxCollider->size = {width, height, 1};
    listViewPanel->SetRect(width / 2, -height / 2, width, height);
    listView->transform->SetLocalPosition({0, screenHeight / 2 - above, 0});

    FeedList(*listView, this, &ChatAllianceView::GetTotal, &ChatAllianceView::GetItem);
    listView->heightForRowAtIndexPath = [self = Weak(this)](KListView* list, int row) {
        return self->GetHeight(list, row);
    };
}

void ChatAllianceView::OnEnabled() {
    _listeners.Add(MsgDef::MSG_APPEND, [this](const auto&) { SetData(); });
}

void ChatAllianceView::SetData() {
    _chatList = ChatManager::instance().GetChatListByType(ChatKey::invitations, ChatAllianceShowType::All);
    listView->ReloadData();
}

Ref<IListItem> ChatAllianceView::GetItem(KListView& list, int row) {
    ChatOtherNewItem& item = TakeRow(list, *itemTemplate);
    item.SetData(LineOf(_chatList->items.at(row)));
    return &item;
}

void ChatAllianceView::OnAcceptHandler(ChatVO* line) {
    ChatManager::instance().AcceptAlliance(line);
}

}  // namespace game
