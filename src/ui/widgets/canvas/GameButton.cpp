#include "ui/widgets/canvas/GameButton.h"

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/Pointer.h"
#include "engine/core/Log.h"
#include "engine/core/types/Shape.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"
#include "engine/tween/TransformTween.h"

namespace game {

void GameButton::OnCreated() {
    initCocheScale();
    targetGraphic = sceneObject->FirstBelow<engine::Graphic>();
}

void GameButton::SetButtonEnable(bool enable) {
    IsButtonEnable = enable;
    if (auto* image = sceneObject->Get<engine::CanvasImage>()) image->material = enable ? nullptr : disMaterial.Get();
}

void GameButton::AddListener(Listener listener) {
    const auto isSame = [&](const Listener& known) { return engine::SameCallback(known, listener); };
    if (listener && std::ranges::none_of(_listeners, isSame)) _listeners.push_back(std::move(listener));
}

void GameButton::DoEventListener() {
    const Ref<GameButton> self(this);
    for (const Listener& listener : std::vector(_listeners)) engine::Guarded([&] { listener(self); });
}

void GameButton::SetMusicIndex(int index) {
    isSetMusci = true;
    if (index < std::ssize(ClickSoundNames)) PlaySoundNameIndex = index;
}

void GameButton::OnPointerDown(const engine::PointerData&) {
    isBeginClick = true;
    isPressClick = false;
    if (IsButtonEnable) playTween_down();
    OnButtonPointerDown.Raise();
}

// Also when the press has switched it off: it mustn't stay small.
void GameButton::OnPointerUp(const engine::PointerData&) {
    if (isBeginClick && (IsButtonEnable || _scaling)) playTween_up();
}

void GameButton::downUpGameButton() {
    if (!targetGraphic) return;
    initCocheScale();
    const Vector3 scale = transform->LocalScale();
    transform->SetLocalScale(*_restScale);
    const auto hits = engine::Pointer::Hits({.position = engine::Input::mouse, .pressPosition = engine::Input::mouse});
    transform->SetLocalScale(scale);
    if (std::ranges::count(hits, targetGraphic->sceneObject.Get()) > 0) ExecuteClickEvent();
}

void GameButton::ExecuteClickEvent() {
    isPressClick = true;
    clickThis();
}

void GameButton::clickThis() {
    const Ref<GameButton> self(this);
    clickTime = engine::Clock::UnscaledNow();
    if (!IsButtonEnable) return onUnEnableClick.Raise();
    if (!IsBanFunction) {
        onEnableClick.Raise();
        DoEventListener();
    }
    onGuideClick.Raise();
    onGuideClick.Clear();
    TriggerGuideID = 0;
    IsBanFunction = false;
}

void GameButton::initCocheScale() {
    if (!_restScale) _restScale = transform->LocalScale();
}

void GameButton::ScaleTo(float factor) {
    constexpr float seconds = 0.06f;
    if (!IsPlayAnim) return;
    initCocheScale();
    if (_scaling) _scaling->Kill();
    _scaling = engine::TransformTween::Scale(*transform, *_restScale * factor, seconds);
    _scaling->Ease(engine::EaseKind::Linear)->Unscaled();
}

void GameButton::ResetButton() {
    initCocheScale();
    Kill(_scaling);
    transform->SetLocalScale(*_restScale * UpTo);
}

}  // namespace game
