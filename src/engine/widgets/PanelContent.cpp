#include "engine/widgets/PanelContent.h"

#include "engine/core/Log.h"
#include "engine/core/RaisedFlag.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Panel.h"

#include <numeric>

namespace engine {
namespace {

// Matrix4's own aren't inline, and these run for each vertex that moves.
Vector3 Direction(const Matrix4& matrix, Vector3 vector) {
    const auto& axes = matrix.columns;
    return (axes[0] * vector.x + axes[1] * vector.y + axes[2] * vector.z).XYZ();
}

Vector3 Point(const Matrix4& matrix, Vector3 point) {
    return Direction(matrix, point) + matrix.columns[3].XYZ();
}

void Append(const Geometry& geometry, const Matrix4& toPanel, Batch& call) {
    for (const Vertex& vertex : geometry.vertices) {
        call.vertices.emplace_back(vertex).position = Point(toPanel, vertex.position);
    }
    for (const TextRun& run : geometry.runs) {
        TextRun& placed = call.runs.emplace_back(run);
        placed.first += static_cast<uint32_t>(call.glyphs.size());
        placed.origin = Point(toPanel, run.origin);
        placed.right = Direction(toPanel, run.right);
        placed.up = Direction(toPanel, run.up);
    }
    call.glyphs.insert(call.glyphs.end(), geometry.glyphs.begin(), geometry.glyphs.end());
}

}  // namespace

void PanelContent::Clear() {
    for (const Item& item : _items) item.widget->_drawCall = nullptr;
    _callsUsed = 0;
    _gathered = false;
    if (_building) return;
    _nodes.clear();
    _items.clear();
}

void PanelContent::Prepare() {
    if (_building) return;
    GatherIfChanged();

    // By index: a callback may refresh or disable the panel, which replaces the list.
    for (size_t i = 0; i < _items.size(); ++i) {
        Widget& widget = *_items[i].widget;
        if (!widget.Enabled()) continue;
        Guarded([&] {
            if (widget.IsAnchored() && !widget.Destroyed()) widget.FollowAnchors();
            widget.NoticeChanges();
        });
    }
}

void PanelContent::GatherIfChanged() {
    if (_gathered && _layer == _panel.sceneObject->layer && MatchesScene()) return;

    _layer = _panel.sceneObject->layer;
    _nodes.clear();
    _items.clear();
    Gather(*_panel.transform, -1, 0);
    _gathered = _afresh = true;
}

bool PanelContent::MatchesScene() const {
    // A parent's count is checked before its children are looked for.
    return _nodes.front().transform == _panel.transform.Get() && std::ranges::all_of(_nodes, [this](const Node& node) {
               return (node.childCount < 0 || node.childCount == node.transform->ChildCount()) &&
                      (node.parent < 0 ||
                       node.transform == _nodes[node.parent].transform->Children()[node.siblingIndex]);
           });
}

void PanelContent::Gather(Transform& transform, int parent, int siblingIndex) {
    const int index = static_cast<int>(_nodes.size());
    _nodes.push_back({&transform, parent, siblingIndex});

    SceneObject& object = *transform.sceneObject;
    if (object.layer == 0) object.layer = _layer;
    if (!object.ActiveInHierarchy() || (parent >= 0 && object.Get<Panel>())) return;

    for (const Ref<Component>& component : object.Components().subspan(1)) {
        if (auto* widget = dynamic_cast<Widget*>(component.Get())) _items.push_back({widget, index});
    }
    _nodes[index].childCount = transform.ChildCount();
    for (int i = 0; i < transform.ChildCount(); ++i) Gather(*transform.Children()[i], index, i);
}

void PanelContent::Build(float alpha, const std::optional<Rect>& clip) {
    if (_building) return;
    const RaisedFlag building(_building);

    if (!_gathered) GatherIfChanged();
    if (std::exchange(_clipped, clip.has_value()) != clip.has_value()) _afresh = true;
    const bool afresh = std::exchange(_afresh, false);
    bool changed = afresh;
    if (afresh) _sorted = false;

    auto item = _items.begin();
    for (int i = 0; i < std::ssize(_nodes); ++i) {
        Node& node = _nodes[i];
        node.alpha = i == 0 ? alpha : _nodes[node.parent].alpha;
        node.moved = false;
        if (i > 0 && node.childCount >= 0) Place(node, afresh);

        for (auto own = item; i > 0 && own != _items.end() && own->node == i; ++own) node.alpha *= own->widget->alpha;
        for (; item != _items.end() && item->node == i; ++item) changed |= Follow(*item, clip, afresh);
    }

    if (changed) WriteCalls();
    for (const Ref<Batch>& call : DrawCalls()) call->clip = clip;
}

void PanelContent::Place(Node& node, bool afresh) {
    const Node& parent = _nodes[node.parent];
    const Vector3 position = node.transform->LocalPosition(), scale = node.transform->LocalScale();
    const Quaternion rotation = node.transform->LocalRotation();
    node.moved = node.pose.Changed(position, rotation, scale) || parent.moved || afresh;
    if (!node.moved) return;

    const bool plain = rotation.x == 0 && rotation.y == 0 && rotation.z == 0;
    if (!plain) {
        node.toPanel = parent.toPanel * Matrix4::Compose(position, rotation, scale);
        return;
    }
    const auto& axes = parent.toPanel.columns;
    const Vector3 origin = Point(parent.toPanel, position);
    node.toPanel.columns = {axes[0] * scale.x, axes[1] * scale.y, axes[2] * scale.z, {origin.x, origin.y, origin.z, 1}};
}

// Whether the draw calls must be written anew.
bool PanelContent::Follow(Item& item, const std::optional<Rect>& clip, bool afresh) {
    Widget& widget = *item.widget;
    const Node& node = _nodes[item.node];
    const bool reordered = std::exchange(item.depth, widget.depth) != widget.depth;
    if (reordered) _sorted = false;
    if (std::exchange(widget._drawnAlpha, node.alpha) != node.alpha) widget._changed = true;
    if (afresh) item.placeHolder = widget.IsPlaceHolder();
    if (clip && (node.moved || widget._changed || afresh)) {
        item.area = TransformRect(node.toPanel, widget.Widget::LocalRect());
    }

    const bool shown =
        widget.Enabled() &&
        (item.placeHolder || (node.alpha > leastVisibleAlpha && (!clip || ShowsSomeOf(*clip, item.area))));
    const bool wasShown = std::exchange(item.shown, shown);
    if (!shown) {
        if (widget._drawCall) widget._drawCall = nullptr;
        return wasShown;
    }

    const bool looksDifferent = widget._changed || !wasShown;
    if (looksDifferent) Refill(item);
    return looksDifferent || node.moved || reordered;
}

void PanelContent::Refill(Item& item) {
    Widget& widget = *item.widget;
    if (std::exchange(widget._changed, false)) {
        widget._geometry.Clear();
        Guarded([&] {
            widget.Fill(widget._geometry);
            if (const auto afterFill = widget.afterFill) afterFill(widget, widget._geometry);
        });
        widget._geometry.vertices.resize(widget._geometry.vertices.size() / 4 * 4);
    }
    item.texture = widget.MainTexture();
    item.material = widget.GetMaterial();
}

void PanelContent::WriteCalls() {
    if (!std::exchange(_sorted, true)) {
        _drawOrder.resize(_items.size());
        std::iota(_drawOrder.begin(), _drawOrder.end(), 0);
        std::ranges::sort(_drawOrder, {}, [this](int index) { return std::pair(_items[index].depth, index); });
    }

    _callsUsed = 0;
    const Item* opener = nullptr;
    Batch* call = nullptr;
    for (const int index : _drawOrder) {
        const Item& item = _items[index];
        if (!item.shown) continue;
        Widget& widget = *item.widget;
        const Geometry& geometry = widget._geometry;
        if (geometry.vertices.empty() && geometry.runs.empty() && !item.placeHolder) {
            widget._drawCall = nullptr;
            continue;
        }

        if (!call || !Joins(item, *opener, *call)) call = &OpenCall(*(opener = &item));
        if (widget._drawCall != call) widget._drawCall = call;
        Append(geometry, _nodes[item.node].toPanel, *call);
    }
}

bool PanelContent::Joins(const Item& item, const Item& opener, const Batch& call) const {
    if (item.placeHolder || opener.placeHolder)
        return item.placeHolder == opener.placeHolder && item.depth == opener.depth;

    // A call draws its text after all its quads. Text needs a texture only for the pictures in it.
    if (item.material != opener.material) return false;
    if (item.widget->_geometry.vertices.empty()) return !item.texture || item.texture == opener.texture;
    return item.texture == opener.texture && call.runs.empty();
}

Batch& PanelContent::OpenCall(const Item& item) {
    if (_callsUsed == _calls.size()) _calls.push_back(MakeRef<Batch>());
    Batch& call = *_calls[_callsUsed++];
    call.Clear();

    // Asked anew: what the item remembers is only compared, and may be gone.
    if (Texture* texture = item.widget->MainTexture(); call.texture != texture) call.texture = texture;
    if (Material* material = item.widget->GetMaterial(); call.material != material) call.material = material;
    return call;
}

}  // namespace engine
