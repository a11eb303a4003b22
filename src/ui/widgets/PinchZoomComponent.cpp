#include "ui/widgets/PinchZoomComponent.h"

#include "engine/input/Physics.h"
#include "engine/widgets/WidgetEvents.h"
#include "foundation/events/CallIfSet.h"

namespace game {

void PinchZoomComponent::OnFrame() {
    const bool twoFingers = engine::Input::touches.size() == 2;
    const bool firstFrame = std::exchange(_waitForOneFrame, !twoFingers);
    if (!twoFingers) return EndPinch();
    const engine::Camera* camera = uiCamera ? uiCamera.Get() : engine::Camera::ForLayer(sceneObject->layer);
    const engine::Touch first = engine::Input::touches[0], second = engine::Input::touches[1];
    if (firstFrame || !camera || !IsOverCollider(*camera, first.position)) return;

    if (dragScrollView) dragScrollView->SetEnabled(false);
    const float change = Distance(first.position - first.delta, second.position - second.delta) -
                         Distance(first.position, second.position);
    pinchAction ? CallIfSet(pinchAction, change) : Zoom(change, camera->ToWorld(engine::ToVector3(first.position)));
}

void PinchZoomComponent::EndPinch() const {
    if (!dragScrollView || dragScrollView->Enabled()) return;
    dragScrollView->SetEnabled(true);
    if (scrollView) scrollView->RestrictWithinBounds(false, true, true);
}

// Widgets lie in one plane, so among them the topmost counts, not the nearest.
bool PinchZoomComponent::IsOverCollider(const engine::Camera& camera, Vector2 pixel) const {
    const SceneObject* touched = engine::WidgetEvents::ObjectAt(pixel);
    if (const auto hit = touched ? std::nullopt : engine::Physics::Cast(camera.ScreenRay(pixel))) touched = hit->object;
    return touched && colliderGo && touched->transform->IsBelow(*colliderGo->transform);
}

void PinchZoomComponent::Zoom(float change, Vector3 worldPoint) const {
    Transform& zoomed = *scaleGo->transform;
    const Vector3 point = zoomed.ToLocal(worldPoint), old = zoomed.LocalScale();
    const float scale = engine::Clamp(old.x - zoomSpeed * change, scaleMinValue, scaleMaxValue);
    zoomed.SetLocalScale({scale, scale, scale});
    zoomed.SetLocalPosition(zoomed.LocalPosition() + Vector3{point.x * (old.x - scale), point.y * (old.y - scale), 0});
}

}  // namespace game
