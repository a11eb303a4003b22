#pragma once

// For the parts that a view's template may leave out.

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game::viewparts {

inline void Show(SceneObject* part, bool shown) {
    if (part) part->SetActive(shown);
}

inline void Show(const Component* part, bool shown) {
    if (part) part->sceneObject->SetActive(shown);
}

// Null outside the list.
template <class T>
T* At(const std::vector<Weak<T>>& parts, int64_t index) {
    return index >= 0 && index < std::ssize(parts) ? parts[index].Get() : nullptr;
}

}  // namespace game::viewparts
