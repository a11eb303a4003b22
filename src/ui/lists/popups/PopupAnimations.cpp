#include "ui/lists/popups/PopupAnimations.h"

#include "engine/core/Log.h"
#include "engine/widgets/tweens/WidgetTweens.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/scene/Live.h"

namespace game {

using engine::AlphaTween;
using engine::EaseKind;
using engine::PositionTween;
using engine::ScaleTween;

namespace {

template <class Animation>
float OpeningScale(const Animation& animation) {
    using Type = typename Animation::AnimType;
    const bool shrinksIn =
        animation.animType == Type::ShrinkInShrinkOut || animation.animType == Type::ShrinkInExpandOut;
    return shrinksIn ? Animation::SHRINK_IN_ORIGIN_SCALE : Animation::EXPAND_IN_ORIGIN_SCALE;
}

template <class Tween, class T>
Tween* TweenBetween(SceneObject& object, float seconds, T from, T to) {
    Tween* tween = Tween::Begin(object, seconds, to);
    tween->from = from;
    return tween;
}

}  // namespace

// The subclasses call this last, since the end may come inside it, and with that the end of the view.
void BasePopupAnimation::StartAnimation(IPopupView& popupView, float duration, bool reverse) {
    _reverse = reverse;
    _isPlaying = true;
    if (!Live(popupView.sceneObject()).ActiveInHierarchy()) return AnimationEnds(&popupView);
    StartClock(popupView, duration);
}

// It runs out when it is killed, too: whoever kills all tweens mustn't leave a popup half closed.
void BasePopupAnimation::StartClock(IPopupView& popupView, float duration) {
    StopClock();
    _clock = engine::Tween::Call(duration, {})->Unscaled();
    _clock->OnKill([self = Ref(this), view = Weak(&popupView), clock = Weak(_clock)] {
        if (clock && self->_clock == clock.Get()) self->AnimationEnds(view.Lock().Get());
    });
}

void BasePopupAnimation::StopClock() {
    Kill(_clock);
}

void BasePopupAnimation::StopAnimation() {
    DropTweens(WhenStopped::Stays);
    _isPlaying = false;
    StopClock();
}

void BasePopupAnimation::AnimationEnds(IPopupView* view) {
    FinishTweens();
    _isPlaying = false;
    StopClock();
    if (view) CallIfSet(onAnimationEnds, view, popupParam.Lock().Get());
}

engine::WidgetTween& BasePopupAnimation::Own(engine::WidgetTween* tween, EaseKind ease) {
    tween->ease = ease;
    tween->Sample(0);
    return *_tweens.emplace_back(tween);
}

void BasePopupAnimation::FinishTweens() const {
    for (const Weak<engine::WidgetTween>& tween : _tweens) {
        if (!tween || !tween->Enabled()) continue;
        tween->Sample(1);
        tween->SetEnabled(false);
    }
}

void BasePopupAnimation::DropTweens(WhenStopped then) {
    for (const Weak<engine::WidgetTween>& tween : std::exchange(_tweens, {})) {
        if (!tween) continue;
        if (then == WhenStopped::Rewinds) tween->ResetToBeginning();
        tween->SetEnabled(false);
    }
}

void ShrinkPopupAnimation::StartAnimation(IPopupView& popupView, float duration, bool reverse) {
    StopAnimation();
    if (!reverse) {
        SceneObject& object = Live(popupView.sceneObject());
        const float scale = OpeningScale(*this);
        Own(TweenBetween<AlphaTween>(object, duration, ORIGIN_ALPHA, 1.0f), EaseKind::InOutSine);
        Own(TweenBetween<ScaleTween>(object, duration, Vector3::One() * scale, Vector3::One()), EaseKind::OutSine);
        if (offset != Vector3()) {
            Own(TweenBetween<PositionTween>(object, duration, offset * scale, Vector3()), EaseKind::InOutSine);
        }
    }
    BasePopupAnimation::StartAnimation(popupView, duration, reverse);
}

void ShrinkPopupAnimation::BeforeHideView(IPopupView& popupView) {
    Live(popupView.mainPanel()).alpha = ORIGIN_ALPHA;
    Live(popupView.sceneObject()).transform->SetLocalScale(Vector3::One() * SHRINK_IN_ORIGIN_SCALE);
}

void ExpandPopupAnimation::StartAnimation(IPopupView& popupView, float duration, bool reverse) {
    StopAnimation();
    SceneObject& object = Live(popupView.sceneObject());
    const Vector3 one = Vector3::One();
    const bool moves = offset != Vector3();
    if (reverse) {
        const bool shrinks = animType == AnimType::ExpandInShrinkOut || animType == AnimType::ShrinkInShrinkOut;
        const Vector3 away = shrinks ? offset : offset * SHRINK_IN_ORIGIN_SCALE;
        Own(TweenBetween<ScaleTween>(object, duration, one, one * (shrinks ? 0.1f : SHRINK_IN_ORIGIN_SCALE)),
            EaseKind::InSine);
        if (moves) Own(TweenBetween<PositionTween>(object, duration, Vector3(), away), EaseKind::InSine);
    } else {
        const float scale = OpeningScale(*this);
        Own(TweenBetween<ScaleTween>(object, duration, one * scale, one), EaseKind::OutSine);
        if (moves) Own(TweenBetween<PositionTween>(object, duration, offset * scale, Vector3()), EaseKind::InOutSine);
    }
    BasePopupAnimation::StartAnimation(popupView, duration, reverse);
}

void FlyingPopupAnimation::StartAnimation(IPopupView& popupView, float duration, bool reverse) {
    DropTweens(WhenStopped::Stays);
    const Transform& moved = Moved(popupView);
    startPosition.z = endPosition.z = moved.LocalPosition().z;
    const Vector3 from = reverse ? moved.LocalPosition() : startPosition, to = reverse ? startPosition : endPosition;
    Own(TweenBetween<PositionTween>(*moved.sceneObject, duration, from, to)).curve =
        engine::Curve::EaseInOut(0, 0, 1, 1);
    BasePopupAnimation::StartAnimation(popupView, duration, reverse);
}

Transform& FlyingPopupAnimation::Moved(const IPopupView& view) const {
    constexpr uint32_t key = PopupParamKey::CUSTOM_ANIMATION_TARGET;
    if (popupParam && popupParam->HasExternalParam(key)) {
        const Value target = popupParam->GetExternalParam(key);
        if (Transform* transform = target.If<Transform>()) return *transform;
        engine::Log::Error("A popup's animation target is no transform: " +
                           (target.IsNone() ? "null" : target.ToText()));
    }
    return *Live(view.sceneObject()).transform;
}

void FlyingPopupAnimation::StopAnimation() {
    DropTweens(WhenStopped::Rewinds);
    BasePopupAnimation::StopAnimation();
}

void FloatingPopupAnimation::StartAnimation(IPopupView& popupView, float duration, bool reverse) {
    DropTweens(WhenStopped::Stays);
    Own(TweenBetween<AlphaTween>(Live(popupView.sceneObject()), duration, reverse ? 1 : ORIGIN_ALPHA,
                                 reverse ? ORIGIN_ALPHA : 1));
    BasePopupAnimation::StartAnimation(popupView, duration, reverse);
}

void FloatingPopupAnimation::StopAnimation() {
    DropTweens(WhenStopped::Rewinds);
    BasePopupAnimation::StopAnimation();
}

}  // namespace game
