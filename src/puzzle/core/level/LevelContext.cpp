#include "puzzle/core/level/LevelContext.h"

namespace game {

bool PageContext::IsUnderCurtain(ZCoordinate at) const {
    return std::ranges::any_of(
        curCurtainInfo, [at](const auto& entry) { return std::ranges::count(entry.second->GetCoordinates(), at) > 0; });
}

void LevelContext::Reset() {
    _page = MakeRef<PageContext>();
    operationRound = 0;
    lastGroupId = 0;
}

}  // namespace game
