/*
 * Moves a horde of copied figures from a start to a destination while its footprint changes from
 * one size to another. GenerateZombies builds the horde, and UpdateTimer derives the progress, the
 * state, the horde's place and each figure's place from the timer. Setting _currentAnimationState
 * to noState is how the other methods make the next visible update place, animate and turn all
 * figures again. Showing and hiding are delayed a little, so that quick reversals cancel out.
 */
#include "map/units/hordes/NoisyZombieComponent.h"

#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "map/framework/layout/MapDirections.h"
#include "map/units/figures/AnimationConfig.h"
#include "map/units/figures/BattleElementInfo.h"
#include "map/units/instancing/GPUInstanceHelper.h"
#include "map/units/instancing/SmartZombieRenderer.h"

#include <fmt/format.h>

namespace game {

float GatherProgress(float timer, float gatherTime) {
    // Without a gather time the horde has arrived at once, which also avoids dividing by zero. 3
    // seconds of 12 give 0.25.
    return gatherTime == 0 ? 1 : engine::Clamp01(timer / gatherTime);
}

Vector2 FootprintScale(Vector2 size, Vector2 startSize) {
    // A side that starts at zero keeps the rate 1; the offsets along it are zero anyway. From (4,
    // 2) to (2, 2) the rates are 0.5 and 1.
    return {startSize.x == 0 ? 1 : size.x / startSize.x, startSize.y == 0 ? 1 : size.y / startSize.y};
}

NoisyZombieController::NoisyZombieController(NoisyZombieAnimateType type, Transform& figure, Vector3 offset)
    : animateType(type), tranZombie(&figure), relativePosition(offset) {
    if (type == NoisyZombieAnimateType::NZA_2D) {
        _battle2DElementInfo = figure.sceneObject->FirstBelow<Battle2DElementInfo>(true);
    } else {
        _smartZombieRenderer = figure.sceneObject->FirstBelow<SmartZombieRenderer>(true);
    }
}

void NoisyZombieController::OnHolderMove(const engine::Matrix4& matRS) const {
    // Computed from the fixed offset each time, so that no error builds up over the frames.
    if (tranZombie) tranZombie->SetLocalPosition(matRS.TransformPoint(relativePosition));
}

void NoisyZombieController::UpdateDirection(Vector3 direction) {
    if (animateType == NoisyZombieAnimateType::NZA_2D) {
        _2DMoveDir = MapDirections::GetStateIndex(direction.XY());
        OnAnimationStateChanged(_animationState);
    } else if (tranZombie && _animationState == AnimationConfig::Walk) {
        tranZombie->SetRotation(Quaternion::LookRotation(direction, Vector3::Forward()));
    }
}

void NoisyZombieController::OnAnimationStateChanged(int state) {
    _animationState = state;
    // The state -1 plays nothing on a 2D figure, while a SmartZombieRenderer gets the idle trigger
    // for whatever isn't a walk.
    if (_battle2DElementInfo && state != -1) _battle2DElementInfo->Play(AnimationConfig::State2D(state, _2DMoveDir));
    if (!_smartZombieRenderer) return;
    _smartZombieRenderer->SetAnimTrigger(std::string(
        state == AnimationConfig::Walk ? GPUInstanceRendererConst::ANIM_WALK : GPUInstanceRendererConst::ANIM_IDLE));
}

void NoisyZombieController::SetVisible(bool visible) {
    const Component* shown = tranZombie;
    // With a renderer only its own object is switched, otherwise the whole figure.
    if (_smartZombieRenderer) shown = _smartZombieRenderer;
    if (!shown) return;
    shown->sceneObject->SetActive(visible);
    if (visible) OnAnimationStateChanged(_animationState);
}

void NoisyZombieComponent::GenerateZombies(int amount, Vector3 start, Vector3 dest, Vector2 sizeAtStart,
                                           Vector2 sizeAtEnd, float gatherTime, float stay) {
    // Checked before anything changes, so a refused call leaves the present horde as it was.
    if (amount > mostZombies) throw std::out_of_range(fmt::format("a horde of {} zombies is too large", amount));
    for (const Ref<NoisyZombieController>& zombie : std::exchange(_zombies, {})) {
        if (zombie->tranZombie) engine::World::Destroy(zombie->tranZombie->sceneObject);
    }
    zombieAmount = amount;
    startSize = sizeAtStart;
    endSize = sizeAtEnd;
    gatherTimeCost = gatherTime;
    stayTime = stay;
    timer = 0;
    // The list is empty here, so this sets the path, direction and progress but moves nothing. The
    // figures get their places at the next update.
    OnPositionChanged(start, dest);
    for (int i = 0; i < amount && !samples.empty(); ++i) AddZombie();

    // The new figures know no state yet, also where the horde was visible before.
    _currentAnimationState = noState;
    // The new figures have scale 1, so the next camera distance must count as a change even if it
    // equals the last one.
    _cameraDistance = -1;
    _visible = true;
}

void NoisyZombieComponent::AddZombie() {
    const SceneObject* sample = engine::Random::Of(samples);
    if (!sample) return;
    Transform& figure = *engine::World::Copy(*sample, scaleNode ? scaleNode.Get() : transform.Get())->transform;
    figure.SetPosition({});
    figure.SetRotation({});
    figure.SetLocalScale(Vector3::One());
    // Halved below, so the offsets lie around the horde's centre: a start size of (4, 2) gives x
    // from -2 to 2 and y from -1 to 1.
    const Vector2 offset{engine::Random::Float(-startSize.x, startSize.x),
                         engine::Random::Float(-startSize.y, startSize.y)};
    _zombies.push_back(MakeRef<NoisyZombieController>(noisyZombieAnimate, figure, ToVector3(offset / 2)));
}

void NoisyZombieComponent::OnFrame() {
    UpdateTimer(timer + engine::Clock::Delta());
}

void NoisyZombieComponent::UpdateTimer(float seconds) {
    timer = seconds;
    gatherProgress = GatherProgress(timer, gatherTimeCost);
    // The timer and progress go on while the horde is hidden, so it reappears where it should be
    // by then.
    if (!_visible) return;

    const int state = gatherProgress >= 1 ? AnimationConfig::Idle : AnimationConfig::Walk;
    const bool changed = std::exchange(_currentAnimationState, state) != state;
    // A horde that has arrived costs nothing more. The update that turns it idle still passes, as
    // a change, and puts it exactly on its destination at its end size.
    if (_zombies.empty() || (!changed && state != AnimationConfig::Walk)) return;

    currentPosition = Lerp(startPosition, destPosition, gatherProgress);
    currentSize = Lerp(startSize, endSize, gatherProgress);
    sizeScaleRate = FootprintScale(currentSize, startSize);
    const engine::Matrix4 footprint = Footprint();
    for (const Ref<NoisyZombieController>& zombie : _zombies) {
        zombie->OnHolderMove(footprint);
        if (!changed) continue;
        zombie->OnAnimationStateChanged(state);
        zombie->UpdateDirection(moveDir);
    }
    transform->SetLocalPosition(currentPosition);
}

// From a figure's offset to its place.
engine::Matrix4 NoisyZombieComponent::Footprint() const {
    // An offset's y runs along the march and its x across it. When marching toward +y with rates
    // (0.5, 1), the offset (1, 1) lands at (0.5, 1).
    const Vector3 along = moveDir.Normalised() * sizeScaleRate.y;
    const Vector3 across = Cross(moveDir, Vector3::Forward()).Normalised() * sizeScaleRate.x;
    engine::Matrix4 matrix;
    matrix.columns[0] = {across.x, across.y, across.z, 0};
    matrix.columns[1] = {along.x, along.y, along.z, 0};
    return matrix;
}

void NoisyZombieComponent::OnPositionChanged(Vector3 start, Vector3 dest) {
    startPosition = start;
    destPosition = dest;
    moveDir = (dest - start).Normalised();
    // Makes the update below count as a change, so that the figures also turn to the new
    // direction.
    _currentAnimationState = noState;
    UpdateTimer(timer);
}

void NoisyZombieComponent::OnUpdateCameraDistance(float distance) {
    if (std::exchange(_cameraDistance, distance) == distance) return;
    const float scale =
        engine::Lerp(minimumScale, maximumScale, engine::InverseLerp(minimumDistance, maximumDistance, distance));
    for (const Ref<NoisyZombieController>& zombie : _zombies) {
        if (zombie->tranZombie) zombie->tranZombie->SetLocalScale(Vector3::One() * std::min(scale, maximumScale));
    }
}

void NoisyZombieComponent::OnVisible(float seconds) {
    _currentAnimationState = noState;
    SetZombiesVisible(true);
    // If the figures are still hidden this just stores the time; the first frame after they appear
    // places them.
    UpdateTimer(seconds);
}

void NoisyZombieComponent::OnInvisible() {
    SetZombiesVisible(false);
    _currentAnimationState = noState;
}

void NoisyZombieComponent::SetZombiesVisible(bool visible) {
    if (visible == WillBeVisible()) return;
    _delayVisibleRoutine.Stop();
    // The opposite request was still waiting and has just been stopped, so the figures are already
    // as wanted. Hiding and showing again within 0.1 seconds leaves them untouched.
    if (visible == _visible) return;
    _nextSetVisible = visible;
    _delayVisibleRoutine = StartRoutine(SetVisibleSoon());
}

engine::Routine NoisyZombieComponent::SetVisibleSoon() {
    co_await engine::Seconds(0.1f);
    SetZombieVisibleImmediately(_nextSetVisible);
}

void NoisyZombieComponent::SetZombieVisibleImmediately(bool visible) {
    _visible = visible;
    // Goes over a copy, whose Refs keep the controllers alive, since switching objects may run
    // code that changes the horde.
    for (const Ref<NoisyZombieController>& zombie : std::vector(_zombies)) zombie->SetVisible(visible);
}

}  // namespace game
