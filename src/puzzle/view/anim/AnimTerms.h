#pragma once

// What all families of ZPredefinedAnim's builders are written in.

#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"
#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"
#include "puzzle/view/anim/ZTweenAnim.h"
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

inline EraseAnim Unit(const Ref<engine::Sequence>& steps) {
    return steps ? ZTweenAnim::GetOneTweenAnim(*steps) : nullptr;
}

inline EraseAnims Alone(EraseAnim unit) {
    return unit ? EraseAnims{std::move(unit)} : EraseAnims();
}

template <class View = ZEraseElementView>
View* ViewOf(const ZEraseElement& piece) {
    return ZEraseElementView::Of<View>(piece);
}

// The one way to move a piece's view, and the one to scale it. They start from what it shows when their turn comes, and
// leave it alone once it is that piece's no more, or another has begun. A move ends at the piece's own cell of that
// moment, unless its course leads elsewhere, and gives way to a fall.
using ViewCourse = std::function<Vector2(Vector2 start, Vector2 home, float share)>;
Ref<engine::Tween> MoveView(ZEraseElement& piece, float seconds, ViewCourse course = engine::LerpUnclamped<Vector2>);
Ref<engine::Tween> ScaleView(ZEraseElement& piece, Vector3 end, float seconds);

// Does nothing for a piece without a view, or an empty name.
void PlayClip(ZEraseElement& piece, std::string_view animation, bool onLowerLayers);

}  // namespace game
