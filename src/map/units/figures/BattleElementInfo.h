#pragma once

#include "engine/animation/Animator.h"
#include "foundation/Engine.h"

namespace game {

// On a figure: the parts that whoever animates it needs.
class BattleElementInfo : public Component {
public:
    void AdjustShadowDirection(int stateIndex) const;  // one of the eight directions

    Weak<engine::Animator> ani;  // these two are taken at its creation
    Vector3 initPos;
    Weak<Transform> shadow;
    Weak<Transform> hitEffectPos;

protected:
    void OnCreated() override;
    virtual void DoAwake() {}

    BOOST_DESCRIBE_CLASS(BattleElementInfo, (Component), (AdjustShadowDirection, ani, initPos, shadow, hitEffectPos),
                         (), ())
};

// Its animator keeps its state while the figure is hidden.
class Battle2DElementInfo : public BattleElementInfo {
public:
    void Play(std::string_view state) const;  // nothing without an animator

protected:
    void DoAwake() override;

    BOOST_DESCRIBE_CLASS(Battle2DElementInfo, (BattleElementInfo), (), (), ())
};

}  // namespace game
