#pragma once

#include "engine/animation/AnimatorController.h"
#include "foundation/Engine.h"

// Behaviours for the states of an animation controller, which give a figure a life of its own. Their times pass
// faster in a state that plays faster.

namespace game {

// Keeps the animator's "IsOver" false until the time has passed.
class WaitForSecondState : public engine::StateBehaviour {
public:
    void OnEnter(engine::Animator& animator, const engine::StateInfo&) override;
    void OnUpdate(engine::Animator& animator, const engine::StateInfo& info) override;

    float waitTime = 1;

private:
    double _startTime = 0;

    BOOST_DESCRIBE_CLASS(WaitForSecondState, (engine::StateBehaviour), (waitTime), (), ())
};

// Sets one of its triggers, chosen by chance, once in each stay.
class NextStateBehaviour : public engine::StateBehaviour {
public:
    std::vector<std::string> nextStates;

protected:
    void BeginWait(engine::Animator& animator, const engine::StateInfo& info, float seconds);
    bool TriggerWhenDue(engine::Animator& animator);  // whether the wait is over

private:
    double _dueTime = 0;
    std::optional<int> _nextStateId;

    BOOST_DESCRIBE_CLASS(NextStateBehaviour, (engine::StateBehaviour), (nextStates), (), ())
};

class RandomWaitForSecondState : public NextStateBehaviour {
public:
    void OnEnter(engine::Animator& animator, const engine::StateInfo& info) override;
    void OnUpdate(engine::Animator& animator, const engine::StateInfo&) override { TriggerWhenDue(animator); }

    float minWaitTime = 1, maxWaitTime = 1;

    BOOST_DESCRIBE_CLASS(RandomWaitForSecondState, (NextStateBehaviour), (minWaitTime, maxWaitTime), (), ())
};

// Walks the object out to a circle around its parent's origin and back, again and again, until its time is over.
// Unturned it faces -y.
class RandomWalkInXYPlane : public NextStateBehaviour {
public:
    void OnEnter(engine::Animator& animator, const engine::StateInfo& info) override;
    void OnUpdate(engine::Animator& animator, const engine::StateInfo&) override;

    float walkTime = 1, walkRange = 1, walkSpeed = 1;
    float turnSpeed = 45;  // degrees a second; it walks the new way at once

private:
    void ResetDestination(Vector2 position);

    Vector2 _forward, _nextDestination;
    float _curRotZ = 0, _nextRotZ = 0;

    BOOST_DESCRIBE_CLASS(RandomWalkInXYPlane, (NextStateBehaviour), (walkTime, walkRange, walkSpeed, turnSpeed), (), ())
};

}  // namespace game
