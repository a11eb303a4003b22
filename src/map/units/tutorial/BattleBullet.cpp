/*
 * Flies a pooled bullet to a fixed point and then shows an impact there. InitBullet works out the
 * flight time, and OnFrame moves the bullet until that time is up; from then on it calls
 * DelayDispose in each frame, until bullet and impact go back to the allocator. The phase decides
 * which half runs, and _flyTime counts on through both.
 */
#include "map/units/tutorial/BattleBullet.h"

#include "engine/time/Clock.h"
#include "ui/lists/effects/particles/ParticleAllocator.h"

namespace game::Guide::Battle {

using engine::Clock;

// Sets the flight's state anew, as a recycled bullet still has the last one's. The speed divides
// the distance, so it must be above zero.
void BattleBullet::InitBullet(Vector3 startPosition, Vector3 targetPosition, BulletFlyType flyType, float bulletSpeed,
                              std::string hitEffect) {
    _hitEffect = std::move(hitEffect);
    _flyType = flyType;
    _bulletSpeed = bulletSpeed;
    _targetPosition = targetPosition;
    _toDir = (targetPosition - startPosition).Normalised();
    _needFlyTime = Distance(startPosition, targetPosition) / bulletSpeed;
    _flyTime = verticalSpeed = 0;
    _arcTime.reset();
    _phase = Phase::Flying;

    transform->SetPosition(startPosition);
    transform->LookAt(targetPosition);
    EnableBullet(true);
}

void BattleBullet::EnableBullet(bool enable) {
    transform->SetLocalScale(enable ? Vector3::One() : Vector3::Zero());
    for (int i = 0; i < transform->ChildCount(); ++i) transform->Child(i)->sceneObject->SetActive(enable);
}

void BattleBullet::OnFrame() {
    constexpr float impactSeconds = 1.5f;
    if (_phase == Phase::Flying) {
        UpdateBullet();
        if (CheckHit()) _OnHit();
    } else {
        _flyTime += Clock::Delta();
        DelayDispose(impactSeconds);
    }
}

void BattleBullet::UpdateBullet() {
    switch (_flyType) {
        case BulletFlyType::Parabola: return FlyParabola(2.8f);
        case BulletFlyType::HighParabola: return FlyParabola(50);
        // It isn't moved here, but its hit still comes when the flight time is up.
        case BulletFlyType::Aircraft: return;
        default: return FlyLinear();
    }
}

void BattleBullet::FlyLinear() {
    transform->Translate(_toDir * _bulletSpeed * Clock::Delta(), engine::Space::World);
}

void BattleBullet::FlyParabola(float g) {
    const Vector3 before = transform->Position();
    // Upward speed is gone at half the flight, so the bullet comes down to about the target's
    // height. For 10 units at speed 5 the flight takes 2 seconds; with g at 2.8 it starts at 2.8,
    // is 0 after 1 second and -2.8 at the end.
    if (!_arcTime) verticalSpeed = Distance(before, _targetPosition) / _bulletSpeed * 0.5f * g;
    _arcTime = _arcTime.value_or(0) + Clock::Delta();
    transform->Translate(Vector3::Up() * (verticalSpeed - *_arcTime * g) * Clock::Delta(), engine::Space::World);
    FlyLinear();
    transform->SetForward(transform->Position() - before);
}

bool BattleBullet::CheckHit() {
    // The hit is a matter of time, not of place. This also advances the clock, so it may run only
    // once a frame.
    _flyTime += Clock::Delta();
    return _flyTime > _needFlyTime - 0.0001f;
}

void BattleBullet::_OnHit() {
    if (_phase == Phase::Flying) _phase = Phase::Arrived;
    OnHit();
}

void BattleBullet::DelayDispose(float delayTime) {
    if (_phase == Phase::Parked) return;
    if (!_hitEffect.empty()) {
        if (_phase != Phase::ShowingImpact) ShowImpact();
        // After a flight of 2 seconds and a delay of 1.5, the impact stays until _flyTime is past
        // 3.5. Without an effect the bullet is parked at once.
        if (!(_flyTime > _needFlyTime + delayTime)) return;
    }
    _phase = Phase::Parked;
    if (SceneObject* impact = std::exchange(_hitEffectGo, nullptr)) ParticleAllocator::Recyle(impact);
    ParticleAllocator::Recyle(sceneObject.Get());
}

void BattleBullet::ShowImpact() {
    // Set even if no effect can be had, so DelayDispose doesn't ask for one again in each frame.
    _phase = Phase::ShowingImpact;
    _hitEffectGo = ParticleAllocator::Allocator(_hitEffect, {}, true);
    if (_hitEffectGo) _hitEffectGo->transform->SetPosition(_targetPosition);
    EnableBullet(false);
}

}  // namespace game::Guide::Battle
