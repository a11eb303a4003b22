#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/time/Timer.h"
#include "foundation/Engine.h"

namespace engine {
class Animator;
}

namespace game {

class CustomSkinnedMeshRenderer;
class SmartZombieRenderer;
class WallSurroundZombieSpwan;

// What the zombies at a wall share: they stand for a while, and walk straight to a place. All is local to the parent
// of `trans`, and without that they do nothing.
class WallWalker : public Component {
public:
    Weak<Transform> trans;
    float speed = 0;  // units a second
    Vector3 standRot;
    float maxWalkStartInterval = 3, minWalkStartInterval = 10;  // seconds, in either order

protected:
    float DrawInterval() const;
    void HeadFor(Vector3 target, Vector3 up);
    bool HasArrived() const { return trans->LocalPosition() == _walkToPos; }
    void StepAhead() const;

private:
    Vector3 _walkToPos;

    BOOST_DESCRIBE_CLASS(WallWalker, (Component), (trans, speed, standRot, maxWalkStartInterval, minWalkStartInterval),
                         (), ())
};

// Stands, wanders and attacks in turn, within the rectangles of its spawner. It hits once in each loop of its attack.
class WallZombieAnimController : public WallWalker {
public:
    enum class WallZombieState { Invalid, Wander, Idle, Attack };
    BOOST_DESCRIBE_NESTED_ENUM(WallZombieState, Invalid, Wander, Idle, Attack)

    void StartAnim();
    void ResetToNewBornPosition();
    void RandomNextState();

    WallZombieState state = WallZombieState::Invalid;  // it is entered after the frame's updates
    Weak<WallSurroundZombieSpwan> spawner;
    Weak<engine::Animator> animator;  // these two: unless told, the first below it
    Weak<CustomSkinnedMeshRenderer> m_skinn;
    std::string attackAnimParam = "attack";
    bool idleAutoWalk = true, attackAutoWalk = true;  // else it stays in that state
    float attackAtNormalizedTime = 0.5f;

protected:
    void OnCreated() override;

private:
    void OnAfterFrame() override;
    void StartStand();
    void StartWalk();
    void StartAttack();
    bool DoWalking();
    void DoAttack();
    void Animate(const char* name, std::string_view trigger) const;
    bool IsTimeUp() const;

    WallZombieState _lastState = WallZombieState::Invalid;
    double _standStartTime = 0, _autoWalkIntervel = 0;
    bool _isAttacking = false, _attackEventSent = false;

    BOOST_DESCRIBE_CLASS(WallZombieAnimController, (WallWalker),
                         (StartAnim, ResetToNewBornPosition, RandomNextState, state, spawner, animator, m_skinn,
                          attackAnimParam, idleAutoWalk, attackAutoWalk, attackAtNormalizedTime),
                         (), ())
};

// Only stands and wanders.
class WallZombieAnimController_NEW : public WallWalker {
public:
    void StartAnim();
    void Stand();
    void DoWalk();

    Weak<SmartZombieRenderer> zombieRenderer;
    Vector2 minPos{-0.0616f, -0.0641f}, maxPos{0.0159f, -0.0595f};
    float z = 0.0234f;

protected:
    void OnDestroyed() override { _doWalkHandle.Cancel(); }

private:
    void OnAfterFrame() override;

    engine::TimerHandle _doWalkHandle;
    bool _standing = false;

    BOOST_DESCRIBE_CLASS(WallZombieAnimController_NEW, (WallWalker),
                         (StartAnim, Stand, DoWalk, zombieRenderer, minPos, maxPos, z), (), ())
};

}  // namespace game
