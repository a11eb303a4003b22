#pragma once

#include "engine/scene/Transform.h"

namespace engine {

// The transform of an object that has a rectangle on a canvas.
class RectTransform : public Transform {
public:
    Vector2 size{100, 100};
    Vector2 pivot{0.5f, 0.5f};  // as a fraction of the size, from the bottom left

    BOOST_DESCRIBE_CLASS(RectTransform, (Transform), (size, pivot), (), ())
};

}  // namespace engine
