#pragma once

#include "engine/core/EngineObject.h"

namespace engine {

// A copy of any engine object, named source + "(Clone)". That of an asset belongs to the store until it is unloaded;
// a component is copied with its whole object. Throws for a class that isn't listed or can't be made.
EngineObject* Duplicate(const EngineObject& source);

// A new object of the same class, with the same values in its described fields. Throws likewise.
Ref<Object> CopyDescribed(const Object& source);

}  // namespace engine
