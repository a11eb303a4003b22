#include "ui/util/ExKitMath.h"

#include "engine/device/Application.h"
#include "engine/input/Collider.h"
#include "foundation/scene/Live.h"

namespace game {
namespace {

using engine::Bounds;
using engine::Rect;

// Widens the box by a rectangle that lies in another space.
void AddCorners(std::optional<Bounds>& box, Rect rect, const engine::Matrix4& toBox) {
    for (const Vector2 corner : {rect.Min(), rect.Max(), Vector2{rect.x, rect.YMax()}, Vector2{rect.XMax(), rect.y}}) {
        const Vector3 point = toBox.TransformPoint(ToVector3(corner));
        if (!box) box = Bounds(point, {});
        box->Encapsulate(point);
    }
}

Bounds BoxOfRect(Rect rect, const engine::Matrix4& toBox) {
    std::optional<Bounds> box;
    AddCorners(box, rect, toBox);
    return *box;
}

Rect UnitSquareOf(const engine::Widget& widget) {
    const Vector2 pivot = engine::PivotFraction(widget.pivot);
    return {pivot.x, pivot.y - 1, 1, 1};
}

}  // namespace

Bounds ExKitMath::NewCalculateRelativeWidgetBounds(const Transform* relativeTo, const Transform* content,
                                                   bool considerInactive, bool considerChildren) {
    if (IsMissing(relativeTo) || IsMissing(content)) return {};
    if (!considerInactive && !content->sceneObject->ActiveInHierarchy()) return {};
    const auto* own = considerChildren ? nullptr : content->sceneObject->Get<engine::Widget>();
    if (own && own->Enabled()) return BoxOfRect(own->LocalRect(), engine::SpaceChange(content, relativeTo));
    return engine::WidgetBounds(*content, relativeTo, considerInactive);
}

Bounds ExKitMath::NewCalculateRelativeBoxColliderBounds(const Transform& root, const Transform& child, bool) {
    const auto* collider = child.sceneObject->Get<engine::BoxCollider>();
    if (!collider) return {};
    const Vector2 half = collider->WorldBounds().extents.XY();
    const auto aroundRoot = engine::Matrix4::Compose(root.Position(), {}, Vector3::One());
    return BoxOfRect(Rect::FromMinMax(-half, half), root.WorldToLocal() * aroundRoot);
}

Bounds ExKitMath::CalculateRelativeWidgetBounds(const Transform& root, const Transform& child) {
    std::optional<Bounds> box;
    for (const auto* widget : child.sceneObject->AllBelow<engine::Widget>()) {
        const Transform* frame = widget->transform == &root ? root.Parent() : &root;
        AddCorners(box, UnitSquareOf(*widget), engine::SpaceChange(widget->transform, frame));
    }
    return box.value_or(Bounds());
}

Bounds ExKitMath::CalculateRelativeInnerBounds(const Transform& root, const engine::SpriteWidget& sprite) {
    if (sprite.spriteType != engine::SpriteType::Sliced) return CalculateRelativeWidgetBounds(root, *sprite.transform);
    const Vector3 scale = sprite.transform->LocalScale();
    const auto unscaled = [&](float x, float y) {
        return Vector2{scale.x != 0 ? x / scale.x : x, scale.y != 0 ? y / scale.y : y};
    };
    const Vector4 border = sprite.Border();
    const Rect square = UnitSquareOf(sprite);
    const Rect inner =
        Rect::FromMinMax(square.Min() + unscaled(border.x, border.y), square.Max() - unscaled(border.z, border.w));
    return BoxOfRect(inner, engine::SpaceChange(sprite.transform, &root));
}

Vector2 ExKitMath::ConstrainRect(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea) {
    const Vector2 covering = engine::ConstrainRect(minRect, maxRect, minArea, maxArea);
    const Vector2 excess = (maxRect - minRect) - (maxArea - minArea);
    return {excess.x > 0 ? covering.x : minArea.x - minRect.x, excess.y > 0 ? covering.y : maxArea.y - maxRect.y};
}

Vector2 ExKitMath::ConstrainHeight(Vector2 minRect, Vector2 maxRect, Vector2 minArea, Vector2 maxArea) {
    const float excess = (maxRect.y - minRect.y) - (maxArea.y - minArea.y);
    if (!(excess > 0)) return {};
    return Max(Vector2{minRect.y - (minArea.y - excess), maxArea.y + excess - maxRect.y}, {});
}

Vector3 ExKitMath::ApplyHalfPixelOffset(Vector3 pos, Vector3 scale) {
    if (engine::Application::platform != engine::Platform::WindowsEditor) return pos;
    if (engine::Round(scale.x) % 2 == 0) pos.x -= 0.5f;
    if (engine::Round(scale.y) % 2 == 0) pos.y += 0.5f;
    return pos;
}

}  // namespace game
