#include "map/framework/CityFacts.h"

#include "resources/ResourceFacade.h"

namespace game {

BuidlingConfig* BuildingConfigAsset::Shipped() {
    if (!_shipped) {
        const auto* asset =
            ResourceFacade::instance().LoadObject("Serialized/WorldMap/BuildingConfig", ResourceType::Other);
        if (const auto* data = dynamic_cast<const BuildingConfigAsset*>(asset)) _shipped = data->config;
    }
    return _shipped.Get();
}

}  // namespace game
