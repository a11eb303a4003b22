#include "city/CityTypes.h"
#include "city/areas/UnlockLandVO.h"
#include "city/fog/CityFogOfWarMask.h"
#include "city/fog/FogEventProcessor.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCityFogTypes() {
    engine::Types::Add<FogObjectType, FogMeshType, FogMatType, FogConfigVO, IFogObject, AbstractFogObject,
                       RevealDisplayFog, AreaRevealingFogObject, FogEventProcessor, CityFogOfWarManager,
                       CityFogOfWarMask, CityFogOfWarData>();
}

}  // namespace game
