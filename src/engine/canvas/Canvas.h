#pragma once

#include "engine/core/math/Rect.h"
#include "engine/render/Camera.h"

#include <functional>

namespace engine {

class Graphic;

// Draws the graphics on and below its object, down to the next canvas: parents first, children in their order. The
// cameras that show its object's layer see them.
class Canvas : public Component {
public:
    // Its own, else that of the canvas above, else the one that shows its layer.
    Camera* EventCamera() const;

    // With each graphic that is enabled, as they are drawn. The visitor must not change the hierarchy.
    void ForEachGraphic(const std::function<void(Graphic&)>& visit) const;

    // For the frame loop.
    static void DrawAll();

    std::string sortingLayer = "Default";
    int sortingOrder = 0;
    Weak<Camera> camera;  // without any, its world units are the screen's pixels

    // Above 0, its rectangle fills the camera's view at that distance: so many units wide, and as high as the screen's
    // shape makes it. Else it stays as it is placed.
    float fitWidth = 0;
    float distance = 10;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Fit();

    BOOST_DESCRIBE_CLASS(Canvas, (Component), (EventCamera, sortingLayer, sortingOrder, camera, fitWidth, distance), (),
                         ())
};

}  // namespace engine
