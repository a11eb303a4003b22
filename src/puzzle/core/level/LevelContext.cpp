#include "puzzle/core/level/LevelContext.h"

namespace game {

void LevelContext::Reset() {
    curCurtainInfo.Clear();
    universalGenDict.Clear();
    operationRound = 0;
}

bool LevelContext::IsUnderCurtain(ZCoordinate at) const {
    return std::ranges::any_of(
        curCurtainInfo, [at](const auto& entry) { return std::ranges::count(entry.second->GetCoordinates(), at) > 0; });
}

}  // namespace game
