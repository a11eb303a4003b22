#include "ui/lists/effects/particles/ParticleEffectManager.h"

#include "engine/core/Log.h"

namespace game::ParticleEffect {

void ParticleEffectManager::RegisterAnimation(IParticleAnimation& animation) {
    if (Ref<IParticleAnimation>* earlier = Find(animation.type())) {
        *earlier = &animation;
    } else {
        _animations.emplace_back(&animation);
    }
}

Ref<BaseAnimationHandler> ParticleEffectManager::Emit(const std::string& style, Particles particleSet, Vector3 startPos,
                                                      Vector3 endPos, float duration, SceneObjectAction onStepComplete,
                                                      AllCompleteAction onAllComplete, Ref<engine::Map> paramDic,
                                                      SceneObjectAction onStart, bool, Value data) {
    const Ref<IParticleAnimation>* found = Find(style);
    if (!found) {
        engine::Log::Error("ParticleEffectStyle error: " + style);
        return nullptr;
    }
    const Ref<IParticleAnimation> animation = *found;
    for (const Weak<SceneObject>& particle : particleSet) BaseParticleAnimation::PlaceParticle(*particle);
    return animation->StartAnimation(std::move(particleSet), startPos, endPos, duration, std::move(onStepComplete),
                                     std::move(onAllComplete), std::move(paramDic), std::move(onStart),
                                     std::move(data));
}

void ParticleEffectManager::StopAllAnimation() {
    engine::Guarded([this] {
        for (const Ref<IParticleAnimation>& animation : std::vector(_animations)) animation->StopAllAnimation();
    });
}

void ParticleEffectManager::ClearAllAnimation() {
    StopAllAnimation();
    std::exchange(_animations, {});
}

Ref<IParticleAnimation>* ParticleEffectManager::Find(const std::string& style) {
    const auto found = std::ranges::find(_animations, style, &IParticleAnimation::type);
    return found != _animations.end() ? &*found : nullptr;
}

}  // namespace game::ParticleEffect
