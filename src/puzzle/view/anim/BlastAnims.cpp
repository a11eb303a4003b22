// Not yet: the board has no views, so these builders give what they give while isEmptyAnim is set.

#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

EraseAnims ZPredefinedAnim::BombErase(ZEraseElement&, Cells) {
    return {};
}

EraseAnims ZPredefinedAnim::SuperBombErase(ZEraseElement&, ZEraseElement&, Cells) {
    return {};
}

EraseAnim ZPredefinedAnim::SmallCrossErase(ZEraseElement&) {
    return {};
}

EraseAnims ZPredefinedAnim::LineHErase(ZEraseElement&, ZCoordinate, ZCoordinate, int, bool, bool, std::string_view) {
    return {};
}

EraseAnims ZPredefinedAnim::LineVErase(ZEraseElement&, ZCoordinate, ZCoordinate, int, bool, bool, std::string_view) {
    return {};
}

EraseAnims ZPredefinedAnim::LineCross(ZEraseElement&, ZEraseElement&, ZCoordinate, ZCoordinate, ZCoordinate,
                                      ZCoordinate) {
    return {};
}

EraseAnims ZPredefinedAnim::ThreeLineErase(ZEraseElement&, ZEraseElement&, const ThreeLineEdges&, std::string_view) {
    return {};
}

EraseAnims ZPredefinedAnim::FullScreenErase(ZEraseElement&, ZEraseElement&) {
    return {};
}

EraseAnims ZPredefinedAnim::MagicErase(ZEraseElement&, ZEraseElement&, Cells, Ticks, Ticks, int, int) {
    return {};
}

}  // namespace game
