#include "map/units/figures/IdleBehaviours.h"

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/scene/Transform.h"
#include "engine/time/Clock.h"
#include "map/units/figures/AnimationConfig.h"

namespace game {

using engine::Animator;
using engine::Clock;
using engine::StateInfo;

namespace {

Vector2 UnitAt(float radians) {
    return {engine::Cos(radians), engine::Sin(radians)};
}

void TurnAboutZ(Transform& transform, float degrees) {
    transform.SetLocalAngles(ToVector3(transform.LocalAngles().XY(), degrees));
}

}  // namespace

void WaitForSecondState::OnEnter(Animator& animator, const StateInfo&) {
    animator.SetBool("IsOver", false);
    _startTime = Clock::Now();
}

void WaitForSecondState::OnUpdate(Animator& animator, const StateInfo& info) {
    if (Clock::Reached(Clock::Now(), _startTime + waitTime / info.speed)) animator.SetBool("IsOver", true);
}

void NextStateBehaviour::BeginWait(Animator& animator, const StateInfo& info, float seconds) {
    _dueTime = Clock::Now() + seconds / info.speed;
    _nextStateId.reset();
    if (nextStates.empty()) return;
    _nextStateId = AnimationConfig::StringToHash(engine::Random::Of(nextStates));
    animator.ResetTrigger(*_nextStateId);
}

bool NextStateBehaviour::TriggerWhenDue(Animator& animator) {
    if (!Clock::Reached(Clock::Now(), _dueTime)) return false;
    if (const auto trigger = std::exchange(_nextStateId, std::nullopt)) animator.SetTrigger(*trigger);
    return true;
}

void RandomWaitForSecondState::OnEnter(Animator& animator, const StateInfo& info) {
    BeginWait(animator, info, engine::Random::Float(minWaitTime, maxWaitTime));
}

void RandomWalkInXYPlane::OnEnter(Animator& animator, const StateInfo& info) {
    BeginWait(animator, info, walkTime);
    turnSpeed = std::abs(turnSpeed);
    _curRotZ = animator.transform->LocalAngles().z;
    _forward = UnitAt((_curRotZ - 90) * engine::DegreesToRadians);
    ResetDestination(animator.transform->LocalPosition().XY());
}

void RandomWalkInXYPlane::OnUpdate(Animator& animator, const StateInfo&) {
    if (TriggerWhenDue(animator)) return;
    Transform& transform = *animator.transform;
    const Vector3 position = transform.LocalPosition();
    const float seconds = Clock::SmoothDelta() < 0 ? 0.033f : Clock::SmoothDelta();
    const float step = walkSpeed * seconds;
    if ((_nextDestination - position.XY()).SquaredLength() < step * step) {
        TurnAboutZ(transform, _curRotZ = _nextRotZ);
        transform.SetLocalPosition(ToVector3(_nextDestination, position.z));
        return ResetDestination(_nextDestination);
    }
    if (_curRotZ != _nextRotZ) {
        TurnAboutZ(transform, _curRotZ = engine::MoveTowards(_curRotZ, _nextRotZ, turnSpeed * seconds));
    }
    transform.SetLocalPosition(position + ToVector3(_forward * step));
}

void RandomWalkInXYPlane::ResetDestination(Vector2 position) {
    const Vector2 old = _forward;
    const bool atOrigin = position == Vector2::Zero();
    _forward = atOrigin ? UnitAt(engine::Random::Float(0, 1) * 2 * engine::Pi) : -position.Normalised();
    _nextDestination = atOrigin ? _forward * walkRange : Vector2::Zero();
    _curRotZ = std::fmod(_curRotZ, 360.0f);
    _nextRotZ = _curRotZ + SignedAngle(old, _forward);
}

}  // namespace game
