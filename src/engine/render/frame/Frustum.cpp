#include "engine/render/frame/Frustum.h"

#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"

namespace engine {

// From the camera's own numbers: the rows of WorldToClip lose the far plane when the near one is close.
Frustum::Frustum(const Camera& camera) {
    const Vector3 eye = camera.transform->Position();
    const Quaternion rotation = camera.transform->Rotation();
    Side* next = _sides.data();
    const auto add = [&](Vector3 facing, Vector3 point) {
        const Plane plane(rotation * facing, eye + rotation * point);
        *next++ = {plane, Max(plane.normal, -plane.normal)};
    };

    const float half = camera.orthographic ? camera.size : Tan(camera.fieldOfView / 2 * DegreesToRadians);
    for (const Vector3 inward : {Vector3::Right(), Vector3::Left(), Vector3::Up(), Vector3::Down()}) {
        const float extent = inward.x != 0 ? half * camera.Aspect() : half;
        camera.orthographic ? add(inward, inward * -extent) : add(inward + Vector3::Forward() * extent, {});
    }
    add(Vector3::Forward(), {0, 0, camera.nearClip});
    add(Vector3::Back(), {0, 0, camera.farClip});
}

Bounds TransformBounds(const Matrix4& matrix, const Bounds& box) {
    const Vector3 x = matrix.columns[0].XYZ(), y = matrix.columns[1].XYZ(), z = matrix.columns[2].XYZ();
    const auto unsign = [](Vector3 v) { return Vector3{std::abs(v.x), std::abs(v.y), std::abs(v.z)}; };
    Bounds result;
    result.centre = x * box.centre.x + y * box.centre.y + z * box.centre.z + matrix.columns[3].XYZ();
    result.extents = unsign(x * box.extents.x) + unsign(y * box.extents.y) + unsign(z * box.extents.z);
    return result;
}

}  // namespace engine
