#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// The Android side's keyboard, which has an input line and a send button of its own. Its failures reach the caller.
// Main thread only.
class AndroidKeyboard : public Component {
public:
    static constexpr std::string_view className = "com.android.keyboard.AndroidKeyboard";

    // Made on first use, on an object "AndroidKeyboard" that lasts.
    static AndroidKeyboard& instance();

    // The height of the screen in the UI's units.
    static int standardScreenHeight();

    void Open();
    void Close();
    void SetInputAndSendBtnLayout(float leftPadding, float inputAreaWidth, float sendBtnWidth, float rightPadding,
                                  float inputAreaHeight);

    bool IsOpen() const;
    bool IsVisible() const;
    bool IsDone() const;
    bool IsCanceled() const;
    int KeyboardHeight() const;  // in the UI's units

    std::string Text() const;
    void SetText(std::string_view text);

    // The Android side calls it by name.
    void OnSendButtonClick() { onSendButtonClickEvent.Raise(); }

    Event<> onSendButtonClickEvent;

private:
    static inline Weak<AndroidKeyboard> _instance;

    BOOST_DESCRIBE_CLASS(AndroidKeyboard, (Component),
                         (instance, standardScreenHeight, Open, Close, SetInputAndSendBtnLayout, IsOpen, IsVisible,
                          IsDone, IsCanceled, KeyboardHeight, Text, SetText, OnSendButtonClick, onSendButtonClickEvent),
                         (), ())
};

class ClipboardManager : public Component {
public:
    static void CopyToClipboard(std::string_view input);

    BOOST_DESCRIBE_CLASS(ClipboardManager, (Component), (CopyToClipboard), (), ())
};

}  // namespace game
