#pragma once

#include "engine/core/math/Rect.h"
#include "engine/scene/Transform.h"

namespace engine {

// The transform of an object that has a rectangle on a canvas. Its position is the rectangle's pivot.
//
// Anchors are fractions of the parent's rectangle, and the pivot one of its own, from the bottom left. Under a parent
// without a rectangle both anchors are the parent's origin. Changing size, anchors or pivot keeps the anchored
// positions, of this and of all below, so rectangles follow their anchors.
class RectTransform : public Transform {
public:
    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    Vector2 SizeDelta() const { return _sizeDelta; }  // what it is larger than the span of its anchors
    void SetAnchorMin(Vector2 anchor) { Reshape(_anchorMin, anchor); }
    void SetAnchorMax(Vector2 anchor) { Reshape(_anchorMax, anchor); }
    void SetPivot(Vector2 pivot) { Reshape(_pivot, pivot); }
    void SetSizeDelta(Vector2 sizeDelta) { Reshape(_sizeDelta, sizeDelta); }

    // Of the pivot, from the point that divides the anchors' span as the pivot divides the rectangle.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);

    Rect LocalRect() const;

private:
    Rect ParentRect() const;
    Vector2 AnchorPoint() const;
    void Reshape(Vector2& setting, Vector2 value);

    Vector2 _anchorMin{0.5f, 0.5f};
    Vector2 _anchorMax{0.5f, 0.5f};
    Vector2 _pivot{0.5f, 0.5f};
    Vector2 _sizeDelta{100, 100};

    BOOST_DESCRIBE_CLASS(RectTransform, (Transform),
                         (AnchorMin, AnchorMax, Pivot, SizeDelta, SetAnchorMin, SetAnchorMax, SetPivot, SetSizeDelta,
                          AnchoredPosition, SetAnchoredPosition, LocalRect),
                         (), (_anchorMin, _anchorMax, _pivot, _sizeDelta))
};

}  // namespace engine
