#include "engine/animation/AnimatorController.h"

#include "engine/animation/Animator.h"
#include "engine/scene/templates/Duplicate.h"

namespace engine {

bool StateInfo::Is(std::string_view name) const {
    return hash != 0 && hash == Animator::Hash(name);
}

Ref<StateBehaviour> StateBehaviour::Copy() const {
    return RefCast<StateBehaviour>(CopyDescribed(*this));
}

std::vector<AnimationClip*> AnimatorController::Clips() const {
    std::vector<AnimationClip*> clips;
    for (const AnimatorState& state : states) {
        if (state.clip) clips.push_back(state.clip.Get());
    }
    return clips;
}

bool AnimatorController::HasParameter(int hash) const {
    const auto isIt = [hash](const std::string& name) { return !name.empty() && Animator::Hash(name) == hash; };
    const auto nameIt = [&isIt](const std::vector<Transition>& ways) {
        return std::ranges::any_of(ways, [&isIt](const Transition& way) {
            return isIt(way.trigger) || isIt(way.whenTrue) || isIt(way.whenFalse) || isIt(way.number);
        });
    };
    return std::ranges::any_of(parameters, isIt) || nameIt(transitions) ||
           std::ranges::any_of(states, nameIt, &AnimatorState::transitions);
}

}  // namespace engine
