/*
 * Drags an aim point over the ground with the mouse and keeps a camera at a limited distance
 * behind it. MouseOperation reads the buttons and the wheel, FollowDrag turns the pointer's way
 * into steps of the aim, and UpdateCameraPosition then eases the camera after it. currentOperation
 * carries the state from frame to frame: a press over the UI makes it Invalid, which blocks
 * dragging until the button comes up.
 */
#include "map/framework/input/TestCamera.h"

#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/input/Physics.h"
#include "engine/time/Clock.h"

namespace game {

using engine::Input;

void TestCamera::OnStarted() {
    currentOperation = OperationType::None;
    SetDistance(currentDistance);
}

void TestCamera::UpdateCameraPosition() {
    if (!mainCamera || !aimTarget) return;
    Transform& camera = *mainCamera->transform;
    camera.SetPosition(
        engine::Lerp(camera.Position(), aimTarget->Position() - camera.Forward() * currentDistance, 0.5f));
}

void TestCamera::MouseOperation() {
    constexpr float wheelPerNotch = 0.1f;
    if (!mainCamera) return engine::Log::Error("计算点击位置出错，没有设置相机！");
    if (Input::KeyHeld(engine::Key::LeftAlt)) {
        // With scallSpeed 10, a wheel of 0.1 and a frame delta of 0.02 bring the camera 0.2 units
        // nearer.
        SetDistance(currentDistance - Input::wheel / wheelPerNotch * scallSpeed * engine::Clock::Delta());
    }
    if (Input::MouseDown(0) && Input::IsOverUi(-1)) {
        currentOperation = OperationType::Invalid;
    } else if (Input::MouseDown(0)) {
        GetTouchPosition(_lastTouchedLocalPosition, _pressedWorldPosition);
    }
    if (Input::MouseHeld(0) && currentOperation != OperationType::Invalid) FollowDrag();
    if (Input::MouseUp(0)) currentOperation = OperationType::None;
}

void TestCamera::FollowDrag() {
    Vector3 local, world;
    GetTouchPosition(local, world);
    // Measured from the press, not from the last frame. Until the limit is passed the last local
    // position stays as it was, so the first step makes up the whole way.
    if ((world - _pressedWorldPosition).SquaredLength() < 0.05f) {
        if (currentOperation == OperationType::Move) currentOperation = OperationType::None;
        return;
    }
    currentOperation = OperationType::Move;
    const Vector3 step = local - std::exchange(_lastTouchedLocalPosition, local);
    OnGroundTargetMove({step.x, 0, step.z});
}

void TestCamera::GetTouchPosition(Vector3& local, Vector3& world) const {
    const auto hit = engine::Physics::Cast(mainCamera->ScreenRay(Input::mouse), 1000, rayLayerMask);
    if (!hit) return;
    world = hit->point;
    local = hit->object->transform->ToLocal(hit->point);
}

void TestCamera::OnGroundTargetMove(Vector3 offset) {
    // Against the drag, so that the ground seems to follow the pointer.
    if (aimTarget) aimTarget->SetLocalPosition(aimTarget->LocalPosition() - offset);
}

}  // namespace game
