#pragma once

#include "engine/core/math/Ray.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <limits>
#include <optional>

namespace engine {

struct Hit {
    Weak<SceneObject> object;
    Vector3 point;
    Vector3 normal;
    float distance = 0;
};
BOOST_DESCRIBE_STRUCT(Hit, (), (object, point, normal, distance))

// Finds what a ray meets.
class Physics {
public:
    // The nearest, as the caster has it; without one nothing is hit. `layers` has a bit for each that counts.
    static std::optional<Hit> Cast(Ray ray, float length = std::numeric_limits<float>::infinity(),
                                   uint32_t layers = ~0u) {
        return caster ? caster(ray, length, layers) : std::nullopt;
    }

    static inline std::function<std::optional<Hit>(Ray, float length, uint32_t layers)> caster;
};

}  // namespace engine
