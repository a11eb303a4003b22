#include "map/units/tutorial/BattleUnits.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "map/units/figures/AnimationConfig.h"
#include "map/units/render/MaterialComponents.h"
#include "map/units/tutorial/BattleBullet.h"
#include "map/units/tutorial/UnitKinds.h"
#include "platform/audio/AudioFacade.h"
#include "resources/ResourceFacade.h"
#include "resources/loaders/MeshResources.h"
#include "ui/lists/effects/particles/ParticleAllocator.h"

namespace game::Guide::Battle {

using engine::Animator;
using engine::Log;
using engine::ParticleSystem;

void BaseBattleUnit::Init(bool unDead, BattleUnitType type, BattleSideType battleSideType, MeshResourceSetPack* pack) {
    IsUndead = unDead;
    Type = type;
    sideType = battleSideType;
    _pack = pack;
    InitSelect();
    EnableSelect(false);
}

void BaseBattleUnit::InitSelect() {
    constexpr Colour hostile{140 / 255.0f, 1 / 255.0f, 0, 1}, friendly{0, 80 / 255.0f, 1, 1};
    _select = transform->Find("Root/select");
    if (!_select) return;
    for (ParticleSystem* particles : _select->sceneObject->AllBelow<ParticleSystem>(true)) {
        if (particles->sceneObject->name != "dibao01") continue;
        particles->startColour = sideType > BattleSideType::SelfSupport ? hostile : friendly;
    }
}

void BaseBattleUnit::ShowEffect(Weak<Transform> effect, bool shown) {
    if (!effect) return;
    effect->sceneObject->SetActive(shown);
    for (ParticleSystem* particles : effect->sceneObject->AllBelow<ParticleSystem>(true)) {
        particles->Stop();
        if (shown) particles->Play();
    }
}

void BaseBattleUnit::CreateBullet(Vector3 startPosition, Vector3 targetPosition) const {
    SceneObject* bullet = ParticleAllocator::Allocator(GetBullet(Type), {}, true);
    if (!bullet) return;
    bullet->GetOrAdd<BattleBullet>()->InitBullet(startPosition, targetPosition, GetBulletFlyType(Type),
                                                 GetBulletSpeed(Type), GetBulletHitEffect(Type));
}

void BaseBattleUnit::OnDead() {
    IsDead = true;
    StartRoutine(FadeSoon());
    AudioFacade::PlayOnce(std::string(UnitKind::Of(Type).deathSound));

    const std::string effect = GetBombEffect(Type);
    if (effect.empty()) return;
    RecycleBombEffect();
    _bombEffectGo = ParticleAllocator::Allocator(effect, {}, true);
    if (_bombEffectGo) _bombEffectGo->transform->SetPosition(transform->Position());
}

engine::Routine BaseBattleUnit::FadeSoon() {
    co_await engine::Seconds(DeadTime);
    DeadFade();
}

void BaseBattleUnit::Dispose() {
    RecycleBombEffect();
    StopRoutines();
    ResourceFacade::Destroy(sceneObject);
    _pack = nullptr;
}

void BaseBattleUnit::RecycleBombEffect() {
    if (SceneObject* effect = std::exchange(_bombEffectGo, nullptr)) ParticleAllocator::Recyle(effect);
}

std::string BaseBattleUnit::GetBullet(BattleUnitType type) {
    return BattleTemplate(UnitKind::Of(type).bullet);
}

BulletFlyType BaseBattleUnit::GetBulletFlyType(BattleUnitType type) {
    return UnitKind::Of(type).flight;
}

float BaseBattleUnit::GetBulletSpeed(BattleUnitType type) {
    return UnitKind::Of(type).bulletSpeed;
}

std::string BaseBattleUnit::GetBulletHitEffect(BattleUnitType type) {
    if (!UnitKind::Of(type).showsImpact) return {};
    return BattleTemplate(engine::Random::Int(0, 10) < 5 ? airBlast : groundBlast);
}

std::string BaseBattleUnit::GetFireEffect(BattleUnitType type) {
    return BattleTemplate(UnitKind::Of(type).fireEffect);
}

std::string BaseBattleUnit::GetBombEffect(BattleUnitType type) {
    return BattleTemplate(UnitKind::Of(type).deathEffect);
}

// ---- Sprites

void BattleUnit::Init(bool unDead, BattleUnitType type, BattleSideType battleSideType, MeshResourceSetPack* pack) {
    BaseBattleUnit::Init(unDead, type, battleSideType, pack);
    _animator = sceneObject->Get<Animator>();
    _spriteRender = sceneObject->Get<engine::SpriteRenderer>();
}

void BattleUnit::Play(MapArmyBodyState bodyState, Vector2 dir) {
    _currentBodyState = bodyState;
    Flip(dir);
    PlayAnimation(bodyState, _stateIndex);
}

void BattleUnit::Fire(Vector3 targetPosition) {
    BaseBattleUnit::Fire(targetPosition);
    PlayAnimation(MapArmyBodyState::Attack, _stateIndex);
}

void BattleUnit::OnDead() {
    BaseBattleUnit::OnDead();
    PlayAnimation(MapArmyBodyState::Die, _stateIndex);
}

void BattleUnit::Flip(Vector2 dir) {
    _stateIndex = MapDirections::GetStateIndex(dir);
    if (_spriteRender) _spriteRender->flipX = _stateIndex > 4;
}

void BattleUnit::PlayAnimation(MapArmyBodyState bodyState, int stateIndex) const {
    if (_animator) _animator->Play(AnimationConfig::State2D(static_cast<int>(bodyState), stateIndex));
}

// ---- Models

namespace {
constexpr float modelCrossFade = 0.1f;
}

void BattleUnit3D::Init(bool unDead, BattleUnitType type, BattleSideType battleSideType, MeshResourceSetPack* pack) {
    BaseBattleUnit::Init(unDead, type, battleSideType, pack);
    _bodyTrans = transform->Find("Root/body");
    _weaponTrans = transform->Find("Root/weapon");
    _colorAdjustor = sceneObject->Get<NormalRendererColorAdjustor>();
    InitAnimator(*transform);
    InitHangPoint(*transform);
    InitEffect(*transform);
}

void BattleUnit3D::InitAnimator(Transform& trans) {
    IdleNameHash = Animator::Hash("idle");
    AttackNameHash = Animator::Hash("attack");
    DieNameHash = Animator::Hash("dead");

    const std::string model = trans.sceneObject->name;
    const std::vector<Animator*> animators = trans.sceneObject->AllBelow<Animator>();
    if (animators.empty()) return Log::Error("对象" + model + "缺少Animator组件");
    if (animators.size() > 2) return Log::Error("对象" + model + "Animator组件过多");
    for (Animator* animator : animators) {
        const std::string& part = animator->sceneObject->name;
        if (animators.size() == 1 || part == "body") {
            _bodyAnimator = animator;
        } else if (part == "weapon") {
            _weaponAnimator = animator;
        } else {
            Log::Error("对象" + model + "Animator组件名称错误");
        }
    }

    const auto check = [&](const Animator* animator, const char* part) {
        if (!animator || animator->controller) return;
        Log::Error(model + " 模型在" + part + "下Animator组件缺少controller, 请美术查一下");
    };
    check(_bodyAnimator, "Body");
    check(_weaponAnimator, "Weapon");
}

void BattleUnit3D::InitHangPoint(Transform& root) {
    for (Transform* part : root.sceneObject->AllBelow<Transform>(true)) {
        if (part->sceneObject->name != "eff_fire_00") continue;
        _fireHangPoint = part;
        return;
    }
    Log::Error(root.sceneObject->name + " 模型没有 eff_fire_00 挂点，请美术检查一下");
}

void BattleUnit3D::InitEffect(Transform& root) {
    _fireEffect = root.Find("Root/weapon/effect");
    PlayFireEffect(false);
}

void BattleUnit3D::Turn(Vector2 dir) {
    transform->SetAngles({0, 0, STATE_ROTATION.at(MapDirections::GetStateIndex(dir))});
}

void BattleUnit3D::Fire(Vector3 targetPosition) {
    BaseBattleUnit::Fire(targetPosition);
    LookAt(targetPosition);
    CrossFade(AnimatorType::Both, AttackNameHash, modelCrossFade);
    PlayFireEffect(true);
    StartRoutine(IdleSoon());
}

// Also where it has died meanwhile.
engine::Routine BattleUnit3D::IdleSoon() {
    co_await engine::Seconds(0.8f);
    CrossFade(AnimatorType::Both, IdleNameHash, modelCrossFade);
}

void BattleUnit3D::LookAt(Vector3 targetPosition) const {
    Transform* aimed = _weaponTrans ? _weaponTrans : _bodyTrans;
    if (!aimed) return;
    const float angle = AngleSigned(-transform->Up(), targetPosition - transform->Position(), transform->Forward());
    aimed->SetLocalAngles({0, angle, 0});
}

void BattleUnit3D::OnDead() {
    BaseBattleUnit::OnDead();
    CrossFade(AnimatorType::Both, DieNameHash, modelCrossFade);
}

engine::Routine BattleUnit3D::FadeOut() {
    if (_colorAdjustor) {
        for (engine::Renderer* renderer : _colorAdjustor->renderer) {
            if (renderer && _pack) renderer->sharedMaterials = _pack->materials;
        }
        _colorAdjustor->DOColor({1, 1, 1, 0}, 1);
    }
    const Transform* rotor =
        Type == BattleUnitType::Helicopter ? transform->Find("Root/body/Bone002/Bone001") : nullptr;
    if (rotor) rotor->sceneObject->SetActive(false);

    co_await engine::Seconds(1.2f);
    Dispose();
}

void BattleUnit3D::CrossFade(AnimatorType animatorType, int stateNameHash, float transitionDuration) const {
    const auto fade = [&](AnimatorType part, Animator* animator) {
        if (!animator || (animatorType != part && animatorType != AnimatorType::Both)) return;
        animator->CrossFade(stateNameHash, transitionDuration);
    };
    fade(AnimatorType::Body, _bodyAnimator);
    fade(AnimatorType::Weapon, _weaponAnimator);
}

void BattleUnit3D::SetAnimatorFloat(int paramNameHash, float value) const {
    for (Animator* animator : {_weaponAnimator.Get(), _bodyAnimator.Get()}) {
        if (animator && HaveParameter(*animator, paramNameHash)) animator->SetFloat(paramNameHash, value);
    }
}

bool BattleUnit3D::HaveParameter(const Animator& animator, int parameterId) {
    return animator.controller && animator.controller->HasParameter(parameterId);
}

float BattleUnit3D::AngleSigned(Vector3 from, Vector3 to, Vector3 axis) {
    return engine::Atan2(Dot(axis, Cross(from, to)), Dot(from, to)) * engine::RadiansToDegrees;
}

}  // namespace game::Guide::Battle
