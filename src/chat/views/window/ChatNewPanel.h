#pragma once

#include "chat/views/window/ChatPages.h"

namespace game {

// What both windows do alike: they wait under an indicator while the link is down, and once the player is logged in
// they follow the cache.
class ChatWindowPanel : public Component {
public:
    void ShowMask() const;
    void HideMask() const;
    void onClickUserInfo(ChatVO* line);  // asks scripts for the sender's card

    void OnRecvChatList(const engine::Message&) { Follow(Change::Lines); }
    void OnRecvPlayerTypeList(const engine::Message&) { Follow(Change::Friends); }
    void OnRecvChatTypeList(const engine::Message&) { Follow(Change::Player); }
    void OnChatNetError(const engine::Message&) { ShowMask(); }
    void OnChatConnectOK(const engine::Message& message) { OnChatLoginSuccess(message); }
    void OnChatLoginSuccess(const engine::Message&);

    Weak<SceneObject> net;  // where the indicator stands
    Weak<engine::Panel> panel;

protected:
    enum class Change { Lines, Friends, Player };

    virtual void Update(Change change) = 0;
    void PrepareToShow(const ChatPage& page) const;
    static void ReadPrivateConversations();

    void OnEnabled() override;
    void OnDisabled() override { _listeners.Clear(); }

private:
    void Follow(Change change);

    MessageListeners _listeners;

    BOOST_DESCRIBE_CLASS(ChatWindowPanel, (Component),
                         (ShowMask, HideMask, onClickUserInfo, OnRecvChatList, OnRecvPlayerTypeList, OnRecvChatTypeList,
                          OnChatNetError, OnChatConnectOK, OnChatLoginSuccess, net, panel),
                         (), ())
};

// The inside of the chat's window: tabs for world, alliance and private conversations, and their page. What the
// selected tab shows counts as read; the others have a red point while they have news.
class ChatNewPanel : public ChatWindowPanel {
public:
    // One parameter is the chat type; more mean PERSONAL; none, the channel of the chat bar.
    void Show(const std::vector<Value>& pars = {});
    void Hide();

    void InitTab();
    void SelectChatTab(const ChatTabVo& tab) const;
    void ClickChatype(int tabIndex);
    void UpdateChatTab() const;
    void SendMessageHandler(ChatPlayerVO* player) const { rightPage->SendMessageHandler(player); }

    Weak<ChatTab> chatTab;
    Weak<ChatRightNewPage> rightPage;
    bool showPrivateChat = false;
    int currentTab = -1;
    Ref<ChatTabVo> tabVO;

protected:
    void OnCreated() override;

private:
    void Update(Change change) override;
    void MarkRead(ChatType tab) const;

    BOOST_DESCRIBE_CLASS(ChatNewPanel, (ChatWindowPanel),
                         (Show, Hide, InitTab, SelectChatTab, ClickChatype, UpdateChatTab, SendMessageHandler, chatTab,
                          rightPage, showPrivateChat, currentTab, tabVO),
                         (), ())
};

// A window for one private conversation. Scripts make it, and give it the partner.
class PrivateChatNewPanel : public ChatWindowPanel {
public:
    void Show(ChatPlayerVO& player);
    void Hide();
    void SendMessageHandler(const ChatPlayerVO& player) const { rightPage->SendMessageHandler(player); }

    Weak<PrivateChatRightNewPage> rightPage;
    Ref<ChatPlayerVO> chatPlayer;

protected:
    void OnCreated() override { rightPage->chatView->onClickUserInfo.Add(this, &ChatWindowPanel::onClickUserInfo); }

private:
    void Update(Change change) override;

    BOOST_DESCRIBE_CLASS(PrivateChatNewPanel, (ChatWindowPanel),
                         (Show, Hide, SendMessageHandler, rightPage, chatPlayer), (), ())
};

}  // namespace game
