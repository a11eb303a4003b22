#include "puzzle/view/anim/ZPredefinedAnim.h"

#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"

namespace game {

ZPredefinedAnim::ZPredefinedAnim() = default;
ZPredefinedAnim::~ZPredefinedAnim() = default;

void ZPredefinedAnim::Init(ZEraseRuntimeData& runtime) {
    _runtimeData = &runtime;
}

void ZPredefinedAnim::SetCurrentMap(ZEraseMap& map) {
    _eraseMap = &map;
}

}  // namespace game
