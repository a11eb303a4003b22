#pragma once

#include "collections/Singleton.h"
#include "ui/lists/effects/particles/ParticleAnimation.h"

namespace game::ParticleEffect {

// The styles by name. Scripts register them: it begins empty.
class ParticleEffectManager : public Object, public Singleton<ParticleEffectManager> {
public:
    using RequestEndPosDelegate = std::function<Vector3()>;  // where a moving target is now

    static ParticleEffectManager& instance() { return Instance(); }

    // One of the same name is replaced; its emissions go on.
    void RegisterAnimation(IParticleAnimation& animation);

    // Each particle goes under the pool's root for its own layer, whatever `sceneLayer` says. An unknown style is
    // logged, and gives null.
    Ref<BaseAnimationHandler> Emit(const std::string& style, Particles particleSet, Vector3 startPos, Vector3 endPos,
                                   float duration, SceneObjectAction onStepComplete = {},
                                   AllCompleteAction onAllComplete = {}, Ref<engine::Map> paramDic = nullptr,
                                   SceneObjectAction onStart = {}, bool sceneLayer = false, Value data = {});

    void StopAllAnimation();
    void ClearAllAnimation();  // and forgets the styles

private:
    Ref<IParticleAnimation>* Find(const std::string& style);

    std::vector<Ref<IParticleAnimation>> _animations;

    BOOST_DESCRIBE_CLASS(ParticleEffectManager, (),
                         (instance, RegisterAnimation, Emit, StopAllAnimation, ClearAllAnimation), (), ())
};

}  // namespace game::ParticleEffect
