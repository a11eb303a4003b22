// Not yet: the board has no views, so these builders give what they give while isEmptyAnim is set.

#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

EraseAnim ZPredefinedAnim::NormalErase(ZEraseElement&, float, bool, int) {
    return {};
}

EraseAnim ZPredefinedAnim::CoinErase(ZEraseElement&, bool) {
    return {};
}

EraseAnim ZPredefinedAnim::NoEffectErase(ZEraseElement&, bool) {
    return {};
}

EraseAnim ZPredefinedAnim::EraseElement(ZEraseElement&, float) {
    return {};
}

EraseAnim ZPredefinedAnim::EraseWithFx(ZEraseElement&, std::string_view, std::string_view, float) {
    return {};
}

EraseAnims ZPredefinedAnim::EraseWithCfg(ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::EraseWithCfgWithoutAnim(ZEraseElement&) {
    return {};
}

EraseAnims ZPredefinedAnim::FlyTargetAndEraseWithFx(ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::ModifyWithCfg(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::ModifyColorBox(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::JewelryBoxClose(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::ModifyRopeHead(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::ModifySpreadSandJar(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::ModifyBooster(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::ModifyDirectly(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::SandLevelDown(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::MagicTurnElement(ZEraseElement&, ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::PlayUniversalAnim(ZEraseElement&) {
    return {};
}

EraseAnim ZPredefinedAnim::NormalModifyCollect(ZEraseElement&) {
    return {};
}

EraseAnims ZPredefinedAnim::CombieToSpecial(ZEraseElement&, const ZEraseMsg&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::CombieErase(ZEraseElement&, uint32_t) {
    return {};
}

EraseAnims ZPredefinedAnim::CombieTurn(ZEraseElement&, float) {
    return {};
}

}  // namespace game
