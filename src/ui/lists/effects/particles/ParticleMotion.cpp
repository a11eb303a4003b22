#include "ui/lists/effects/particles/ParticleMotion.h"

#include "engine/core/Log.h"
#include "engine/core/types/Shape.h"
#include "engine/time/Clock.h"
#include "engine/tween/TransformTween.h"
#include "engine/widgets/WidgetRect.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/helpers/CollectionExtensions.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"

namespace game::ParticleEffect {

using engine::EaseKind;
using engine::Keep;
using engine::TransformTween;
using engine::Tween;

float StyleParameters::Number(std::string_view key, float otherwise) const {
    return CollectionExtensions::GetFloatValue(_values, key, otherwise);
}

int StyleParameters::Whole(std::string_view key, int otherwise) const {
    return CollectionExtensions::GetIntValue(_values, key, otherwise);
}

bool StyleParameters::Flag(std::string_view key, bool otherwise) const {
    return CollectionExtensions::GetBoolValue(_values, key, otherwise);
}

Vector3 StyleParameters::Point(std::string_view key, Vector3 otherwise) const {
    return CollectionExtensions::GetObjectValue(_values, key, otherwise).As<Vector3>();
}

Weak<Transform> StyleParameters::Place(std::string_view key) const {
    return At(key).If<Transform>();
}

std::vector<Value> StyleParameters::Items(std::string_view key) const {
    const Value value = At(key);
    const auto* list = value.If<engine::List>();
    return list ? list->items : std::vector<Value>();
}

ParticleEffectManager::RequestEndPosDelegate StyleParameters::MovingEnd() const {
    const Value value = At("requestEndPos");
    if (value.Kind() != engine::ValueKind::Callback) return {};
    return engine::FromValue<ParticleEffectManager::RequestEndPosDelegate>(value);
}

Value StyleParameters::At(std::string_view key) const {
    return CollectionExtensions::GetObjectValue(_values, key, {});
}

ParticleMotion::ParticleMotion(BaseAnimationProcessorContext& context, SceneObject& particle, int index)
    : BaseAnimationProcessor(context, particle), index(index), count(context.processorNum) {}

Transform& ParticleMotion::transform() const {
    return *Live(particle()).transform;
}

Transform* ParticleMotion::FollowAlways(Transform* target, Transform* root) {
    return RideMarker(target, root, true);
}

Transform* ParticleMotion::Follow(Transform* target) {
    return RideMarker(target, nullptr, false);
}

Transform* ParticleMotion::RideMarker(Transform* target, Transform* root, bool always) {
    if (!target) return nullptr;
    UIFollowTarget& marker = *SceneObjectPool2::Instance().SpawnUIFollowTarget(count);
    _wrapper = marker.sceneObject;
    if (root) {
        transform().SetParent(root, Keep::LocalPose);
        CommonUtil::ResetTransform(&transform());
    }
    CommonUtil::SetParentToCurrentPosition(&transform(), marker.transform);
    marker.target = target;
    marker.SetEnabled(true);
    if (always) marker.disableIfInvisible = false;
    marker.ForceUpdate();
    return marker.transform;
}

Transform& ParticleMotion::Holder(Transform* root) {
    _wrapper = SceneObjectPool2::Instance().SpawnEmptyGO(count);
    if (root) transform().SetParent(root, Keep::LocalPose);
    CommonUtil::SetParentToCurrentPosition(&transform(), _wrapper->transform);
    return *_wrapper->transform;
}

Ref<Tween> ParticleMotion::Play(Ref<Tween> tween, float delay, std::optional<EaseKind> ease) {
    _tweens.emplace_back(tween);
    if (ease) tween->Ease(*ease);
    return tween->Delay(delay);
}

Ref<Tween> ParticleMotion::Scale(Transform& scaled, float scale, float seconds, float delay,
                                 std::optional<EaseKind> ease) {
    return Play(TransformTween::Scale(scaled, Vector3::One() * scale, seconds), delay, ease);
}

engine::AlphaTween& ParticleMotion::Fade(float toAlpha, float seconds, float delay) {
    _fade = engine::AlphaTween::Begin(Live(particle()), seconds, toAlpha);
    _fade->from = 1;
    _fade->delay = delay;
    _fade->ease = EaseKind::OutSine;
    _fade->ResetToBeginning();
    return *_fade;
}

void ParticleMotion::SetAlpha(float alpha) const {
    if (auto* rect = Live(particle()).FirstBelow<engine::WidgetRect>(true)) rect->alpha = alpha;
}

void ParticleMotion::StartWith(Tween& tween) {
    tween.OnStart(Bound(&ParticleMotion::OnStartEvent));
}

void ParticleMotion::FinishWith(Tween& tween) {
    tween.OnComplete(Bound(&ParticleMotion::OnStepFinishEvent));
}

void ParticleMotion::FlyToEnd(Transform& moved, Flight flight) {
    const Vector3 end = flight.movingEnd ? flight.movingEnd() : endPos();
    const auto move = flight.local ? TransformTween::MoveLocal : TransformTween::Move;
    const Ref<Tween> tween = Play(move(moved, end, flight.seconds), flight.delay, EaseKind::Linear);
    FinishWith(*tween);  // towards a moving end it only runs out when asking for that fails
    if (!flight.movingEnd) return;

    const double due = engine::Clock::Now() + flight.clockDelay + flight.seconds;
    tween->OnUpdate(Bound([flight, due, moved = Weak(&moved), tween = Weak(tween)](ParticleMotion& motion) {
        const auto remaining = static_cast<float>(due - engine::Clock::Now());
        const Vector3 target = flight.movingEnd();
        const Vector3 at = flight.local ? moved->LocalPosition() : moved->Position();
        if (remaining <= flight.closeInSeconds || at == target || Distance(at, target) <= flight.closeInUnits) {
            motion.OnStepFinishEvent();
        } else {
            tween->Delay(0)->ChangeEnd(target, remaining);
        }
    }));
    tween->OnKill(Bound([](ParticleMotion& motion) {
        if (!motion._over) engine::Log::Error("A particle's flight was killed by the tweening library");
    }));
}

// The tweens keep the emission alive, since its style may be replaced meanwhile.
Tween::Action ParticleMotion::Bound(std::function<void(ParticleMotion&)> step) {
    return [self = Ref(this), handler = baseContext().baseHandler.Lock(), step = std::move(step)] { step(*self); };
}

void ParticleMotion::DoStartProcessor() {
    CallIfSet(whenStarted, std::ref(*this));
}

// Only once, and with all its tweens: the pool may have lent the particle to another emission by the next frame.
void ParticleMotion::DoStopProcessor() {
    if (std::exchange(_over, true)) return;
    for (const Weak<Tween>& tween : _tweens) {
        if (tween) tween->Kill();
    }
    if (_fade) _fade->SetEnabled(false);

    SceneObjectPool2& pool = SceneObjectPool2::Instance();
    if (particle()) CallIfSet(whenOver, std::ref(*this));
    if (particle() && returnsTo != Root::Same) {
        transform().SetParent(returnsTo == Root::Ui ? pool.uiPoolParent() : pool.poolParent(), Keep::WorldPose);
    } else if (particle() && _wrapper) {
        transform().SetParent(_wrapper->transform->Parent(), Keep::WorldPose);
    }
    if (auto* marker = _wrapper ? _wrapper->Get<UIFollowTarget>() : nullptr) marker->target = nullptr;
    pool.Recycle(_wrapper);
}

Ref<BaseAnimationProcessorContext> ParticleStyle::CreateProcessorContext(float duration, const engine::Map& paramDic) {
    const auto context = MakeRef<Context>();
    context->launch = Plan(StyleParameters(paramDic), duration);
    return context;
}

Ref<IParticleProcessor> ParticleStyle::CreateProcessor(int index, SceneObject& particle,
                                                       BaseAnimationProcessorContext& context) {
    const auto motion = MakeRef<ParticleMotion>(context, particle, index);
    try {
        static_cast<Context&>(context).launch(*motion);
    } catch (...) {
        motion->StopProcessor();
        throw;
    }
    return motion;
}

}  // namespace game::ParticleEffect
