#pragma once

namespace game {

// Lists all of the map. Each of its parts has a list of its own, so that they compile side by side.
void AddMapTypes();

void AddMapCoreTypes();
void AddMapServiceTypes();
void AddMapCameraTypes();
void AddMapNodeTypes();
void AddMapComponentTypes();
void AddMapBarTypes();
void AddMapEntityTypes();
void AddMapSceneryTypes();
void AddBubbleTypes();
void AddMarchTypes();
void AddTerritoryTypes();
void AddWeatherTypes();

}  // namespace game
