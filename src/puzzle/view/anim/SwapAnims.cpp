// Not yet: the board has no views, so these builders give what they give while isEmptyAnim is set.

#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

EraseAnim ZPredefinedAnim::Swap(ZEraseElement&, bool, bool) {
    return {};
}

EraseAnim ZPredefinedAnim::SwapEffect(ZEraseElement&, bool) {
    return {};
}

EraseAnim ZPredefinedAnim::SpecialSwapEffect(ZCoordinate, ZCoordinate) {
    return {};
}

EraseAnim ZPredefinedAnim::HintNormal(Cells, ZCoordinate, ZCoordinate) {
    return {};
}

EraseAnim ZPredefinedAnim::HintMerge(Cells, ZCoordinate, ZCoordinate) {
    return {};
}

EraseAnim ZPredefinedAnim::HintSpecial(Cells, ZCoordinate, ZCoordinate) {
    return {};
}

void ZPredefinedAnim::HideHint() {}

void ZPredefinedAnim::ShowTapEffect(ZCoordinate, bool) {}

void ZPredefinedAnim::HideTapEffect() {}

EraseAnim ZPredefinedAnim::Shuffle(ZEraseElement&) {
    return {};
}

EraseAnim ZPredefinedAnim::ShuffleFx() {
    return {};
}

void ZPredefinedAnim::ChangeRootIconLayer(ZEraseElement&) {}

}  // namespace game
