#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"
#include "map/framework/layout/MapDirections.h"
#include "map/units/tutorial/BattleEnums.h"

namespace engine {
class Animator;
class SpriteRenderer;
}  // namespace engine

namespace game {
class MeshResourceSetPack;
class NormalRendererColorAdjustor;
}  // namespace game

namespace game::Guide::Battle {

// A puppet of the tutorial battle, on an instance from the ResourceFacade: it shoots and dies when it is told to. Any
// part of its template may be missing. Main thread only.
class BaseBattleUnit : public Component {
public:
    static constexpr float DeadTime = 1;  // seconds from OnDead to DeadFade

    // The pack has the materials with which models fade.
    virtual void Init(bool unDead, BattleUnitType type, BattleSideType battleSideType, MeshResourceSetPack* pack);
    void InitSelect();  // the marker at its feet, in its side's colour
    void EnableSelect(bool enable) { ShowEffect(_select, enable); }

    virtual void SetLocalPosition(Vector3 pos) { transform->SetLocalPosition(pos); }
    virtual void Turn(Vector2 /*dir*/) {}
    virtual void Play(MapArmyBodyState /*bodyState*/, Vector2 /*dir*/) {}

    virtual void Fire(Vector3 targetPosition) { CreateBullet(FireStartPoint(), targetPosition); }
    virtual Vector3 FireStartPoint() const { return transform->Position(); }
    void CreateBullet(Vector3 startPosition, Vector3 targetPosition) const;

    virtual void OnDead();
    virtual void DeadFade() { Dispose(); }
    void Dispose();  // at any time; its object goes too

    // Paths are empty for none.
    static std::string GetBullet(BattleUnitType type);
    static BulletFlyType GetBulletFlyType(BattleUnitType type);
    static float GetBulletSpeed(BattleUnitType type);
    static std::string GetBulletHitEffect(BattleUnitType type);  // drawn anew
    static std::string GetFireEffect(BattleUnitType type);
    static std::string GetBombEffect(BattleUnitType type);

    bool IsDead = false;
    bool IsUndead = false;  // it is the hero; that dies all the same
    BattleUnitType Type = BattleUnitType::Soldier;
    BattleSideType sideType = BattleSideType::Self;

protected:
    static void ShowEffect(Weak<Transform> effect, bool shown);  // from its start

    Weak<MeshResourceSetPack> _pack;

private:
    engine::Routine FadeSoon();
    void RecycleBombEffect();

    Weak<Transform> _select;
    Weak<SceneObject> _bombEffectGo;

    BOOST_DESCRIBE_CLASS(BaseBattleUnit, (Component),
                         (DeadTime, Init, InitSelect, EnableSelect, SetLocalPosition, Turn, Play, Fire, FireStartPoint,
                          CreateBullet, OnDead, DeadFade, Dispose, GetBullet, GetBulletFlyType, GetBulletSpeed,
                          GetBulletHitEffect, GetFireEffect, GetBombEffect, IsDead, IsUndead, Type, sideType),
                         (), ())
};

// A sprite, with a state for each thing that it does in each direction.
class BattleUnit : public BaseBattleUnit {
public:
    void Init(bool unDead, BattleUnitType type, BattleSideType battleSideType, MeshResourceSetPack* pack) override;
    void Turn(Vector2 dir) override { Play(_currentBodyState, dir); }
    void Play(MapArmyBodyState bodyState, Vector2 dir) override;
    void Fire(Vector3 targetPosition) override;  // it attacks until the next Play
    void OnDead() override;

    void Flip(Vector2 dir);
    void PlayAnimation(MapArmyBodyState bodyState, int stateIndex) const;

private:
    Weak<engine::Animator> _animator;
    Weak<engine::SpriteRenderer> _spriteRender;
    MapArmyBodyState _currentBodyState = MapArmyBodyState::Walk;
    int _stateIndex = 0;

    BOOST_DESCRIBE_CLASS(BattleUnit, (BaseBattleUnit), (Flip, PlayAnimation), (), ())
};

BOOST_DEFINE_ENUM_CLASS(AnimatorType, Body, Weapon, Both)

// A model, which turns as a whole, aims its weapon, and fades out when it is dead. What is wrong with its template is
// logged for the artists.
class BattleUnit3D : public BaseBattleUnit {
public:
    static constexpr std::array<float, 8> STATE_ROTATION = MapDirections::STATE_ADD_ROTATION;

    void Init(bool unDead, BattleUnitType type, BattleSideType battleSideType, MeshResourceSetPack* pack) override;
    void InitAnimator(Transform& trans);  // one, or two on objects named "body" and "weapon"
    void InitHangPoint(Transform& root);
    void InitEffect(Transform& root);

    void Turn(Vector2 dir) override;
    void Play(MapArmyBodyState, Vector2 dir) override { Turn(dir); }
    void Fire(Vector3 targetPosition) override;
    Vector3 FireStartPoint() const override {
        return _fireHangPoint ? _fireHangPoint->Position() : transform->Position();
    }
    void LookAt(Vector3 targetPosition) const;
    void PlayFireEffect(bool play) { ShowEffect(_fireEffect, play); }
    void OnDead() override;
    void DeadFade() override { StartRoutine(FadeOut()); }

    // Animators that lack the state or the parameter are left alone.
    void CrossFade(AnimatorType animatorType, int stateNameHash, float transitionDuration) const;
    void SetAnimatorFloat(int paramNameHash, float value) const;
    static bool HaveParameter(const engine::Animator& animator, int parameterId);

    static float AngleSigned(Vector3 from, Vector3 to, Vector3 axis);

    int IdleNameHash = 0, AttackNameHash = 0, DieNameHash = 0;

private:
    engine::Routine IdleSoon();
    engine::Routine FadeOut();

    Weak<Transform> _bodyTrans, _weaponTrans, _fireEffect, _fireHangPoint;
    Weak<NormalRendererColorAdjustor> _colorAdjustor;
    Weak<engine::Animator> _bodyAnimator, _weaponAnimator;

    BOOST_DESCRIBE_CLASS(BattleUnit3D, (BaseBattleUnit),
                         (STATE_ROTATION, InitAnimator, InitHangPoint, InitEffect, LookAt, PlayFireEffect, CrossFade,
                          SetAnimatorFloat, HaveParameter, AngleSigned, IdleNameHash, AttackNameHash, DieNameHash),
                         (), ())
};

}  // namespace game::Guide::Battle
