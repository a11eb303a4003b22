#include "chat/views/hud/ChatBroadcast.h"

#include "chat/store/BroadCastManager.h"
#include "chat/views/common/ChatView.h"
#include "chat/views/common/Emoji.h"
#include "engine/tween/Sequence.h"
#include "foundation/events/CallIfSet.h"
#include "ui/util/UiUtils.h"

namespace game {

void ChatBroadcastHorseLight::Init(std::string_view text, std::function<void()> onComplete) {
    constexpr float pause = 0.4f;
    lblMessage->SetText(text);
    SwitchEmojiLayer(*lblMessage);
    lblMessage->UpdateAnchors();
    clipWidth = runlightView->ViewSize().x;
    Kill(tween);

    const float width = float(lblMessage->width), edge = clipWidth / 2;
    const auto place = [label = lblMessage](float x) { SetLocalX(*label->transform, x); };
    if (width <= clipWidth) return place(2 - edge);

    lblMessage->transform->SetLocalPosition({edge, 0, 0});
    const auto run = engine::Tween::FromTo(edge, -edge - width, (clipWidth + width) / std::max(speed, 1.0f), place);
    tween =
        engine::Sequence::Make()->AppendInterval(pause)->Append(run->Ease(engine::EaseKind::Linear))->Loops(PLAY_COUNT);
    tween->Target(lblMessage)->OnComplete([=] {
        place(2 - edge);
        CallIfSet(onComplete);
    });
}

// ---- A banner

void ChatBroadcast::Show(ChatVO* line) {
    constexpr float room = 825;  // for title and text
    chatVO = line;
    if (!line) return Hide();
    sceneObject->SetActive(true);
    lblTitle->SetText(line->title() + ":");

    const auto titleWidth = float(lblTitle->width);
    engine::Panel& window = *horseLight->runlightView;
    window.SetRect(window.clipRegion.x, window.clipRegion.y, std::max(room - titleWidth, 1.0f), window.clipRegion.w);
    SetLocalX(*window.transform, (titleWidth + 15) / 2 - 12);
    horseLight->Init(line->Src_msg());

    if (tween) tween->Kill();
    tween = engine::Tween::Call(DURATION, [self = Weak(this)] { self->Hide(); })->Unscaled()->Target(this);
}

void ChatBroadcast::Hide() {
    Kill(tween);
    sceneObject->SetActive(false);
    CallIfSet(hideCallback);
}

void ChatBroadcast::OnTranslator() {
    if (!chatVO || !chatVO->HasTranslation()) return;
    const bool translates = !chatVO->IsShowTranslation();
    chatVO->set_IsShowTranslation(translates);
    horseLight->Init(translates ? chatVO->Trans_msg() : chatVO->Src_msg());
}

// ---- The two

void ChatBroadcastGroup::OnCreated() {
    Hide();
    AssignRoles();
    transform->SetLocalPosition({0, float(UiUtils::screenHeight() / 2 - 145), 0});
    sceneObject->SetActive(false);
}

void ChatBroadcastGroup::AssignRoles() {
    slot0->transform->SetLocalPosition({});
    slot1->transform->SetLocalPosition({0, offsetY, 0});
    slot0->hideCallback = [self = Weak(this)] {
        if (self) self->OnCloseSlot0();
    };
    slot1->hideCallback = nullptr;
}

// Also while another view hides them all.
static bool IsUp(const ChatBroadcast& banner) {
    return banner.sceneObject->ActiveSelf();
}

void ChatBroadcastGroup::Show() {
    sceneObject->SetActive(true);
    while (const Ref<ChatVO> line = BroadCastManager::instance().GetBroadMessage()) {
        if (IsUp(*slot0)) {
            if (IsUp(*slot1)) std::swap(slot0, slot1);
            AssignRoles();
            slot1->Show(line.Get());
        } else if (!IsUp(*slot1)) {
            slot0->Show(line.Get());
            slot0->transform->SetLocalPosition({0, offsetY, 0});
        }
    }
}

void ChatBroadcastGroup::Hide() {
    slot0->sceneObject->SetActive(false);
    slot1->sceneObject->SetActive(false);
}

void ChatBroadcastGroup::OnCloseSlot0() {
    if (!IsUp(*slot1)) return;
    std::swap(slot0, slot1);
    AssignRoles();
}

// ---- Buying one

void ChatBroadCastPanel::OnShow(std::span<const Value> parameters) {
    const auto* callback = parameters.empty() ? nullptr : parameters.front().If<engine::Callback>();
    _callback = callback ? *callback : nullptr;
    SetLocalised(lblBuy, "mainCity_buyanduse");
    SetPartText(lblGold, std::to_string(price));
}

void ChatBroadCastPanel::BuyAndUse() {
    const engine::Callback callback = _callback;
    const Value arguments[] = {price};
    CloseSelf();
    if (callback) callback(arguments);
}

}  // namespace game
