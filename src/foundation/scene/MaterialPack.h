#pragma once

#include "engine/assets/Material.h"

namespace game {

// For a component that keeps materials which no renderer shows yet: CommonUtils::ReplaceShaders asks for them.
class MaterialPack : public virtual engine::Object {
public:
    virtual std::vector<engine::Material*> Materials() const = 0;  // some may be null
};

}  // namespace game
