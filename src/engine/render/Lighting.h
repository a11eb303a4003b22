#pragma once

#include "engine/assets/Texture.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Recorded: nothing is lit.
class Light : public Component {
public:
    Colour colour = Colour::White();
    float intensity = 1;

private:
    BOOST_DESCRIBE_CLASS(Light, (Component), (colour, intensity), (), ())
};

// What is baked for the whole scene. Recorded.
class Lighting {
public:
    static void BatchStatic(SceneObject& root) { batchedRoots.emplace_back(&root); }

    // For the engine's end.
    static void Clear() {
        lightMaps.clear();
        directionalLightMaps = true;
        batchedRoots.clear();
    }

    static inline std::vector<Weak<Texture2D>> lightMaps;  // Renderer::lightMap counts in these
    static inline bool directionalLightMaps = true;
    static inline std::vector<Weak<SceneObject>> batchedRoots;
};

}  // namespace engine
