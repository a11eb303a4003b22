#pragma once

#include "engine/core/math/Vector.h"

#include <optional>

namespace engine {

class Camera;
class RectTransform;

// Where touches and the mouse meet the canvas.
class Pointer {
public:
    // Where the screen point lies on the rectangle's plane, inside it or not; nothing when the camera doesn't look at
    // that plane there. Without a camera, world units are pixels.
    static std::optional<Vector2> ScreenToLocal(const RectTransform& rect, Vector2 point, const Camera* camera);

    static inline int dragThreshold = 10;  // pixels

    BOOST_DESCRIBE_CLASS(Pointer, (), (ScreenToLocal, dragThreshold), (), ())
};

}  // namespace engine
