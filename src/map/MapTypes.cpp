#include "map/MapTypes.h"

#include "map/views/MapViewTypes.h"

namespace game {

void AddMapTypes() {
    AddMapCoreTypes();
    AddMapServiceTypes();
    AddMapCameraTypes();
    AddMapSceneryTypes();
    AddMapNodeTypes();
    AddMarchTypes();
    AddTerritoryTypes();
    AddWeatherTypes();
    AddMapViewTypes();
}

}  // namespace game
