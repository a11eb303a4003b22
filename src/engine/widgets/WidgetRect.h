#pragma once

#include "engine/core/math/Rect.h"
#include "engine/scene/Component.h"

#include <array>

namespace engine {

// A rectangle of the widget kit, in the units of its root: the base of Widget and Panel.
class WidgetRect : public Component {
public:
    // The product of the alphas up the tree.
    float FinalAlpha() const;

    // In its own space, whose origin is the transform.
    virtual Rect LocalRect() const = 0;

    // In the parent's space, from the bottom left.
    virtual void SetRect(float x, float y, float width, float height) = 0;

    // Bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> LocalCorners() const;
    std::array<Vector3, 4> WorldCorners() const;

    float alpha = 1;

private:
    BOOST_DESCRIBE_CLASS(WidgetRect, (Component), (FinalAlpha, LocalRect, SetRect, LocalCorners, WorldCorners, alpha),
                         (), ())
};

}  // namespace engine
