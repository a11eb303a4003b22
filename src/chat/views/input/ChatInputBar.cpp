#include "chat/views/input/ChatInputBar.h"

#include "chat/logic/ChatManager.h"
#include "config/Language.h"
#include "config/tables/settings/Settings.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "engine/widgets/text/Markup.h"
#include "foundation/text/Parse.h"
#include "platform/android/NativeCaller.h"
#include "ui/util/FitWidget.h"
#include "ui/util/Parts.h"
#include "ui/util/UiUtils.h"

#include <fmt/format.h>

namespace game {

void ChatInputBar::OnCreated() {
    sceneObject->name = "ChatBottomView";
    chatEmoji->clickEmoji.Add(this, &ChatInputBar::ClickEmoji);
    txtInput->onChange.Add(this, &ChatInputBar::EnableSending);
    engine::Timer::Schedule(_registering, 0.1f, [this] { InitAndroid(); });
}

void ChatInputBar::ClickEmoji(const std::string& spriteName) {
    const std::string text = fmt::format("{}[{}]", txtInput->GetValue(), spriteName);
    const int limit = txtInput->characterLimit;
    if (limit <= 0 || std::cmp_less_equal(engine::Utf16Length(text), limit))
        txtInput->SetValue(text);  // never half a code
}

void ChatInputBar::OnClear() {
    txtInput->SetValue({});
}

bool ChatInputBar::FilterInput() {
    txtInput->SetValue(ChatManager::FilterEmoji(txtInput->GetValue()));
    return !engine::Trim(txtInput->GetValue()).empty();
}

void ChatInputBar::OnSendButtonClicked() {
    OnSendMessage();
    OnClear();
    btnSend->SetInteractive(false);
}

void ChatInputBar::EnableSending() {
    if (btnSend && !txtInput->GetValue().empty()) btnSend->SetInteractive(true);
}

void ChatInputBar::InitAndroid() {
    NativeCaller::RegisterKeyBoard();
}

void ChatInputBar::KeyboardShow(const std::string& height) {
    engine::Log::Warning("KeyboardShow::" + height);
    OnKeyboardShow(Parse<float>(height));
}

void ChatInputBar::KeyboardHide(const std::string& height) {
    engine::Log::Warning("KeyboardHide::" + height);
    OnKeyboardHide();
}

void ChatInputBar::OnKeyboardShow(float height) {
    engine::Log::Warning(fmt::format("OnKeyboardShow::{}", height));
    onKeyBoardShowHandler.Raise(height * float(GameDef::DesignScreenHeight) / float(engine::screen.height));
}

void ChatInputBar::CloseNativeKeyboard() {
    if (iosNativeInput) iosNativeInput->CloseNativeInput();
}

void ChatInputBar::set_InputEnabled(bool value) {
    inputEnabled = value;
    if (!value) CloseNativeKeyboard();
    if (iosNativeInput) iosNativeInput->SetEnabled(value);
}

void ChatInputBar::set_Hidden(bool value) {
    _hidden = value;
    ApplyHidden(_hidden || hiddenMasterSetting);
}

void ChatInputBar::set_HiddenMasterSetting(bool value) {
    hiddenMasterSetting = value;
    set_Hidden(_hidden);
}

void ChatInputBar::ApplyHidden(bool hidden) {
    for (size_t i = 0; i < transform->Children().size(); ++i) ShowPart(transform->Children()[i], !hidden);
}

// ---- Under a conversation

void ChatNewBottom::OnCreated() {
    ChatInputBar::OnCreated();
    txtInput->SetDefaultText({});
    txtInput->characterLimit = Settings::Current().chatInputLimit;
    for (Event<>* event : {&txtInput->onChange, &txtInput->onSelect, &txtInput->onDeselect}) {
        event->Add(this, &ChatNewBottom::OnInputValueChange);
    }
    txtInput->label->ProcessNow();
    chatInputHeight = float(txtInput->label->height);
    basePivotHeight = float(pivotWidget->anchors.Of(engine::Side::Top).value_or(engine::AnchorPoint()).offset);
}

void ChatNewBottom::OnInputValueChange() {
    constexpr std::string_view tooManyBreaks = "\n\n\n";
    std::string text = txtInput->GetValue();
    for (size_t at = 0; (at = text.find(tooManyBreaks, at)) != text.npos;) text.erase(at, tooManyBreaks.size());
    txtInput->SetValue(text);

    const auto height = float(txtInput->label->height);
    const float before = prevChatInputHeight == 0 ? chatInputHeight : prevChatInputHeight;
    if (std::exchange(prevChatInputHeight, height) == height) return;
    pivotWidget->SetAnchor(engine::Side::Top, 1, engine::Round(basePivotHeight + height - chatInputHeight));

    // The list gives way, and its lowest line stays the lowest.
    engine::Panel& list = *chatListScrollView->GetPanel();
    const int growth = engine::Round(height - before);
    if (const auto floor = list.anchors.Of(engine::Side::Bottom))
        list.SetAnchor(engine::Side::Bottom, floor->share, floor->offset + growth);
    for (engine::WidgetRect* rect : std::initializer_list<engine::WidgetRect*>{pivotWidget, inputBg, topBarBg, &list}) {
        if (rect) rect->UpdateAnchors();
    }
    chatListScrollView->MoveRelative({0, float(growth), 0});
    chatListScrollView->RestrictWithinBounds(/*instant=*/true, /*horizontal=*/false);
}

void ChatNewBottom::OnSendMessage() {
    const bool broadcasts =
        btnBroadcast && btnBroadcast->sceneObject->ActiveSelf() && ChatManager::instance().isBroadCastState;
    if (FilterInput() && !broadcasts) SendMessage(/*useBroadCast=*/false, /*buyAndUse=*/true);
}

void ChatNewBottom::SendMessage(bool useBroadCast, bool buyAndUse) {
    const std::string text = engine::StripMarkup(txtInput->GetValue());
    if (!engine::Trim(text).empty() && !ChatManager::CheckChat(txtInput->GetValue())) {
        if (useBroadCast) {
            ChatManager::instance().SendBroadCast(buyAndUse, text);
        } else {
            ChatManager::instance().SendMessage(text, false);
        }
    }
    OnClear();
}

void ChatNewBottom::OpenEmoji() {
    if (chatEmoji->sceneObject->ActiveSelf()) return HideChatEmoji();
    chatEmoji->sceneObject->SetActive(true);
    chatEmoji->Init();
    openEmojiHandler.Raise();
}

void ChatNewBottom::OnBroadCast() {
    ChatManager::instance().isBroadCastState = !ChatManager::instance().isBroadCastState;
}

void ChatNewBottom::SetSoundIco(bool isShow) {
    ShowPart(btnBroadcast.Get(), isShow);
}

// ---- Of one line

void ChatBottomView::OnCreated() {
    ChatInputBar::OnCreated();
    txtInput->SetDefaultText(Language::GetContent("chat.input.tip"));
}

void ChatBottomView::OnFrame() {
    if (engine::Input::KeyDown(engine::Key::Return)) OnSendMessage();
}

void ChatBottomView::OnSendMessage() {
    if (!FilterInput()) return;
    if (!ChatManager::CheckChat(txtInput->GetValue())) {
        DoSending(true);
        ChatManager::instance().SendMessage(engine::StripMarkup(txtInput->GetValue()), false);
    }
    OnClear();
}

void ChatBottomView::InitIOSInput() {
    if (iosNativeInput) return;
    iosNativeInput = txtInput->sceneObject->Get<IosNativeInput>();
    if (!iosNativeInput) return;
    iosNativeInput->mKeyboardWillHideHandler.Add(this, &ChatInputBar::OnKeyboardHide);
    iosNativeInput->mKeyboardWillShowHandler.Add(this, &ChatInputBar::OnKeyboardShow);
    iosNativeInput->mKeyboardChangeHandler.Add(this, &ChatInputBar::OnKeyboardShow);
}

Vector3 ChatBottomView::OriLocalPosition() const {
    const float unitsPerPixel = float(GameDef::DesignScreenWidth) / float(engine::screen.width);
    return {0, ChatBarHeight + ChatPanelTop - unitsPerPixel * float(engine::screen.height), -10};
}

void ChatBottomView::PlaceInput(float x, int width) {
    SetLocalX(*txtInput->transform, x);
    if (auto* sprite = txtInput->sceneObject->Get<engine::SpriteWidget>()) sprite->SetWidth(width);
}

void ChatBottomView::set_ShowNormalInput(bool value) {
    if (std::exchange(showNormalInput, value) == value) return;
    set_InputEnabled(value);
    UiUtils::TraverseChild<engine::Widget>(*transform, [value](engine::Widget* widget) { ShowPart(widget, value); });
}

void ChatBottomView::ApplyHidden(bool hidden) {
    ChatInputBar::ApplyHidden(hidden);
    _showsAndroidInput = !hidden;
}

}  // namespace game
