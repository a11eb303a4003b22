/*
 * Measures the on-screen keyboard, copies text through an Android library object and calls static
 * methods of the main activity's class. The calls to the main activity go through
 * CallMainActivity, which checks the platform first; the NativeCaller methods turn to Android
 * directly.
 */
#include "platform/android/NativeCaller.h"

#include "collections/Singleton.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "platform/android/AndroidUtil.h"

namespace game {
namespace {

using android::Handle;

// getInstance runs when the singleton is constructed, and later clipboard calls reuse the handle.
struct Library : Singleton<Library> {
    Handle object = android::Call<Handle>(NativeCaller::libraryClass, "getInstance");
};

template <class Result>
Result CallMainActivity(std::string_view method, std::span<const Value> arguments) {
    if (engine::Application::platform != engine::Platform::Android) return Result();
    const Handle mainActivity = android::Target(CallMainActivityMethod::ClassPath()).Open();
    return android::ResultOf<Result>(mainActivity->Invoke(method, arguments));
}

}  // namespace

int NativeCaller::GetKeyboardHeight() {
    const auto view = android::Call<Handle>(android::Get(android::activity, playerField), "getView");
    const Handle visible = engine::Android::New("android.graphics.Rect");
    android::Call(view, "getWindowVisibleDisplayFrame", visible);
    // What the window no longer shows is taken as the keyboard: a screen of 2400 pixels with 1500
    // visible gives 900.
    return engine::screen.height - android::Call<int>(visible, "height");
}

void NativeCaller::RegisterKeyBoard() {
    android::Call(keyboardViewClass, "RegisterKeyBoard");
}

void NativeCaller::CopyTextToClipboard(std::string_view input) {
    android::Call(Library::Instance().object, "CopyTextToClipboard", engine::Android::Activity(), input);
}

std::string CallMainActivityMethod::ClassPath() {
    // Built on each call, so a changed bundleID counts from the next call on: "a.b" gives
    // "a.b.MainActivity".
    return AndroidUtil::bundleID + ".MainActivity";
}

void CallMainActivityMethod::Call(std::string_view method, const std::vector<Value>& args) {
    CallMainActivity<void>(method, args);
}

std::string CallMainActivityMethod::CallString(std::string_view method, const std::vector<Value>& args) {
    return CallMainActivity<std::string>(method, args);
}

bool CallMainActivityMethod::CallBool(std::string_view method, const std::vector<Value>& args) {
    return CallMainActivity<bool>(method, args);
}

}  // namespace game
