#pragma once

#include "chat/records/ChatPlayerVO.h"
#include "chat/records/ChatVO.h"
#include "chat/views/common/ChatView.h"
#include "chat/views/common/GeneralPhoto.h"

namespace game {

// One player's card, with the buttons that fit what he is to the own player. Without one they do nothing.
class ChatNewFriendView : public Component {
public:
    static Ref<ChatPlayerVO> GenerateData(const ChatVO& line);  // of its sender

    void SetData(ChatPlayerVO& player);
    void SetData(const ChatVO& line) { SetData(*GenerateData(line)); }
    void UpdateUI();  // looks the player up anew

    void OnToggle();       // blocks him, or no longer
    void OnClickCommon();  // asks him, or accepts him
    void AddFriend();
    void OnClickDelete();
    void OnClickClearApply() { OnClickDelete(); }
    void OnClickClear();
    void OnChat();
    void OnClickUserInfo() {}

    Event<ChatPlayerVO*> sendMessageHandler;
    Weak<GeneralPhoto> ico;
    Weak<engine::SpriteWidget> sprToggle;
    Weak<engine::Label> lblName, lblPower, lblBlack, lblCommon, lblDelete, lblClearHistory, lblClearApply, lblChat;
    Weak<engine::Button> btnCommon, btnClearHistory, btnClearApply, btnDelete;
    Ref<ChatPlayerVO> vo;
    bool isOn = false;  // he is blocked

protected:
    void OnEnabled() override;
    void OnDisabled() override { _listeners.Clear(); }

private:
    void ShowBlocked(bool blocked);
    void ShowRelation(ChatPlayerType relation) const;

    MessageListeners _listeners;

    BOOST_DESCRIBE_CLASS(ChatNewFriendView, (Component),
                         (GenerateData, UpdateUI, OnToggle, OnClickCommon, AddFriend, OnClickDelete, OnClickClearApply,
                          OnClickClear, OnChat, OnClickUserInfo, sendMessageHandler, ico, sprToggle, lblName, lblPower,
                          lblBlack, lblCommon, lblDelete, lblClearHistory, lblClearApply, lblChat, btnCommon,
                          btnClearHistory, btnClearApply, btnDelete, vo, isOn, (void(ChatPlayerVO&))SetData,
                          (void(const ChatVO&))SetData),
                         (), ())
};

}  // namespace game
