#include "ui/widgets/buttons/LabelSpriteComponent.h"

#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "platform/audio/AudioFacade.h"
#include "ui/root/UIContainer.h"
#include "ui/util/UIUtil.h"
#include "ui/widgets/GreyLook.h"

namespace game {

using engine::EaseKind;
using engine::ScaleTween;
using engine::SpriteWidget;

namespace {

constexpr double longestQuickTap = 0.1;
constexpr float clickEffectSeconds = 0.3f;
constexpr float clickEffectGrowth = 150;

SceneObject& TakeClickEffect(std::vector<Weak<SceneObject>>& idle) {
    std::erase_if(idle, [](const auto& object) { return !object; });
    if (idle.empty()) return *engine::World::Create("ButtonClickEffect");
    SceneObject& effect = *idle.back();
    idle.pop_back();
    effect.SetActive(true);
    return effect;
}

void ShowAsHighlight(SpriteWidget& copy, const SpriteWidget& original) {
    copy.effect = engine::SpriteEffect::Highlight;
    copy.atlas = original.atlas;
    copy.SetSprite(original.SpriteName());
    copy.colour = original.colour;
    copy.spriteType = original.spriteType;
    copy.pixelSize = original.pixelSize;
    copy.fillAmount = original.fillAmount;
    copy.fillsCentre = original.fillsCentre;
    copy.fillDirection = original.fillDirection;
    copy.flip = original.flip;
    copy.depth = original.depth + (original.depth < INT_MAX);
    copy.SetSize(original.width, original.height);
}

}  // namespace

void LabelSpriteComponent::SetValue() {
    if (!bgSprite) bgSprite = sceneObject->FirstBelow<SpriteWidget>();
    if (!label) label = sceneObject->FirstBelow<engine::Label>();
}

void LabelSpriteComponent::set_interactive(bool value) {
    const std::array labels{label.Get(), label2.Get()};
    const bool first = !_ownLook;
    if (first) _ownLook = OwnLook{.sprite = bgUrl()};
    for (size_t i = 0; i < labels.size(); ++i) {
        if (first && labels[i]) {
            _ownLook->text[i] = labels[i]->colour;
            _ownLook->effect[i] = labels[i]->effectColour;
        }
        ShowButtonLabel(labels[i], !value, _ownLook->text[i], _ownLook->effect[i]);
    }

    if (bgSprite && !_bgGraySprite.empty()) set_bgUrl(value ? _ownLook->sprite : _bgGraySprite);
    set_disableBg(!value);
    if (bgSprite2) bgSprite2->SetDisabled(!value);
    set_enableCollider(value);
}

bool LabelSpriteComponent::enableCollider() const {
    const auto* collider = sceneObject->Get<engine::Collider>();
    return collider && collider->Enabled();
}

void LabelSpriteComponent::set_enableCollider(bool value) {
    if (auto* collider = sceneObject->Get<engine::Collider>()) collider->SetEnabled(value);
}

void LabelSpriteComponent::set_disableBg(bool value) {
    if (bgSprite) bgSprite->SetDisabled(value);
}

void LabelSpriteComponent::setLabelGray(int type) {
    if (type != 0 || !label) return;
    label->colour = {0.3f, 0.3f, 0.3f};
    label->effectColour = {0.84f, 0.84f, 0.84f};
}

void ScaledLabelSpriteComponent::OnStarted() {
    if (std::exchange(_started, true)) return;
    if (isButton) _bgGraySprite = greyButtonSprite;
    if (!tweenTarget && !withoutTweenScale) tweenTarget = transform;
    UpdateScale();
    if (!bgSprite) return;

    _restPivot = bgSprite->pivot;
    if (!bgSprite->resizesCollider) _box = bgSprite->sceneObject->Get<engine::BoxCollider>();
    if (!_box) return;
    _restBox = _box->LocalBounds();
    _boxOffset = _box->centre - engine::ToVector3(bgSprite->LocalRect().Centre());
}

void ScaledLabelSpriteComponent::UpdateScale() {
    if (tweenTarget) _restScale = tweenTarget->LocalScale();
}

void ScaledLabelSpriteComponent::OnPress(bool isPressed) {
    // A press is seen to its end, also when the button has turned grey meanwhile.
    if (isPressed ? !Enabled() || disableBg() || _pressedAt : !_pressedAt) return;
    OnStarted();
    if (tweenTarget) {
        const Vector3 scale = isPressed ? Scale(_restScale, pressed) : _restScale;
        ScaleTween::Begin(*tweenTarget->sceneObject, duration, scale)->ease = EaseKind::InOutSine;
    }

    if (isPressed) {
        _pressedAt = engine::Clock::RealNow();
        PutClickEffectAway();
        if (ShowsBackground()) CentreBackground();
        return;
    }
    const bool quick = engine::Clock::RealNow() - *std::exchange(_pressedAt, {}) <= longestQuickTap;
    if (quick && clickEffect && ShowsBackground() && interactive()) return PlayClickEffect();
    RestoreBackground();
}

void ScaledLabelSpriteComponent::OnClick() const {
    if (!mute) AudioFacade::PlayOnce(clickAudioId.empty() ? clickAudio : clickAudioId);
}

void ScaledLabelSpriteComponent::OnDisabled() {
    if (auto* tween = _started && tweenTarget ? tweenTarget->sceneObject->Get<ScaleTween>() : nullptr) {
        tween->SetEnabled(false);
        tweenTarget->SetLocalScale(_restScale);
    }
    _pressedAt.reset();
    OnClickEffectFinished();
}

// So that it grows round its middle.
void ScaledLabelSpriteComponent::CentreBackground() {
    if (_centredAt) return;
    _centredAt = BackgroundShape();
    UIUtil::SetPivot(bgSprite, engine::Pivot::Center, true);
    if (!_box) return;
    _box->centre = _boxOffset;
    _box->size = _restBox.Size();
}

// The pivot goes back at the size and scale at which it was moved, or the button would creep with each press.
void ScaledLabelSpriteComponent::RestoreBackground() {
    const std::optional<Shape> centredAt = std::exchange(_centredAt, {});
    if (!centredAt || !bgSprite) return;
    const auto take = [this](Shape shape) {
        bgSprite->SetSize(shape.size.x, shape.size.y);
        bgSprite->transform->SetLocalScale(shape.scale);
    };
    const Shape now = BackgroundShape();
    take(*centredAt);
    UIUtil::SetPivot(bgSprite, _restPivot, true);
    take(now);
    if (!_box) return;
    _box->centre = _restBox.centre;
    _box->size = _restBox.Size();
}

void ScaledLabelSpriteComponent::PlayClickEffect() {
    SceneObject& effect = TakeClickEffect(_idleEffects);
    const Transform& place = tweenTarget ? *tweenTarget : *bgSprite->transform;
    effect.layer = place.sceneObject->layer;
    effect.transform->SetParent(UIContainer::effectLayer ? UIContainer::effectLayer->transform.Get() : nullptr,
                                engine::Keep::LocalPose);
    effect.transform->SetPosition(place.Position());
    effect.transform->SetLocalRotation(place.LocalRotation());
    effect.transform->SetLocalScale(pressed);

    SpriteWidget& copy = *effect.GetOrAdd<SpriteWidget>();
    ShowAsHighlight(copy, *bgSprite);
    copy.alpha = 1;
    effect.GetOrAdd<ScaledFollowEffect>()->origin = bgSprite;
    engine::AlphaTween::Begin(effect, clickEffectSeconds, 0.01f)->ease = EaseKind::OutSine;

    const Vector2 size = copy.LocalRect().Size();
    _effect = ScaleTween::Begin(effect, clickEffectSeconds,
                                {1 + clickEffectGrowth / size.x, 1 + clickEffectGrowth / size.y, 1});
    _effect->ease = EaseKind::OutSine;
    _effect->onFinished.Add(this, &ScaledLabelSpriteComponent::OnClickEffectFinished);
}

void ScaledLabelSpriteComponent::OnClickEffectFinished() {
    RestoreBackground();
    PutClickEffectAway();
}

void ScaledLabelSpriteComponent::PutClickEffectAway() {
    ScaleTween* effect = std::exchange(_effect, nullptr);
    if (!effect) return;
    effect->onFinished.Clear();
    effect->sceneObject->SetActive(false);
    _idleEffects.emplace_back(effect->sceneObject.Get());
}

void ScaledLabelSpriteComponent::ClearAllCacheObject() {
    for (SceneObject* effect : std::exchange(_idleEffects, {})) engine::World::Destroy(effect);
}

void ScaledFollowEffect::OnFrame() {
    if (!origin) return;
    transform->SetPosition(origin->transform->Position());
    transform->SetRotation(origin->transform->Rotation());
}

}  // namespace game
