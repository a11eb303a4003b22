#pragma once

#include "engine/render/Camera.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "foundation/Engine.h"

namespace game {

// Zooms an object with two fingers, about the first. Meanwhile its scroll view isn't dragged; afterwards that pulls
// the content back into its bounds.
class PinchZoomComponent : public Component {
public:
    Weak<SceneObject> colliderGo;  // the first finger must be on this, or on something below it
    Weak<SceneObject> scaleGo;
    Weak<engine::Camera> uiCamera;  // else the one that shows its layer
    float zoomSpeed = 0.005f;       // scale for each pixel
    float scaleMinValue = 0.6f, scaleMaxValue = 2;
    std::function<void(float)> pinchAction;  // instead of the zoom: the pixels by which the fingers came closer

    Weak<engine::DragScrollView> dragScrollView;
    Weak<engine::ScrollView> scrollView;

private:
    void OnFrame() override;
    void EndPinch() const;
    bool IsOverCollider(const engine::Camera& camera, Vector2 pixel) const;
    void Zoom(float change, Vector3 worldPoint) const;

    bool _waitForOneFrame = false;

    BOOST_DESCRIBE_CLASS(PinchZoomComponent, (Component),
                         (colliderGo, scaleGo, uiCamera, zoomSpeed, scaleMinValue, scaleMaxValue, pinchAction,
                          dragScrollView, scrollView),
                         (), ())
};

}  // namespace game
