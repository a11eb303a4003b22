#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// Shows an instance in a local pose, whatever its last user left.
inline void PlaceUnder(Transform* parent, SceneObject& instance, Vector3 position = {}, Vector3 angles = {},
                       float scale = 1) {
    Transform& transform = *instance.transform;
    transform.SetParent(parent, engine::Keep::LocalPose);
    transform.SetLocalPosition(position);
    transform.SetLocalAngles(angles);
    transform.SetLocalScale(Vector3::One() * scale);
    instance.SetActive(true);
}

}  // namespace game
