#pragma once

#include "engine/core/math/Ray.h"
#include "engine/input/Collider.h"
#include "engine/scene/SceneObject.h"

#include <limits>
#include <optional>

namespace engine {

struct Hit {
    Weak<SceneObject> object;
    Vector3 point;
    Vector3 normal;
    float distance = 0;
    Weak<Collider> collider;
};
BOOST_DESCRIBE_STRUCT(Hit, (), (object, point, normal, distance, collider))

// Finds the colliders that a ray meets. `layers` has a bit for each layer that counts. A box's edge belongs to it; a
// ray doesn't meet the box that it starts in. Of equally near ones the older comes first.
class Physics {
public:
    static constexpr float endless = std::numeric_limits<float>::infinity();

    // The nearest BoxCollider.
    static std::optional<Hit> Cast(Ray ray, float length = endless, uint32_t layers = ~0u);

    // All of either kind, the nearest first.
    static std::vector<Hit> CastAll(Ray ray, float length = endless, uint32_t layers = ~0u);

    // Of the BoxCollider2Ds at that point, the one with the lowest z.
    static std::optional<Hit> At(Vector2 worldPoint, uint32_t layers = ~0u);

    BOOST_DESCRIBE_CLASS(Physics, (), (Cast, CastAll, At), (), ())
};

}  // namespace engine
