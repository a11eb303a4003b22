#pragma once

#include "platform/android/AndroidCall.h"

namespace game {

// The keyboard's view and the clipboard on the Android side, whose failures reach the caller. Main thread only.
class NativeCaller {
public:
    static constexpr std::string_view libraryClass = "com.Lumenarc.AndroidNativeLib";
    static constexpr std::string_view keyboardViewClass = "com.Lumenarc.KeyboardView";
    static constexpr std::string_view playerField = "player";  // of the activity: what the game is drawn in

    static int GetKeyboardHeight();  // pixels
    static void RegisterKeyBoard();
    static void CopyTextToClipboard(std::string_view input);
    static void ActiveInitializeUI() {}

    BOOST_DESCRIBE_CLASS(NativeCaller, (),
                         (GetKeyboardHeight, RegisterKeyBoard, CopyTextToClipboard, ActiveInitializeUI), (), ())
};

// Static methods of the main activity's class, whose failures reach the caller. Off Android nothing is called, and the
// answers are empty and false.
class CallMainActivityMethod {
public:
    static std::string ClassPath();

    static void Call(std::string_view method, const std::vector<Value>& args = {});
    static std::string CallString(std::string_view method, const std::vector<Value>& args = {});
    static bool CallBool(std::string_view method, const std::vector<Value>& args = {});

    BOOST_DESCRIBE_CLASS(CallMainActivityMethod, (), (Call, CallString, CallBool), (), ())
};

}  // namespace game
