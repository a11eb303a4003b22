/*
 * Moves and animates the zombies at a wall. WallWalker holds what both kinds share: HeadFor sets a
 * target and turns towards it, and StepAhead covers one frame of the way. The attacking kind
 * compares its state with the last one each frame, starts a state when it is new, and then carries
 * it on until time or arrival leads to a random next one. The other kind alternates: a timer ends
 * its standing, and arrival ends its walk.
 */
#include "city/zombies/WallZombies.h"

#include "city/zombies/WallZombieSpawners.h"
#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "foundation/log/OutputLogger.h"
#include "map/units/instancing/SmartZombieRenderer.h"
#include "ui/lists/animation/CustomSkinnedMeshRenderer.h"

namespace game {

using engine::Clock;
using engine::Random;

namespace {

Vector3 AnywhereIn(Vector2 min, Vector2 max, float z = 0) {
    return {Random::Float(min.x, max.x), Random::Float(min.y, max.y), z};
}

}  // namespace

float WallWalker::DrawInterval() const {
    return Random::Float(minWalkStartInterval, maxWalkStartInterval);
}

void WallWalker::HeadFor(Vector3 target, Vector3 up) {
    _walkToPos = target;
    // The direction is taken from the present position, so a zombie has to be placed before it is
    // sent anywhere.
    trans->SetLocalRotation(Quaternion::LookRotation(target - trans->LocalPosition(), up));
}

void WallWalker::StepAhead() const {
    const Vector3 position = trans->LocalPosition();
    const float distance = Distance(position, _walkToPos);
    // Turns speed into a share of the remaining way: with 0.02 left, speed 0.01 and a frame of
    // 0.5, it goes 0.25 of it, or 0.005. The test avoids dividing by zero at the target.
    if (distance > 0) trans->SetLocalPosition(Lerp(position, _walkToPos, Clock::Delta() * speed / distance));
}

// ---- The zombie that attacks

void WallZombieAnimController::OnCreated() {
    // What the template has set is kept; only gaps are filled.
    if (!animator) animator = sceneObject->FirstBelow<engine::Animator>();
    if (!m_skinn) m_skinn = sceneObject->FirstBelow<CustomSkinnedMeshRenderer>();
    if (animator) animator->keepStateWhenDisabled = true;
    if (trans) return;
    trans = transform.Get();
    OutputLogger::Log(sceneObject->name + ": the zombie's template doesn't name the transform that is moved");
}

void WallZombieAnimController::StartAnim() {
    if (!trans) return;
    ResetToNewBornPosition();
    state = WallZombieState::Idle;
}

void WallZombieAnimController::ResetToNewBornPosition() {
    trans->SetLocalPosition(AnywhereIn(spawner->newBornMinPosAttack, spawner->newBornMaxPosAttack));
    // Matches no real state, so the next frame starts the current state afresh from the new place,
    // even if it hasn't changed.
    _lastState = WallZombieState::Invalid;
}

void WallZombieAnimController::RandomNextState() {
    using enum WallZombieState;
    _lastState = Invalid;
    const int drawn = Random::Int(0, 10);
    // Of ten equally likely draws, 0 and 1 give Idle, 8 and 9 Attack, and the six between them
    // Wander. Drawing the same state again restarts it, thanks to the reset above.
    state = drawn < 2 ? Idle : drawn > 7 ? Attack : Wander;
}

void WallZombieAnimController::OnAfterFrame() {
    using enum WallZombieState;
    if (!trans) return;
    // Stores the current state and compares the one before, so each start runs once per change,
    // including changes the spawner makes from outside.
    if (std::exchange(_lastState, state) != state) {
        if (state == Attack) StartAttack();
        if (state == Idle) StartStand();
        if (state == Wander) StartWalk();
    }
    if (state == Attack) {
        if (!DoWalking()) DoAttack();
    } else if (state == Idle ? idleAutoWalk && IsTimeUp() : state == Wander && !DoWalking()) {
        RandomNextState();
    }
}

void WallZombieAnimController::StartStand() {
    _standStartTime = Clock::Now();
    Animate("idle", "idle");
    trans->SetLocalAngles(standRot);
    _autoWalkIntervel = DrawInterval();
}

void WallZombieAnimController::StartWalk() {
    if (animator) animator->SetTrigger("walk");
    HeadFor(AnywhereIn(spawner->minPos, spawner->maxPos), Vector3::Forward());
}

void WallZombieAnimController::StartAttack() {
    HeadFor(AnywhereIn(spawner->minPosAttack, spawner->maxPosAttack), trans->Up());
    // A zombie already at its target won't walk, so it is turned to the wall here.
    if (HasArrived()) trans->SetLocalAngles(standRot);
    // Makes DoAttack begin anew on arrival. It also starts the clock then, so the interval drawn
    // here doesn't include the walk.
    _isAttacking = false;
    _autoWalkIntervel = DrawInterval();
}

bool WallZombieAnimController::DoWalking() {
    if (HasArrived()) return false;
    if (animator && !animator->Current().Is("walk")) Animate("walk", "walk");
    StepAhead();
    return true;
}

void WallZombieAnimController::DoAttack() {
    if (!std::exchange(_isAttacking, true)) {
        _standStartTime = Clock::Now();
        Animate("attack", attackAnimParam);
        trans->SetLocalAngles(standRot);
        return;
    }
    if (attackAutoWalk && IsTimeUp()) RandomNextState();
    // Repeat leaves the place within the current loop: a time of 2.7 gives 0.7.
    const bool pastTheHit = animator && engine::Repeat(animator->Current().time, 1) > attackAtNormalizedTime;
    const bool sent = std::exchange(_attackEventSent, pastTheHit);
    // Shakes once per loop, on the first frame past the mark. With the mark at 0.5, times 0.4,
    // 0.6, 0.9, 1.1 and 1.6 shake at 0.6 and 1.6; 1.1 clears the flag.
    if (pastTheHit && !sent && spawner) spawner->ShakePiecesAt(trans->LocalPosition());
}

void WallZombieAnimController::Animate(const char* name, std::string_view trigger) const {
    if (!animator) return;
    if (m_skinn) m_skinn->curState = name;
    animator->SetTrigger(trigger);
}

bool WallZombieAnimController::IsTimeUp() const {
    return Clock::Now() > _standStartTime + _autoWalkIntervel;
}

// ---- The one that doesn't

void WallZombieAnimController_NEW::StartAnim() {
    if (!trans) return;
    trans->SetLocalPosition(AnywhereIn(minPos, maxPos, z));
    Stand();
}

void WallZombieAnimController_NEW::Stand() {
    _standing = true;
    if (zombieRenderer) zombieRenderer->SetAnimTrigger("Idle");
    trans->SetLocalAngles(standRot);
    // The timer holds the zombie weakly, so it does nothing if the zombie is gone by then.
    engine::Timer::Schedule(_doWalkHandle, DrawInterval(), [self = Weak(this)] {
        if (self) self->DoWalk();
    });
}

void WallZombieAnimController_NEW::DoWalk() {
    _standing = false;
    if (zombieRenderer) zombieRenderer->SetAnimTrigger("Walk");
    // Uses the same z as StartAnim, which keeps the walk in one plane.
    HeadFor(AnywhereIn(minPos, maxPos, z), trans->Up());
}

void WallZombieAnimController_NEW::OnAfterFrame() {
    if (!trans || _standing) return;
    if (HasArrived()) return Stand();
    StepAhead();
}

}  // namespace game
