#pragma once

#include "engine/core/EngineObject.h"
#include "engine/core/types/TypeInfo.h"

namespace game {

// Whether there is no object, or a destroyed one whose memory somebody still holds.
inline bool IsMissing(const engine::EngineObject* object) {
    return !object || object->Destroyed();
}

// For what scripts hand in: a missing one is a std::invalid_argument.
template <class T>
T& Live(T* object) {
    if (IsMissing(object)) throw std::invalid_argument("the " + engine::NameOf(typeid(T)) + " is missing");
    return *object;
}

}  // namespace game
