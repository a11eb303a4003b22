#include "city/CityTypes.h"
#include "city/grid/CitySpriteSetter.h"
#include "city/grid/CityUtils.h"
#include "city/grid/LocalProjectAssetPath.h"
#include "city/grid/SelfCity.h"
#include "city/model/MapLandVO.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCityGridTypes() {
    engine::Types::Add<CityConst, CityConst::BuildingGroup, CityDirection, CityUtils, CitySpriteSetter,
                       SelfCityDataBrdige, EnterSelfCitySwitch, LocalProjectAssetPath::MapSprites,
                       LocalProjectAssetPath::Materials, LocalProjectAssetPath::Effects,
                       LocalProjectAssetPath::Templates, LocalProjectAssetPath::Others, LocalProjectAssetPath::UI>();
}

}  // namespace game
