#include "engine/widgets/Panel.h"

#include "engine/core/Log.h"
#include "engine/render/Draw.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/PanelContent.h"

namespace engine {

Panel::Panel() : _content(std::make_unique<PanelContent>(*this)) {}
Panel::~Panel() = default;

Vector2 Panel::ViewSize() const {
    if (clipRegion.z == 0 && clipRegion.w == 0) return ScreenSizeFor(*transform);
    return {clipRegion.z, clipRegion.w};
}

Vector4 Panel::FinalClipRegion() const {
    const Vector2 size = ViewSize();
    return {clipRegion.x + clipOffset.x, clipRegion.y + clipOffset.y, size.x, size.y};
}

Rect Panel::LocalRect() const {
    const Vector4 region = FinalClipRegion();
    return {region.x - region.z / 2, region.y - region.w / 2, region.z, region.w};
}

void Panel::SetRect(float centreX, float centreY, float width, float height) {
    clipRegion = {centreX, centreY, width, height};
    NoticeClipMove();
}

void Panel::SetClipOffset(Vector2 offset) {
    clipOffset = offset;
    NoticeClipMove();
}

void Panel::NoticeClipMove() {
    if (_noticedRect.Changed(LocalRect())) onClipMove.Raise(*this);
}

void Panel::Resize(Vector2 size) {
    clipRegion.z = std::max(1.0f, std::rint(size.x));
    clipRegion.w = std::max(1.0f, std::rint(size.y));
}

void Panel::Shift(Vector2 by) {
    clipRegion += {by.x, by.y};
}

Panel* Panel::Outer() const {
    const Transform* parent = transform->Parent();
    return parent ? parent->sceneObject->Above<Panel>() : nullptr;
}

std::optional<Rect> Panel::FinalClip() const {
    std::optional<Rect> clip;
    for (const Panel* panel = this; panel; panel = panel->Outer()) {
        if (!panel->Clips()) continue;
        const Rect area = TransformRect(SpaceChange(panel->transform, transform), panel->LocalRect());
        const Vector2 min = clip ? Max(clip->Min(), area.Min()) : area.Min();
        clip = Rect::FromMinMax(min, Max(min, clip ? Min(clip->Max(), area.Max()) : area.Max()));
    }
    return clip;
}

bool Panel::IsVisible(const Widget& widget) const {
    const std::optional<Rect> clip = FinalClip();
    return !clip || ShowsSomeOf(*clip, TransformRect(SpaceChange(&*widget.transform, transform), widget.LocalRect()));
}

bool Panel::ShowsPoint(Vector3 world) const {
    const std::optional<Rect> clip = FinalClip();
    return !clip || clip->Contains(transform->ToLocal(world).XY());
}

Rect Panel::RestingArea() const {
    const Rect whole = LocalRect();
    const Vector2 edge = clipping == Clipping::SoftClip ? clipSoftness : Vector2();
    return Rect::FromMinMax(whole.Min() + edge, whole.Max() - edge);
}

Vector3 Panel::OffsetInto(Vector2 min, Vector2 max) const {
    const Rect area = RestingArea();
    return ToVector3(ConstrainRect(min, max, area.Min(), area.Max()));
}

std::span<const Ref<Batch>> Panel::DrawCalls() const {
    return _content->DrawCalls();
}

bool Panel::IsDrawnBefore(const Panel& other) const {
    return std::pair(depth, Id()) < std::pair(other.depth, other.Id());
}

void Panel::Regather() {
    _content->Invalidate();
}

void Panel::Refresh() {
    Prepare();
    if (ActiveAndEnabled()) _content->Build(FinalAlpha(), FinalClip());
}

// All that may call into the game, which may in turn disable or destroy the panel.
void Panel::Prepare() {
    if (ActiveAndEnabled()) FollowAnchors();
    if (ActiveAndEnabled()) NoticeClipMove();
    if (!ActiveAndEnabled()) return;
    for (const Panel* outer = this; sceneObject->layer == 0 && outer; outer = outer->Outer()) {
        sceneObject->layer = outer->sceneObject->layer;
    }
    _content->Prepare();
}

// Gives the queue that is free after it.
int Panel::Submit(int nextQueue) {
    const int first = startingRenderQueue == firstRenderQueue ? nextQueue : Clamp(startingRenderQueue, 0, 1'000'000);
    int queue = first;
    for (const Ref<Batch>& call : DrawCalls()) {
        call->toWorld = transform->LocalToWorld();
        call->layer = sceneObject->layer;
        call->sortingLayer = sortingLayer;
        call->sortingOrder = call->renderQueue = queue++;
        if (!call->vertices.empty() || !call->runs.empty()) Draw::Submit(call);
    }
    if (std::exchange(_firstQueue, first) != first) Guarded([this] { onRenderQueueChanged.Raise(); });
    return std::max(queue, nextQueue);
}

void Panel::DrawAll() {
    // A copy, since the game's callbacks may enable and disable panels. What they destroy keeps its memory.
    static std::vector<Panel*> panels;
    panels = _all;
    for (Panel* panel : panels) Guarded([panel] { panel->Prepare(); });

    const auto order = [](const Panel* a, const Panel* b) { return a->IsDrawnBefore(*b); };
    if (!std::ranges::is_sorted(_all, order)) std::ranges::sort(_all, order);
    panels = _all;
    int queue = firstRenderQueue;
    for (Panel* panel : panels) {
        Guarded([&] {
            if (panel->ActiveAndEnabled()) panel->_content->Build(panel->FinalAlpha(), panel->FinalClip());
            if (panel->ActiveAndEnabled()) queue = panel->Submit(queue);
        });
    }
}

void Panel::OnEnabled() {
    WidgetRect::OnEnabled();
    _all.push_back(this);
    _noticedRect.Changed(LocalRect());
    if (Panel* outer = Outer()) outer->Regather();
}

void Panel::OnDisabled() {
    std::erase(_all, this);
    _content->Clear();
}

void Panel::OnDestroyed() {
    if (Panel* outer = Outer()) outer->Regather();
}

}  // namespace engine
