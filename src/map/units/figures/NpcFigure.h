#pragma once

#include "engine/scene/Transform.h"
#include "foundation/Engine.h"

namespace game {

class Battle2DElementInfo;

// What the members of a troop and the units of its battle share: a figure, its state, and a straight walk.
class NpcFigure : public Object {
public:
    enum class State { None, Idle, Walk, Battle, Die };
    BOOST_DESCRIBE_NESTED_ENUM(State, None, Idle, Walk, Battle, Die)

    struct StateContext {
        State state = State::None;
        Vector3 targetPosition;  // local for a walk

        BOOST_DESCRIBE_CLASS(StateContext, (), (state, targetPosition), (), ())
    };

    void OnScale(float scale) const;
    State state() const { return _state; }

    Weak<Transform> transform;
    float speed;  // units a second

protected:
    NpcFigure(Transform* figure, float walkingSpeed, State first)
        : transform(figure), speed(walkingSpeed), _state(first) {}

    // None leaves the state as it is. A walk begins where the figure stands.
    void Enter(const StateContext& context);
    float TakeStep();  // how far this frame's goes

    Battle2DElementInfo* ElementInfo();  // null for a figure without one, which plays nothing
    void PlayState();

    float _distance = 0;  // left to walk
    Vector2 _targetDirection;

private:
    State _state;
    Weak<Battle2DElementInfo> _elementInfo;

    BOOST_DESCRIBE_CLASS(NpcFigure, (), (OnScale, state, transform, speed), (), ())
};

}  // namespace game
