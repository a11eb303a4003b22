/*
 * Registers the path grid, finder and request types with engine::Types, including the enum nested
 * in MapCell, in one call.
 */
#include "city/CityTypes.h"
#include "city/paths/PathFinderManager.h"
#include "city/paths/PathFinderProcessor.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCityPathTypes() {
    engine::Types::Add<MapCell, MapCell::Kind, IPathFinder, AStarFinder, PathFinderManager, PathAsyncRequest,
                       PathFinderProcessor>();
}

}  // namespace game
