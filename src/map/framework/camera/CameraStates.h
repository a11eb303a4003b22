#pragma once

// The states of the map's camera. Each finds the CameraContext on its machine's blackboard.

#include "map/framework/camera/CameraRules.h"
#include "map/framework/fsm/StateMachine.h"

namespace game {

namespace FSM = ZIV::Framework::FSM;

struct CameraConst {
    static constexpr int IdleState = 1, PinchState = 2, SwipeState = 3, DamppingState = 4, MoveState = 5,
                         OutOfScaleState = 6;
    static constexpr std::string_view CAMERA_CONTEXT = "CameraContext";
};
BOOST_DESCRIBE_STRUCT(CameraConst, (),
                      (IdleState, PinchState, SwipeState, DamppingState, MoveState, OutOfScaleState, CAMERA_CONTEXT))

// Glides on after a swipe, ever slower, and keeps the camera within its bounds.
class CameraIdleState : public FSM::State {
public:
    int id() const override { return CameraConst::IdleState; }
    void OnEnter(FSM::StateMachine& machine, int) override;
    void Execute(FSM::StateMachine& machine) override;
    void OnExit(FSM::StateMachine& machine) override;  // ends the glide

    float InOutExpoEase(float time, float duration) const { return GlideEase(time, duration); }

private:
    double _startTime = 0, _lastTime = 0;
    float _totalTime = 1, _initSpeed = 0;
    Vector2 _dir;

    BOOST_DESCRIBE_CLASS(CameraIdleState, (FSM::State), (InOutExpoEase), (), ())
};

class CameraPinchState : public FSM::State {
public:
    int id() const override { return CameraConst::PinchState; }
    void OnEnter(FSM::StateMachine& machine, int) override { Execute(machine); }
    void Execute(FSM::StateMachine& machine) override;
    void OnExit(FSM::StateMachine& machine) override;

    BOOST_DESCRIBE_CLASS(CameraPinchState, (FSM::State), (), (), ())
};

// The ground under the finger follows it. Its last step becomes the glide.
class CameraSwipeState : public FSM::State {
public:
    int id() const override { return CameraConst::SwipeState; }
    void OnEnter(FSM::StateMachine& machine, int) override;
    void Execute(FSM::StateMachine& machine) override;
    void OnExit(FSM::StateMachine& machine) override;

private:
    Vector2 _prevGesturePos, _lastOffset;
    Vector3 _nextSwipePos;  // may lie beyond the bounds: the finger has to come back from there

    BOOST_DESCRIBE_CLASS(CameraSwipeState, (FSM::State), (), (), ())
};

// Carries out the context's move, as far as the camera may go, and reports at the exit with its local position.
class CameraMoveState : public FSM::State {
public:
    int id() const override { return CameraConst::MoveState; }
    void OnEnter(FSM::StateMachine& machine, int) override;
    void Execute(FSM::StateMachine& machine) override;
    void OnExit(FSM::StateMachine& machine) override;

private:
    CameraMoveCallback _onMapMoveComplete;
    bool _moveFinish = false;

    BOOST_DESCRIBE_CLASS(CameraMoveState, (FSM::State), (), (), ())
};

// CameraManager has no use for the last two.

// Like the idle state, but the glide outlasts it.
class CameraDampingState : public CameraIdleState {
public:
    int id() const override { return CameraConst::DamppingState; }
    void OnExit(FSM::StateMachine&) override {}

    BOOST_DESCRIBE_CLASS(CameraDampingState, (CameraIdleState), (), (), ())
};

// Backs away to the end of level 0.
class CameraOutOfScaleState : public FSM::State {
public:
    int id() const override { return CameraConst::OutOfScaleState; }
    void OnEnter(FSM::StateMachine&, int) override;
    void Execute(FSM::StateMachine& machine) override;
    void OnExit(FSM::StateMachine&) override {}

private:
    double _lastTime = 0;

    BOOST_DESCRIBE_CLASS(CameraOutOfScaleState, (FSM::State), (), (), ())
};

}  // namespace game
