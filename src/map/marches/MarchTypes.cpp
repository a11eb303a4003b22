#include "config/tables/hero/HeroTables.h"
#include "engine/core/types/TypeOf.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "map/MapTypes.h"
#include "map/bubbles/NPCBubble.h"
#include "map/framework/CityFacts.h"
#include "map/framework/pools/GameBatchRenderManager.h"
#include "map/marches/MapArmyEntity.h"
#include "map/marches/MapArmyLinePool.h"
#include "map/marches/MapArmyVO.h"
#include "map/marches/MapLineEntity.h"
#include "map/marches/MapLineVO.h"
#include "map/units/figures/MapWorldNPC.h"
#include "resources/loaders/MeshResources.h"

namespace game {

void AddMarchTypes() {
    using engine::Types;
    Types::Add<Layers, MAP_ENTITY_LAYER, LayerManager, GameBatchRenderManager, MapCellOffset>();
    Types::Add<RouteElement, ArmyState, MapArmyLocalType, MapArmyVO, MapArmyVO::MapArmyPopupMenu, MapArmyVOContent>();
    Types::Add<MapLineVO, MapLineVOContent, MapArmyLine, MapArmyLinePool>();
    Types::Add<LineComponent, LineComponent::INameGetter, ArmyLineGetter, MapLineEntity, MapLineEntityPoll>();
    Types::Add<UnitWrapper, ArmyComponent, ArmyComponent::INameGetter, ArmyBubbleComponent, ArmyLevelComponent>();
    Types::Add<ArmyNameGetter, ArmyIconNameGetter, MapArmyEntity, MapArmyEntity::LodTransformer,
               MapArmyEntity::MapArmySpriteContext, MapArmyEntityPool>();
}

}  // namespace game
