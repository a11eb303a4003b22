/*
 * Adds the tween components to the engine's Types in one call, with the ValueTween instances they
 * derive from and their nested enums; a listed base stands before the classes derived from it.
 */
#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/util/tweens/KitTweens.h"
#include "ui/util/tweens/ValueTweens.h"

namespace game {

void AddUiTweenTypes() {
    using engine::Types;
    Types::Add<AutoPlay, AutoPlay::PlayMoment, AutoRun, AutoRun::Style, UTweener, UTweenGroup, TweenParam>();
    Types::Add<ValueTween<Vector3>, UTransformTween, UTweenPosition, UTweenRotation, UTweenScale>();
    Types::Add<ValueTween<float>, UTweenAlpha, UTweenImage, USideTween, UTweenWidth, UTweenWidth::DirectionStyle,
               UTweenHight, UTweenHight::DirectionStyle>();
    Types::Add<SyncTweenAlpha, TweenProgress>();
}

}  // namespace game
