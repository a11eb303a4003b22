#include "city/CityTypes.h"
#include "city/editing/CityEntitiesEditTool.h"
#include "city/editing/CityGridObjectAsyncTemplate.h"
#include "city/editing/CityTileHighLighter.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCityEditingTypes() {
    engine::Types::Add<CityTileHighLighter, CityTileHighLighter::TileHighLightObject,
                       CityTileHighLighter::CityGridObject, CityTileHighLighter::BuildingSelecter, CityGridCoordDisplay,
                       CityGridObjectAsyncTemplate, CityEntitiesEditTool, CityEntitiesEditTool::Context,
                       CityEntitiesEditTool::ResContext>();
}

}  // namespace game
