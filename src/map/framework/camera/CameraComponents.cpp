/*
 * Small scene components that follow the main camera, pass on fog values, set the camera's
 * viewport, and scale a model with its surroundings.
 */
#include "map/framework/camera/CameraComponents.h"

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "foundation/scene/Live.h"
#include "ui/root/UIManager.h"

namespace game {

void AutoSyncMainCameraPosition::SyncPosition() {
    FindCamera();
    if (_mainCameraTransform) transform->SetLocalPosition(_mainCameraTransform->LocalPosition());
}

void AutoSyncMainCameraPosition::FindCamera() {
    // The flag is set whatever the outcome, so the search runs only at the first call.
    if (std::exchange(_inited, true) || !UIManager::instance()) return;
    if (const engine::Camera* camera = UIManager::instance()->mainCamera())
        _mainCameraTransform = camera->transform.Get();
}

void CameraAdjust::OnCreated() {
    if (!_instance) _instance = this;
}

void CameraAdjust::OnFrame() {
    const FogValues now{fogRange, alphaIndex, fogCircleRange};
    // The values count as pushed only when the hook returns true; otherwise the next frame tries
    // again.
    if (now != _pushed && refreshCityFog && refreshCityFog(fogRange, alphaIndex, fogCircleRange)) _pushed = now;
}

void CameraViewpointRectController::OnCreated() {
    const float width = engine::screen.width, height = width * 9 / 16;
    // A centred 16:9 band: 1600 by 1200 gives a height of 900, starting at 150.
    Live(engine::Camera::Main()).SetPixelRect({0, (engine::screen.height - height) / 2, width, height});
}

void MapScalableObject::UpdateState(float scale, bool aroundVisible) {
    const bool rescaled = std::exchange(_lastScale, scale) != scale;
    const bool switched = aroundContainer->ActiveSelf() != aroundVisible;
    if (rescaled) centerModel->SetLocalScale(Vector3::One() * scale);
    aroundContainer->SetActive(aroundVisible);
    // Hidden models keep their old scale, so becoming visible sets it even when the scale hasn't
    // changed.
    if (!aroundVisible || !(rescaled || switched)) return;
    for (const Weak<Transform>& model : aroundModels) model->SetLocalScale(Vector3::One() * scale);
}

}  // namespace game
