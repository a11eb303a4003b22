#include "map/framework/camera/CameraStates.h"

#include "engine/scene/Transform.h"
#include "engine/time/Clock.h"
#include "map/framework/camera/CameraManager.h"
#include "map/framework/camera/CameraUtil.h"

namespace game {
namespace {

// Held, since a listener may recycle the manager.
Ref<CameraContext> ContextOf(FSM::StateMachine& machine) {
    const Ref<CameraContext> context = machine.Blackboard->GetData(CameraConst::CAMERA_CONTEXT).As<CameraContext*>();
    if (!context || !context->cameraConfig) throw std::logic_error("the camera's state machine has no context");
    return context;
}

float SecondsSince(double& last) {
    const double now = engine::Clock::Now();
    return static_cast<float>(now - std::exchange(last, now));
}

void StepPan(CameraContext& context) {
    constexpr float arrived = 0.00003f;  // a squared distance
    const Vector3 rest = context.ClampPosition(context.nextSwipePos) - context.position();
    if (rest != Vector3::Zero()) context.set_position(context.position() + rest * context.stepFactor);
    context.needMove = rest.SquaredLength() > arrived;
}

// Outward by even steps, inward by a share of the rest.
void StepZoom(CameraContext& context) {
    const float scale = context.curScale(), target = context.ClampScale(context.nextZ);  // the range may be new
    if (std::abs(target - scale) <= 0.01f) {
        context.needScale = false;
        if (scale != target) context.StepScale(target);
    } else if (context.scaleStep > 0) {
        context.StepScale(std::min(scale + context.scaleStep, target));
    } else {
        context.StepScale(std::max(scale + (target - scale) * context.stepFactor, target));
    }
}

}  // namespace

void CameraIdleState::OnEnter(FSM::StateMachine& machine, int) {
    const auto context = ContextOf(machine);
    _totalTime = context->cameraConfig->DAMPING_TIME;
    if (!context->continueScroll) return;
    const ScrollMoveContext& glide = context->scrollMoveContext;
    _startTime = _lastTime = glide.totalTime;
    _initSpeed = glide.currentTime;
    _dir = glide.startPos;
}

void CameraIdleState::Execute(FSM::StateMachine& machine) {
    const auto context = ContextOf(machine);
    if (context->continueScroll) {
        const float seconds = SecondsSince(_lastTime), passed = static_cast<float>(_lastTime - _startTime);
        const float left = _totalTime > 0 ? 1 - engine::Clamp(passed / _totalTime, 0, _totalTime) : 0;
        context->set_position(context->position() + engine::ToVector3(_dir * (seconds * _initSpeed * left * left)));
        context->continueScroll = passed <= _totalTime;
    }
    context->BoundsChecking();
}

void CameraIdleState::OnExit(FSM::StateMachine& machine) {
    ContextOf(machine)->continueScroll = false;
}

void CameraPinchState::Execute(FSM::StateMachine& machine) {
    ContextOf(machine)->DoPinch();
}

void CameraPinchState::OnExit(FSM::StateMachine& machine) {
    ContextOf(machine)->pinchNew = false;
}

void CameraSwipeState::OnEnter(FSM::StateMachine& machine, int) {
    const auto context = ContextOf(machine);
    _prevGesturePos = context->curGesturePos;
    _lastOffset = {};
    _nextSwipePos = context->position();
}

void CameraSwipeState::Execute(FSM::StateMachine& machine) {
    const auto context = ContextOf(machine);
    _lastOffset = CameraUtil::PanFor(*context->mainCamera, _prevGesturePos, context->curGesturePos);
    _nextSwipePos += engine::ToVector3(_lastOffset);
    _prevGesturePos = context->curGesturePos;
    context->set_position(_nextSwipePos);
    context->BoundsChecking();
}

void CameraSwipeState::OnExit(FSM::StateMachine& machine) {
    const auto context = ContextOf(machine);

    // The engine gives a finger's leaving a frame of its own, in which it stands still.
    const Vector2 offset = context->curGesturePos == _prevGesturePos
                               ? _lastOffset
                               : CameraUtil::PanFor(*context->mainCamera, _prevGesturePos, context->curGesturePos);
    const float speed = context->deltaTime > 0 ? offset.Length() / context->deltaTime : 0;
    if (!(speed > 0)) return;
    context->continueScroll = true;
    context->scrollMoveContext = {
        .startPos = offset.Normalised(), .endPos = {}, .currentTime = speed, .totalTime = engine::Clock::Now()};
}

void CameraMoveState::OnEnter(FSM::StateMachine& machine, int) {
    const auto context = ContextOf(machine);
    _onMapMoveComplete = std::exchange(context->onMapMoveComplete, nullptr);
    _moveFinish = context->moveIsNew = false;
    context->PaceZoom();  // a pinch may have gone on until now
}

void CameraMoveState::Execute(FSM::StateMachine& machine) {
    const auto context = ContextOf(machine);
    if (context->needMove) StepPan(*context);
    if (context->needScale) StepZoom(*context);
    if (std::exchange(context->moveIsNew, false)) {
        const auto replaced = std::exchange(_onMapMoveComplete, std::exchange(context->onMapMoveComplete, nullptr));
        if (replaced) replaced(false, context->transform->LocalPosition());
    }
    _moveFinish = !context->needMove && !context->needScale;
    if (_moveFinish) machine.SetParamValue(CameraManager::B_MOVE, false);
}

void CameraMoveState::OnExit(FSM::StateMachine& machine) {
    const auto done = std::exchange(_onMapMoveComplete, nullptr);
    if (done) done(_moveFinish, ContextOf(machine)->transform->LocalPosition());
}

void CameraOutOfScaleState::OnEnter(FSM::StateMachine&, int) {
    _lastTime = engine::Clock::Now();
}

void CameraOutOfScaleState::Execute(FSM::StateMachine& machine) {
    constexpr float speed = 5;
    const auto context = ContextOf(machine);
    const CameraLevels levels = context->cameraConfig->mapCameraInfo;
    const float scale = context->curScale() + SecondsSince(_lastTime) * speed;
    context->ChangeScale(engine::Clamp(scale, LevelAt(levels, 0).z, LevelAt(levels, 1).z), /*ignoreLimit=*/true);
}

}  // namespace game
