#pragma once

#include "engine/render/Camera.h"
#include "map/framework/camera/CameraRules.h"

namespace game {

// The map's camera as CameraManager and its states share it. The camera's parent, the container, lies on the ground at
// the point that is looked at; the camera hangs at (0, -scale, scale) from it. Main thread only.
class CameraContext : public Object {
public:
    using ViewChange = Event<float /*distance*/, int /*oldLod*/, int /*newLod*/>;

    // Begins at the smallest scale, and reports that. Centre and level are not used. Throws for a camera without a
    // parent and for an empty table.
    void Init(engine::Camera& camera, const ViewChange& viewChangeAction, Vector3 defaultCenter, CameraConfig& config,
              int defaultLevel, float maximumScale);

    Vector3 position() const;  // the container's
    void set_position(Vector3 value);

    // Where the camera may stand: over the player's block of the map, and there where the limit puts it. Fingers and
    // moves lead no further, and a camera that was put elsewhere comes back.
    Vector3 ClampPosition(Vector3 value) const;
    using Limit = std::function<Vector3(Vector3 place)>;  // gives the nearest place that is allowed
    void SetLimit(Limit limit);                           // none allows all
    float ClampScale(float scale) const { return engine::Clamp(scale, minScale, maxScale); }
    void BoundsChecking();  // brings it back

    float curScale() const { return _curScale; }
    int curLevel() const { return _curLevel; }
    void set_curLevel(int level);

    // Reports unless the value asked for is the present scale; so also when the limits leave it where it is. A move
    // that zooms goes on from there, and takes its step anew; its own steps are StepScale.
    void ChangeScale(float value, bool ignoreLimit = false);
    void StepScale(float value, bool ignoreLimit = false);

    // A pinch never crosses the city's border: inside it stays at level 0, outside above the start of level 3.
    bool OnPinchScale(float value);  // false when refused
    void DoPinch();                  // applies the step that waits

    void SwitchCameraState(bool enabled);  // of all the scene's cameras but the UI's

    // These report nothing. The first calls the others.
    void InternalSetCurrentScale(float scale);
    void InternalSetCameraZValue(float scale);
    void InternalSetCameraFOV(float fov);
    void InternalSetCameraFarClip(float farClip);

    Ref<CameraConfig> cameraConfig;
    Weak<engine::Camera> mainCamera;
    std::vector<Weak<engine::Camera>> childCameras;  // kept in step with it
    Weak<Transform> transform, container;
    float minScale = 0, maxScale = 0;

    // What the fingers did last.
    Vector2 curGesturePos;
    bool pinchNew = false, pinchIn = false;
    float deltaPinch = 0, deltaTime = 0;
    float currentPinchValue = 0;
    bool continueScroll = false;  // it glides
    ScrollMoveContext scrollMoveContext;

    // The move that code has asked for.
    void PaceZoom();  // takes the step anew, for the way that is left
    bool needMove = false, needScale = false;
    Vector3 nextSwipePos;
    float nextZ = 1;
    float scaleStep = 0.1f;                // of each frame, outward
    float stepFactor = 0.4f;               // the share of the rest of the way that a frame covers
    CameraMoveCallback onMapMoveComplete;  // until the move state takes it
    bool moveIsNew = false;                // the move state hasn't seen it

private:
    CameraLevels Levels() const;
    PinchCurve Pinch() const;
    const CameraConfig& Config() const;
    void ForEachCamera(const std::function<void(engine::Camera&)>& change) const;

    float _curScale = 0;
    int _curLevel = -1;
    ViewChange _onViewDistanceChanged;
    std::shared_ptr<const Limit> _limit;  // shared with its calls, since it may replace itself

    BOOST_DESCRIBE_CLASS(CameraContext, (),
                         (position, set_position, SetLimit, BoundsChecking, curScale, curLevel, set_curLevel,
                          ChangeScale, OnPinchScale, DoPinch, SwitchCameraState, InternalSetCurrentScale,
                          InternalSetCameraZValue, InternalSetCameraFOV, InternalSetCameraFarClip, cameraConfig,
                          mainCamera, childCameras, transform, container, minScale, maxScale, curGesturePos, pinchNew,
                          pinchIn, deltaPinch, deltaTime, currentPinchValue, continueScroll, scrollMoveContext,
                          needMove, needScale, nextSwipePos, nextZ, scaleStep, stepFactor, onMapMoveComplete),
                         (), ())
};

}  // namespace game
