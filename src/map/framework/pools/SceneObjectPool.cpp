/*
 * Keeps unused scene objects under an inactive root and hands them out again. Recycle parks an
 * object and lists it in _free, and Get takes the latest entry that is still valid or creates an
 * object.
 */
#include "map/framework/pools/SceneObjectPool.h"

#include "engine/scene/World.h"
#include "foundation/helpers/ExtraMethods.h"
#include "foundation/scene/Live.h"

namespace game {

void CacheRoot::Park(SceneObject& object) {
    object.transform->SetParent(Get().transform, engine::Keep::WorldPose);
}

void CacheRoot::Detach(SceneObject& object) {
    object.transform->SetParent(nullptr, engine::Keep::WorldPose);
}

bool CacheRoot::Holds(const SceneObject& object) const {
    return _root && object.transform->Parent() == _root->transform;
}

SceneObject& CacheRoot::Get() {
    // The root is held weakly, so one that was destroyed is made anew at the next use.
    if (!_root) {
        _root = engine::World::Create(_name);
        _root->SetActive(false);
        engine::World::KeepAcrossScenes(*_root);
    }
    return *_root;
}

SceneObject* SceneObjectPool::Get() {
    while (!_free.empty()) {
        SceneObject* object = _free.back();
        _free.pop_back();
        // An entry may be out of date: its object was destroyed, or moved out from under the root
        // by someone else.
        if (!object || !_root.Holds(*object)) continue;
        ExtraMethods::Reset(*object->transform);
        object->transform->SetParent(nullptr, engine::Keep::LocalPose);
        return object;
    }
    return engine::World::Create();
}

void SceneObjectPool::Recycle(SceneObject* object) {
    if (IsMissing(object) || _root.Holds(*object)) return;
    _root.Park(*object);
    _free.emplace_back(object);
}

void SceneObjectPool::Allocate() {
    Recycle(engine::World::Create());
}

}  // namespace game
