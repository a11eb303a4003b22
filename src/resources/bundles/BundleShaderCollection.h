#pragma once

#include "collections/ILDictionary.h"
#include "foundation/Engine.h"

namespace engine {
class Bundle;
class Shader;
}  // namespace engine

namespace game {

// The shaders of the shader bundle, by name.
class BundleShaderCollection {
public:
    // Has every shader and variant of the bundle compiled now rather than in the middle of play, and lists the shaders.
    static void WarmUp(engine::Bundle& bundle);

    // Replaces the map; of shaders with one name the last counts.
    static void InitShaders(const std::vector<engine::Shader*>& shaders);

    static inline ILDictionary<std::string, Weak<engine::Shader>> shaderMap;

    BOOST_DESCRIBE_CLASS(BundleShaderCollection, (), (InitShaders, shaderMap), (), ())
};

}  // namespace game
