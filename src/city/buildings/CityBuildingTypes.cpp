/*
 * Makes the city's sprite context types, its entities with their helpers and the entity pools
 * known to engine::Types. The classes are passed as template arguments, so no entity is built
 * here.
 */
#include "city/CityTypes.h"
#include "city/buildings/CityHallEntity.h"
#include "city/buildings/CityUnlockEntity.h"
#include "city/buildings/EntityShowUtil.h"
#include "city/buildings/LandEntities.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCityBuildingTypes() {
    using engine::Types;
    Types::Add<BldSpriteAssetContext, IBldSpriteCtxFactory, SingleSpriteCtxFactory, BuildingSpriteComponent>();
    Types::Add<AbstractBuildingEntity, DefaultBuildingEntity, CityHallEntity, CityRoadEntity, CityFarmEntity,
               DefaultCoverEntity, DetailedCoverEntity, CityUnlockEntity, EntityAnimConst, EntityShowUtil>();
    // Every concrete entity of the group above has its pool here; AbstractBuildingEntity has none.
    Types::Add<DefaultBuildingEntityPool, CityHallEntityPool, CityRoadEntityPool, CityFarmEntityPool,
               DefaultCoverEntityPool, DetailedCoverEntityPool, CityUnlockEntityPool>();
}

}  // namespace game
