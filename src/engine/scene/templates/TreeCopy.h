#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// The work of World::Copy, without bringing the copy into the world. Throws for a destroyed source.
// The parent, if there is one, lies outside the world too.
Ref<SceneObject> CopyTree(const SceneObject& source, SceneObject* parent = nullptr);

}  // namespace engine
