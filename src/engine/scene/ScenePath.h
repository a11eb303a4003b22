#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// "UI/Panel/Button", as the log names an object.
inline std::string PathOf(const SceneObject& object) {
    const Transform* parent = object.transform->Parent();
    return parent ? PathOf(*parent->sceneObject) + "/" + object.name : object.name;
}

}  // namespace engine
