#include "engine/input/Collider.h"

#include "engine/scene/Transform.h"

namespace engine {

Bounds Collider::WorldBounds() const {
    const Bounds box = LocalBounds();
    const Matrix4 toWorld = transform->LocalToWorld();
    Bounds world(toWorld.TransformPoint(box.centre), {});
    for (int axis = 0; axis < 3; ++axis) {
        const Vector3 half = toWorld.columns[axis].XYZ() * box.extents[axis];
        world.extents += Max(half, -half);
    }
    return world;
}

void Collider::OnEnabled() {
    _place = _live.size();
    _live.push_back(this);
}

void Collider::OnDisabled() {
    _live[_place] = _live.back();
    _live[_place]->_place = _place;
    _live.pop_back();
}

}  // namespace engine
