#include "map/MapTypes.h"

#include "map/units/MapUnitTypes.h"
#include "map/views/MapViewTypes.h"

namespace game {

void AddMapTypes() {
    AddMapCoreTypes();
    AddMapServiceTypes();
    AddMapCameraTypes();
    AddMapSceneryTypes();
    AddMapNodeTypes();
    AddBubbleTypes();
    AddMarchTypes();
    AddTerritoryTypes();
    AddWeatherTypes();
    AddMapUnitTypes();
    AddMapComponentTypes();
    AddMapBarTypes();
    AddMapEntityTypes();
    AddMapViewTypes();
}

}  // namespace game
