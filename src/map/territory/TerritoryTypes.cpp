#include "engine/core/types/TypeOf.h"
#include "map/MapTypes.h"
#include "map/territory/AllianceBoundVO.h"
#include "map/territory/MapAllianceAreaUtils.h"
#include "map/territory/MapBoundComponent.h"
#include "resources/Resource.h"

namespace game {

void AddTerritoryTypes() {
    using engine::Types;
    Types::Add<BoundPoint, BoundLine, MapBoundComponent>();
    Types::Add<AllianceBoundVO, AllianceBoundVOManager, MapAllianceAreaUtils>();
}

}  // namespace game
