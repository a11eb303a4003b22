#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "puzzle/core/elements/SpecialElements.h"

namespace game {

// What the pieces and the rules of one play share, across its pages. Main thread only.
class LevelContext : public Singleton<LevelContext> {
public:
    // Between two plays.
    void Reset();

    bool IsUnderCurtain(ZCoordinate at) const;

    // By the kind that each waits for. A curtain enters itself when it is made, in place of an earlier one.
    ILDictionary<ZElementName, Ref<ZEraseCurtainElement>> curCurtainInfo;
    // A generator enters itself when it is placed.
    ILDictionary<ZCoordinate, Ref<ZEraseUniversalGenElement>> universalGenDict;
    int operationRound = 0;  // the player's completed moves
};

}  // namespace game
