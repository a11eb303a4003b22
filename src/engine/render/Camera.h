#pragma once

#include "engine/assets/Texture.h"
#include "engine/core/math/Matrix4.h"
#include "engine/core/math/Ray.h"
#include "engine/core/math/Rect.h"
#include "engine/render/RenderFeature.h"
#include "engine/scene/Component.h"

#include <array>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(ClearKind, Sky, Colour, Depth, Nothing)

// Looks along its transform's forward axis; the transform's scale doesn't count.
//
// Screen points are pixels from the bottom left, viewport points go from 0 to 1 over the camera's part of the screen,
// and z is in both the distance in front of the camera. The conversions are inverses of each other.
class Camera : public Component {
public:
    // Among the enabled ones, the oldest that has the tag "Main", or that shows the layer.
    static Camera* Main();
    static Camera* ForLayer(int layer);
    static std::span<Camera* const> All();  // the enabled ones, the oldest first; valid until one is switched

    Vector3 ToScreen(Vector3 world) const;
    Vector3 ToWorld(Vector3 screenPoint) const;
    Vector3 ToViewport(Vector3 world) const;
    Vector3 ViewportToWorld(Vector3 point) const;

    Ray ScreenRay(Vector2 pixel) const;  // from the near plane
    std::array<Vector3, 4> CornersAt(
        float distance) const;  // in the world: bottom left, top left, top right, bottom right

    Rect PixelRect() const;  // its part of the target, or without one of the screen
    void SetPixelRect(Rect pixels);
    float Aspect() const;  // width by height

    // Into the cube from -1 to 1 that holds what it sees, after division by w.
    Matrix4 WorldToClip() const;

    // Once, now, beside the frame's own drawing; also while it is disabled. Panels show as in the last frame.
    void Draw();

    bool orthographic = false;
    float size = 5;          // half the height that an orthographic camera sees
    float fieldOfView = 60;  // vertical, in degrees
    float nearClip = 0.3f;
    float farClip = 1000;
    float depth = 0;  // higher ones draw later
    Rect viewport{0, 0, 1, 1};
    uint32_t layers = ~0u;  // a bit for each that it shows
    ClearKind clear = ClearKind::Sky;
    Colour background;
    Weak<RenderTexture> target;
    std::vector<Weak<Camera>> overlays;  // drawn right after it into the same picture, and then not by themselves
    std::vector<Ref<RenderFeature>> features;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Vector2 PictureSize() const;
    Vector2 ViewSizeAt(float distance) const;

    BOOST_DESCRIBE_CLASS(Camera, (Component),
                         (Main, ForLayer, ToScreen, ToWorld, ToViewport, ViewportToWorld, ScreenRay, CornersAt,
                          PixelRect, SetPixelRect, Aspect, Draw, orthographic, size, fieldOfView, nearClip, farClip,
                          depth, viewport, layers, clear, background, target, overlays, features),
                         (), ())
};

}  // namespace engine
