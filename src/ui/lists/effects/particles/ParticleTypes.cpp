#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/lists/effects/EasyParticles.h"
#include "ui/lists/effects/SceneObjectPool2.h"
#include "ui/lists/effects/particles/AnimationDrivers.h"
#include "ui/lists/effects/particles/ParticleAllocator.h"
#include "ui/lists/effects/particles/ParticleStyles.h"

namespace game {

void AddUiParticleTypes() {
    using engine::Types;
    using namespace ParticleEffect;
    Types::Add<SceneObjectPool2, ParticleAllocator, ParticleEffectManager, IParticleAnimation, BaseParticleAnimation,
               BaseAnimationHandler, IParticleProcessor, BaseAnimationProcessor, BaseAnimationProcessorContext>();
    Types::Add<EasyParticleGroup, EasyParticleGroup::Item, EasyParticleLayer, EasyParticleLayer::Layer>();
    Types::Add<PoolParticleLifeController, BaseAnimationDriver, UIEndPosWithHeartbeatDriver,
               EffectCameraDynamicEndPosDriver>();
    Types::Add<EmitFlyToUIParticleAnimation, EmitAndFlyToUIParticleAnimation, EmitFlyToPunchUIParticleAnimation,
               EmitAndFlyToSceneParticleAnimation, CollectResourceParticleAnimation,
               ComplexStraightFlyToUIParticleAnimation, StraightFlyToUIParticleAnimation>();
    Types::Add<GoUpAndFadeUIParticleAnimation, GoUpAndShrinkUIParticleAnimation, PunchAndShrinkUIParticleAnimation,
               PunchJumpAndFadeUIParticleAnimation, ShakeAndFadeUIParticleAnimation, ExpandAndShrinkUIParticleAnimation,
               ExpandFlyToAAndShrinkToBUIParticleAnimation, ExpandOnCenterAndFlyUIParticleAnimation,
               FallDownUIParticleAnimation, FlowDownUIParticleAnimation>();
}

}  // namespace game
