#pragma once

#include "engine/core/math/Bounds.h"
#include "engine/core/math/Matrix4.h"
#include "engine/core/math/Rect.h"

namespace engine {

class Transform;

BOOST_DEFINE_ENUM_CLASS(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

// From the left and from the bottom: 0, ½ or 1.
Vector2 PivotFraction(Pivot pivot);

// From one transform's space into another's; null is the world. It goes no higher than their common ancestor, so whole
// units stay whole however the root is scaled.
Matrix4 SpaceChange(const Transform* from, const Transform* to);

// The least rectangle along the axes that holds the transformed one.
Rect TransformRect(const Matrix4& matrix, Rect rect);

// The box of all enabled widgets on `content` and below it, in the space of `relativeTo` or, without one, of the world.
// Further down, a clipping panel counts as its clip area and a disabled one not at all. Without widgets it is empty,
// at 0.
Bounds WidgetBounds(const Transform& content, const Transform* relativeTo, bool inactiveToo = false);

// The same also while that object itself is hidden.
Bounds BoundsWithin(const Transform& holder, const Transform* relativeTo);

// The least move that puts a rectangle inside an area, or lets a larger one cover it.
Vector2 ConstrainRect(Vector2 min, Vector2 max, Vector2 areaMin, Vector2 areaMax);

// The share of what is left that a spring covers in that time.
float SpringShare(float strength, float seconds);

// Lets a velocity fade for that time, and gives the way that it covers meanwhile.
Vector3 SpringDampen(Vector3& velocity, float strength, float seconds);

// What scripts need of this.
struct WidgetMath {
    static Bounds BoundsOf(const Transform& content, const Transform* relativeTo, bool inactiveToo = false) {
        return WidgetBounds(content, relativeTo, inactiveToo);
    }
};
BOOST_DESCRIBE_STRUCT(WidgetMath, (), (BoundsOf))

}  // namespace engine
