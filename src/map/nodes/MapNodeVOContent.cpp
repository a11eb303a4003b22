/*
 * Hands out one kind's nodes by index, reusing free ones before making new ones.
 */
#include "map/nodes/MapNodeVOContent.h"

#include "map/nodes/MapNodeVOContents.h"

namespace game {

Ref<MapNodeVO> MapNodeVOContent::Create(int index) {
    if (!_nodes.ContainsKey(index)) _nodes.Set(index, Get());
    return _nodes[index];
}

void MapNodeVOContent::Add(int index, MapNodeVO& node) {
    if (!_nodes.ContainsKey(index)) _nodes.Set(index, &node);
}

void MapNodeVOContent::Destroy(int index) {
    const Ref<MapNodeVO> node = _nodes[index];
    if (!node) return;
    // Unlisted here and in the windows before recycling, so no lookup finds a node that is already
    // free.
    _nodes.Remove(index);
    MapNodeVOContents::instance().Forget(index, *node);
    Recycle(*node);
}

Ref<MapNodeVO> MapNodeVOContent::Get() {
    if (_caches.empty()) _caches.push_back(Create());
    Ref<MapNodeVO> node = std::move(_caches.back());
    _caches.pop_back();
    node->Reinitialise();
    return node;
}

void MapNodeVOContent::Recycle(MapNodeVO& element) {
    element.Recycle();
    _caches.emplace_back(&element);
}

void MapNodeVOContent::CacheVO(int count) {
    // Uses the factory, not Get, which would hand back the node just cached and never grow the
    // pool.
    for (int i = 0; i < count; ++i) Recycle(*Create());
}

}  // namespace game
