#pragma once

#include "engine/core/EngineObject.h"

namespace engine {

// A copy of any engine object, named source + "(Clone)". That of an asset belongs to the store until it is unloaded;
// a component is copied with its whole object. Throws for a class that isn't listed or can't be made.
EngineObject* Duplicate(const EngineObject& source);

}  // namespace engine
