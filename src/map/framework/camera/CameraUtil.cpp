#include "map/framework/camera/CameraUtil.h"

#include "engine/device/Screen.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTween.h"
#include "foundation/scene/Live.h"

namespace game {
namespace {

engine::Ray RayThrough(const engine::Camera& camera, Vector2 pixel) {
    const Vector2 last{engine::screen.width - 1.0f, engine::screen.height - 1.0f};
    return camera.ScreenRay(engine::Max(Vector2(), engine::Min(pixel, last)));
}

Vector3 OnGround(const engine::Ray& ray, bool useXYPlane) {
    return ray.PointAt((useXYPlane ? CameraUtil::XYGROUND_PLANE : CameraUtil::GROUND_PLANE).Distance(ray));
}

}  // namespace

Vector3 CameraUtil::GetWorldPos(const Camera& camera, Vector2 pixel, bool useXYPlane) {
    return OnGround(RayThrough(camera, pixel), useXYPlane);
}

Vector3 CameraUtil::GetWorldPos(const Camera& camera, Vector2 pixel, float distance) {
    return RayThrough(camera, pixel).PointAt(distance);
}

Vector3 CameraUtil::GetGroundWorldPos(const Camera& camera, Vector3 world, bool useXYPlane) {
    const Vector3 eye = camera.transform->Position();
    return OnGround({eye, world - eye}, useXYPlane);
}

Vector2 CameraUtil::PanFor(const Camera& camera, Vector2 fromPixel, Vector2 toPixel) {
    return (GetWorldPos(camera, fromPixel, true) - GetWorldPos(camera, toPixel, true)).XY();
}

Vector3 CameraUtil::GetScreenPos(const Camera& sceneCamera, const Camera& uiCamera, Vector3 world) {
    bool isReverse = false;
    return GetScreenPosEx(sceneCamera, uiCamera, world, isReverse);
}

Vector3 CameraUtil::GetScreenPosEx(const Camera& sceneCamera, const Camera& uiCamera, Vector3 world, bool& isReverse) {
    const Vector3 point = sceneCamera.ToViewport(world);
    isReverse = point.z <= 0;
    return uiCamera.ViewportToWorld({point.x, point.y, 0});
}

void CameraUtil::GetViewPortWorldPos(const Camera& camera, float screenWidth, float screenHeight, float& xMin,
                                     float& yMin, float& xMax, float& yMax) {
    constexpr float margin = 10;

    // The bottom edge is the narrow side of what is seen, so its x doesn't count.
    const Vector3 bottom = GetWorldPos(camera, {0, 0}, true);
    const Vector3 left = GetWorldPos(camera, {0, screenHeight}, true);
    const Vector3 right = GetWorldPos(camera, {screenWidth, screenHeight}, true);
    xMin = std::min({xMin, left.x, right.x}) - margin;
    xMax = std::max({xMax, left.x, right.x}) + margin;
    yMin = std::min({yMin, bottom.y, left.y, right.y}) - margin;
    yMax = std::max({yMax, bottom.y, left.y, right.y}) + margin;
}

void CameraUtil::ShakeScreen(Camera* camera, float time, float amountX, float amountY, float amountZ, float delay) {
    if (IsMissing(camera)) return;
    engine::TransformTween::ShakePosition(*camera->transform, time, {amountX, amountY, amountZ})->Delay(delay);
}

}  // namespace game
