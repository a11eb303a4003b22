#pragma once

#include "engine/core/math/Rect.h"
#include "engine/scene/Transform.h"

#include <array>
#include <optional>

namespace engine {

// The transform of an object that has a rectangle on a canvas. Its position is the rectangle's pivot.
//
// Anchors are fractions of the parent's rectangle, and the pivot one of its own, from the bottom left. Under a parent
// without a rectangle both anchors are the parent's origin. Changing size, anchors or pivot keeps the anchored
// positions, of this and of all below, so rectangles follow their anchors. Under a new parent its own position is what
// SetParent makes it, and those below follow.
class RectTransform : public Transform {
public:
    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    Vector2 Pivot() const { return pivot; }
    Vector2 SizeDelta() const { return sizeDelta; }  // what it is larger than the span of its anchors
    void SetAnchorMin(Vector2 anchor) { Reshape(anchorMin, anchor); }
    void SetAnchorMax(Vector2 anchor) { Reshape(anchorMax, anchor); }
    void SetPivot(Vector2 fraction) { Reshape(pivot, fraction); }
    void SetSizeDelta(Vector2 delta) { Reshape(sizeDelta, delta); }
    void SetSize(Vector2 size) { SetSizeDelta(sizeDelta + size - LocalRect().Size()); }

    // Of the pivot, from the point that divides the anchors' span as the pivot divides the rectangle.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);

    // Of the bottom left and the top right corner, each from its anchor. Setting one leaves the other.
    Vector2 OffsetMin() const { return AnchoredPosition() - Scale(sizeDelta, pivot); }
    Vector2 OffsetMax() const { return OffsetMin() + sizeDelta; }
    void SetOffsetMin(Vector2 offset) { SetOffsets(offset, OffsetMax()); }
    void SetOffsetMax(Vector2 offset) { SetOffsets(OffsetMin(), offset); }

    Rect LocalRect() const;
    std::array<Vector3, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right

protected:
    void OnCreated() override { FollowAnchors(); }
    void OnParentChanged() override;

private:
    Rect ParentRect() const;
    Vector2 AnchorPoint() const;
    void SetOffsets(Vector2 min, Vector2 max);
    void Reshape(Vector2& setting, Vector2 value);
    void FollowAnchors();

    // Named as templates write them.
    Vector2 anchorMin{0.5f, 0.5f};
    Vector2 anchorMax{0.5f, 0.5f};
    Vector2 pivot{0.5f, 0.5f};
    Vector2 sizeDelta{100, 100};
    std::optional<Vector2> anchoredPosition;  // until it has been put there, at its creation

    std::optional<Vector2> _anchorPoint;  // where its anchors were when it last followed them

    BOOST_DESCRIBE_CLASS(RectTransform, (Transform),
                         (AnchorMin, AnchorMax, Pivot, SizeDelta, SetAnchorMin, SetAnchorMax, SetPivot, SetSizeDelta,
                          SetSize, AnchoredPosition, SetAnchoredPosition, OffsetMin, OffsetMax, SetOffsetMin,
                          SetOffsetMax, LocalRect, WorldCorners),
                         (), (anchorMin, anchorMax, pivot, sizeDelta, anchoredPosition, _anchorPoint))
};

}  // namespace engine
