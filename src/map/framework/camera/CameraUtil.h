#pragma once

#include "engine/render/Camera.h"
#include "foundation/Engine.h"

namespace game {

// Between the screen, the ground and the UI camera's space. The map's ground is the XY plane; without `useXYPlane` it
// is the XZ plane. Pixels are first brought onto the screen. No miss is reported: a ray along the ground gives its own
// origin, and ground behind the camera a point behind it.
class CameraUtil {
public:
    using Camera = engine::Camera;

    static inline const engine::Plane GROUND_PLANE{Vector3::Up(), {}}, XYGROUND_PLANE{Vector3::Forward(), {}};

    static Vector3 GetWorldPos(const Camera& camera, Vector2 pixel, bool useXYPlane);
    static Vector3 GetWorldPos(const Camera& camera, Vector2 pixel, float distance);  // along the ray

    // The ground that the point hides.
    static Vector3 GetGroundWorldPos(const Camera& camera, Vector3 world, bool useXYPlane);

    // How far the camera must move for the ground under one pixel to come under the other.
    static Vector2 PanFor(const Camera& camera, Vector2 fromPixel, Vector2 toPixel);

    // Where the UI camera shows the same pixel. `isReverse`: the point lies behind the scene's camera.
    static Vector3 GetScreenPos(const Camera& sceneCamera, const Camera& uiCamera, Vector3 world);
    static Vector3 GetScreenPosEx(const Camera& sceneCamera, const Camera& uiCamera, Vector3 world, bool& isReverse);

    // Widens the rectangle by the visible ground, then by 10 on each side.
    static void GetViewPortWorldPos(const Camera& camera, float screenWidth, float screenHeight, float& xMin,
                                    float& yMin, float& xMax, float& yMax);

    static void ShakeScreen(Camera* camera, float time, float amountX, float amountY, float amountZ, float delay);

    // clang-format off
    BOOST_DESCRIBE_CLASS(CameraUtil, (),
                         (GROUND_PLANE, XYGROUND_PLANE, (Vector3 (const Camera&, Vector2, bool)) GetWorldPos,
                          (Vector3 (const Camera&, Vector2, float)) GetWorldPos,
                          GetGroundWorldPos, GetScreenPos, GetScreenPosEx, GetViewPortWorldPos, ShakeScreen),
                         (), ())
    // clang-format on
};

}  // namespace game
