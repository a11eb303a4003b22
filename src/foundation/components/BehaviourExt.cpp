#include "foundation/components/BehaviourExt.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace game {

engine::RoutineHandle BehaviourExt::Delay(engine::Component& owner, float time, std::function<void()> callback) {
    if (!callback || !owner.sceneObject || !owner.sceneObject->ActiveSelf()) return {};
    return owner.StartRoutine(DoDelay(time, std::move(callback)));
}

bool BehaviourExt::PlayObjectAnimation(engine::Component* owner, engine::SceneObject* object, std::string_view clipName,
                                       std::function<void()> callback) {
    if (!owner || !object) return false;
    auto* player = object->Get<engine::ClipPlayer>();
    const engine::AnimationClip* clip = player ? player->Find(clipName) : nullptr;
    if (!clip) {
        if (callback) callback();
        return false;
    }
    player->PlayAlone(clipName);
    Delay(*owner, clip->length, std::move(callback));
    return true;
}

void BehaviourExt::DelaySetChildVisibleByName(engine::Component& owner, float delay, engine::SceneObject* object,
                                              std::string childName, bool isVisible) {
    Delay(owner, delay, [parent = engine::Weak<engine::SceneObject>(object), childName, isVisible] {
        if (!parent) return;
        for (const engine::Transform* child : parent->transform->Children()) {
            if (child->sceneObject->name == childName) return child->sceneObject->SetActive(isVisible);
        }
    });
}

engine::Routine BehaviourExt::DoDelay(float time, std::function<void()> callback) {
    if (time == 0) {
        co_await engine::NextFrame();
    } else {
        co_await engine::Seconds(time);
    }
    if (callback) callback();
}

}  // namespace game
