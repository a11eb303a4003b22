#include "engine/canvas/Pointer.h"

#include "engine/canvas/RectTransform.h"
#include "engine/render/Camera.h"

namespace engine {

std::optional<Vector2> Pointer::ScreenToLocal(const RectTransform& rect, Vector2 point, const Camera* camera) {
    const Ray ray = camera ? camera->ScreenRay(point) : Ray(ToVector3(point, 0), Vector3::Forward());
    const Plane plane(rect.Forward(), rect.Position());
    const float distance = plane.Distance(ray);
    const bool parallel = Approximately(Dot(ray.direction, plane.normal), 0);
    if (parallel || (camera && distance < 0)) return std::nullopt;
    return rect.ToLocal(ray.PointAt(distance)).XY();
}

}  // namespace engine
