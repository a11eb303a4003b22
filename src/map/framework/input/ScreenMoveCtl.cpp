/*
 * Pans and zooms a target transform by touch and wheel, with limits, inertia and spring-back.
 * OnUpdate reads the input, scales at once, and leaves goals behind: a target point, a move step
 * and spring speeds. OnLateUpdate then brings Point and CurrentScale towards those goals, and
 * SetTargetPosition writes the result to the target and its two backdrop layers. Point may lie
 * outside the limits, while the position shown is held within them. OnOpen starts both frame
 * callbacks and OnClose ends them.
 */
#include "map/framework/input/ScreenMoveCtl.h"

#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"
#include "engine/widgets/WidgetEvents.h"
#include "foundation/scene/Live.h"
#include "foundation/threading/RoutineHosts.h"

namespace game {
namespace {

using engine::Clock;
using engine::Input;
using engine::TouchPhase;

float ClampInto(float value, Vector2 range) {
    return engine::Clamp(value, range.x, range.y);
}

}  // namespace

float ScreenMoveParam::SkipMoveTop() const {
    return engine::screen.height - skipMoveBottom;
}

void ScreenMoveParam::SetRange(float scaleMin, float scaleMax, float xMin, float xMax, float yMin, float yMax) {
    scaleRange = {scaleMin, scaleMax};
    // SetScale clamps to this wider range, so a pinch can overshoot by 0.1 before the scale
    // springs back to `scaleRange`.
    scaleOuterRange = {scaleMin - 0.1f, scaleMax + 0.1f};
    xRange = {xMin, xMax};
    yRange = {yMin, yMax};
}

ScreenMoveCtl::ScreenMoveCtl(Transform& target, float scaleMin, float scaleMax, float xMin, float xMax, float yMin,
                             float yMax, float outerRangeRate)
    : TargetTf(&target) {
    moveParam->SetRange(scaleMin, scaleMax, xMin, xMax, yMin, yMax);
    moveParam->outerRangeRate = outerRangeRate;
    // The scale comes first because the position limits and the backdrop offsets are computed from
    // it.
    SetScale(scaleMin);
    SetTargetPosition(false);
}

Ref<ScreenMoveCtl> ScreenMoveCtl::Make(Transform& target, float scaleMin, float scaleMax, float xMin, float xMax,
                                       float yMin, float yMax, float outerRangeRate) {
    return MakeRef<ScreenMoveCtl>(target, scaleMin, scaleMax, xMin, xMax, yMin, yMax, outerRangeRate);
}

void ScreenMoveCtl::InitTargetObj(SceneObject* object, std::string name) {
    _targetObj = object;
    _targetBoxName = std::move(name);
}

void ScreenMoveCtl::SetDepthOfField(Transform* middle, Transform* distant) {
    _middleTf = middle;
    _distantTf = distant;
}

void ScreenMoveCtl::OnOpen() {
    RunTimer& timer = Live(RunTimer::Instance());
    // The callbacks hold a bare `this`, so they must be ended before this object goes.
    _frames = timer.OnUpdate.Add([this] { OnUpdate(); });
    _lateFrames = timer.OnLateUpdate.Add([this] { OnLateUpdate(); });
}

void ScreenMoveCtl::OnClose() {
    _frames.End();
    _lateFrames.End();
}

void ScreenMoveCtl::Dispose() {
    TargetTf = _middleTf = _distantTf = nullptr;
    _targetObj = nullptr;
    _movePositionCallBack = nullptr;
}

void ScreenMoveCtl::SkipMoveTo(float x, float y, Action callback, float speed) {
    // A callback still waiting from an earlier move is replaced without being called. The new one
    // runs from UpdatePosition once the move has stopped. A speed of 0 stands for the usual one.
    _movePositionCallBack = std::move(callback);
    _moveSpeed = speed == 0 ? moveParam->operateMoveSpeed : speed;
    _targetPoint = {x, y};
    SetMoveData([this] { LerpMove(); });
}

void ScreenMoveCtl::SetMoveData(Action moveStep) {
    // There is one step at a time: a drag replaces running inertia, and the other way round.
    _moveFunction = std::move(moveStep);
    _isMovePosition = true;
}

void ScreenMoveCtl::StopMove(bool force) {
    if (force) _isMovePosition = false;
    // With the goal moved to where Point is, the next drag adds to the present position, not to an
    // old goal.
    if (IsCanMove()) _targetPoint = Point;
}

void ScreenMoveCtl::SetScale(float scale) {
    if (!IsScale) return;
    CurrentScale = ClampInto(scale, moveParam->scaleOuterRange);
    if (TargetTf) TargetTf->SetLocalScale(Vector3::One() * CurrentScale);
}

void ScreenMoveCtl::SetTargetPosition(bool innerLimit) {
    // The inner limit changes Point itself. Otherwise Point keeps its overshoot, for the spring to
    // work on, and just the shown position is clamped, to the range widened by `outerRangeRate`.
    if (innerLimit) Point = _targetPoint = Within(1);
    const Vector3 shown = engine::ToVector3(innerLimit ? Point : Within(moveParam->outerRangeRate));
    if (TargetTf) TargetTf->SetLocalPosition(shown);
    // The layers shift against the target. For example, a shown x of 100 with a rate of 0.2 at
    // scale 1.5 puts the layer at -30.
    if (_middleTf) _middleTf->SetLocalPosition(-shown * moveParam->middleMoveRate * CurrentScale);
    if (_distantTf) _distantTf->SetLocalPosition(-shown * moveParam->distantMoveRate * CurrentScale);
}

void ScreenMoveCtl::UpdatePosition(bool isMove, bool innerLimit) {
    const Ref<ScreenMoveCtl> self(this);
    if (!isMove) {
        _isMovePosition = false;
        _targetPoint = Point;
        _moveSpeed = moveParam->operateMoveSpeed;
    } else if (const Action step = _moveFunction) {
        step();
    }
    SetTargetPosition(innerLimit);
    // A step reports its arrival by clearing the flag, and then the callback is due. It is taken
    // out before the call, so it runs once and may itself start another move.
    if (_isMovePosition) return;
    if (const Action done = std::exchange(_movePositionCallBack, nullptr)) done();
}

float ScreenMoveCtl::RectRangeScaleRate() const {
    const auto [least, most] = moveParam->scaleRange;
    const auto [atLeast, atMost] = moveParam->rectLimitScaleRateRange;
    // A range of a single scale would divide by zero, so it counts as its start. With scales 1 to
    // 2 and limit rates 1 to 3, scale 1.5 has share 0.5 and rate 2, which gives 1.5 * 2 = 3. The
    // blend is unclamped because the scale may overshoot its range.
    const float share = least == most ? 0 : (CurrentScale - least) / (most - least);
    return CurrentScale * engine::LerpUnclamped(atLeast, atMost, share);
}

Vector2 ScreenMoveCtl::Range(int axis, float rate) const {
    return (axis == 0 ? moveParam->xRange : moveParam->yRange) * rate * RectRangeScaleRate();
}

Vector2 ScreenMoveCtl::Within(float rate) const {
    return {ClampInto(Point.x, Range(0, rate)), ClampInto(Point.y, Range(1, rate))};
}

// ---- Reading the input

void ScreenMoveCtl::OnUpdate() {
    const SceneObject* pressed = engine::WidgetEvents::Selected();
    // An empty name matches nothing. When no object was set and nothing is selected, both sides of
    // the comparison below are null and moving is allowed.
    const bool hasTheName = pressed && !_targetBoxName.empty() && pressed->name == _targetBoxName;
    IsCanMoveBySelectObj = pressed == _targetObj.Get() || hasTheName;

    if (Input::touches.empty()) return ReadMouse();
    if (Input::touches.size() == 1) return ReadFinger(Input::touches[0]);
    ReadTwoFingers(Input::touches[0], Input::touches[1]);
}

// The engine reports its button as a finger, which leaves the wheel.
void ScreenMoveCtl::ReadMouse() {
    constexpr float pixelsPerNotch = 70;
    // Only the wheel's direction counts, not its amount: with a `scaleDelta` of 0.001 the scale
    // changes by 0.07.
    if (Input::wheel != 0) SetScale(CurrentScale + engine::Sign(Input::wheel) * pixelsPerNotch * moveParam->scaleDelta);
}

void ScreenMoveCtl::ReadFinger(const engine::Touch& touch) {
    if (touch.phase == TouchPhase::Began) {
        Anchor(touch.position);
        StopMove(true);
    } else if (touch.phase == TouchPhase::Ended) {
        SetIntertia();
        CheckScaleSpringback();
    } else if (touch.phase == TouchPhase::Moved && touch.delta != Vector2::Zero()) {
        OnMove(touch.position);
    }
}

void ScreenMoveCtl::ReadTwoFingers(const engine::Touch& first, const engine::Touch& second) {
    const auto either = [&](TouchPhase phase) { return first.phase == phase || second.phase == phase; };
    const Vector2 middle = (first.position + second.position) / 2;
    const float distance = engine::Distance(first.position, second.position);
    // A second finger moves the pointer from the first one to the middle. Taking that as the new
    // start keeps the target from jumping.
    if (either(TouchPhase::Began)) {
        _fingerDistance = distance;
        _downPos = middle;
        StopMove(true);
    }
    if (first.phase == TouchPhase::Ended && second.phase == TouchPhase::Ended) {
        SetIntertia();
        CheckScaleSpringback();
    }
    if (either(TouchPhase::Moved)) {
        // The spread is measured since the last move, and the stored distance is renewed even
        // below the threshold, so small changes don't add up. Going from 200 to 212 gives 12,
        // which at a `scaleDelta` of 0.001 adds 0.012.
        const float spread = distance - std::exchange(_fingerDistance, distance);
        if (std::abs(spread) > moveParam->scaleStartParam) SetScale(CurrentScale + spread * moveParam->scaleDelta);
        OnMove(middle);
    }
    if (either(TouchPhase::Ended)) {  // the other finger goes on without a jump
        Anchor(second.phase == TouchPhase::Ended ? first.position : second.position);
        // Without force a running move goes on: when both fingers end together, the inertia
        // started above must survive this.
        StopMove(false);
    }
}

void ScreenMoveCtl::OnMove(Vector2 pointer) {
    if (!IsCanMove()) return;
    // The last two pointer positions are kept because SetIntertia takes the release speed from
    // their difference.
    _oMovePos = std::exchange(_cMovePos, pointer);
    Vector2 step = pointer - _downPos;
    for (const int axis : {0, 1}) {
        // Past its limit an axis follows the finger at a changed rate, which `exceedRangeMoveRate`
        // sets.
        if (Exceeds(axis, 1)) step[axis] *= moveParam->exceedRangeMoveRate;
    }
    if (step.SquaredLength() <= 0.0001f) return;  // it adds up
    _downPos = pointer;
    _targetPoint += step;
    SetMoveData([this] { LerpMove(); });
}

void ScreenMoveCtl::SetIntertia() {
    if (!isClickElement && IsCanMove()) {
        const Vector2 step = _cMovePos - _oMovePos;
        // The direction is kept and the length clamped: a step of (6, 8) is 10 long, and with a
        // top speed of 5 it becomes (3, 4).
        _inertiaMoveSpeed = step.Normalised() * ClampInto(step.Length(), moveParam->inertiaStartSpeedRange);
        SetMoveData([this] { InertiaMove(); });
    }
    isClickElement = isElementOperate = false;
}

void ScreenMoveCtl::CheckScaleSpringback() {
    // With a top scale of 2, a pinch that ended at 2.06 gets 2 as its goal. Within the range no
    // goal is set.
    const float allowed = ClampInto(CurrentScale, moveParam->scaleRange);
    if (allowed != CurrentScale) _targetScale = allowed;
}

// ---- Moving

void ScreenMoveCtl::OnLateUpdate() {
    const Ref<ScreenMoveCtl> self(this);
    // The move goes first, since inertia that stops in this frame may start a spring, which then
    // takes its first step at once.
    if (_isMovePosition) UpdatePosition(true, false);
    for (const int axis : {0, 1}) {
        if (_springbackSpeed[axis]) SpringBack(axis);
    }
    if (_targetScale) SpringScaleBack();
}

void ScreenMoveCtl::LerpMove() {
    // Each frame covers a share of the remaining way, so the move slows down as it nears the goal.
    // At 0.02 s and speed 10 the share is 0.2. The stop distance below ends it with an exact
    // landing.
    Point = engine::Lerp(Point, _targetPoint, Clock::Delta() * _moveSpeed);
    if (engine::Distance(Point, _targetPoint) > moveParam->lerpMoveStopDistance) return;
    Point = _targetPoint;
    _isMovePosition = false;
    _moveSpeed = moveParam->operateMoveSpeed;
}

// An axis may overshoot only while the other one moves.
void ScreenMoveCtl::InertiaMove() {
    Vector2& speed = _inertiaMoveSpeed;
    // Both axes are judged before either changes, as the loop below alters the speeds. Once one
    // axis has stopped, the other is held to the plain limit and springs back if it is beyond.
    const bool stopped[] = {Exceeds(0, speed.y != 0 ? inertiaRangeRate : 1),
                            Exceeds(1, speed.x != 0 ? inertiaRangeRate : 1)};
    for (const int axis : {0, 1}) {
        if (!stopped[axis] && std::abs(speed[axis]) > 1) {
            // The speed is a distance per frame that shrinks with time: 20 at 0.02 s and a rate of
            // 5 becomes 18. At 1 or less the axis stops.
            speed[axis] -= speed[axis] * Clock::Delta() * moveParam->inertiaAccSpeed;
            Point[axis] += speed[axis];
        } else {
            // This must come before the speed is zeroed, since the spring's speed is derived from
            // it.
            CheckMoveSpringback(axis);
            speed[axis] = 0;
        }
    }
    if (speed.x == 0 && speed.y == 0) _isMovePosition = false;
}

void ScreenMoveCtl::CheckMoveSpringback(int axis) {
    // A stopped axis comes here again while the other still moves; a spring under way is not
    // restarted.
    if (_springbackSpeed[axis] || !Exceeds(axis, 1)) return;
    const float rate = std::abs(_inertiaMoveSpeed[axis]) * moveParam->springbackSpeedRate;
    const float most = moveParam->springbackMoveSpeed;
    // A faster arrival springs back faster: speed 10 at a rate of 0.3 gives 3, held between the
    // two limits. A result of 0.5 or less, as for an axis at rest, takes the full speed instead.
    _springbackSpeed[axis] = engine::Clamp(rate <= 0.5f ? most : rate, moveParam->springbackMoveMinSpeed, most);
    _targetPoint[axis] = Within(1)[axis];
}

void ScreenMoveCtl::SpringBack(int axis) {
    Point[axis] = engine::Lerp(Point[axis], _targetPoint[axis], Clock::Delta() * *_springbackSpeed[axis]);
    if (std::abs(Point[axis] - _targetPoint[axis]) <= 1) {
        Point[axis] = _targetPoint[axis];
        _springbackSpeed[axis].reset();
    }
    // The inner limit is off here; it would pull Point to the edge at once and cut the spring
    // short.
    SetTargetPosition(false);
}

void ScreenMoveCtl::SpringScaleBack() {
    CurrentScale = engine::Lerp(CurrentScale, *_targetScale, Clock::Delta() * moveParam->scaleSpeed);
    // Close to the goal the exact value is taken and the goal cleared, which ends the calls from
    // OnLateUpdate.
    if (std::abs(CurrentScale - *_targetScale) <= 0.01f) CurrentScale = *std::exchange(_targetScale, std::nullopt);
    SetScale(CurrentScale);
}

}  // namespace game
