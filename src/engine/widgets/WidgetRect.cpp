#include "engine/widgets/WidgetRect.h"

#include "engine/core/RaisedFlag.h"
#include "engine/device/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/WidgetRoot.h"

namespace engine {
namespace {

constexpr Side lowSides[] = {Side::Left, Side::Bottom};
constexpr Side highSides[] = {Side::Right, Side::Top};

template <class SomeAnchors>
auto& NamedPoint(SomeAnchors& anchors, Side side) {
    if (side == Side::Left) return anchors.left;
    if (side == Side::Bottom) return anchors.bottom;
    return side == Side::Right ? anchors.right : anchors.top;
}

}  // namespace

Vector2 ScreenSizeFor(const Transform& transform) {
    const WidgetRoot* root = WidgetRoot::Above(transform);
    return root ? root->Size() : Vector2Int{screen.width, screen.height}.ToFloat();
}

std::optional<AnchorPoint> Anchors::Of(Side side) const {
    if (const auto& named = NamedPoint(*this, side); named || !inset) return named;
    if (side == Side::Left || side == Side::Bottom) return AnchorPoint{0, *inset};
    return AnchorPoint{1, Truncate(-double(*inset))};
}

float WidgetRect::FinalAlpha() const {
    float product = 1;
    for (const Transform* at = &*transform; at; at = at->Parent()) {
        for (const Ref<Component>& component : at->sceneObject->Components().subspan(1)) {
            if (const auto* rect = dynamic_cast<const WidgetRect*>(component.Get())) product *= rect->alpha;
        }
    }
    return product;
}

std::array<Vector3, 4> WidgetRect::LocalCorners() const {
    const Rect rect = LocalRect();
    return {{{rect.x, rect.y}, {rect.x, rect.YMax()}, {rect.XMax(), rect.YMax()}, {rect.XMax(), rect.y}}};
}

std::array<Vector3, 4> WidgetRect::WorldCorners() const {
    std::array<Vector3, 4> corners = LocalCorners();
    for (Vector3& corner : corners) corner = transform->ToWorld(corner);
    return corners;
}

std::optional<Vector3> WidgetRect::PointOn(Ray ray) const {
    const Plane plane(transform->Forward(), transform->Position());
    if (std::abs(Dot(plane.normal, ray.direction)) < 1e-5f) return std::nullopt;
    return ray.PointAt(plane.Distance(ray));
}

void WidgetRect::Anchor(SceneObject* target, int left, int bottom, int right, int top) {
    anchors = {target, {}, AnchorPoint{0, left}, AnchorPoint{0, bottom}, AnchorPoint{1, right}, AnchorPoint{1, top}};
    _anchorsDue = true;
}

void WidgetRect::SetAnchor(Side side, float share, int offset) {
    NamedPoint(anchors, side) = AnchorPoint{share, offset};
    _anchorsDue = true;
}

bool WidgetRect::IsStretched(int axis) const {
    return anchors.Any() && anchors.Of(lowSides[axis]) && anchors.Of(highSides[axis]);
}

void WidgetRect::UpdateAnchors() {
    if (!anchors.Any() || _anchoring) return;
    const RaisedFlag anchoring(_anchoring);

    const Rect target = TargetRect();
    const auto place = [&](Side side, int axis) {
        const AnchorPoint point = *anchors.Of(side);
        return target.Min()[axis] + target.Size()[axis] * point.share + float(point.offset);
    };

    Vector2 size = LocalRect().Size();
    for (const int axis : {0, 1}) {
        if (IsStretched(axis)) size[axis] = place(highSides[axis], axis) - place(lowSides[axis], axis);
    }
    Resize(size);

    // Measured anew: a label that was given a width has chosen its height.
    const Rect own = LocalRect();
    Vector2 shift;
    for (const int axis : {0, 1}) {
        const float origin = transform->LocalPosition()[axis];
        if (anchors.Of(lowSides[axis])) {
            shift[axis] = place(lowSides[axis], axis) - own.Min()[axis] - origin;
        } else if (anchors.Of(highSides[axis])) {
            shift[axis] = place(highSides[axis], axis) - own.Max()[axis] - origin;
        }
    }
    if (shift.Length() > 0.01f) Shift(shift);  // less is rounding, and would have it redrawn for ever
}

// In the parent's space.
Rect WidgetRect::TargetRect() const {
    const Transform* parent = transform->Parent();
    const SceneObject* named = anchors.target;
    WidgetRect* rect = named ? named->Get<WidgetRect>() : parent ? parent->sceneObject->Above<WidgetRect>() : nullptr;
    if (rect) {
        rect->FollowAnchors();
        return TransformRect(SpaceChange(rect->transform, parent), rect->LocalRect());
    }
    if (named && !named->Get<WidgetRoot>()) return TransformRect(SpaceChange(named->transform, parent), {});

    const WidgetRoot* root = WidgetRoot::Above(*transform);
    const Vector2 size = ScreenSizeFor(*transform);
    return TransformRect(SpaceChange(root ? root->transform.Get() : parent, parent),
                         Rect::FromMinMax(size / -2, size / 2));
}

void WidgetRect::FollowAnchors() {
    const bool due = std::exchange(_anchorsDue, false);
    if (due || anchorUpdate == AnchorUpdate::OnUpdate) UpdateAnchors();
}

void WidgetRect::OnEnabled() {
    _anchorsDue |= anchorUpdate != AnchorUpdate::OnStart;
}

void WidgetRect::OnStarted() {
    UpdateAnchors();
}

}  // namespace engine
