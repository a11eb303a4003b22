/*
 * Registers the map's effect contexts, entities, pools and their helpers with the engine's type
 * registry. The lists are kept by hand and nothing here discovers types, so a new context or
 * entity has to be added to them.
 */
#include "engine/core/types/TypeOf.h"
#include "map/MapTypes.h"
#include "map/entities/AllianceEntities.h"
#include "map/entities/MonsterGroups.h"

namespace game {

void AddMapEntityTypes() {
    using engine::Types;
    // These contexts are named nowhere else in this function, so one missing here stays
    // unregistered.
    Types::Add<MapNodeOccupyResEffectContext, MapNodeResEffectContext, MapNodeOccupyResSelectContext,
               MapNodeOccupyResProtectionContext, MapNodeCastleProtectContext, MapNodeCastleFightingContext,
               MapNodeCastleNoAllianceContext, MapNodeCastleNoAllianceContextLod7,
               MapAllianceBuildingVictoryEffectContext, MapAllianceBuildingVictoryEffectContextLod5,
               MapAllianceBuildingDefeatEffectContext, MapAllianceBuildingDefeatEffectContextLod5,
               MapScaffoldEffectContext, MapNpcSelectEffectContext>();
    // The shared bases NodeEntity and AllianceNodeEntity are listed along with the concrete
    // entities and their pools.
    Types::Add<NodeEntity, AllianceNodeEntity, MapNodeOccupyResEntity, MapNodeResEntity, MapNodeCommonEntity,
               MapNodeNpcEntity, MapNodeNpcSingleEntity, MapNodeNpcCenterEntity, MapNodeWorldBossEntity,
               MapNodeWorldBossSingleEntity, MapWorldEventEntity, MapNodeOccupyResEntityPool, MapNodeResEntityPool,
               MapNodeCommonEntityPool, MapNodeNpcEntityPool, MapNodeNpcSingleEntityPool, MapNodeNpcCenterEntityPool,
               MapNodeWorldBossEntityPool, MapNodeWorldBossSingleEntityPool, MapNodeAllianceBuildingEntity,
               MapNodeAllianceCastleEntity, MapNodeAllianceBuildingEntityPool, MapNodeAllianceCastleEntityPool>();
    // Apart from MonsterGroupTransformer these are nested in entity classes, so they need their
    // qualified names.
    Types::Add<MapWorldEventEntity::MapWorldEventEntityPool, MapWorldEventEntity::TemplateGetter,
               MapWorldEventEntity::SpriteGetter, MonsterGroupTransformer, MapNodeNpcEntity::NpcTransformer,
               MapNodeWorldBossEntity::MapWorldBossTransformer>();
}

}  // namespace game
