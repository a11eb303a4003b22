#pragma once

#include "engine/core/math/Bounds.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"

namespace game {

// Variants of the kit's geometry. Where there is nothing to measure, the box is empty and at 0.
class ExKitMath {
public:
    using Bounds = engine::Bounds;

    // As engine::WidgetBounds. Without `considerChildren`, a widget on the content itself is all that counts.
    static Bounds NewCalculateRelativeWidgetBounds(const Transform* relativeTo, const Transform* content,
                                                   bool considerInactive = false, bool considerChildren = true);
    static Bounds NewCalculateRelativeWidgetBounds(const Transform* trans, bool considerInactive) {
        return NewCalculateRelativeWidgetBounds(trans, trans, considerInactive);
    }

    // The size of the child's box collider, around the root's own position.
    static Bounds NewCalculateRelativeBoxColliderBounds(const Transform& root, const Transform& child,
                                                        bool /*considerInactive*/ = false);
    static Bounds NewCalculateRelativeBoxColliderBounds(const Transform& trans, bool /*considerInactive*/ = false) {
        return NewCalculateRelativeBoxColliderBounds(trans, trans);
    }

    // For widgets that get their size from their scale: each counts as a square of one unit.
    static Bounds CalculateRelativeWidgetBounds(const Transform& root, const Transform& child);
    static Bounds CalculateRelativeInnerBounds(const Transform& root, const engine::SpriteWidget& sprite);

    // The move that lets a larger rectangle cover the area, and pins one that fits to its top left.
    static Vector2 ConstrainRect(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea);
    // How far a taller rectangle could go down, and up, and still cover the area.
    static Vector2 ConstrainHeight(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea);

    // Only on Windows; with a scale, only along the axes on which that is even.
    static Vector3 ApplyHalfPixelOffset(Vector3 pos, Vector3 scale = {});

private:
    BOOST_DESCRIBE_CLASS(ExKitMath, (),
                         ((Bounds(const Transform*, const Transform*, bool, bool))NewCalculateRelativeWidgetBounds,
                          (Bounds(const Transform*, bool))NewCalculateRelativeWidgetBounds,
                          (Bounds(const Transform&, const Transform&, bool))NewCalculateRelativeBoxColliderBounds,
                          (Bounds(const Transform&, bool))NewCalculateRelativeBoxColliderBounds,
                          CalculateRelativeWidgetBounds, CalculateRelativeInnerBounds, ConstrainRect, ConstrainHeight,
                          ApplyHalfPixelOffset),
                         (), ())
};

}  // namespace game
