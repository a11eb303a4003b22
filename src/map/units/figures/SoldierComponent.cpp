/*
 * Moves a soldier's figure through the stages of a march: walking, firing, cheering, collecting
 * and going back. The public calls enter a state and pick its clip; OnFrame then advances the
 * timed states and enters the one that follows. Places are worked out relative to the slot and
 * turned by InHeading, so the angle has to be set before a position or a clip is chosen.
 */
#include "map/units/figures/SoldierComponent.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "map/framework/layout/MapDirections.h"

namespace game {
namespace {

constexpr float walkToFireSeconds = 1, cheerSeconds = 2, walkToGatherSeconds = 1, walkBackSeconds = 2;

}  // namespace

void SoldierComponent::OnCreated() {
    if (model) _animator = model->Get<engine::Animator>();
    if (!_animator) engine::Log::Error("Soldier's animator is null!");
    if (model) model->transform->SetParent(transform->Parent(), engine::Keep::WorldPose);
}

void SoldierComponent::LookAt(float angle) {
    // Comes first because the clip depends on _dirPhase and the position on _targetAngle, and both
    // are set here.
    SetRotation(angle);
    Enter(SoldierState::Walking);
    PlayAnimation(AnimationConfig::Walk);
    SetPosition({});
}

void SoldierComponent::Fire() {
    Enter(SoldierState::WalkingToFire);
}

void SoldierComponent::Victory(bool needGathring) {
    _needGathring = needGathring;
    Enter(SoldierState::Victory);
    PlayAnimation(AnimationConfig::Victory);
}

void SoldierComponent::GoBack(float angle, int row) {
    SetRotation(angle);
    Enter(SoldierState::Return);
    PlayAnimation(row);
    // Starts from wherever the figure is now, so the way back can begin in the middle of another
    // state.
    _start = model->transform->LocalPosition();
    // The mirroring keeps a soldier on its side of the road when the march turns round. Slot (1,
    // 2) lies at (-2, 1) for heading 0; for heading 180 its mirror (-1, 2) lies at (2, 1), while
    // the slot itself would land at (2, -1).
    _end = InHeading(Scale(transform->LocalPosition(), {-1, 1, 1}));
}

void SoldierComponent::SetRotation(float angle) {
    _targetAngle = angle;
    _dirPhase = Anim2DUtil::GetStateIndex(angle);
    model->transform->SetLocalScale({_dirPhase > 4 ? -1.0f : 1.0f, 1, 1});
    model->transform->SetAngles({45, 0, 0});
}

void SoldierComponent::SetPosition(Vector3 fromSlot) const {
    model->transform->SetLocalPosition(InHeading(fromSlot + transform->LocalPosition()));
}

void SoldierComponent::PlayAnimation(int row) const {
    _animator->Play(AnimationConfig::State2D(row, _dirPhase));
}

void SoldierComponent::OnFrame() {
    switch (_state) {
        case SoldierState::WalkingToFire: {
            const float share = Advance(walkToFireSeconds);
            SetPosition(firePoint->LocalPosition() * share);
            if (share < 1) return;
            Enter(SoldierState::Firing);
            return PlayAnimation(AnimationConfig::Attack);
        }
        case SoldierState::Victory:
            // Without gathering the soldier remains in this state, as the share stays at 1.
            if (Advance(cheerSeconds) < 1 || !_needGathring) return;
            Enter(SoldierState::WalkingToGathring);
            return PlayAnimation(AnimationConfig::Walk);
        case SoldierState::WalkingToGathring: {
            const float share = Advance(walkToGatherSeconds);
            SetPosition(Lerp(firePoint->LocalPosition(), gatheringPoint->LocalPosition(), share));
            if (share < 1) return;
            Enter(SoldierState::Gathring);
            return PlayAnimation(AnimationConfig::Collect);
        }
        case SoldierState::Return: {
            const float share = Advance(walkBackSeconds);
            model->transform->SetLocalPosition(Lerp(_start, _end, share));
            // The clip isn't changed here, so a soldier that lost keeps its retreat clip.
            if (share >= 1) Enter(SoldierState::Walking);
            return;
        }
        default: return;
    }
}

void SoldierComponent::Enter(SoldierState state) {
    _state = state;
    _time = 0;
}

float SoldierComponent::Advance(float seconds) {
    // The clamp makes the last share exactly 1, which the state changes wait for. Half a second
    // into a state of 2 seconds gives 0.25.
    _time = engine::Clamp(_time + engine::Clock::Delta(), 0, seconds);
    return _time / seconds;
}

Vector3 SoldierComponent::InHeading(Vector3 place) const {
    // The 90 degrees make the slot's -y point along the march: at heading 0, (0, -1) turns to (1,
    // 0).
    return Quaternion::Euler(0, 0, _targetAngle + 90) * place;
}

}  // namespace game
