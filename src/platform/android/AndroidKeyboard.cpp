#include "platform/android/AndroidKeyboard.h"

#include "engine/device/Screen.h"
#include "engine/scene/World.h"
#include "platform/android/AndroidCall.h"
#include "platform/android/NativeCaller.h"

namespace game {

using engine::screen;

AndroidKeyboard& AndroidKeyboard::instance() {
    if (_instance) return *_instance;
    SceneObject* object = engine::World::Create("AndroidKeyboard");
    engine::World::KeepAcrossScenes(*object);
    _instance = object->Add<AndroidKeyboard>();
    return *_instance;
}

int AndroidKeyboard::standardScreenHeight() {
    return screen.width > screen.height ? 1080 : 1920;
}

void AndroidKeyboard::Open() {
    android::Call(className, "open");
}

void AndroidKeyboard::Close() {
    android::Call(className, "close");
}

void AndroidKeyboard::SetInputAndSendBtnLayout(float leftPadding, float inputAreaWidth, float sendBtnWidth,
                                               float rightPadding, float inputAreaHeight) {
    android::Call(className, "setInputAndSendBtnLayout", leftPadding, inputAreaWidth, sendBtnWidth, rightPadding,
                  inputAreaHeight);
}

bool AndroidKeyboard::IsOpen() const {
    return android::Call<bool>(className, "isOpen");
}

bool AndroidKeyboard::IsVisible() const {
    return android::Call<bool>(className, "isVisible");
}

bool AndroidKeyboard::IsDone() const {
    return android::Call<bool>(className, "isDone");
}

bool AndroidKeyboard::IsCanceled() const {
    return android::Call<bool>(className, "isCanceled");
}

int AndroidKeyboard::KeyboardHeight() const {
    const auto pixels = static_cast<float>(android::Call<int>(className, "getKeyboardHeight"));
    return engine::Truncate(pixels * static_cast<float>(standardScreenHeight()) / static_cast<float>(screen.height));
}

std::string AndroidKeyboard::Text() const {
    return android::Call<std::string>(className, "getText");
}

void AndroidKeyboard::SetText(std::string_view text) {
    android::Call(className, "setText", text);
}

void ClipboardManager::CopyToClipboard(std::string_view input) {
    NativeCaller::CopyTextToClipboard(input);
}

}  // namespace game
