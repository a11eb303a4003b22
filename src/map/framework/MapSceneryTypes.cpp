/*
 * Adds the types of the map's scenery to the engine's type list in one call: the world's elements,
 * blocks and entities, the terrain with its masks and fog, and the clouds and effects.
 */
#include "engine/core/types/TypeOf.h"
#include "map/MapTypes.h"
#include "map/framework/MapRenderQueues.h"
#include "map/framework/effects/EffectManager.h"
#include "map/framework/effects/MapCloudManager.h"
#include "map/framework/effects/ResPileAnim.h"
#include "map/framework/scenery/MapWorldContent.h"
#include "map/framework/scenery/MapWorldEntity.h"
#include "map/framework/scenery/MapWorldTool.h"
#include "map/framework/terrain/EditorTerrain.h"
#include "map/framework/terrain/FogUtil.h"
#include "map/framework/terrain/MapMaskUtil.h"
#include "map/framework/terrain/MapTerrain.h"

namespace game {

void AddMapSceneryTypes() {
    using engine::Types;
    // The draw orders of the ground go in here; the sprites' orders in MAP_ENTITY_LAYER are not
    // part of this function.
    Types::Add<World3DElemData, World2DChild, World2DElemData, MapWorldElemData, MapWorldTool,
               MAP_ENTITY_RENDERQUEUE>();
    // BlockState and Content are nested types, so each is named through its owner and has its own
    // entry.
    Types::Add<MapWorldContent, MapWorldBlock, MapWorldBlock::BlockState, MapWorldElement, MapWorldElement::Content,
               MapWorldEntity, MapWorldEntityPool>();
    Types::Add<MapWorldEntityComponent, MapWorld3DComponent, MapWorld2DComponent, MapWorld2DComponent::LODInfo>();
    Types::Add<TerrainComponent, MapTerrainVO, MapTerrainVOContent, MapTerrainEntity, MapTerrainEntityPool>();
    Types::Add<MapMaskUtil, MapMountainAssetPack, EditorTerrain, EditorMeshMask, FogConst, FogUtil>();
    Types::Add<MapCloudManager, MapCloudManager::MapCloud, EffectManager, EffectEntity, ResPileAnim>();
}

}  // namespace game
