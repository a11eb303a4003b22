/*
 * Creates objects in the world and hangs them under the transform that OnCreated took from the
 * first root.
 */
#include "map/framework/core/MapRoot.h"

#include "engine/scene/World.h"

namespace game {

SceneObject* MapRoot::AddMapObject(std::string name) {
    SceneObject* object = engine::World::Create(std::move(name));
    object->transform->SetParent(trans, engine::Keep::LocalPose);
    return object;
}

void MapRoot::OnCreated() {
    if (go) return;
    go = sceneObject;
    trans = transform;
}

}  // namespace game
