/*
 * Turns a figure's authored particle shot to the direction of an attack, and shows, plays and
 * hides it. RememberShot has to run first, as OnEnterAttack starts from the stored values. The
 * tutorial's figures take velocity and force from outside instead.
 */
#include "map/units/figures/RangedElementInfos.h"

#include "engine/render/renderers/ParticleSystem.h"
#include "engine/scene/World.h"
#include "map/framework/layout/MapDirections.h"
#include "map/units/figures/AnimationConfig.h"

namespace game {

void RangedShot::RememberShot() {
    if (!bullet) return;
    _initVelocity = bullet->velocity;
    if (bullet->forceEnabled) _initForce = bullet->force;
    _initRot = bullet->transform->LocalAngles();
}

void RangedShot::OnEnterAttack(int stateIndex) const {
    if (!bullet) return;
    const float degrees = MapDirections::STATE_ADD_ROTATION.at(stateIndex);
    // Directions 0 to 4 are used as they are; from 5 on x is flipped after the turn, so a turned
    // velocity of (2, 1, 0) becomes (-2, 1, 0).
    const Vector3 mirror{stateIndex < 5 ? 1.0f : -1.0f, 1, 1};
    const auto turned = [&](Vector3 authored) {
        return Scale(MapDirections::ATTACK_OFFSET_MATRIX[stateIndex].TransformPoint(authored), mirror);
    };
    bullet->sceneObject->SetActive(true);
    bullet->transform->SetLocalAngles(_initRot + Vector3{0, 0, degrees});
    // Worked out from the remembered velocity, not the current one, or the turns of successive
    // attacks would add up.
    bullet->velocity = turned(_initVelocity);
    if (bullet->forceEnabled) bullet->force = turned(_initForce);
}

void RangedShot::OnFire() const {
    if (bullet) bullet->Play();
}

void RangedShot::OnExitAttack() const {
    if (bullet) bullet->sceneObject->SetActive(false);
}

void GuideBattleElementInfo::Initialize(Vector3 velocity, Vector3 force) const {
    if (!bullet) return;
    bullet->velocity = velocity;
    bullet->force = force;
}

void GuideBattleElementInfo::Play(Guide::Battle::MapArmyBodyState bodyState, int stateIndex, int, float) const {
    if (bullet) bullet->sceneObject->SetActive(bodyState == Guide::Battle::MapArmyBodyState::Attack);
    ani->Play(AnimationConfig::State2D(static_cast<int>(bodyState), stateIndex));
}

void GuideBattleElementInfo::OnFire() const {
    if (bullet) bullet->Play();
}

void GuideBattleFormGenerator::Execute() const {
    // The copies become children of this object, so a local position of zero puts them on it.
    for (int i = 0; i < num; ++i) engine::World::Copy(*template_, transform)->transform->SetLocalPosition({});
}

}  // namespace game
