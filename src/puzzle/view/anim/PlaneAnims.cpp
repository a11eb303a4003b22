// Not yet: the board has no views, so these builders give what they give while isEmptyAnim is set.

#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

EraseAnim ZPredefinedAnim::FlyPlane(ZEraseElement&, std::string_view, ZCoordinate, ZEraseFlow&, int, int,
                                    SceneObject*) {
    return {};
}

EraseAnim ZPredefinedAnim::FlyTarget(ZEraseElement&, ZEraseElement&, std::string_view, ZCoordinate, ZEraseFlow&) {
    return {};
}

EraseAnim ZPredefinedAnim::Hammer(ZCoordinate, float) {
    return {};
}

EraseAnims ZPredefinedAnim::LineHPropErase(ZCoordinate, ZCoordinate) {
    return {};
}

EraseAnims ZPredefinedAnim::LineVPropErase(ZCoordinate, ZCoordinate) {
    return {};
}

}  // namespace game
