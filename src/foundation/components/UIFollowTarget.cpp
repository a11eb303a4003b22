#include "foundation/components/UIFollowTarget.h"

#include "engine/scene/SceneObject.h"

namespace game {

void UIFollowTarget::ForceUpdate() {
    Begin();
    Follow();
}

void UIFollowTarget::SetVisible(bool shown) {
    _visible = shown;
    for (int i = 0; i < transform->ChildCount(); ++i) transform->Child(i)->sceneObject->SetActive(shown);
}

void UIFollowTarget::Begin() {
    if (!target) return SetEnabled(false);
    if (std::exchange(_begun, true)) return;
    if (!gameCamera) gameCamera = engine::Camera::ForLayer(target->sceneObject->layer);
    if (!uiCamera) uiCamera = engine::Camera::ForLayer(sceneObject->layer);
    SetVisible(false);
}

void UIFollowTarget::Follow() {
    if (!target || !gameCamera || !uiCamera) return SetEnabled(false);
    const Vector3 point = gameCamera->ToViewport(target->Position());
    const bool onScreen = point.x > 0 && point.x < 1 && point.y > 0 && point.y < 1;
    const bool shown = target->sceneObject->ActiveInHierarchy() && (gameCamera->orthographic || point.z > 0) &&
                       (onScreen || !disableIfInvisible);
    if (shown != _visible) SetVisible(shown);
    if (shown || updatePositionInvisible) {
        const Vector3 world = uiCamera->ViewportToWorld(point);
        const Vector3 local = transform->Parent() ? transform->Parent()->ToLocal(world) : world;
        transform->SetLocalPosition({std::floor(local.x) + offsetX, std::floor(local.y) + offsetY, 0});
    }
    OnUpdate(shown);
}

}  // namespace game
