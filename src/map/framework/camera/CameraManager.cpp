#include "map/framework/camera/CameraManager.h"

#include "engine/core/Log.h"
#include "engine/input/Gestures.h"
#include "foundation/log/OutputLogger.h"
#include "map/framework/camera/CameraStates.h"
#include "map/framework/layout/MapUtils.h"

namespace game {
namespace {

using engine::Gesture;
using engine::Gestures;

Ref<FSM::Condition> WhenFlag(std::string_view parameter, bool value) {
    return FSM::Condition::Make(std::string(parameter), value, FSM::ConditionType::Equals);
}

Ref<FSM::Condition> WhenPredicate(std::string_view parameter) {
    return FSM::Condition::Make(std::string(parameter), {}, FSM::ConditionType::Func);
}

// Of those that leave one state, the earlier wins.
constexpr struct {
    int from, to;
    const Ref<FSM::Condition>& condition;
} cameraTransitions[] = {
    {CameraConst::IdleState, CameraConst::SwipeState, CameraManager::CON_SWIPE_TRUE},
    {CameraConst::SwipeState, CameraConst::IdleState, CameraManager::CON_SWIPE_FALSE},
    {CameraConst::IdleState, CameraConst::PinchState, CameraManager::CON_PINCH_TRUE},
    {CameraConst::SwipeState, CameraConst::PinchState, CameraManager::CON_PINCH_TRUE},
    {CameraConst::PinchState, CameraConst::IdleState, CameraManager::CON_PINCH_FALSE},
    {CameraConst::IdleState, CameraConst::MoveState, CameraManager::CON_MOVE_TRUE},
    {CameraConst::SwipeState, CameraConst::MoveState, CameraManager::CON_MOVE_TRUE},
    {CameraConst::PinchState, CameraConst::MoveState, CameraManager::CON_MOVE_TRUE},
    {CameraConst::MoveState, CameraConst::IdleState, CameraManager::CON_MOVE_FALSE},
};

Ref<FSM::StateMachine> MakeCameraMachine(const Ref<CameraContext>& context) {
    const auto machine = MakeRef<FSM::StateMachine>();
    machine->AddState(*MakeRef<CameraIdleState>(), /*isDefault=*/true);
    machine->AddState(*MakeRef<CameraPinchState>());
    machine->AddState(*MakeRef<CameraSwipeState>());
    machine->AddState(*MakeRef<CameraMoveState>());
    machine->Blackboard->AddData(std::string(CameraConst::CAMERA_CONTEXT), context);

    for (const std::string_view name : {CameraManager::B_SWIPE, CameraManager::B_PINCH, CameraManager::B_MOVE}) {
        machine->AddParam(MakeRef<FSM::ParamBoolean>(std::string(name)).Get());
    }
    for (const std::string_view name : {CameraManager::F_SCALE_1, CameraManager::F_SCALE_2}) {
        const auto test = [context, below = name == CameraManager::F_SCALE_1](Ref<engine::List>) {
            return (context->curScale() < context->minScale) == below;
        };
        machine->AddParam(MakeRef<FSM::ParamFunc>(std::string(name), test).Get());
    }
    for (const auto& [from, to, condition] : cameraTransitions) machine->SetTransition(from, to, {condition});
    return machine;
}

}  // namespace

const Ref<FSM::Condition> CameraManager::CON_SWIPE_TRUE = WhenFlag(B_SWIPE, true);
const Ref<FSM::Condition> CameraManager::CON_SWIPE_FALSE = WhenFlag(B_SWIPE, false);
const Ref<FSM::Condition> CameraManager::CON_PINCH_TRUE = WhenFlag(B_PINCH, true);
const Ref<FSM::Condition> CameraManager::CON_PINCH_FALSE = WhenFlag(B_PINCH, false);
const Ref<FSM::Condition> CameraManager::CON_MOVE_TRUE = WhenFlag(B_MOVE, true);
const Ref<FSM::Condition> CameraManager::CON_MOVE_FALSE = WhenFlag(B_MOVE, false);
const Ref<FSM::Condition> CameraManager::CON_SCALE_FUN_1 = WhenPredicate(F_SCALE_1);
const Ref<FSM::Condition> CameraManager::CON_SCALE_FUN_2 = WhenPredicate(F_SCALE_2);

CameraManager::CameraManager() = default;
CameraManager::~CameraManager() = default;

void CameraManager::Initialize(engine::Camera& camera, Vector3 defaultCenter, CameraConfig& config, int defaultLevel,
                               float maxScale) {
    if (Initialized()) return;

    // All is in place before Init, whose first report may ask or move the camera.
    const auto context = _context = MakeRef<game::CameraContext>();
    const auto machine = _fsm = MakeCameraMachine(context);
    IsRunning = true;
    try {
        context->Init(camera, OnViewDistanceChanged, defaultCenter, config, defaultLevel, maxScale);
    } catch (...) {
        Recycle();
        throw;
    }
    machine->Start();
}

void CameraManager::Update() {
    if (const auto machine = _fsm; machine && IsRunning) machine->Update();
}

void CameraManager::Recycle() {
    IsRunning = false;
    const auto machine = std::exchange(_fsm, nullptr);
    _context = nullptr;
}

void CameraManager::AddGestureHandlers() {
    OutputLogger::Log("The camera follows gestures", LoggingTarget::Debug);
    if (!_gestures.empty()) return;

    const std::pair<Event<const Gesture&>&, void (CameraManager::*)(const Gesture&)> handlers[] = {
        {Gestures::touchStart, &CameraManager::OnTouchStart},
        {Gestures::swipeStart, &CameraManager::OnSwipeStart},
        {Gestures::dragStart, &CameraManager::OnSwipeStart},
        {Gestures::swipe, &CameraManager::OnSwipe},
        {Gestures::drag, &CameraManager::OnSwipe},
        {Gestures::swipeEnd, &CameraManager::OnSwipeEnd},
        {Gestures::dragEnd, &CameraManager::OnSwipeEnd},
        {Gestures::pinchIn, &CameraManager::OnPinchIn},
        {Gestures::pinchOut, &CameraManager::OnPinchOut},
        {Gestures::pinchEnd, &CameraManager::OnPinchEnd},
    };
    for (const auto& [event, handler] : handlers) _gestures.push_back(event.Add(std::bind_front(handler, this)));
    _gestures.push_back(Gestures::interrupted.Add(std::bind_front(&CameraManager::EndGestures, this)));
}

void CameraManager::RemoveGestureHandlers() {
    OutputLogger::Log("The camera no longer follows gestures", LoggingTarget::Debug);
    if (_gestures.empty()) return;
    _gestures.clear();
    EndGestures();
}

void CameraManager::EndGestures() {
    if (!_context) return;
    _context->continueScroll = false;
    _context->deltaTime = 0;  // or the swipe would glide on
    Set(B_SWIPE, false);
    Set(B_PINCH, false);
    if (CameraState() != CameraConst::MoveState) _fsm->ChangeState(CameraConst::IdleState);
}

void CameraManager::MoveCameraToPosition(Vector3 position, float stepFactor, CameraMoveCallback callback) {
    Move(position, std::nullopt, stepFactor, std::move(callback));
}

void CameraManager::MoveCameraToGrid(Vector2Int grid, float stepFactor, CameraMoveCallback callback) {
    MoveCameraToPosition(MapUtils::GlobalGridPosToWorldPos(grid.x, grid.y), stepFactor, std::move(callback));
}

void CameraManager::MoveCameraScaleTo(float scale, float stepFactor, CameraMoveCallback callback) {
    Move(std::nullopt, scale, stepFactor, std::move(callback));
}

void CameraManager::MoveCameraToPositionWithScale(Vector3 position, float scale, float stepFactor,
                                                  CameraMoveCallback callback) {
    Move(position, scale, stepFactor, std::move(callback));
}

void CameraManager::MoveCameraToPositionAppendScale(Vector3 position, float scale, float moveStepFactor,
                                                    float scaleStepFactor, CameraMoveCallback callback) {
    const auto zoom = std::bind_front(&CameraManager::MoveCameraScaleTo, this, scale, scaleStepFactor);
    MoveCameraToPosition(position, moveStepFactor, ThenMove(zoom, std::move(callback)));
}

void CameraManager::CancelMove() {
    Set(B_MOVE, false);
    const auto unstarted = _context ? std::exchange(_context->onMapMoveComplete, nullptr) : nullptr;
    if (unstarted) unstarted(false, {});
}

void CameraManager::Move(std::optional<Vector3> position, std::optional<float> scale, float stepFactor,
                         CameraMoveCallback callback) {
    if (!_context) {
        if (callback) callback(false, {});
        return;
    }
    _context->stepFactor = stepFactor;
    if (scale) {
        const float goal = GetClampScale(*scale), before = std::exchange(_context->nextZ, goal);
        const bool goesOn = _context->needScale && goal == before;  // as in each frame of a pursuit
        if (!goesOn) _context->PaceZoom();
    }
    if (position) _context->nextSwipePos = engine::ToVector3(position->XY());
    _context->needMove = position.has_value();
    _context->needScale = scale.has_value();
    _context->moveIsNew = true;
    Set(B_MOVE, true);

    // Last, so that a move which the replaced callback asks for replaces this one in turn.
    if (const auto replaced = std::exchange(_context->onMapMoveComplete, std::move(callback))) {
        replaced(false, {});
        engine::Log::Warning("Repeat call CameraMove!!!");
    }
}

int CameraManager::CameraState() const {
    return _fsm && _fsm->curState() ? _fsm->curState()->id() : -1;
}

void CameraManager::OnTouchStart(const Gesture& gesture) {
    if (!_context || gesture.finger != 0) return;
    IsMoving = std::exchange(_context->continueScroll, false);
    Set(B_PINCH, false);
}

void CameraManager::FollowSwipe(const Gesture& gesture, std::optional<bool> swiping) {
    if (!_context || gesture.finger != 0) return;
    _context->curGesturePos = gesture.position;
    _context->deltaTime = gesture.deltaTime;
    if (swiping) Set(B_SWIPE, *swiping);
}

void CameraManager::FollowPinch(const Gesture& gesture, bool in) {
    if (!_context || gesture.touchCount > 2) return;
    _context->pinchNew = true;
    _context->pinchIn = in;
    _context->deltaPinch = gesture.deltaPinch;
    _context->deltaTime = gesture.deltaTime;
    Set(B_SWIPE, false);
    Set(B_PINCH, true);
}

game::CameraContext& CameraManager::Context() const {
    if (!_context) throw std::logic_error("the CameraManager is not initialised");
    return *_context;
}

void CameraManager::Set(std::string_view parameter, bool value) {
    if (_fsm) _fsm->SetParamValue(parameter, value);
}

void CameraFollowTarget::OnFrame() {
    constexpr float stepFactor = 0.1f;
    if (!enable || !target) return;
    const Vector3 position = target->transform->Position();
    if (height > 0) return CameraManager::instance().MoveCameraToPositionWithScale(position, height, stepFactor);
    CameraManager::instance().MoveCameraToPosition(position, stepFactor);
}

}  // namespace game
