#pragma once

#include "engine/core/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

// Puts the rectangles of its object's active children side by side, at their own sizes, after each frame.
class HorizontalLayout : public Component {
public:
    void Arrange();  // now

    float spacing = 0;
    Vector2 alignment{0.5f, 0.5f};  // where the row stands in its own rectangle, from the bottom left

protected:
    void OnAfterFrame() override { Arrange(); }

    BOOST_DESCRIBE_CLASS(HorizontalLayout, (Component), (Arrange, spacing, alignment), (), ())
};

}  // namespace engine
