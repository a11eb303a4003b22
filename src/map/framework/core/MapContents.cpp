#include "map/framework/core/MapContents.h"

#include "engine/core/Log.h"
#include "engine/core/Prefetch.h"
#include "map/framework/quadtree/QuadtreeManager.h"

namespace game::ZIV::Framework::Map {

// By index, here and below: a provider may add another.
void MapContents::UpdateViewport(engine::RectInt viewport, float distance, int lod) {
    currentLod = lod;
    for (size_t i = 0; i < _contents.size(); ++i) {
        engine::Guarded([&] { _contents[i]->UpdateViewport(viewport, distance, lod); });
    }
}

void MapContents::Clear() {
    for (size_t i = 0; i < _contents.size(); ++i) engine::Guarded([&] { _contents[i]->Clear(); });
}

bool MapContents::QueryDisplayData(engine::Rect bounds, int lod, VisibleQueue& visibilities) {
    currentLod = lod;
    visibilities.DropWaiting();
    return QuadtreeManager::instance().Visit(bounds, lod, [&](std::span<QuadtreeNode* const> nodes) {
        visibilities.Clear();
        // Taking a lock makes the processor wait for all before it, so it would meet each node's cache miss alone.
        constexpr size_t farAhead = 2 * engine::lookAhead;
        for (size_t i = 0; i < nodes.size(); ++i) {
            if (i + farAhead < nodes.size()) engine::Prefetch(nodes[i + farAhead]);
            nodes[i]->CollectDisplayData(visibilities);
        }
    });
}

}  // namespace game::ZIV::Framework::Map
