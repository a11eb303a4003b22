/*
 * Gives renderers that the kit doesn't draw a place in a panel's order and an edge to end at.
 * QueueFollower reports a widget's render queue when it changes, and Sort turns it into a sorting
 * order. PanelClip writes a rectangle to its renderers, taken from the widget's panel or fixed
 * beforehand.
 */
#include "ui/lists/effects/UIPlaceHolderWidget.h"

#include "foundation/scene/Live.h"
#include "ui/root/UIContainer.h"

namespace game {
namespace {

using engine::Rect;

int ClipRangeId() {
    static const int id = engine::Shader::PropertyId("_ClipRange0");
    return id;
}

// Corner 0 is taken as the minimum and corner 2 as the maximum; depth is dropped.
Rect AreaWithin(const std::array<Vector3, 4>& corners) {
    return Rect::FromMinMax(corners[0].XY(), corners[2].XY());
}

bool IsNearlySameArea(Rect a, Rect b) {
    const auto differences = {a.x - b.x, a.y - b.y, a.width - b.width, a.height - b.height};
    return std::ranges::all_of(differences, [](float difference) { return std::abs(difference) < 0.00001f; });
}

}  // namespace

std::optional<int> QueueFollower::NewQueue(const engine::Widget& widget, bool force) {
    const engine::Batch* call = widget.GetDrawCall();
    if (!call || (!force && _queue == call->renderQueue)) return std::nullopt;
    return _queue = call->renderQueue;
}

void QueueFollower::Sort(engine::Renderer* renderer, int queue, int order) {
    // The sum is formed as a double, so two large integers can't overflow before it is truncated.
    if (renderer) renderer->sortingOrder = engine::Truncate(double(queue) + order);
}

bool PanelClip::Knows(const engine::Material& material) {
    return material.Has(ClipRangeId());
}

void PanelClip::Follow(const engine::Widget& widget) {
    if (_renderers.empty()) return;
    if (_fixed) return Write(*_fixed);
    const engine::Panel* panel = widget.GetPanel();
    // The renderers then keep the last range written.
    if (!panel || panel->clipping != engine::Clipping::SoftClip) return;
    const Rect area = AreaWithin(panel->WorldCorners());
    if (!IsNearlySameArea(area, _written)) Write(_written = area);
}

void PanelClip::Fix(const engine::Widget& widget, const engine::Panel* panel) {
    // Without renderers nothing is fixed, so Add has to come before this.
    if (_renderers.empty()) return;
    _fixed = AreaWithin(panel ? panel->WorldCorners()
                              : Live(UIContainer::uiCamera.Get()).CornersAt(widget.CameraDistance()));
}

void PanelClip::Unfix() {
    _fixed.reset();
    _written = {};  // or the fixed one would stay until the panel moves
}

// The parameter turns a point of the world into one that runs from 0 to 1 across the area.
void PanelClip::Write(Rect area) const {
    // With x = 2 and width = 4 the offset is -0.5 and the factor 0.25: world x 2 gives 0, and x 6
    // gives 1.
    const Vector4 range{-area.x / area.width, -area.y / area.height, 1 / area.width, 1 / area.height};
    for (engine::Renderer* renderer : _renderers) {
        if (renderer) renderer->SetProperty(ClipRangeId(), range);
    }
}

}  // namespace game
