/*
 * Hands the types of the city's heroes to engine::Types in one call: first the heroes with their
 * tree and walkable areas, then their models, then the waypoints of their paths.
 */
#include "city/CityTypes.h"
#include "city/heroes/HeroContent.h"
#include "city/heroes/HeroEntity.h"
#include "city/heroes/HeroHelper.h"
#include "city/heroes/WalkableAreaManager.h"
#include "city/heroes/looks/NPCComponent.h"
#include "city/heroes/looks/WaypointEntity.h"
#include "city/heroes/tree/HeroBehaviourTree.h"
#include "city/model/MapLandVO.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCityHeroTypes() {
    // WalkableBlock is listed by itself, beside the class that it is nested in.
    engine::Types::Add<HeroState, HeroQueueStatus, HeroWorkType, HeroControlledType, HeroControlledContext,
                       BlackboardName, HeroContent, HeroElement, HeroEntity, HeroEntityPool, HeroHelper,
                       HeroBehaviourTree, BTFactory, WalkableAreaManager, WalkableAreaManager::WalkableBlock>();
    // The abstract INameGetter is listed as well as PNNPCGetter, which implements it.
    engine::Types::Add<NpcAnimateType, NpcToolsType, NpcActionEffectType, MainNpcConst, CityNpcSkin, NPCComponent,
                       NPCComponent::INameGetter, PNNPCGetter>();
    engine::Types::Add<NpcDotPathVO, NPCPath, WaypointContent, WaypointElement, WaypointEntity, WaypointEntityPool,
                       WaypointComponent, WaypointComponent::INameGetter, WPNameGetter, NpcPathDotSkin>();
}

}  // namespace game
