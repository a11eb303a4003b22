#include "puzzle/view/effects/LoadUtil.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "foundation/components/BehaviourExt.h"

#include <fmt/format.h>

namespace game::match3::tools {
namespace {

const engine::AnimationClip* StartClip(SceneObject& object, std::string_view name) {
    if (name.empty()) return nullptr;
    engine::ClipPlayer& player = *object.GetOrAdd<engine::ClipPlayer>();
    player.playWhenCreated = false;
    engine::AnimationClip* clip = player.Find(name);
    if (!clip) {
        clip = engine::Assets::Load<engine::AnimationClip>(fmt::format("Match3/Animations/{}", name));
        if (!clip) return nullptr;
        player.Add(clip, std::string(name));
    }
    player.Play(name);
    return clip;
}

}  // namespace

void LoadUtil::PlayAnimation(Component& owner, std::string_view clip, std::function<void()> callback) {
    if (const engine::AnimationClip* started = StartClip(*owner.sceneObject, clip)) {
        BehaviourExt::Delay(owner, started->length, std::move(callback));
    }
}

void LoadUtil::PlayAnimation(SceneObject& object, std::string_view clip) {
    StartClip(object, clip);
}

}  // namespace game::match3::tools
