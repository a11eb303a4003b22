/*
 * Gives sprites a sorting order by display type, read at each call, so a changed order reaches
 * only later calls.
 */
#include "map/framework/MapLayers.h"

#include "engine/render/renderers/SpriteRenderer.h"

namespace game {

void LayerManager::SetLayer(engine::SpriteRenderer& renderer, MapObjectDisplayType type) {
    using enum MapObjectDisplayType;
    renderer.sortingOrder = type == WORLD_BOSS || type == WORLD_BOSS_2 ? MAP_ENTITY_LAYER::WORLD_BOSS
                            : type == TERRAIN                          ? MAP_ENTITY_LAYER::Terrain
                                                                       : 0;
}

int LayerManager::GetSortingOrder(uint8_t type) {
    using enum MapObjectDisplayType;
    // One above the halls: with Hall at 400 it gives 401, not the 100 of Road.
    return type == ByteOf(STORAGE) || type == ByteOf(ROAD) ? static_cast<int>(MAP_ENTITY_LAYER::Hall + 1U) : 0;
}

}  // namespace game
