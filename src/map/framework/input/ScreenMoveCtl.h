#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace engine {
struct Touch;
}

namespace game {

// How a ScreenMoveCtl feels. Ranges are (least, most); rates are per second unless they say otherwise.
class ScreenMoveParam : public Object {
public:
    static constexpr float skipMoveBottom = 500;
    float SkipMoveTop() const;

    void SetRange(float scaleMin, float scaleMax, float xMin, float xMax, float yMin, float yMax);

    float middleMoveRate = 0.05f, distantMoveRate = 0.22f;  // of the two layers behind
    float scaleDelta = 0.0015f;                             // for each pixel of a pinch
    float scaleSpeed = 12;
    float scaleStartParam = 2;  // a frame's pinch of fewer pixels doesn't zoom
    float operateMoveSpeed = 900;
    float springbackSpeedRate = 0.32f, springbackMoveMinSpeed = 3, springbackMoveSpeed = 10;
    float inertiaAccSpeed = 3.6f;
    Vector2 inertiaStartSpeedRange{2, 80};  // units a frame
    Vector2 scaleRange, scaleOuterRange;
    Vector2 xRange, yRange;
    float outerRangeRate = 0;
    Vector2 rectLimitScaleRateRange{1.2f, 1.5f};  // widens the ranges, from the least to the largest scale
    float exceedRangeMoveRate = 0.3f;
    float lerpMoveStopDistance = 10;

private:
    BOOST_DESCRIBE_CLASS(ScreenMoveParam, (),
                         (skipMoveBottom, SkipMoveTop, SetRange, middleMoveRate, distantMoveRate, scaleDelta,
                          scaleSpeed, scaleStartParam, operateMoveSpeed, springbackSpeedRate, springbackMoveMinSpeed,
                          springbackMoveSpeed, inertiaAccSpeed, inertiaStartSpeedRange, scaleRange, scaleOuterRange,
                          xRange, yRange, outerRangeRate, rectLimitScaleRateRange, exceedRangeMoveRate,
                          lerpMoveStopDistance),
                         (), ())
};

// Lets the player drag and pinch one object of a screen, a pixel to a unit. Let go, it glides on and springs back into
// its range. Only a press that began on the press target moves it; any pinch zooms. Main thread only.
class ScreenMoveCtl : public Object {
public:
    using Action = std::function<void()>;

    // Scripts set them; a release clears both, and with the second starts no glide.
    static inline bool isElementOperate = false, isClickElement = false;

    ScreenMoveCtl(Transform& target, float scaleMin, float scaleMax, float xMin, float xMax, float yMin, float yMax,
                  float outerRangeRate);
    static Ref<ScreenMoveCtl> Make(Transform& target, float scaleMin, float scaleMax, float xMin, float xMax,
                                   float yMin, float yMax, float outerRangeRate);

    // The press target: that object, or any of that name.
    void InitTargetObj(SceneObject* object, std::string name);
    void SetDepthOfField(Transform* middle, Transform* distant);

    // In between it reads the input by itself, through the RunTimer.
    void OnOpen();
    void OnClose();
    void Dispose();

    // Eases there; a speed of 0 is the usual one. The callback comes once, when the next move of any kind ends.
    void SkipMoveTo(float x, float y, Action callback, float speed = 0);
    void SetMoveData(Action moveStep);  // called each frame until StopMove
    void StopMove(bool force);

    void SetScale(float scale);
    void SetTargetPosition(bool innerLimit);  // shows Point, within the move range or else the outer one
    void UpdatePosition(bool isMove, bool innerLimit);

    bool IsCanMove() const { return IsCanMoveBySelectObj && IsCanMoveBySetting; }
    void set_IsCanMove(bool allowed) { IsCanMoveBySetting = allowed; }

    // The ranges grow with the scale. It rests within the first, glides within the second, and never leaves the third.
    float RectRangeScaleRate() const;
    Vector2 XRange() const { return Range(0, 1); }
    Vector2 YRange() const { return Range(1, 1); }
    Vector2 XInertiaRange() const { return Range(0, inertiaRangeRate); }
    Vector2 YInertiaRange() const { return Range(1, inertiaRangeRate); }
    Vector2 XOuterRange() const { return Range(0, moveParam->outerRangeRate); }
    Vector2 YOuterRange() const { return Range(1, moveParam->outerRangeRate); }
    bool IsExceedMoveRangeX() const { return Exceeds(0, 1); }
    bool IsExceedMoveRangeY() const { return Exceeds(1, 1); }
    bool IsExceedInertiaRangeX() const { return Exceeds(0, inertiaRangeRate); }
    bool IsExceedInertiaRangeY() const { return Exceeds(1, inertiaRangeRate); }

    const Ref<ScreenMoveParam> moveParam = MakeRef<ScreenMoveParam>();
    Weak<Transform> TargetTf;
    bool IsScale = true;
    bool IsCanMoveBySetting = true;
    bool IsCanMoveBySelectObj = false;  // found anew in each frame
    float CurrentScale = 0;             // setting these two shows nothing by itself
    Vector2 Point;

private:
    static constexpr float inertiaRangeRate = 1.15f;

    Vector2 Range(int axis, float rate) const;
    Vector2 Within(float rate) const;
    bool Exceeds(int axis, float rate) const { return Within(rate)[axis] != Point[axis]; }

    void OnUpdate();
    void ReadMouse();
    void ReadFinger(const engine::Touch& touch);
    void ReadTwoFingers(const engine::Touch& first, const engine::Touch& second);
    void Anchor(Vector2 pointer) { _downPos = _oMovePos = _cMovePos = pointer; }
    void OnMove(Vector2 pointer);
    void SetIntertia();
    void CheckScaleSpringback();

    void OnLateUpdate();
    void LerpMove();
    void InertiaMove();
    void CheckMoveSpringback(int axis);
    void SpringBack(int axis);
    void SpringScaleBack();

    Weak<Transform> _middleTf, _distantTf;
    Weak<SceneObject> _targetObj;
    std::string _targetBoxName;
    Subscription _frames, _lateFrames;

    Vector2 _downPos;              // the pointer's last position that counted
    Vector2 _oMovePos, _cMovePos;  // its last two
    float _fingerDistance = 0;

    bool _isMovePosition = false;
    Action _moveFunction, _movePositionCallBack;
    Vector2 _targetPoint;
    float _moveSpeed = moveParam->operateMoveSpeed;
    Vector2 _inertiaMoveSpeed;
    std::array<std::optional<float>, 2> _springbackSpeed;  // of each axis, while it springs
    std::optional<float> _targetScale;

    BOOST_DESCRIBE_CLASS(ScreenMoveCtl, (),
                         (isElementOperate, isClickElement, Make, InitTargetObj, SetDepthOfField, OnOpen, OnClose,
                          Dispose, SkipMoveTo, SetMoveData, StopMove, SetScale, SetTargetPosition, UpdatePosition,
                          IsCanMove, set_IsCanMove, RectRangeScaleRate, XRange, YRange, XInertiaRange, YInertiaRange,
                          XOuterRange, YOuterRange, IsExceedMoveRangeX, IsExceedMoveRangeY, IsExceedInertiaRangeX,
                          IsExceedInertiaRangeY, moveParam, TargetTf, IsScale, IsCanMoveBySetting, IsCanMoveBySelectObj,
                          CurrentScale, Point),
                         (), ())
};

}  // namespace game
