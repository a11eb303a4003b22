#include "city/CityTypes.h"
#include "city/components/BaseInnerCityComponent.h"
#include "city/components/BuildingSigns.h"
#include "city/components/CommonEntityGuideComponent.h"
#include "city/components/EffectViews.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCityComponentTypes() {
    using engine::Types;
    Types::Add<BaseInnerCityComponent, CommonEntityGuideComponent, CommonEntityGuideDataFactory, MapFlagCompView,
               BuildingUpgradeMarker>();
    Types::Add<EntityRootView, CommonEntityEffectView, EntityPlayOnceEffectView, BuildingUpgradeEffectView,
               UnlockInitialEventsView, BuildingScaffoldView>();
}

}  // namespace game
