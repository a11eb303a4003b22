#include "engine/render/Camera.h"

#include "engine/device/Screen.h"
#include "engine/render/frame/RenderLoop.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace engine {
namespace {

std::vector<Camera*> enabledCameras;

template <class Test>
Camera* FirstEnabled(Test test) {
    for (Camera* camera : enabledCameras) {
        if (test(*camera)) return camera;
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
    return FirstEnabled([layer](const Camera& camera) { return Layers::InMask(camera.layers, layer); });
}

std::span<Camera* const> Camera::All() {
    return enabledCameras;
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
    const auto [width, height] = PictureSize();
    return {viewport.x * width, viewport.y * height, viewport.width * width, viewport.height * height};
}

void Camera::SetPixelRect(Rect pixels) {
    const auto [width, height] = PictureSize();
    viewport = {Share(pixels.x, width), Share(pixels.y, height), Share(pixels.width, width),
                Share(pixels.height, height)};
}

float Camera::Aspect() const {
    const Rect pixels = PixelRect();
    return Share(pixels.width, pixels.height);
}

Matrix4 Camera::WorldToClip() const {
    const Vector2 view = ViewSizeAt(1);
    const float range = farClip - nearClip;
    Matrix4 projection;
    projection(0, 0) = Share(2, view.x);
    projection(1, 1) = Share(2, view.y);
    projection(2, 2) = Share(orthographic ? 2 : farClip + nearClip, range);
    projection(2, 3) = -Share(orthographic ? farClip + nearClip : 2 * farClip * nearClip, range);
    projection(3, 2) = orthographic ? 0 : 1;
    projection(3, 3) = orthographic ? 1 : 0;
    return projection * Matrix4::InverseCompose(transform->Position(), transform->Rotation(), Vector3::One());
}

void Camera::Draw() {
    RenderLoop::DrawNow(*this);
}

void Camera::OnEnabled() {
    enabledCameras.insert(std::ranges::upper_bound(enabledCameras, Id(), {}, &Camera::Id), this);
}

void Camera::OnDisabled() {
    std::erase(enabledCameras, this);
}

Vector2 Camera::PictureSize() const {
    return (target ? Vector2Int{target->Width(), target->Height()} : Vector2Int{screen.width, screen.height}).ToFloat();
}

Vector2 Camera::ViewSizeAt(float distance) const {
    const float height = 2 * (orthographic ? size : distance * Tan(fieldOfView / 2 * DegreesToRadians));
    return {height * Aspect(), height};
}

}  // namespace engine
