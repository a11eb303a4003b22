#pragma once

#include "engine/animation/AnimationClip.h"

namespace engine {

class Animator;

struct StateInfo {
    bool Is(std::string_view name) const;

    int hash = 0;      // of its name; 0 where there is no state
    float time = 0;    // in lengths of the state; grows past 1
    float length = 0;  // seconds; 1 for a state without a clip
    float speed = 1;
};
BOOST_DESCRIBE_STRUCT(StateInfo, (), (Is, hash, time, length, speed))

// Hears of one state. Each animator has a copy of its own.
class StateBehaviour : public virtual Object {
public:
    virtual Ref<StateBehaviour> Copy() const;  // from the described fields, so the class must be listed

    virtual void OnEnter(Animator&, const StateInfo&) {}
    virtual void OnUpdate(Animator&, const StateInfo&) {}  // in each frame after that of the entry
    virtual void OnExit(Animator&, const StateInfo&) {}

    BOOST_DESCRIBE_CLASS(StateBehaviour, (), (Copy, OnEnter, OnUpdate, OnExit), (), ())
};

// Is taken when all that it names holds; one that names nothing, at the state's end.
struct Transition {
    std::string to;
    std::string trigger;  // is used up
    std::string whenTrue;
    std::string whenFalse;
    std::string number;  // a float parameter, which must lie between these two
    std::optional<float> above, below;
    std::optional<float> after;  // the state's time
};
BOOST_DESCRIBE_STRUCT(Transition, (), (to, trigger, whenTrue, whenFalse, number, above, below, after))

struct AnimatorState {
    std::string name;
    Ref<AnimationClip> clip;
    bool loop = false;  // also where the clip itself doesn't
    float speed = 1;
    std::vector<Transition> transitions;
    std::vector<Ref<StateBehaviour>> behaviours;
};
BOOST_DESCRIBE_STRUCT(AnimatorState, (), (name, clip, loop, speed, transitions, behaviours))

class AnimatorController : public DataAsset {
public:
    std::vector<AnimationClip*> Clips() const;  // in the order of the states
    bool HasParameter(int hash) const;

    std::vector<AnimatorState> states;    // it begins in the first
    std::vector<Transition> transitions;  // from every state, before the state's own
    std::vector<std::string> parameters;  // beside those that transitions name

    BOOST_DESCRIBE_CLASS(AnimatorController, (DataAsset), (Clips, HasParameter, states, transitions, parameters), (),
                         ())
};

}  // namespace engine
