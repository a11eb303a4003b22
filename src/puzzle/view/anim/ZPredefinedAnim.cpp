#include "puzzle/view/anim/ZPredefinedAnim.h"

#include "puzzle/view/anim/AnimTerms.h"

namespace game {

ZPredefinedAnim::ZPredefinedAnim(ZEraseMapBoard* board) : AnimStage(board) {}
ZPredefinedAnim::~ZPredefinedAnim() = default;

void ZPredefinedAnim::Close() {
    HideHint();
    if (mapBoard()) engine::Tween::KillId(nudgeId, true);
    AnimStage::Close();
}

}  // namespace game
