// Not yet: the board has no views, so these builders give what they give while isEmptyAnim is set.

#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

ZPredefinedAnim::Flight ZPredefinedAnim::CollectionGen(ZEraseElement&, ZCoordinate, ZElementName) {
    return {};
}

ZPredefinedAnim::Flight ZPredefinedAnim::GiftBox(ZEraseElement&, ZCoordinate, ZElementName) {
    return {};
}

ZPredefinedAnim::Flight ZPredefinedAnim::FlyToTargetPoint(ZEraseElement&, ZCoordinate, ZElementName) {
    return {};
}

EraseAnim ZPredefinedAnim::FlyToCurtain(ZEraseElement&, ZEraseCurtainElement&) {
    return {};
}

float ZPredefinedAnim::BubbleMachineErase(ZEraseElement&, ZEraseMap&, std::span<ZEraseElement* const>) {
    return 0;
}

EraseAnim ZPredefinedAnim::FlyToCurrency(ZEraseElement&) {
    return {};
}

EraseAnim ZPredefinedAnim::Collection1Collect(ZEraseElement&, float, bool, int) {
    return {};
}

EraseAnim ZPredefinedAnim::PlayFlyToTarget(ZEraseElement&) {
    return {};
}

EraseAnim ZPredefinedAnim::BreadCollect(ZEraseElement&) {
    return {};
}

EraseAnims ZPredefinedAnim::BonusModeTurnSpecial(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

}  // namespace game
