#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// The work of World::Copy, without bringing the copy into the world. Throws for a destroyed source.
Ref<SceneObject> CopyTree(const SceneObject& source);

}  // namespace engine
