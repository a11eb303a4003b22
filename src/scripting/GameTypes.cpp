/*
 * Fills the type list, the engine's types before the subsystems' own.
 */
#include "scripting/GameTypes.h"

#include "engine/app/EngineTypes.h"
#include "scripting/Subsystems.h"

namespace game {

void AddGameTypes() {
    engine::AddEngineTypes();
    AddSubsystemTypes();
}

}  // namespace game
