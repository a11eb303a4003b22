#include "city/CityTypes.h"

namespace game {

void AddCityTypes() {
    AddCityGridTypes();
    AddCityModelTypes();
    AddCityAreaTypes();
    AddCityFogTypes();
    AddCityEditingTypes();
    AddCityPathTypes();
    AddCityBuildingTypes();
    AddCityComponentTypes();
    AddCityZombieTypes();
    AddCityHeroTypes();
}

}  // namespace game
