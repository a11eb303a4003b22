#include "foundation/components/BehaviourExt.h"

#include "engine/scene/SceneObject.h"

namespace game {

engine::RoutineHandle BehaviourExt::Delay(engine::Component& owner, float time, std::function<void()> callback) {
    if (!callback || !owner.sceneObject || !owner.sceneObject->ActiveSelf()) return {};
    return owner.StartRoutine(DoDelay(time, std::move(callback)));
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
