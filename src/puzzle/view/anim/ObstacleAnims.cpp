// Not yet: the board has no views, so these builders give what they give while isEmptyAnim is set.

#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

EraseAnims ZPredefinedAnim::SandErase(ZEraseElement&) {
    return {};
}

EraseAnims ZPredefinedAnim::SpreadSandErase(ZEraseElement&) {
    return {};
}

EraseAnims ZPredefinedAnim::SpreadSandJarErase(ZEraseElement&, Cells) {
    return {};
}

EraseAnims ZPredefinedAnim::GenSpreadSand(ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::GardenGenSpreadSand(ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::GenJam(ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::SimpleGen(ZEraseElement&, float) {
    return {};
}

EraseAnim ZPredefinedAnim::DropGen(ZEraseElement&) {
    return {};
}

EraseAnims ZPredefinedAnim::DishErase(ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::RainBowErase(ZEraseElement&, int, bool) {
    return {};
}

EraseAnim ZPredefinedAnim::Iceberg(ZEraseElement&, ZCoordinate) {
    return {};
}

EraseAnim ZPredefinedAnim::FlapActive(ZEraseElement&, bool) {
    return {};
}

EraseAnim ZPredefinedAnim::MouseHoleUpdate(ZEraseElement&) {
    return {};
}

EraseAnim ZPredefinedAnim::MouseCollect(ZEraseElement&) {
    return {};
}

EraseAnim ZPredefinedAnim::IncreaseEnergy(ZEraseElement&, float) {
    return {};
}

EraseAnims ZPredefinedAnim::RopeShake(ZEraseElement&, int, float) {
    return {};
}

EraseAnim ZPredefinedAnim::SafeBoxHit(ZEraseElement&, std::string_view, std::string_view) {
    return {};
}

void ZPredefinedAnim::LoggersHit(ZEraseElement&, std::string_view) {}

void ZPredefinedAnim::ReleaseCurtainView(ZEraseCurtainElement&) {}

}  // namespace game
