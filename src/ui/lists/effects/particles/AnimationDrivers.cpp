/*
 * Lets code react to an emission's start, to each arrival and to its end. A driver enters the list
 * of all drivers and its owner's when it is made, and leaves both in OnAllComplete; subclasses
 * hook into the steps between. The heartbeat driver makes its target swell at each arrival and
 * hands its effect back to the pool after the end, or at once when stopped. Handlers may drop the
 * last reference to a driver, so methods that go on after calling out hold one themselves.
 */
#include "ui/lists/effects/particles/AnimationDrivers.h"

#include "engine/core/Log.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/tween/TransformTween.h"
#include "platform/audio/AudioFacade.h"
#include "ui/util/UIUtil.h"

namespace game {
namespace ParticleEffect {

BaseAnimationDriver::BaseAnimationDriver(engine::List* belongList) : _belongList(belongList) {
    // The first driver makes the list, and so does the first one after ForgetAll has dropped it.
    if (!_allDrivers) _allDrivers = MakeRef<engine::List>();
    _allDrivers->items.emplace_back(this);
    if (belongList) belongList->items.emplace_back(this);
}

void BaseAnimationDriver::OnStart(SceneObject* particle) {
    if (std::exchange(_firstStart, false)) onStart.Raise(particle);
}

void BaseAnimationDriver::OnStepComplete(SceneObject* particle) {
    const Ref<BaseAnimationDriver> self = this;
    // Cleared before the hook runs, so an arrival reported from inside it already counts as a
    // later one.
    if (std::exchange(_first, false)) {
        DoFirstStepComplete(particle);
    } else {
        DoOtherStepComplete(particle);
    }
    onStepComplete.Raise(particle);
}

void BaseAnimationDriver::OnAllComplete(Value data, const Particles& particles) {
    // Serves as the value to look for and keeps the driver alive: the lists may hold the last
    // references. It leaves them before the handlers run, so a ClearAll from a handler no longer
    // stops it.
    const Value self = this;
    for (engine::List* list : {_allDrivers.Get(), _belongList.Get()}) {
        if (list) std::erase(list->items, self);
    }
    DoAllComplete(particles);
    onAllComplete.Raise(std::move(data), particles);
}

void BaseAnimationDriver::Stop() {
    if (animationHandler) animationHandler->Stop();
}

void BaseAnimationDriver::ClearList(engine::List* drivers) {
    if (!drivers) return;
    engine::Guarded([list = Ref(drivers)] {
        // A copy is walked because a stopped driver may complete and erase itself from the list.
        // If a Stop throws, the list keeps its entries, as the line that empties it isn't reached.
        const std::vector<Value> listed = list->items;
        for (size_t i = listed.size(); i-- > 0;) {
            if (auto* driver = listed[i].As<BaseAnimationDriver*>()) driver->Stop();
        }
        std::exchange(list->items, {});
    });
}

// An emission that still runs holds its driver in turn.
void BaseAnimationDriver::ForgetAll() {
    // Taken out of the static first, so the list is freed when this function ends unless something
    // else holds it.
    const Ref<engine::List> all = std::exchange(_allDrivers, nullptr);
    if (!all) return;
    for (const Value& driver : all->items) driver.As<BaseAnimationDriver*>()->animationHandler = nullptr;
}

}  // namespace ParticleEffect

UIEndPosWithHeartbeatDriver::UIEndPosWithHeartbeatDriver(Transform* targetTransform,
                                                         PoolParticleLifeController* heartbeatEffect,
                                                         float effectDuration, std::string heartbeatAudio,
                                                         engine::List* belongList)
    : BaseAnimationDriver(belongList),
      _transform(targetTransform),
      _heartbeatEffect(heartbeatEffect),
      _effectDuration(effectDuration),
      _heartbeatAudio(std::move(heartbeatAudio)) {
    // One is taken as the resting scale: every pulse starts from it and Rest goes back to it.
    if (_transform) _transform->SetLocalScale(Vector3::One());
}

Ref<UIEndPosWithHeartbeatDriver> UIEndPosWithHeartbeatDriver::Make(Transform* targetTransform,
                                                                   PoolParticleLifeController* heartbeatEffect,
                                                                   float effectDuration, std::string heartbeatAudio,
                                                                   engine::List* belongList) {
    return MakeRef<UIEndPosWithHeartbeatDriver>(targetTransform, heartbeatEffect, effectDuration,
                                                std::move(heartbeatAudio), belongList);
}

// An arrival during a pulse starts over from the resting scale, so quick arrivals don't add up.
void UIEndPosWithHeartbeatDriver::Pulse() {
    Rest();
    const auto announce = [self = Ref(this)] {
        self->onStartScale.Raise(self.Get());
        // Emptying the name makes the sound play once. It goes with the first pulse that really
        // starts, so one killed before its start leaves it to the next.
        if (!self->_heartbeatAudio.empty()) AudioFacade::PlayOnce(std::exchange(self->_heartbeatAudio, {}));
    };
    // 0.1 s up to 1.2 and 0.1 s back.
    if (_transform)
        engine::TransformTween::Scale(*_transform, Vector3::One() * 1.2f, 0.1f)->Loops(2, true)->OnStart(announce);
    engine::ParticleSystem* sparks = _heartbeatEffect ? _heartbeatEffect->particle.Get() : nullptr;
    if (sparks && !sparks->IsPlaying()) sparks->Play(true);
}

void UIEndPosWithHeartbeatDriver::Rest() const {
    // The tween goes first, or it would overwrite the scale set below.
    engine::Tween::KillTarget(_transform);
    if (_transform) _transform->SetLocalScale(Vector3::One());
}

void UIEndPosWithHeartbeatDriver::DoAllComplete(const ParticleEffect::Particles&) {
    if (!_heartbeatEffect) return;
    // The effect stays known during the delay, so that KillScaler can still cut it short. Once it
    // is back in the pool it must be forgotten: it may be lent to someone else, and a later Stop
    // would take it from them.
    _heartbeatEffect->StartToRecycle(_effectDuration, [self = Weak(this)] {
        if (self) self->_heartbeatEffect = nullptr;
    });
}

void UIEndPosWithHeartbeatDriver::KillScaler() {
    // Recycle also cancels a return that is still waiting. With the pointer emptied first, a
    // second call does nothing.
    if (const auto effect = std::exchange(_heartbeatEffect, nullptr)) effect->Recycle();
}

void UIEndPosWithHeartbeatDriver::Stop() {
    const Ref<BaseAnimationDriver> self = this;
    // The emission stops first: should that complete it, DoAllComplete starts the delayed return,
    // which KillScaler below then cancels.
    BaseAnimationDriver::Stop();
    Rest();
    KillScaler();
}

Ref<EffectCameraDynamicEndPosDriver> EffectCameraDynamicEndPosDriver::Make(
    Transform* transform, engine::Camera&, engine::Camera&, PoolParticleLifeController* heartbeatEffect,
    float effectDuration, std::string heartbeatAudio, engine::List* belongList) {
    return MakeRef<EffectCameraDynamicEndPosDriver>(transform, heartbeatEffect, effectDuration,
                                                    std::move(heartbeatAudio), belongList);
}

Vector3 EffectCameraDynamicEndPosDriver::RequestEndPos() {
    // Stored already converted, so the answer needs no transform once the counter is gone.
    if (_transform) _lastEndPos = UIUtil::GetKitPositionWithUIWorldPos(_transform->Position());
    return _lastEndPos;
}

}  // namespace game
