#include "engine/render/frame/DrawOrder.h"

#include "engine/render/SortingLayers.h"
#include "engine/render/frame/Recording.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/SceneObject.h"

#include <bit>

namespace engine {
namespace {

constexpr int transparentQueue = 3000;

// As whole numbers, in the order of the floats.
uint32_t OrderedBits(float number) {
    const auto bits = std::bit_cast<uint32_t>(number + 0.0f);
    return bits >> 31 ? ~bits : bits | 1u << 31;
}

}  // namespace

void DrawOrder::Begin(const Camera& camera, Recording& recording) {
    _camera = &camera;
    _recording = &recording;
    _eye = camera.transform->Position();
    _forward = camera.transform->Forward();
    _items.clear();
    _lists.resize(std::max<size_t>(_lists.size(), 1));
    _lists[0].places.clear();
    _listCount = 1;
}

void DrawOrder::Add(const Renderer& renderer, const SceneObject& object) {
    if (renderer._place < 0) return;
    DrawItem& item = _items.emplace_back();
    if (!renderer.Shows(item)) return _items.pop_back();

    const Matrix4& toWorld = renderer.transform->LocalToWorld();
    _recording->Keep(item.mesh);
    _recording->Keep(item.sprite);
    item.camera = _camera;
    item.renderer = &renderer;
    item.material = _recording->Keep(renderer.SharedMaterial());
    item.properties = &renderer._properties;
    if (!renderer.InWorldSpace()) item.toWorld = toWorld;
    item.layer = object.layer;
    item.renderQueue = item.material ? item.material->renderQueue : transparentQueue;

    const uint64_t key =
        KeyOf(renderer.sortingLayer, renderer.sortingOrder, item.renderQueue, toWorld.columns[3].XYZ());
    PlacesIn(renderer._group).push_back({key, uint32_t(renderer.Id()), int32_t(_items.size() - 1)});
}

void DrawOrder::Add(const Batch& batch) {
    const DrawItem item{.batch = _recording->Keep(&batch),
                        .material = _recording->Keep(batch.material.Get()),
                        .instances = {},
                        .toWorld = batch.toWorld,
                        .layer = batch.layer,
                        .renderQueue = batch.renderQueue};
    AddUngrouped(item, KeyOf(batch.sortingLayer, batch.sortingOrder, batch.renderQueue, _eye));
}

void DrawOrder::Add(const DrawItem& call, Vector3 centre) {
    DrawItem item = call;
    item.renderQueue = item.material ? item.material->renderQueue : transparentQueue;
    AddUngrouped(item, KeyOf("Default", 0, item.renderQueue, centre));
}

void DrawOrder::End() {
    Append(0);
}

// 3 bits of sorting layer, 16 of order, 13 of queue, 32 of nearness.
uint64_t DrawOrder::KeyOf(std::string_view sortingLayer, int sortingOrder, int renderQueue, Vector3 position) const {
    const uint64_t order = Clamp(sortingOrder, INT16_MIN, INT16_MAX) - INT16_MIN;
    const uint64_t queue = Clamp(renderQueue, 0, (1 << 13) - 1);
    return SortingLayerOf(sortingLayer) << 61 | order << 45 | queue << 32 | OrderedBits(Dot(_eye - position, _forward));
}

void DrawOrder::AddUngrouped(const DrawItem& item, uint64_t key) {
    const auto index = int32_t(_items.size());
    _items.push_back(item);
    _items.back().camera = _camera;
    _lists[0].places.push_back({key, 1u << 31 | index, index});
}

// A group takes its own place when its first member arrives.
std::vector<DrawOrder::Place>& DrawOrder::PlacesIn(SortingGroup* group) {
    if (!group || !group->transform) return _lists[0].places;
    if (group->_list < _listCount && _lists[group->_list].group == group) return _lists[group->_list].places;

    const size_t list = group->_list = _listCount++;
    if (list == _lists.size()) _lists.emplace_back();
    _lists[list].group = group;
    _lists[list].places.clear();

    const Transform& transform = *group->transform;
    const uint64_t key = KeyOf(group->sortingLayer, group->sortingOrder, transparentQueue, transform.Position());
    PlacesIn(SortingGroup::AtOrAbove(transform.Parent())).push_back({key, uint32_t(group->Id()), ~int32_t(list)});
    return _lists[list].places;
}

void DrawOrder::Append(size_t list) {
    std::vector<Place>& places = _lists[list].places;
    std::ranges::sort(places,
                      [](const Place& a, const Place& b) { return a.key != b.key ? a.key < b.key : a.tie < b.tie; });
    for (const Place& place : places) {
        place.index < 0 ? Append(~place.index) : _recording->items.push_back(_items[place.index]);
    }
}

}  // namespace engine
