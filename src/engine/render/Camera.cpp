#include "engine/render/Camera.h"

#include "engine/device/Screen.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

#include <map>

namespace engine {
namespace {

std::map<int32_t, Weak<Camera>> enabledCameras;  // by id, so the oldest comes first

template <class Test>
Camera* FirstEnabled(Test test) {
    for (const auto& [id, camera] : enabledCameras) {
        if (camera && test(*camera)) return camera;
    }
    return nullptr;
}

// A view without extent has everything in its middle.
float Share(float offset, float extent) {
    return extent == 0 ? 0 : offset / extent;
}

}  // namespace

Camera* Camera::Main() {
    return FirstEnabled([](const Camera& camera) { return camera.sceneObject->tag == "Main"; });
}

Camera* Camera::ForLayer(int layer) {
    if (layer < 0 || layer >= Layers::Count) return nullptr;
    return FirstEnabled([layer](const Camera& camera) { return (camera.layers >> layer & 1) != 0; });
}

Vector3 Camera::ToScreen(Vector3 world) const {
    const Vector3 point = ToViewport(world);
    const Rect pixels = PixelRect();
    return ToVector3(pixels.Min() + Scale(point.XY(), pixels.Size()), point.z);
}

Vector3 Camera::ToWorld(Vector3 screenPoint) const {
    const Rect pixels = PixelRect();
    const Vector2 offset = screenPoint.XY() - pixels.Min();
    return ViewportToWorld({Share(offset.x, pixels.width), Share(offset.y, pixels.height), screenPoint.z});
}

Vector3 Camera::ToViewport(Vector3 world) const {
    const Vector3 seen = transform->Rotation().Inverse() * (world - transform->Position());
    const Vector2 view = ViewSizeAt(seen.z);
    return {0.5f + Share(seen.x, view.x), 0.5f + Share(seen.y, view.y), seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 point) const {
    const Vector2 aside = Scale(point.XY() - Vector2{0.5f, 0.5f}, ViewSizeAt(point.z));
    return transform->Position() + transform->Rotation() * ToVector3(aside, point.z);
}

// The direction is found in the camera's own space: far from the origin, two close world points would blur it.
Ray Camera::ScreenRay(Vector2 pixel) const {
    const Rect pixels = PixelRect();
    const Vector2 offset = pixel - pixels.Centre();
    const Vector2 slope = Scale(Vector2{Share(offset.x, pixels.width), Share(offset.y, pixels.height)}, ViewSizeAt(1));
    const Vector3 direction = orthographic ? Vector3::Forward() : ToVector3(slope, 1);
    return {ToWorld(ToVector3(pixel, nearClip)), transform->Rotation() * direction};
}

std::array<Vector3, 4> Camera::CornersAt(float distance) const {
    return {ViewportToWorld({0, 0, distance}), ViewportToWorld({0, 1, distance}), ViewportToWorld({1, 1, distance}),
            ViewportToWorld({1, 0, distance})};
}

Rect Camera::PixelRect() const {
    const float width = target ? target->Width() : screen.width;
    const float height = target ? target->Height() : screen.height;
    return {viewport.x * width, viewport.y * height, viewport.width * width, viewport.height * height};
}

float Camera::Aspect() const {
    const Rect pixels = PixelRect();
    return Share(pixels.width, pixels.height);
}

void Camera::OnEnabled() {
    enabledCameras[Id()] = this;
}

void Camera::OnDisabled() {
    enabledCameras.erase(Id());
}

Vector2 Camera::ViewSizeAt(float distance) const {
    const float height = 2 * (orthographic ? size : distance * std::tan(fieldOfView / 2 * DegreesToRadians));
    return {height * Aspect(), height};
}

}  // namespace engine
