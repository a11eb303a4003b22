#pragma once

#include "chat/records/ChatPlayerVO.h"
#include "chat/views/common/ChatView.h"
#include "chat/views/common/GeneralPhoto.h"
#include "engine/input/Collider.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/controls/InputField.h"
#include "ui/widgets/labels/PropertyLabels.h"

namespace game {

// The header of a friend list, which folds it.
class ChatFriendTypeItem : public ViewListItem {
public:
    static inline std::string TypeName = "ChatFriendTypeItem";

    std::string Type() const override { return TypeName; }

    void SetData(ChatPlayerVO& header, std::string_view filter);
    void OnExtend();
    void UpdateStatus() const;
    void UpdateRedPoint() const;
    void Select() {}
    void UnSelect() {}

    Event<ChatPlayerVO*> extendHander;
    Colour selectColor, unSelectColor, selectFontColor, unSelectFontColor;  // stored only
    Weak<engine::SpriteWidget> bg, arrow;
    Weak<engine::Label> label;
    Weak<engine::Button> btn;
    Weak<RedPoint> redPoint;
    Ref<ChatPlayerVO> vo;

protected:
    void OnCreated() override { UpdateRedPoint(); }
    void OnEnabled() override;
    void OnDisabled() override { _listeners.Clear(); }

private:
    MessageListeners _listeners;

    BOOST_DESCRIBE_CLASS(ChatFriendTypeItem, (ViewListItem),
                         (TypeName, SetData, OnExtend, UpdateStatus, UpdateRedPoint, Select, UnSelect, extendHander,
                          selectColor, unSelectColor, selectFontColor, unSelectFontColor, bg, arrow, label, btn,
                          redPoint, vo),
                         (), ())
};

// A player of a friend list. It hides itself while that is folded.
class ChatFriendItem : public ViewListItem {
public:
    static inline std::string TypeName = "ChatFriendItem";

    std::string Type() const override { return TypeName; }

    void SetData(ChatPlayerVO& player);
    void OnClickItem();

    Event<ChatPlayerVO*> OnExtendHandler, OnClickItemHandler;
    Weak<GeneralPhoto> ico;
    Weak<engine::Label> labelName;
    Weak<engine::BoxCollider> boxCollider;
    Weak<SceneObject> select;
    Ref<ChatPlayerVO> vo;

    BOOST_DESCRIBE_CLASS(ChatFriendItem, (ViewListItem),
                         (TypeName, SetData, OnClickItem, OnExtendHandler, OnClickItemHandler, ico, labelName,
                          boxCollider, select, vo),
                         (), ())
};

// The friend lists, one under the other, with a filter for names. It opens and closes at once.
class ChatFriends : public Component {
public:
    static constexpr int HIDE_OFFSET_X = -376, SHOW_OFFSET_X = 0;  // for layouts that slide it

    void Open();  // without a filter
    void Close(bool instant = true);
    void UpdateChatFriendsList();
    void OnSearchFriendList();
    void OnSearchPlayer() {}

    void OnExtendHandler(ChatPlayerVO* header);
    void OnClickItem(ChatPlayerVO* player);

    int GetTotalNum(KListView*) const { return static_cast<int>(chatPlayerList.size()); }
    float GetHeight(KListView*, int row) const { return float(PlayerAt(row).GetHeight()); }
    Ref<IListItem> ItemForRowAtIndexPath(KListView& list, int row);

    Event<ChatPlayerVO*> OnClickItemHandler;
    Weak<KListView> listView;
    Weak<engine::BoxCollider> boxCollider;
    Weak<engine::Panel> listViewPanel, panel;
    Weak<ChatFriendTypeItem> itemTypeTemplate;
    Weak<ChatFriendItem> itemTemplate;
    Weak<SceneObject> chatGroup, chatBottom;
    Weak<engine::InputField> txtInput;
    Weak<engine::Button> btnSearch;
    Weak<engine::Label> lblSearch;
    ChatPlayers chatPlayerList;
    bool isOpen = false;
    std::string userName;

protected:
    void OnCreated() override;

private:
    ChatPlayerVO& PlayerAt(int row) const;

    BOOST_DESCRIBE_CLASS(ChatFriends, (Component),
                         (HIDE_OFFSET_X, SHOW_OFFSET_X, Open, Close, UpdateChatFriendsList, OnSearchFriendList,
                          OnSearchPlayer, OnExtendHandler, OnClickItem, GetTotalNum, GetHeight, ItemForRowAtIndexPath,
                          OnClickItemHandler, listView, boxCollider, listViewPanel, panel, itemTypeTemplate,
                          itemTemplate, chatGroup, chatBottom, txtInput, btnSearch, lblSearch, chatPlayerList, isOpen,
                          userName),
                         (), ())
};

}  // namespace game
