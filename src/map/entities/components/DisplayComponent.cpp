/*
 * Keeps a component's scene object under its level's object and in step with whether the component
 * is shown.
 */
#include "map/entities/components/DisplayComponent.h"

#include "foundation/helpers/ExtraMethods.h"
#include "map/framework/pools/SceneObjectPool.h"

namespace game {

SceneObject* DisplayComponent::TakeObject(std::string name) {
    SceneObject* object = SceneObjectPool::instance().Get();
    object->name = std::move(name);
    object->SetActive(false);
    return object;
}

void DisplayComponent::PutUnderLevel(SceneObject& object) const {
    if (_level && _level->sceneObject) {
        object.transform->SetParent(_level->sceneObject->transform, engine::Keep::LocalPose);
    }
    // Runs without a level too, so the pose is reset wherever the object hangs.
    ExtraMethods::Reset(*object.transform);
}

void InstanceComponent::OnRecycle(LodEntity&) {
    _visible = false;
    _lease.End();
}

void InstanceComponent::Place(SceneObject& arrived) const {
    PutUnderLevel(arrived);
    // The instance may arrive after Show has run, so it takes the state that Show left in
    // _visible.
    arrived.SetActive(_visible);
}

void InstanceComponent::Show(bool visible) {
    _visible = visible;
    if (instance()) instance()->SetActive(visible);
}

}  // namespace game
