#pragma once

#include "engine/core/math/Ray.h"
#include "engine/scene/Component.h"
#include "engine/widgets/WidgetMath.h"

#include <array>
#include <optional>
#include <span>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Side, Left, Bottom, Right, Top)
BOOST_DEFINE_ENUM_CLASS(AnchorUpdate, OnEnable, OnUpdate, OnStart)

// A place on the target: a share of its width from the left, or of its height from the bottom, and so many units on.
struct AnchorPoint {
    float share = 0;
    int offset = 0;
};
BOOST_DESCRIBE_STRUCT(AnchorPoint, (), (share, offset))

// Ties the sides of a rectangle to a target. Two opposite sides give it its size; one alone only moves it.
//
//     "anchors": { "inset": 20, "bottom": [1, -200] }     a bar along the top, 20 from the edges
//     "anchors": { "target": "title", "inset": -8 }       a frame round a label
struct Anchors {
    std::optional<AnchorPoint> Of(Side side) const;
    bool Any() const { return inset || left || bottom || right || top; }

    Weak<SceneObject> target;  // else the nearest widget or panel above; an object that has neither is a point
    std::optional<int> inset;  // for each side that isn't named: so far inside the target's
    std::optional<AnchorPoint> left, bottom, right, top;
};
BOOST_DESCRIBE_STRUCT(Anchors, (), (target, inset, left, bottom, right, top))

// A rectangle of the widget kit, in the units of its root: the base of Widget and Panel.
class WidgetRect : public Component {
public:
    // The product of the alphas of all widgets and panels on its object and above.
    float FinalAlpha() const;

    // In its own space, whose origin is the transform.
    virtual Rect LocalRect() const = 0;

    // Bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> LocalCorners() const;
    std::array<Vector3, 4> WorldCorners() const;

    // Where a ray meets its plane, in the world; none when it runs alongside.
    std::optional<Vector3> PointOn(Ray ray) const;

    // Anchors take effect when anchorUpdate says, or at UpdateAnchors. Anchor ties each side to the target's same one.
    void Anchor(SceneObject* target, int left, int bottom, int right, int top);
    void SetAnchor(Side side, float share, int offset);
    void ClearAnchors() { anchors = {}; }
    void UpdateAnchors();  // the target's first, if they are due

    bool IsAnchored() const { return anchors.Any(); }
    bool IsAnchoredHorizontally() const { return anchors.Of(Side::Left) || anchors.Of(Side::Right); }
    bool IsAnchoredVertically() const { return anchors.Of(Side::Bottom) || anchors.Of(Side::Top); }

    float alpha = 1;
    Anchors anchors;
    AnchorUpdate anchorUpdate = AnchorUpdate::OnUpdate;

protected:
    // A subclass that overrides these calls them too.
    void OnEnabled() override;
    void OnStarted() override;

    // How anchors change it. The shift is in the parent's space.
    virtual void Resize(Vector2 size) = 0;
    virtual void Shift(Vector2 by) = 0;

    bool IsStretched(int axis) const;  // both sides along it are anchored

private:
    friend class Panel;
    friend class PanelContent;

    void FollowAnchors();  // for the frame: if they are due
    Rect TargetRect() const;

    bool _anchorsDue = false;
    bool _anchoring = false;  // ends a circle of targets

    BOOST_DESCRIBE_CLASS(WidgetRect, (Component),
                         (FinalAlpha, LocalRect, LocalCorners, WorldCorners, Anchor, SetAnchor, ClearAnchors,
                          UpdateAnchors, IsAnchored, IsAnchoredHorizontally, IsAnchoredVertically, alpha, anchors,
                          anchorUpdate),
                         (), ())
};

// The size of the screen in the units of the root above, or without one in pixels.
Vector2 ScreenSizeFor(const Transform& transform);

}  // namespace engine
