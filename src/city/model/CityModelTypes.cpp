#include "city/CityTypes.h"
#include "city/model/MapCityVOLocal.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCityModelTypes() {
    engine::Types::Add<InnerCityNodeBaseVO, MapLandVO, MapLandVOField, MapLandUtil, HeroHallBubbleType, NpcWorkVO,
                       NpcBehaviorType, MapCityVOLocal, CityTileVO, CityTileNode, BuildingStatisticsInfo,
                       BuildingGroupStatistics, BuildingCategoryStatistics, AbstractStatisticProperty, StatisticPropId,
                       StatisticUpdateOp, StatisticUpdateNotifications, BuildingStatisticConst, NpcNeedResData>();
}

}  // namespace game
