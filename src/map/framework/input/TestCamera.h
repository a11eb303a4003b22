#pragma once

#include "engine/render/Camera.h"
#include "foundation/Engine.h"

namespace game {

// A rig for development: each frame brings the camera half way to its place behind the aim.
class TestCamera : public Component {
public:
    enum class OperationType { Invalid, None, Move, Scale };
    BOOST_DESCRIBE_NESTED_ENUM(OperationType, Invalid, None, Move, Scale)

    void UpdateCameraPosition();

    // For whoever calls it each frame: dragging the ground moves the aim, Alt and the wheel change the distance.
    void MouseOperation();
    void TouchOperation() {}

    // The ground under the mouse, in its collider's space and in the world. A miss leaves both alone.
    void GetTouchPosition(Vector3& local, Vector3& world) const;
    void OnGroundTargetMove(Vector3 offset);

    Weak<Transform> aimTarget;
    Weak<engine::Camera> mainCamera;
    OperationType currentOperation = OperationType::Invalid;
    uint32_t rayLayerMask = 0;
    Vector2 distanceRange;
    float currentDistance = 30;
    float scallSpeed = 10;
    Event<Vector3> OnClickedWorldMap;  // never raised

private:
    void OnStarted() override;
    void OnAfterFrame() override { UpdateCameraPosition(); }
    void SetDistance(float distance) { currentDistance = engine::Clamp(distance, distanceRange.x, distanceRange.y); }
    void FollowDrag();

    Vector3 _lastTouchedLocalPosition, _pressedWorldPosition;

    BOOST_DESCRIBE_CLASS(TestCamera, (Component),
                         (UpdateCameraPosition, MouseOperation, TouchOperation, GetTouchPosition, OnGroundTargetMove,
                          aimTarget, mainCamera, currentOperation, rayLayerMask, distanceRange, currentDistance,
                          scallSpeed, OnClickedWorldMap),
                         (), ())
};

}  // namespace game
