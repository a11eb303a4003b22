#include "scripting/GameTypes.h"

#include "boot/BootTypes.h"
#include "collections/CollectionsTypes.h"
#include "config/ConfigTypes.h"
#include "engine/app/EngineTypes.h"
#include "foundation/FoundationTypes.h"
#include "net/NetTypes.h"
#include "platform/PlatformTypes.h"
#include "resources/ResourcesTypes.h"

namespace game {

void AddGameTypes() {
    engine::AddEngineTypes();
    AddFoundationTypes();
    AddCollectionsTypes();
    AddConfigTypes();
    AddNetTypes();
    AddResourcesTypes();
    AddPlatformTypes();
    AddBootTypes();
}

}  // namespace game
