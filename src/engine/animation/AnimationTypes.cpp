#include "engine/animation/AnimationTypes.h"

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/animation/SpriteAnimator.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void AddAnimationTypes() {
    Types::Add<Mark, ClipCurve, AnimationClip, ClipPlayer, SkeletonData, SkeletonAnimation, SpriteAnimator>();
    Types::Add<StateInfo, StateBehaviour, Transition, AnimatorState, AnimatorController, Animator>();
}

}  // namespace engine
