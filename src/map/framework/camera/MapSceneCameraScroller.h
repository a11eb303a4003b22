#pragma once

#include "engine/render/Camera.h"
#include "map/framework/camera/CameraRules.h"

namespace engine {
struct Gesture;
}

namespace game {

// What an owner asks of a controller of the map's camera. A move covers the share `stepFactor` of the way each frame.
class IMapCameraScroller : public virtual Object {
public:
    virtual float maxScale() const = 0;
    virtual void set_maxScale(float scale) = 0;
    virtual float minScale() const = 0;
    virtual void set_minScale(float scale) = 0;
    virtual float currentScale() const = 0;
    virtual int currentLevel() const = 0;

    virtual void ResetAutoMoveCallback(bool notify) = 0;  // the move goes on without it
    virtual void CancelMove() = 0;
    virtual void MoveCameraToGrid(Vector2Int grid, float stepFactor, CameraMoveCallback callback) = 0;
    virtual void MoveCameraToPosition(Vector3 position, float stepFactor, CameraMoveCallback callback) = 0;
    virtual void MoveCameraScaleTo(float scale, float stepFactor, CameraMoveCallback callback) = 0;
    virtual void MoveCameraQuickToGrid(Vector2Int grid) = 0;
    virtual void MoveCameraQuickToPosition(Vector3 position) = 0;
    virtual void MoveCameraToPositionWithScale(Vector3 position, float scale, float stepFactor,
                                               CameraMoveCallback callback) = 0;
    virtual void MoveCameraToPositionAppendScale(Vector3 position, float scale, float moveStepFactor,
                                                 float scaleStepFactor, CameraMoveCallback callback) = 0;

    // To the largest scale: from above it, and from below.
    virtual void ShrinkCameraScale() = 0;
    virtual void ExpandCameraScale() = 0;
    virtual void ChangeCameraScale(float scale) = 0;

    BOOST_DESCRIBE_CLASS(IMapCameraScroller, (),
                         (maxScale, set_maxScale, minScale, set_minScale, currentScale, currentLevel,
                          ResetAutoMoveCallback, CancelMove, MoveCameraToGrid, MoveCameraToPosition, MoveCameraScaleTo,
                          MoveCameraQuickToGrid, MoveCameraQuickToPosition, MoveCameraToPositionWithScale,
                          MoveCameraToPositionAppendScale, ShrinkCameraScale, ExpandCameraScale, ChangeCameraScale),
                         (), ())
};

// A controller that an owner may use in place of CameraManager, over all blocks of the map. The owner routes the
// gestures here and calls CalculateCameraPos once a frame. Its rig is another: the camera's local position carries the
// pan, and its parent's z the scale. Callbacks get that local position. Main thread only.
class MapSceneCameraScroller : public IMapCameraScroller {
public:
    static constexpr float PINCH_MIN_VALUE = 2, PINCH_MAX_VALUE = 42;
    static inline float OVER_Z = 0.5f;

    explicit MapSceneCameraScroller(CameraConfig& config) : _config(&config) {}
    static Ref<MapSceneCameraScroller> Make(CameraConfig& config) { return MakeRef<MapSceneCameraScroller>(config); }

    void InitCameraPos(engine::Camera& camera, Vector3 defaultCenter, std::vector<MapCameraInfo> levels,
                       int defaultLevel, float maximumScale);

    // Springs the scale back, moves or glides, and keeps the bounds. Gives the camera's local position.
    void CalculateCameraPos(Vector3& position);

    void SetSwipeBound(float xMin, float yMin, float xMax, float yMax) { _bounds = {{xMin, yMin}, {xMax, yMax}}; }
    void ResetSwipeBound() { _bounds = {}; }

    float maxScale() const override { return _maxScale; }
    void set_maxScale(float scale) override;
    float minScale() const override { return _minScale; }
    void set_minScale(float scale) override;
    float currentScale() const override;  // CameraManager's, not its own
    void set_currentScale(float scale) { InternalSetCurrentScale(engine::Clamp(scale, _minScale, _maxScale)); }
    int currentLevel() const override { return _currentLevel; }
    void ShrinkCameraScale() override { JumpToMaxScale(currentScale() > _maxScale); }
    void ExpandCameraScale() override { JumpToMaxScale(currentScale() < _maxScale); }
    void ChangeCameraScale(float scale) override;
    void InternalSetCurrentScale(float scale);
    void InternalSetCameraZValue(float oldZ, float newZ);  // the point that is looked at stays

