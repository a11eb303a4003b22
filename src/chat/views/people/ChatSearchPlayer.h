#pragma once

#include "chat/protocol/Records.h"
#include "chat/views/common/ChatView.h"
#include "chat/views/common/GeneralPhoto.h"
#include "engine/widgets/controls/InputField.h"
#include "ui/lists/popups/BasePopup.h"
#include "ui/root/BaseUI.h"

namespace game {

// A player who was found, with a button to ask him.
class ChatSearchItem : public ViewListItem {
public:
    static inline std::string TypeName = "ChatSearchItem";

    std::string Type() const override { return TypeName; }

    void SetData(Protocol::ChatPlayerInfo& player);
    void OnAddFriend() const;

    Weak<GeneralPhoto> ico;
    Weak<engine::Label> lblDesc, lblBtnAdd;
    Weak<engine::Button> btnAdd;
    Ref<Protocol::ChatPlayerInfo> vo;

    BOOST_DESCRIBE_CLASS(ChatSearchItem, (ViewListItem),
                         (TypeName, SetData, OnAddFriend, ico, lblDesc, lblBtnAdd, btnAdd, vo), (), ())
};

// Finds players by name. Each opening forgets the last result.
class ChatSearchPlayer : public BasePanel {
public:
    void OnShow(std::span<const Value> parameters) override;
    void CloseSelf() override { sceneObject->SetActive(false); }
    void OnSearchPlayer();
    void UpdateUI();

    int GetTotalNum(KListView*) const;
    Ref<IListItem> ItemForRowAtIndexPath(KListView& list, int row);

    Weak<BasePopup> basePopup;
    Weak<engine::Button> btnSearch;
    Weak<engine::InputField> txtInput;
    Weak<KListView> listView;
    Weak<SceneObject> noChat;
    Weak<engine::Label> lblNoChat;
    Weak<ChatSearchItem> itemTemplate;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _listeners.Clear(); }

private:
    MessageListeners _listeners;

    BOOST_DESCRIBE_CLASS(ChatSearchPlayer, (BasePanel),
                         (OnSearchPlayer, UpdateUI, GetTotalNum, ItemForRowAtIndexPath, basePopup, btnSearch, txtInput,
                          listView, noChat, lblNoChat, itemTemplate),
                         (), ())
};

}  // namespace game
