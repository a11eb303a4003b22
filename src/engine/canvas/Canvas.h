#pragma once

#include "engine/render/Camera.h"

namespace engine {

// The root of a tree of rectangles; its own object has a RectTransform.
class Canvas : public Component {
public:
    std::string sortingLayer = "Default";
    Weak<Camera> camera;  // without one, its world units are the screen's pixels

    BOOST_DESCRIBE_CLASS(Canvas, (Component), (sortingLayer, camera), (), ())
};

}  // namespace engine
