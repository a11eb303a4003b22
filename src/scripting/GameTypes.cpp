#include "scripting/GameTypes.h"

#include "collections/CollectionsTypes.h"
#include "config/ConfigTypes.h"
#include "engine/app/EngineTypes.h"
#include "foundation/FoundationTypes.h"
#include "net/NetTypes.h"
#include "platform/PlatformTypes.h"
#include "puzzle/PuzzleTypes.h"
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
    AddPuzzleTypes();
}

}  // namespace game
