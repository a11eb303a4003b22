#include "engine/tween/TweenTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"

namespace engine {

void AddTweenTypes() {
    Types::Add<EaseKind, Axis, PathKind, Tween, Sequence, TransformTween>();
}

}  // namespace engine
