#pragma once

// What all families of ZPredefinedAnim's builders are written in.

#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"
#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"
#include "puzzle/view/board/ZEraseMapBoard.h"
#include "puzzle/view/effects/ZEraseTweenExtension.h"

namespace game {

using engine::EaseKind;
using engine::TransformTween;

inline float SecondsOf(int segments) {
    return static_cast<float>(segments) * Timing().SecPerSeg();
}

inline Vector3 MiddleOf(ZCoordinate cell) {
    return ToVector3(cell.ToMapPosition());
}

inline Vector2 AsVector(ZCoordinate offset) {
    return Vector2Int{offset.x, offset.y}.ToFloat();
}

inline EraseAnims Alone(EraseAnim unit) {
    return unit ? EraseAnims{std::move(unit)} : EraseAnims();
}

template <class View = ZEraseElementView>
View* ViewOf(const ZEraseElement& piece) {
    return ZEraseElementView::Of<View>(piece);
}

// Tweens of a piece's view. They leave it alone once it is that piece's no more: it may be showing another by then.
Ref<engine::Tween> ScaleView(ZEraseElement& piece, Vector3 end, float seconds);
Ref<engine::Tween> MoveView(ZEraseElement& piece, ZCoordinate end, float seconds);

}  // namespace game
