#pragma once

#include "chat/records/ChatTypeVO.h"
#include "chat/views/common/ChatView.h"
#include "ui/widgets/buttons/Tabs.h"
#include "ui/widgets/labels/PropertyLabels.h"

namespace game {

// The window's tabs, side by side over the screen's width.
class ChatTab : public BaseTabNewBehaviour {
public:
    void InitTab(const std::vector<BaseTabNewData>& tabs, int defaultTab, std::function<void(int)> tabClick);

    // Another tab than the present one calls tabClickAction.
    void TabClick(std::string_view index);
    void SetTab(int index) { TabClick(std::to_string(index)); }
    int GetTab() const { return curTab; }
    void ResetTab() { curTab = -1; }
    Transform* GetTabByIndex(int index) const { return GridTab->transform->Find(std::to_string(index)); }

    // A tab shows a point or a number.
    void SetRedPoint(int index, bool isShow) const { Mark(index, isShow, 0); }
    void SetRedNumber(int index, int number) const { Mark(index, false, number); }

    Weak<engine::Grid> GridTab;
    Weak<BaseTabNewItem> Tab;
    Weak<Transform> Line;
    Weak<engine::SpriteWidget> tabBg;
    std::function<void(int)> tabClickAction;
    std::vector<Weak<BaseTabNewItem>> tabList;
    int curTab = -1;

protected:
    void OnDisabled() override { ResetTab(); }

private:
    void Mark(int index, bool point, int number) const;

    BOOST_DESCRIBE_CLASS(ChatTab, (BaseTabNewBehaviour),
                         (InitTab, TabClick, SetTab, GetTab, ResetTab, GetTabByIndex, SetRedPoint, SetRedNumber,
                          GridTab, Tab, Line, tabBg, tabClickAction, tabList, curTab),
                         (), ())
};

// PRIVATE_TYPE is the list of private conversations, PRIVATE_CHAT one of them.
BOOST_DEFINE_ENUM_CLASS(ChatTitleState, WORLD_CHAT, ALLIANCE_CHAT, PRIVATE_TYPE, PRIVATE_CHAT, PRIVATE_SETTING,
                        PRIVATE_USER_INFO)

// Holds the state of the window's page. Its widgets and events are for layouts and scripts.
class ChatNewTitle : public Component {
public:
    void SetData(ChatTitleState newState, ChatTypeVO*) { state = newState; }
    bool IsBtnShow() const { return btnShowFriends->transform->LocalScale().x == -1; }

    void SetBtnShow() {}
    void OnClickShowFriends() {}
    void OnClickShowPrivate() {}
    void OnClickShowSettings() {}

    ChatTitleState state = ChatTitleState::WORLD_CHAT;
    Event<> OpenFriendListHandler, OnClickReturnHandler, OnClickSettingsHandler;
    Weak<SceneObject> titleGroup, privateChat;
    Weak<engine::Label> lblTitle, lblPrivateTitle;
    Weak<engine::Button> btnShowFriends, btnShowPrivate, btnShowSettings;
    Weak<RedPoint> redPoint;

    BOOST_DESCRIBE_CLASS(ChatNewTitle, (Component),
                         (SetData, IsBtnShow, SetBtnShow, OnClickShowFriends, OnClickShowPrivate, OnClickShowSettings,
                          state, OpenFriendListHandler, OnClickReturnHandler, OnClickSettingsHandler, titleGroup,
                          privateChat, lblTitle, lblPrivateTitle, btnShowFriends, btnShowPrivate, btnShowSettings,
                          redPoint),
                         (), ())
};

// The base of what shows the number of friend requests while it is enabled.
class ChatRequestBadge : public Component {
public:
    Weak<RedPoint> redPoint;

protected:
    void ShowRequests() const;
    void OnEnabled() override;
    void OnDisabled() override { _listeners.Clear(); }

private:
    MessageListeners _listeners;

    BOOST_DESCRIBE_CLASS(ChatRequestBadge, (Component), (redPoint), (), ())
};

// A title bar for layouts that have the conversations on the left and one of them on the right.
class ChatTitle : public ChatRequestBadge {
public:
    void Init() const { ShowRequests(); }
    void UpdateUI(const engine::Message&) const { ShowRequests(); }
    void UpdateChatTitle(const ChatTypeVO& conversation) const;
    void SwitchFriendsType() const { ShowFriendButtons(true); }
    void SwtichTypeInfo() const { ShowFriendButtons(false); }
    void ShowRightBack() const { ShowPart(btnRightBack.Get(), true); }
    void HideRightBack() const { ShowPart(btnRightBack.Get(), false); }
    void OnLeftBack() {}
    void OnShowChatGroupSetting() {}

    Weak<engine::Button> btnChatMenu, btnLeftBack, btnAddFriend, btnRightBack, btnGroupSettings;
    Weak<engine::Label> lblLeftTitle, lblChatTitle;

protected:
    void OnCreated() override;

private:
    void ShowFriendButtons(bool shown) const;

    BOOST_DESCRIBE_CLASS(ChatTitle, (ChatRequestBadge),
                         (Init, UpdateUI, UpdateChatTitle, SwitchFriendsType, SwtichTypeInfo, ShowRightBack,
                          HideRightBack, OnLeftBack, OnShowChatGroupSetting, btnChatMenu, btnLeftBack, btnAddFriend,
                          btnRightBack, btnGroupSettings, lblLeftTitle, lblChatTitle),
                         (), ())
};

// That bar's menu.
class ChatMenu : public ChatRequestBadge {
public:
    void Show() const;
    void Hide() const { sceneObject->SetActive(false); }
    bool IsShow() const { return sceneObject->ActiveInHierarchy(); }
    void UpdateRedPoint(const engine::Message&) const { ShowRequests(); }

    Weak<engine::Label> lblMyFriend, lblCreateGroup;

protected:
    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(ChatMenu, (ChatRequestBadge),
                         (Show, Hide, IsShow, UpdateRedPoint, lblMyFriend, lblCreateGroup), (), ())
};

}  // namespace game
