#pragma once

#include "chat/views/people/ChatFriends.h"
#include "chat/views/people/ChatNewFriendView.h"
#include "chat/views/people/ChatPrivateView.h"
#include "chat/views/window/ChatAllianceView.h"
#include "chat/views/window/ChatNewView.h"
#include "chat/views/window/ChatTitles.h"

namespace game {

// What the pages of both windows have: a conversation, and a note for when there is nothing to show.
class ChatPage : public Component {
public:
    static constexpr int TITLE_HEIGHT = 160, TITLE_HEIGHT2 = 54, HIDE_CLOSE_X = 660, SHOW_CLOSE_X = 1036;

    Weak<ChatNewView> chatView;
    Weak<SceneObject> noChat;
    Weak<engine::Label> lblNoChat;
    bool isOpening = false, isClosing = false;  // stored only

protected:
    void ShowConversation(int64_t typeId, std::string_view noteIfEmpty = {}) const;
    void ShowNote(std::string_view key) const;  // an empty key hides it

    // From the friend lists, or else made of what the conversation knows.
    static Ref<ChatPlayerVO> PartnerIn(ChatTypeVO* conversation);

private:
    BOOST_DESCRIBE_CLASS(ChatPage, (Component),
                         (TITLE_HEIGHT, TITLE_HEIGHT2, HIDE_CLOSE_X, SHOW_CLOSE_X, chatView, noChat, lblNoChat,
                          isOpening, isClosing),
                         (), ())
};

// The content of the chat's window. What it shows follows from the chat type and, for PERSONAL, the title's state.
class ChatRightNewPage : public ChatPage {
public:
    void Layout() const;
    void SetChatView(ChatType chatType, bool showChat = false, bool isPush = false);  // the flags are ignored
    void SetTitle(ChatTitleState state) const { title->state = state; }

    void SendMessageHandler(ChatPlayerVO* player);  // to his conversation
    void ClickPlayerItem(ChatPlayerVO* player);     // to his card
    void OpenAllianceInviteInfo() const;
    void OpenPrivateChatInfo(const std::vector<Ref<ChatTypeVO>>& conversations) const;
    void OnJoin() const;
    void OnShowFriends() const;
    void UpdateChatFriendsList() const { chatFriends->UpdateChatFriendsList(); }
    void OnClose() const;

    Weak<ChatNewTitle> title;
    Weak<engine::Button> btnJoin;
    Weak<engine::Label> lblJoin;
    Weak<ChatAllianceView> chatAllianceView;
    Weak<ChatPrivateView> chatPrivateView;
    Weak<ChatFriends> chatFriends;
    Weak<ChatNewFriendView> chatFriendView;
    ChatType currentType{};
    bool isChatSettings = false;  // stored only

protected:
    void OnCreated() override;

private:
    void ShowOnly(const Component* view) const;
    void ShowChannel(int64_t typeId, std::string_view noteIfEmpty) const;
    void ShowInvitations() const;
    void ShowPersonal() const;
    void ClickUserInfoHandler(ChatTypeVO* conversation);
    void ClickUserPhotoHandler(ChatTypeVO* conversation);

    BOOST_DESCRIBE_CLASS(ChatRightNewPage, (ChatPage),
                         (Layout, SetChatView, SetTitle, SendMessageHandler, ClickPlayerItem, OpenAllianceInviteInfo,
                          OpenPrivateChatInfo, OnJoin, OnShowFriends, UpdateChatFriendsList, OnClose, title, btnJoin,
                          lblJoin, chatAllianceView, chatPrivateView, chatFriends, chatFriendView, currentType,
                          isChatSettings),
                         (), ())
};

// The content of the private window: the current conversation.
class PrivateChatRightNewPage : public ChatPage {
public:
    void SetChatView() const;
    void SendMessageHandler(const ChatPlayerVO& player) const;  // makes his the current one
    void ClickPlayerItem(ChatPlayerVO*) const { SetChatView(); }
    void ClickUserInfoHandler(ChatTypeVO* conversation) const { SendMessageHandler(*PartnerIn(conversation)); }

    BOOST_DESCRIBE_CLASS(PrivateChatRightNewPage, (ChatPage),
                         (SetChatView, SendMessageHandler, ClickPlayerItem, ClickUserInfoHandler), (), ())
};

// The notifications, with a ChatPlayerVO, by which the views ask scripts for a player's card and private window.
inline const std::string showChatFriendOperation = "ShowChatFriendOperation";
inline const std::string showPrivateChatFrame = "ShowPrivateChatFrame";

}  // namespace game
