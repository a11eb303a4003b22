#include "city/zombies/ZombieFigures.h"

#include "engine/core/Random.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "foundation/log/OutputLogger.h"

namespace game {

using engine::Animator;
using engine::Random;

// Its routine has ended when it was hidden.
void ZombieNPCContriller::OnEnabled() {
    if (_hasStarted) ChangeState(AnimState::Walk);
}

void ZombieNPCContriller::OnStarted() {
    _hasStarted = true;
    if (!animator && transform->ChildCount() > 0) animator = transform->Child(0)->sceneObject->Get<Animator>();
    if (!animator && transform->Parent()) animator = transform->Parent()->sceneObject->Get<Animator>();
    if (!animator) OutputLogger::Log(sceneObject->name + ": the zombie's animator is in the wrong place");
    StartPos = transform->LocalPosition();
    ChangeState(AnimState::Walk);
}

void ZombieNPCContriller::ChangeState(AnimState next) {
    if (next != AnimState::Walk && next != AnimState::Attack) return;
    StopRoutines();
    StartRoutine(Roam(next));
}

void ZombieNPCContriller::ComputeRandomPosAndDirection() {
    destinationPos = StartPos;
    for (const auto axis : Vector3::Axes) destinationPos.*axis += Random::Float(MinLocalPos.*axis, MaxLocalPos.*axis);
    walkDirection = (destinationPos - transform->LocalPosition()).Normalised();
}

engine::Routine ZombieNPCContriller::Roam(AnimState first) {
    for (bool walks = first == AnimState::Walk;; walks = true) {
        const int beganIn = engine::Clock::Frame();
        if (walks) BeginWalk();
        while (walks && Distance(transform->LocalPosition(), destinationPos) > speed * 0.8f) {
            co_await engine::NextFrame();
            transform->SetLocalPosition(transform->LocalPosition() + walkDirection * speed);
        }

        if (animator) animator->CrossFade("idle", 0.1f);
        for (int left = Random::Int(frameRangeMin, frameRangeMax); left > 0; --left) co_await engine::NextFrame();

        // With nowhere to go and no pause, a frame would never end.
        if (walks && engine::Clock::Frame() == beganIn) co_await engine::NextFrame();
    }
}

void ZombieNPCContriller::BeginWalk() {
    ComputeRandomPosAndDirection();
    transform->SetLocalRotation(Quaternion::LookRotation(walkDirection, Vector3::Forward()));
    if (animator) animator->CrossFade("walk", 0.1f);
}

void ZombieGroupComponent::OnCreated() {
    for (int i = 0, anchors = transform->ChildCount(); i < anchors; ++i) {
        const SceneObject* source = Random::Of(zombiePreafbs);
        if (!source) continue;
        const SceneObject& figure = *engine::World::Copy(*source, transform->Child(i));
        figure.transform->SetLocalPosition({});
        _animators.emplace_back(figure.Get<Animator>());
    }
}

void ZombieGroupComponent::OnEnabled() {
    for (Animator* animator : _animators) {
        if (animator) animator->Play("walk", 0, Random::Float(0, 1));
    }
}

void RandomSprite::OnEnabled() {
    if (!randOnStart) Pick();
}

void RandomSprite::OnStart() const {
    if (randOnStart) Pick();
}

void RandomSprite::Pick() const {
    auto* renderer = sceneObject->Get<engine::SpriteRenderer>();
    if (renderer && !sprites.empty()) renderer->SetSprite(Random::Of(sprites));
}

}  // namespace game
