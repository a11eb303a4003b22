#pragma once

#include "engine/core/EngineObject.h"
#include "engine/core/Event.h"

#include <span>

namespace engine {

// Raised at the frame's end with all that World has destroyed in it, just before the memory goes.
inline Event<std::span<const Ref<EngineObject>>> objectsDestroyed;

}  // namespace engine
