#include "engine/canvas/RectTransform.h"

namespace engine {
namespace {

using AnchoredPositions = std::vector<std::pair<RectTransform*, Vector2>>;

void NoteAnchoredPositions(RectTransform& rect, AnchoredPositions& positions) {
    positions.emplace_back(&rect, rect.AnchoredPosition());
    for (Transform* child : rect.Children()) {
        if (auto* childRect = dynamic_cast<RectTransform*>(child)) NoteAnchoredPositions(*childRect, positions);
    }
}

}  // namespace

Vector2 RectTransform::AnchoredPosition() const {
    return LocalPosition().XY() - AnchorPoint();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    SetLocalPosition(ToVector3(AnchorPoint() + position, LocalPosition().z));
}

Rect RectTransform::LocalRect() const {
    const Vector2 size = Scale(ParentRect().Size(), _anchorMax - _anchorMin) + _sizeDelta;
    return {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
}

Rect RectTransform::ParentRect() const {
    const auto* parent = dynamic_cast<const RectTransform*>(Parent());
    return parent ? parent->LocalRect() : Rect();
}

Vector2 RectTransform::AnchorPoint() const {
    const Rect parent = ParentRect();
    return parent.Min() + Scale(parent.Size(), _anchorMin + Scale(_anchorMax - _anchorMin, _pivot));
}

void RectTransform::Reshape(Vector2& setting, Vector2 value) {
    AnchoredPositions positions;
    NoteAnchoredPositions(*this, positions);
    setting = value;
    for (const auto& [rect, position] : positions) rect->SetAnchoredPosition(position);
}

}  // namespace engine
