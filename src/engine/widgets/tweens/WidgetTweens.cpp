#include "engine/widgets/tweens/WidgetTweens.h"

#include "engine/media/AudioSource.h"
#include "engine/widgets/WidgetRect.h"

namespace engine {
namespace {

template <class Kind, class T>
Kind* Between(Kind* tween, T from, T to) {
    tween->from = from;
    tween->to = to;
    return tween;
}

}  // namespace

PositionTween* PositionTween::Begin(SceneObject& object, float seconds, Vector3 localPosition) {
    return Between(Restart<PositionTween>(object, seconds), object.transform->LocalPosition(), localPosition);
}

void PositionTween::Show(float factor) {
    transform->SetLocalPosition(LerpUnclamped(from, to, factor));
}

ScaleTween* ScaleTween::Begin(SceneObject& object, float seconds, Vector3 scale) {
    return Between(Restart<ScaleTween>(object, seconds), object.transform->LocalScale(), scale);
}

void ScaleTween::Show(float factor) {
    transform->SetLocalScale(LerpUnclamped(from, to, factor));
}

RotationTween* RotationTween::Begin(SceneObject& object, float seconds, Vector3 localAngles) {
    return Between(Restart<RotationTween>(object, seconds), object.transform->LocalAngles(), localAngles);
}

void RotationTween::Show(float factor) {
    transform->SetLocalAngles(LerpUnclamped(from, to, factor));
}

AlphaTween* AlphaTween::Begin(SceneObject& object, float seconds, float alpha) {
    const auto* rect = object.FirstBelow<WidgetRect>(true);
    return Between(Restart<AlphaTween>(object, seconds), rect ? rect->alpha : 1.0f, alpha);
}

void AlphaTween::Show(float factor) {
    if (auto* rect = sceneObject->FirstBelow<WidgetRect>(true)) rect->alpha = Lerp(from, to, factor);
}

VolumeTween* VolumeTween::Begin(SceneObject& object, float seconds, float volume) {
    const AudioSource* source = object.Get<AudioSource>();
    return Between(Restart<VolumeTween>(object, seconds), source ? source->volume : 0.0f, volume);
}

void VolumeTween::Show(float factor) {
    if (auto* source = sceneObject->Get<AudioSource>()) source->volume = Lerp(from, to, factor);
}

}  // namespace engine
