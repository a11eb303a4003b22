#pragma once

#include "chat/views/common/ChatView.h"
#include "chat/views/lines/ChatNewItem.h"
#include "engine/input/Collider.h"

namespace game {

// The invitations of a player who has no alliance.
class ChatAllianceView : public Component {
public:
    void SetData();
    void UpdateChatHeight() { listView->ReloadData(); }
    void OnAcceptHandler(ChatVO* line);
    void ClickTransHandler(ChatVO*) {}

    int GetTotal(KListView*) const { return static_cast<int>(_chatList->items.size()); }
    float GetHeight(KListView*, int row) const { return itemTemplate->GetItemHeight(LineOf(_chatList->items.at(row))); }
    Ref<IListItem> GetItem(KListView& list, int row);
    Ref<engine::List> chatList() const { return _chatList; }

    Weak<KListView> listView;
    Weak<engine::Panel> listViewPanel;
    Weak<engine::BoxCollider> boxCollider;
    Weak<ChatOtherNewItem> itemTemplate;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _listeners.Clear(); }

private:
    Ref<engine::List> _chatList = MakeRef<engine::List>();
    MessageListeners _listeners;

    BOOST_DESCRIBE_CLASS(ChatAllianceView, (Component),
                         (SetData, UpdateChatHeight, OnAcceptHandler, ClickTransHandler, GetTotal, GetHeight, GetItem,
                          chatList, listView, listViewPanel, boxCollider, itemTemplate),
                         (), ())
};

}  // namespace game
