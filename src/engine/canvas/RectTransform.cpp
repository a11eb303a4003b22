#include "engine/canvas/RectTransform.h"

namespace engine {

Vector2 RectTransform::AnchoredPosition() const {
    return anchoredPosition ? *anchoredPosition : LocalPosition().XY() - _anchorPoint.value_or(AnchorPoint());
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    anchoredPosition.reset();
    _anchorPoint = AnchorPoint();
    const Vector3 local = ToVector3(*_anchorPoint + position, LocalPosition().z);
    if (local != LocalPosition()) SetLocalPosition(local);
}

Rect RectTransform::LocalRect() const {
    const Vector2 span = anchorMax - anchorMin;
    const Vector2 size = span == Vector2() ? sizeDelta : Scale(ParentRect().Size(), span) + sizeDelta;
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    const Rect rect = LocalRect();
    return {ToWorld({rect.x, rect.y}), ToWorld({rect.x, rect.YMax()}), ToWorld({rect.XMax(), rect.YMax()}),
            ToWorld({rect.XMax(), rect.y})};
}

void RectTransform::OnParentChanged() {
    _anchorPoint.reset();
    FollowAnchors();
}

Rect RectTransform::ParentRect() const {
    const auto* parent = dynamic_cast<const RectTransform*>(Parent());
    return parent ? parent->LocalRect() : Rect();
}

Vector2 RectTransform::AnchorPoint() const {
    const Rect parent = ParentRect();
    return parent.Min() + Scale(parent.Size(), anchorMin + Scale(anchorMax - anchorMin, pivot));
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + Scale(sizeDelta, pivot));
}

void RectTransform::Reshape(Vector2& setting, Vector2 value) {
    if (setting == value) return;
    FollowAnchors();  // those that were never created don't know yet where theirs are
    setting = value;
    FollowAnchors();
}

void RectTransform::FollowAnchors() {
    SetAnchoredPosition(AnchoredPosition());
    for (Transform* child : Children()) {
        if (auto* rect = dynamic_cast<RectTransform*>(child)) rect->FollowAnchors();
    }
}

}  // namespace engine
