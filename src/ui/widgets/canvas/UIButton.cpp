#include "ui/widgets/canvas/UIButton.h"

#include "engine/time/Clock.h"
#include "engine/tween/TransformTween.h"
#include "foundation/events/CallIfSet.h"

namespace game::Pylon::UGUIEX {
namespace {

constexpr float pressScale = 0.95f, scaleSeconds = 0.05f;
constexpr float clickPixels = 30;
constexpr double clickSeconds = 0.5;

void EndAll(std::vector<Ref<engine::Tween>>& tweens, bool complete) {
    for (const auto& tween : std::exchange(tweens, {})) tween->Kill(complete);
}

}  // namespace

void UIButton::OnClickVirtual() const {
    CallIfSet(onClickCallback, sceneObject.Get());
}

void UIButton::Dispose() {
    onPointerDown = onPointerEnter = onPointerExit = nullptr;
    onPointerUp = onClickCallbackAction = nullptr;
    onClickCallback = nullptr;
}

void UIButton::RemovePressChild(SceneObject* child) {
    const auto found = std::ranges::find(pressChildren, child, &Weak<SceneObject>::Get);
    if (found != pressChildren.end()) pressChildren.erase(found);
}

void UIButton::PlayScaleTween(float factor) {
    if (!playAnim) return;
    EndAll(_scaleTweens, false);
    const auto scale = [this](Transform& part, Vector3 end) {
        _scaleTweens.push_back(engine::TransformTween::Scale(part, end, scaleSeconds));
    };
    scale(*transform, settingScale * factor);
    for (const auto& [child, rest] : _restScales) {
        if (child) scale(*child, engine::ToVector3(rest * factor));
    }
}

void UIButton::PlayColorTween(Colour colour) {
    if (!playAnim) return;
    EndAll(_colourTweens, false);
    const auto paint = [this](engine::Graphic* graphic, Colour end) {
        if (graphic && colorTweenDuration > 0) _colourTweens.push_back(graphic->TweenColour(end, colorTweenDuration));
        if (graphic && !(colorTweenDuration > 0)) graphic->colour = end;
    };
    paint(sceneObject->Get<engine::Graphic>(), colour);
    for (const auto& [graphic, rest] : _restColours)
        paint(graphic, colour == pressedColor ? (rest * pressedColor).WithAlpha(1) : rest);
}

// What is still on its way back from the last press arrives first, or half way would become the look at rest.
void UIButton::RememberRest() {
    EndAll(_scaleTweens, true);
    EndAll(_colourTweens, true);
    const auto rememberColour = [this](const SceneObject& object) {
        if (auto* graphic = object.Get<engine::Graphic>()) _restColours.emplace_back(graphic, graphic->colour);
    };
    for (const Transform* child : transform->Children()) rememberColour(*child->sceneObject);
    for (const SceneObject* child : pressChildren) {
        if (!child) continue;
        rememberColour(*child);
        _restScales.emplace_back(child->transform.Get(), child->transform->LocalScale().XY());
    }
    if (playPressScale) settingScale = transform->LocalScale();
}

void UIButton::OnPointerDown(const PointerData& data) {
    const bool wasPressed = std::exchange(isPressing, true);
    isClick = false;
    CallIfSet(onPointerDown);
    if (!isPressing) return;  // the callback has hidden it

    _pressedAt = engine::Clock::Now();
    _pressedWhere = data.position;
    if (!wasPressed) RememberRest();
    if (playPressScale) PlayScaleTween(pressScale);
    if (playPressColor) PlayColorTween(pressedColor);
    if (penetrable) _press.Begin(sceneObject, engine::PointerEventKind::Down, data);
}

void UIButton::LetGo() {
    if (!std::exchange(isPressing, false)) return;
    PlayScaleTween(1);
    if (playPressColor) PlayColorTween(normalColor);
    _restColours.clear();
    _restScales.clear();
}

// It won't hear of the release.
void UIButton::OnDisabled() {
    LetGo();
}

void UIButton::OnPointerUp(const PointerData& data) {
    const bool wasPressed = isPressing;
    LetGo();
    if (data.dragging) return;

    const bool clicked = wasPressed && Distance(data.position, _pressedWhere) < clickPixels &&
                         engine::Clock::Now() - _pressedAt <= clickSeconds;
    isClick = clicked;
    CallIfSet(onPointerUp, data.position.x, data.position.y);
    if (clicked) OnClickVirtual();
    if (clicked) CallIfSet(onClickCallbackAction, data.position.x, data.position.y);
    if (penetrable) _press.End(engine::PointerEventKind::Up, data);
}

void UIButton::OnPointerEnter(const PointerData&) {
    if (isPressing) CallIfSet(onPointerEnter);
    if (isPressing && playPressColor) PlayColorTween(pressedColor);
}

void UIButton::OnPointerExit(const PointerData&) {
    if (isPressing) CallIfSet(onPointerExit);
    if (isPressing && playPressColor) PlayColorTween(normalColor);
}

}  // namespace game::Pylon::UGUIEX
