#pragma once

namespace game {

// Lists the city's types for templates and scripts. Each folder has a list of its own, which this one calls.
void AddCityTypes();

void AddCityGridTypes();
void AddCityModelTypes();
void AddCityAreaTypes();
void AddCityFogTypes();
void AddCityEditingTypes();
void AddCityPathTypes();
void AddCityBuildingTypes();
void AddCityComponentTypes();
void AddCityZombieTypes();
void AddCityHeroTypes();

}  // namespace game
