/*
 * Registers the pool of scene objects with the engine's type table.
 */
#include "engine/core/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/lists/effects/SceneObjectPool2.h"

namespace game {

void AddUiParticleTypes() {
    using engine::Types;
    Types::Add<SceneObjectPool2>();
}

}  // namespace game
