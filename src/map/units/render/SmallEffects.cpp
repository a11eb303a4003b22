/*
 * Moves objects and particles frame by frame, and starts particle systems or camera shakes on
 * demand. The flying icon passes through two phases held in flags, and the particle mover waits,
 * spreads once and then pulls. Both work only once they have a target. The follower and the two
 * rotators simply recompute their transform in each frame.
 */
#include "map/units/render/SmallEffects.h"

#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "map/framework/camera/CameraUtil.h"

namespace game {

using engine::Clock;

// Builds the curve from keys here, so a change to them counts from the next call on.
void FlyDropResource::SetFollowTarget(Transform& target) {
    _startTime = Clock::Now();
    _distanceInfluence = {keys};
    _followTarget = &target;
    _startPos = transform->Position();
    _targetDistance = Distance(_startPos, target.Position());
    _startFly = true;
}

// Rise can set _startFollow, and then Home takes its first step in the same frame.
void FlyDropResource::OnFrame() {
    if (!_followTarget) return;
    if (_startFly) Rise();
    if (_startFollow) Home();
}

void FlyDropResource::Rise() {
    // Covers a share of the remaining way: a frame of 0.02 s gives 0.02 * 5, a tenth of it.
    transform->SetPosition(Lerp(transform->Position(), _startPos + _flyUpOffset, Clock::Delta() * 5));
    transform->Rotate({0, 0, 3}, engine::Space::World);
    if (Clock::Now() - _startTime <= _hangDurationTime) return;
    _startFly = false;
    _startFollow = true;
    // Measured again from where the icon hangs, so that the share of the way in Home starts at 1.
    _targetDistance = Distance(transform->Position(), _followTarget->Position());
}

void FlyDropResource::Home() {
    const Vector3 way = _followTarget->Position() - transform->Position();
    if (way.Length() < stopFollowDis) {
        _startFollow = false;
        transform->SetParent(_followTarget, engine::Keep::WorldPose);
        return transform->SetLocalPosition({});
    }
    // With half the way left the share is 0.5 and the key gives a bend of 0.17. At 1 and at 0 the
    // bend is 0, so the flight starts and ends straight.
    const float bend = _distanceInfluence.Evaluate(engine::InverseLerp(0, _targetDistance, way.Length()));
    transform->SetPosition(transform->Position() + (way.Normalised() + Vector3::Back() * bend) * _velocity);
}

// Old particles are cleared and isCanPlay reset, so OnFrame waits for a new round and spreads that
// one too. A null target halts OnFrame.
void ParMove::SetTarget(Transform* newTarget) {
    target = newTarget;
    isCanPlay = false;
    par->customSpace = newTarget;
    par->Clear();
}

void ParMove::Play() const {
    if (!par->IsStopped()) return;
    par->Stop(true, true);
    par->Play();
}

// Emptied before the call, so later idle frames don't repeat it, and a callback may set its
// successor.
void ParMove::DoCallBackAction() {
    if (const auto callback = std::exchange(CallBack, nullptr)) callback();
}

void ParMove::OnFrame() {
    if (!target || !par) return;
    if (!par->IsPlaying()) return DoCallBackAction();
    if (!isCanPlay) {
        if (std::ssize(par->particles) < RoundNum) return;
        isCanPlay = true;
        // Each particle goes 40 higher than the one before: 0, 40, 80 and so on, with a random
        // shift in x. Those emitted later are not spread.
        for (float row = 0; engine::Particle & particle : par->particles) {
            particle.position += {float(engine::Random::Int(0, 85)), 40 * row++, 0};
        }
    }
    // A frame of 0.05 s holds three whole steps of 0.016, so speed 18 reaches 54; a frame shorter
    // than 0.016 s still gets 18.
    const float reach = speed * std::max(1.0f, std::floor(Clock::Delta() / 0.016f));
    const Vector3 goal = target->Position();
    for (engine::Particle& particle : par->particles) particle.position = MoveTowards(particle.position, goal, reach);
}

void ShakeEffect::Shake() const {
    CameraUtil::ShakeScreen(shakeCamera, time, amountX, amountY, amountZ, delay);
}

void ShakeEffect::OnEnabled() {
    if (autoShake) Shake();
}

void TeleportEffectController::PlayMoveDownEffect() const {
    if (root) root->Play();
}

void WorkerWorkKit::Play() const {
    if (effect) effect->Play();
}

void CustomSmoothFollow::OnAfterFrame() {
    if (!target) return;
    const Vector3 goal = target->Position();
    // Uses only the yaw, so the downward tilt from LookAt doesn't shorten the distance on the
    // ground.
    Vector3 place = goal - Quaternion::Euler(0, transform->Angles().y, 0) * Vector3::Forward() * distance;
    place.y = goal.y + height;
    // Only the height is eased: with damping 1 and a frame of 0.02 s it closes 2% of the gap.
    if (heightDamping > 0) place.y = engine::Lerp(transform->Position().y, place.y, heightDamping * Clock::Delta());
    transform->SetPosition(place);
    transform->LookAt(goal);
}

void Rotato_OBJ::OnFrame() {
    transform->Rotate(rotate * Clock::Delta(), engine::Space::Self);
}

void Rotate::OnFrame() {
    // A negative frame time counts as 0.033 s.
    transform->Rotate(axis * (rate * (Clock::Delta() < 0 ? 0.033f : Clock::Delta())), _space);
}

}  // namespace game
