#pragma once

#include "map/units/figures/BattleElementInfo.h"
#include "map/units/tutorial/BattleEnums.h"

namespace engine {
class ParticleSystem;
}

namespace game {

// The shot of a ranged figure: particles that are turned to the direction of each attack, always from how they were
// authored. Without them nothing happens.
class RangedShot {
public:
    void OnEnterAttack(int stateIndex) const;  // one of the eight directions
    void OnFire() const;                       // for a mark of the attack's clip
    void OnExitAttack() const;
    void ResetInfo() const { OnExitAttack(); }

    Weak<engine::ParticleSystem> bullet;

protected:
    void RememberShot();

private:
    Vector3 _initVelocity, _initForce, _initRot;

    BOOST_DESCRIBE_CLASS(RangedShot, (), (OnEnterAttack, OnFire, OnExitAttack, ResetInfo, bullet), (), ())
};

class RangedBattleElementInfo : public BattleElementInfo, public RangedShot {
protected:
    void DoAwake() override { RememberShot(); }

    BOOST_DESCRIBE_CLASS(RangedBattleElementInfo, (BattleElementInfo, RangedShot), (), (), ())
};

// Unlike that of its base, its animator begins anew after the figure was hidden.
class RangedBattle2DElementInfo : public Battle2DElementInfo, public RangedShot {
protected:
    void DoAwake() override { RememberShot(); }

    BOOST_DESCRIBE_CLASS(RangedBattle2DElementInfo, (Battle2DElementInfo, RangedShot), (), (), ())
};

// On a figure of the tutorial's formations. Its shot shows while it attacks.
class GuideBattleElementInfo : public Component {
public:
    void Initialize(Vector3 velocity, Vector3 force) const;
    void Play(Guide::Battle::MapArmyBodyState bodyState, int stateIndex, int /*layer*/, float /*normlizedTime*/) const;
    void OnFire() const;

    Weak<engine::Animator> ani;
    Weak<engine::ParticleSystem> bullet;

    BOOST_DESCRIBE_CLASS(GuideBattleElementInfo, (Component), (Initialize, Play, OnFire, ani, bullet), (), ())
};

class BattleFormInfo : public Component {
public:
    Weak<BattleElementInfo> leader;
    std::vector<Weak<BattleElementInfo>> elements;

    BOOST_DESCRIBE_CLASS(BattleFormInfo, (Component), (leader, elements), (), ())
};

class GuideBattleFormGenerator : public Component {
public:
    void Execute() const;  // all copies stand at its own place

    int num = 0;
    Weak<SceneObject> template_;

    BOOST_DESCRIBE_CLASS(GuideBattleFormGenerator, (Component), (Execute, num, template_), (), ())
};

}  // namespace game
