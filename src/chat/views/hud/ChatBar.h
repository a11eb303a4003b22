#pragma once

#include "chat/records/ChatVO.h"
#include "chat/views/common/ChatView.h"

#include <map>

namespace game {

// One page of the bar: the last lines of a channel, or for a player without an alliance his invitations.
class ChatBarItem : public ViewListItem {
public:
    static inline std::string TypeName = "chatBarItem";

    std::string Type() const override { return TypeName; }

    void SetData(Ref<engine::List> lines, ChatType channel);  // newest first; they are written one a frame
    void OnOpenChatView() { sceneObject->SendUp("OnOpenChat"); }

    std::vector<Weak<engine::Label>> lblList;  // the newest line stands in the third
    Weak<engine::Button> btnJoinAlliance;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<engine::List> _list;
    int _renderCount = INT_MAX;

    BOOST_DESCRIBE_CLASS(ChatBarItem, (ViewListItem), (TypeName, SetData, OnOpenChatView, lblList, btnJoinAlliance), (),
                         ())
};

// The bar of the main screen: a page for the world and one for the alliance. A tap opens the window. While the player
// isn't logged in it shows a waiting indicator instead.
class ChatBar : public Component {
public:
    static constexpr std::string_view ICO_WORLD = "world", ICO_ALLIANCE = "alliance";
    static constexpr int previewLines = 3;

    void Show();
    void ShowMask() const;
    void HideMask() const;
    void UpdateUI();
    void OnChatTypeChange(bool forMessage = false);
    void ChangeCurrentType() const;
    void DragFinish();
    void OnOpenChat() const;

    int GetTotalNum(KListView*) const { return static_cast<int>(chatBarDic.size()); }
    Ref<IListItem> ItemForRowAtIndexPath(KListView& list, int row);

    Weak<engine::SpriteWidget> icoWorld, icoAlliance, icoChatType;
    Weak<KListView> listView;
    Weak<ChatBarItem> itemTemplate;
    Weak<SceneObject> redPoint;  // for unread private lines
    ChatType currentType = ChatType::WORLD;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _listeners.Clear(); }

private:
    void OnChatLoginSuccess(const engine::Message&);

    std::map<ChatType, Ref<engine::List>> chatBarDic;
    MessageListeners _listeners;

    BOOST_DESCRIBE_CLASS(ChatBar, (Component),
                         (ICO_WORLD, ICO_ALLIANCE, previewLines, Show, ShowMask, HideMask, UpdateUI, OnChatTypeChange,
                          ChangeCurrentType, DragFinish, OnOpenChat, GetTotalNum, ItemForRowAtIndexPath, icoWorld,
                          icoAlliance, icoChatType, listView, itemTemplate, redPoint, currentType),
                         (), ())
};

// Says where the window is made.
class ChatUIController : public Component {
public:
    static inline Weak<ChatUIController> Instance;

    Transform* chatUiRoot() const;

protected:
    void OnCreated() override { Instance = this; }

private:
    BOOST_DESCRIBE_CLASS(ChatUIController, (Component), (Instance, chatUiRoot), (), ())
};

}  // namespace game
