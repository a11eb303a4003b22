#include "foundation/components/BehaviourExt.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace game {
namespace {

class DelayedCall final : public engine::Steps {
public:
    DelayedCall(float seconds, std::function<void()> callback) : _seconds(seconds), _callback(std::move(callback)) {}

    bool Advance() override {
        if (!std::exchange(_hasBegun, true)) return true;
        if (const auto callback = std::exchange(_callback, nullptr)) callback();
        return false;
    }
    engine::Value Current() override {
        return _seconds == 0 ? engine::Value() : engine::Value(engine::Wait::ForSeconds(_seconds));
    }

private:
    float _seconds;
    std::function<void()> _callback;
    bool _hasBegun = false;
};

}  // namespace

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

engine::Ref<engine::Steps> BehaviourExt::DoDelay(float time, std::function<void()> callback) {
    return engine::MakeRef<DelayedCall>(time, std::move(callback));
}

}  // namespace game
