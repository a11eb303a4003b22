#pragma once

#include "engine/scene/Layers.h"
#include "map/framework/MapRenderQueues.h"
#include "map/framework/core/MapObjectDisplayType.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

// The scene's layers, as the game and its scripts call them.
struct Layers : engine::Layers {
    static constexpr int DEFAULT = Default, IGNORE_RAYCAST = 2, TERRAIN = Terrain, UI_KIT = UI,
                         FORCEGROUND = Foreground;
    static constexpr int GUIDE_TOP_UI = 11, UI3DMODEL = 12, CITY_WALL = 13, DROPS = 14, GUIDE_BATTLE = 15;
    static constexpr int CITY_FOG = Fog, GUIDE = 22, DONT_SHOW = Hidden;

    BOOST_DESCRIBE_CLASS(Layers, (),
                         (Find, Name, DEFAULT, IGNORE_RAYCAST, TERRAIN, UI_KIT, FORCEGROUND, GUIDE_TOP_UI, UI3DMODEL,
                          CITY_WALL, DROPS, GUIDE_BATTLE, CITY_FOG, GUIDE, DONT_SHOW),
                         (), ())
};

// The sorting orders of the entities' sprites. Scripts may change them.
struct MAP_ENTITY_LAYER {
    static inline int Terrain = 0, Road = 100, Tree = 200, Wall = 300, Hall = 400, Monster = 500, WORLD_BOSS = 500,
                      RESOURCE = 700, Army = 800, CityMoveMarker = 1000;

private:
    BOOST_DESCRIBE_CLASS(MAP_ENTITY_LAYER, (),
                         (Terrain, Road, Tree, Wall, Hall, Monster, WORLD_BOSS, RESOURCE, Army, CityMoveMarker), (), ())
};

// Sorting orders by display type; 0 for most.
struct LayerManager {
    static void SetLayer(engine::SpriteRenderer& renderer, MapObjectDisplayType type);
    static int GetSortingOrder(uint8_t type);

    BOOST_DESCRIBE_CLASS(LayerManager, (), (SetLayer, GetSortingOrder), (), ())
};

}  // namespace game
