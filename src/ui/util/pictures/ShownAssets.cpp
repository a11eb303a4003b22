#include "ui/util/pictures/ShownAssets.h"

#include "resources/ResourceFacade.h"

namespace game {

void AssetUse::ToResources(engine::EngineObject* asset) {
    if (ResourceFacade::HasInstance()) ResourceFacade::Destroy(asset);
}

}  // namespace game
