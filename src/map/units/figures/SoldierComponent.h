#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"
#include "map/units/figures/AnimationConfig.h"

namespace game {

// On a soldier's slot in a march. At its creation it makes the figure its sibling, and from then on places it by the
// march's heading: degrees counter-clockwise from the x axis. Main thread only.
class SoldierComponent : public Component {
public:
    enum class SoldierState { Walking, WalkingToFire, Firing, Victory, WalkingToGathring, Gathring, Return };
    BOOST_DESCRIBE_NESTED_ENUM(SoldierState, Walking, WalkingToFire, Firing, Victory, WalkingToGathring, Gathring,
                               Return)

    void LookAt(float angle);         // walks in its slot
    void Fire();                      // goes to the fire point, and attacks there
    void Victory(bool needGathring);  // cheers, and then perhaps goes to collect

    // Both turn it round, and take it to its slot mirrored in x.
    void Return(float angle) { GoBack(angle, AnimationConfig::Walk); }
    void Lose(float angle) { GoBack(angle, AnimationConfig::Retreat); }

    void SetRotation(float angle);
    void SetPosition(Vector3 fromSlot) const;
    void PlayAnimation(int row) const;

    SoldierState state() const { return _state; }

    Weak<SceneObject> model;
    Weak<Transform> firePoint, gatheringPoint;  // their local positions count from the slot

protected:
    void OnCreated() override;

private:
    void OnFrame() override;
    void Enter(SoldierState state);
    void GoBack(float angle, int row);
    float Advance(float seconds);  // the share of so long a state that is over
    Vector3 InHeading(Vector3 place) const;

    Weak<engine::Animator> _animator;
    SoldierState _state = SoldierState::Walking;
    float _targetAngle = 0;
    int _dirPhase = 0;
    float _time = 0;
    bool _needGathring = false;
    Vector3 _start, _end;

    BOOST_DESCRIBE_CLASS(SoldierComponent, (Component),
                         (LookAt, Fire, Victory, Return, Lose, SetRotation, SetPosition, PlayAnimation, state, model,
                          firePoint, gatheringPoint),
                         (), ())
};

}  // namespace game
