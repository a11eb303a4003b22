#include "city/CityTypes.h"
#include "city/areas/UnlockLandVO.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCityAreaTypes() {
    engine::Types::Add<UnlockLandVO, UnlockLandVO::StatusLocal, UnlockLandVOField, CoverCleanState, CornerDirection,
                       AreaEdgeVO, AreaCornerVO, AreaCornerMap, UnlockAreaEventData, UnlockAreaEventProcesser,
                       UnlockCityLevelSign, CityWallVO, CityWallVO::FieldChange, CityWallVO::Tiles, CityWallVOContent,
                       CityWallZombieVO, CityDeadRisingZombie, WallContent, WallAnimStep>();
}

}  // namespace game
