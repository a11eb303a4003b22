/*
 * Places things on map cells, with an optional offset, and keeps the building config after its
 * first load.
 */
#include "map/framework/CityFacts.h"

#include "map/framework/layout/MapUtils.h"
#include "resources/ResourceFacade.h"

namespace game {

Vector3 MapCellOffset::WorldPosOf(int x, int y) {
    const Vector3 middle = MapUtils::GlobalGridPosToWorldPos(x, y);
    const auto hook = GetWorldPosOffsetByGridPos;  // it may replace itself
    return hook ? middle + ToVector3(hook(x, y).XY()) : middle;
}

BuidlingConfig* BuildingConfigAsset::Shipped() {
    if (!_shipped) {
        const auto* asset =
            ResourceFacade::instance().LoadObject("Serialized/WorldMap/BuildingConfig", ResourceType::Other);
        // An asset that is absent or of another type leaves the cache empty, so the next call
        // loads again.
        if (const auto* data = dynamic_cast<const BuildingConfigAsset*>(asset)) _shipped = data->config;
    }
    return _shipped.Get();
}

}  // namespace game
