#include "map/MapTypes.h"

namespace game {

void AddMapTypes() {
    AddMapCoreTypes();
    AddMapServiceTypes();
    AddMapCameraTypes();
    AddMapSceneryTypes();
}

}  // namespace game
