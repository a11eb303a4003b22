#include "foundation/scene/SceneHelperTypes.h"

#include "engine/core/TypeOf.h"
#include "foundation/scene/TransformHelper.h"

namespace game {

void AddSceneHelperTypes() {
    engine::Types::Add<TransformHelper>();
}

}  // namespace game
