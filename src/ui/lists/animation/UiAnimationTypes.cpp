/*
 * Registers the UI's animation types with the engine's type registry. One function does it all,
 * with one call for each family of types, so a new component of these families is added to the
 * matching list.
 */
#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/lists/animation/AnimationComponents.h"
#include "ui/lists/animation/BakedAnimationPlayer.h"
#include "ui/lists/animation/CustomSkinnedMeshRenderer.h"
#include "ui/lists/animation/FrameAnimation.h"
#include "ui/lists/animation/ParticleComponents.h"
#include "ui/lists/animation/Skeletons.h"

namespace game {

void AddUiAnimationTypes() {
    using engine::Types;
    // Private helpers such as ScaleParticles::Authored are left out, as no described member uses
    // them.
    Types::Add<ParticleSystemProxy, ParticleShaderAdjustColor, ParticleShaderBatchAdjustColor, ScaleParticles,
               ParticleRandomPlay, ParticleFadeInOutState, ParticleController>();
    // The nested enum is listed beside its class because the described field endBeh has that type.
    Types::Add<UISkeletonList, UISkeletonList::EndBehave, SkeletonKitRenderer>();
    Types::Add<BakedFrameInfo, SubMeshTriangle, BakedAnimationUpdateFacade, BakedAnimationClip, BakedAnimationModel,
               BakedAnimationPlayer, SequencePlayAnimationComponent, MaterialLODSkinned, CustomSkinnedMeshInfo,
               BoneInfo, CustomSkinnedMeshRenderer>();
    // These live in the nested namespace FrameAnim, so their names need the qualifier here.
    Types::Add<FrameAnim::FrameAnimation, FrameAnim::MultiFrameAnimation, FrameAnim::SingleFrameAnimation,
               FrameAnim::FrameAnimationKit>();
    Types::Add<AnimationHelper, AnimationSpeedGroup, AnimationSpeedSetter, AnimatorRandomPlayer,
               BatchAnimatorSingleStatePlayer, AnimationEventListener, IAnimationStateChangeTarget,
               AnimationStateChangeDispatcher, AnimationAction, RangeSoldierTrainAnim, AnimationCurveGetter,
               Animation2DHelper, TextureTilingOffsetAdjustor, UVAnimation, EntityAnimConst>();
}

}  // namespace game
