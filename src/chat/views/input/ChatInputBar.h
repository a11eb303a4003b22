#pragma once

#include "chat/views/input/ChatEmoji.h"
#include "engine/time/Timer.h"
#include "engine/widgets/controls/InputField.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "platform/android/IosNativeInput.h"

namespace game {

// What the two input bars share: the field, the emoji picker, and the way from the phone's keyboard, which calls the
// first active object named "ChatBottomView".
class ChatInputBar : public Component {
public:
    void ClickEmoji(const std::string& spriteName);
    void HideChatEmoji() { chatEmoji->Hide(); }
    void OnClear();
    void OnSendButtonClicked();  // sends, and disables the button until the text changes
    virtual void OnSendMessage() = 0;

    // Heights are in pixels, and as text where the Android side gives them.
    void InitAndroid();
    void KeyboardShow(const std::string& height);
    void KeyboardHide(const std::string& height);
    void OnKeyboardShow(float height);
    void OnKeyboardHide() { onKeyBoardHideHandler.Raise(); }
    void CloseNativeKeyboard();

    bool InputEnabled() const { return inputEnabled; }
    void set_InputEnabled(bool value);

    // Its children show while neither is set.
    bool Hidden() const { return _hidden; }
    void set_Hidden(bool value);
    bool HiddenMasterSetting() const { return hiddenMasterSetting; }
    void set_HiddenMasterSetting(bool value);

    // Known to scripts and layouts, and without effect.
    void TriggerMessageSent(std::string_view) {}
    void updateButtonDoing() {}

    Weak<engine::InputField> txtInput;
    Weak<engine::Button> btnSend;
    Weak<ChatEmoji> chatEmoji;
    Weak<IosNativeInput> iosNativeInput;
    Event<> openEmojiHandler;
    Event<float> onKeyBoardShowHandler;  // with the height in units of the design
    Event<> onKeyBoardHideHandler;
    bool inputEnabled = false;
    bool hiddenMasterSetting = false;

protected:
    void OnCreated() override;
    void OnDestroyed() override { _registering.Cancel(); }

    bool FilterInput();  // takes out what can't be sent, and says whether more than blanks are left
    virtual void ApplyHidden(bool hidden);

private:
    void EnableSending();

    bool _hidden = false;
    engine::TimerHandle _registering;

    BOOST_DESCRIBE_CLASS(ChatInputBar, (Component),
                         (ClickEmoji, HideChatEmoji, OnClear, OnSendButtonClicked, OnSendMessage, InitAndroid,
                          KeyboardShow, KeyboardHide, OnKeyboardShow, OnKeyboardHide, CloseNativeKeyboard, InputEnabled,
                          set_InputEnabled, Hidden, set_Hidden, HiddenMasterSetting, set_HiddenMasterSetting,
                          TriggerMessageSent, updateButtonDoing, txtInput, btnSend, chatEmoji, iosNativeInput,
                          openEmojiHandler, onKeyBoardShowHandler, onKeyBoardHideHandler, inputEnabled,
                          hiddenMasterSetting),
                         (), ())
};

// The bar under a conversation. Its field grows with the text, and the list above gives way.
class ChatNewBottom : public ChatInputBar {
public:
    void OnInputValueChange();
    void OnSendMessage() override;
    void SendMessage(bool useBroadCast, bool buyAndUse);  // without markup; a repeat is refused, and cleared too
    void OpenEmoji();                                     // or closes the picker, as its button does
    void OnBroadCast();
    void SetSoundIco(bool isShow);

    // Without effect.
    void SetBroadCast() {}
    void ShowSoundInput() {}
    void HideSoundInput() {}
    void Close() {}

    Weak<engine::SpriteWidget> topBarBg, inputBg;
    Weak<engine::Button> btnBroadcast;
    Weak<engine::Widget> pivotWidget;  // its top follows the field's height
    Weak<engine::ScrollView> chatListScrollView;
    float chatInputHeight = 0, basePivotHeight = 0, prevChatInputHeight = 0;

protected:
    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(ChatNewBottom, (ChatInputBar),
                         (OnInputValueChange, SendMessage, OpenEmoji, OnBroadCast, SetSoundIco, SetBroadCast,
                          ShowSoundInput, HideSoundInput, Close, topBarBg, inputBg, btnBroadcast, pivotWidget,
                          chatListScrollView, chatInputHeight, basePivotHeight, prevChatInputHeight),
                         (), ())
};

// A bar of one line, which the Return key sends.
class ChatBottomView : public ChatInputBar {
public:
    void OnSendMessage() override;
    void DoSending(bool sending) { isSending = sending; }
    void OpenEmoji() { openEmojiHandler.Raise(); }
    void InitIOSInput();
    Vector3 OriLocalPosition() const;

    // The field makes room for a button on its left, or takes it back.
    void ShowSoundInput() { PlaceInput(70, 518); }
    void HideSoundInput() { PlaceInput(10, 578); }

    bool ShowNormalInput() const { return showNormalInput; }
    void set_ShowNormalInput(bool value);
    bool ShowAndroidInput() const { return _showsAndroidInput; }
    void set_ShowAndroidInput(bool value) { _showsAndroidInput = value; }
    void Close() { _showsAndroidInput = false; }

    Event<> closeEmojiHandler;
    bool isSending = false;
    bool showNormalInput = true;
    float ChatBarHeight = 90, ChatPanelTop = 86;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void ApplyHidden(bool hidden) override;
    void PlaceInput(float x, int width);

    bool _showsAndroidInput = false;

    BOOST_DESCRIBE_CLASS(ChatBottomView, (ChatInputBar),
                         (DoSending, OpenEmoji, InitIOSInput, OriLocalPosition, ShowSoundInput, HideSoundInput,
                          ShowNormalInput, set_ShowNormalInput, ShowAndroidInput, set_ShowAndroidInput, Close,
                          closeEmojiHandler, isSending, showNormalInput, ChatBarHeight, ChatPanelTop),
                         (), ())
};

}  // namespace game