    void MoveCameraToGrid(Vector2Int grid, float stepFactor, CameraMoveCallback callback) override;
    void MoveCameraToPosition(Vector3 position, float stepFactor, CameraMoveCallback callback) override;
    void MoveCameraScaleTo(float scale, float stepFactor, CameraMoveCallback callback) override;
    void MoveCameraQuickToGrid(Vector2Int grid) override;
    void MoveCameraQuickToPosition(Vector3 position) override;
    void MoveCameraToPositionWithScale(Vector3 position, float scale, float stepFactor,
                                       CameraMoveCallback callback) override;
    void MoveCameraToPositionAppendScale(Vector3 position, float scale, float moveStepFactor, float scaleStepFactor,
                                         CameraMoveCallback callback) override;
    void CancelMove() override;
    void ResetAutoMoveCallback(bool notify) override;

    void OnTouchStart(const engine::Gesture&);
    void OnSwipeStart(const engine::Gesture& gesture);
    bool OnSwipe(const engine::Gesture& gesture);  // false during a pinch
    void OnSwipeEnd(const engine::Gesture& gesture);
    void OnPinchIn(const engine::Gesture& gesture) { FollowPinch(gesture, true); }
    void OnPinchOut(const engine::Gesture& gesture) { FollowPinch(gesture, false); }
    void OnPinchEnd(const engine::Gesture&);  // the pinch lasts until the next step
    bool onSwipe() const { return _onSwipe; }
    bool onPinch() const { return _onPinch; }
    void Reset() { _onPinch = _onSwipe = false; }

    // True refuses the change.
    std::function<bool(float current, float proposed)> scaleInterceptor;

private:
    PinchCurve Pinch() const;
    bool Vetoes(float scale) const;
    void ApplyLens(float fov, float farClip) const;
    void JumpToMaxScale(bool needed);
    void FollowPinch(const engine::Gesture& gesture, bool in);

    Vector3 CameraOver(Vector3 ground) const { return {ground.x, ground.y - _currentScale, 0}; }
    void StartMove(Vector3 target, float scale, float stepFactor, CameraMoveCallback callback);
    void ReplaceCallback(CameraMoveCallback callback);
    void StartGlide(Vector2 direction, float speed);
    void StopGlide();

    void SpringScale();
    bool StepPan(Vector3& position);
    bool StepZoom();
    void StepGlide(Vector3& position);
    Vector3 WithinBounds(Vector3 position) const;

    const Ref<CameraConfig> _config;
    std::vector<MapCameraInfo> _cameraInfos;
    Weak<engine::Camera> _mainCamera;
    std::vector<Weak<engine::Camera>> _cameras;  // on and below its object
    Weak<Transform> _cameraTrans, _container;
    PanBounds _bounds;

    float _minScale = 1.5f, _maxScale = 300, _currentScale = 1.5f;
    int _currentLevel = 0;
    float _currentPinchValue = PINCH_MIN_VALUE;
    bool _onPinch = false;
    bool _scrollingZ = false;  // the scale springs back into its range

    bool _onSwipe = false;
    Vector2 _prevGesturePos, _lastOffset;
    float _lastFinalSpeed = 0;
    bool _continueScroll = false;
    ScrollMoveContext _scrollMoveContext;

    bool _autoScroll = false;
    Vector3 _nextSwipePos;
    float _nextZ = 1;
    float _stepFactor = 0.4f;
    CameraMoveCallback _onMapMoveComplete;

    BOOST_DESCRIBE_CLASS(MapSceneCameraScroller, (IMapCameraScroller),
                         (PINCH_MIN_VALUE, PINCH_MAX_VALUE, OVER_Z, Make, InitCameraPos, CalculateCameraPos,
                          SetSwipeBound, ResetSwipeBound, set_currentScale, InternalSetCurrentScale,
                          InternalSetCameraZValue, OnTouchStart, OnSwipeStart, OnSwipe, OnSwipeEnd, OnPinchIn,
                          OnPinchOut, OnPinchEnd, onSwipe, onPinch, Reset, scaleInterceptor),
                         (), ())
};

}  // namespace game
