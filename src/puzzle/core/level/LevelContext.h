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

    uint32_t lastGroupId = 0;                       // of messages
    std::vector<ZCoordinate> curTargets;            // where generators have sent pieces, the oldest first
    std::vector<ZCoordinate> curGenElementList;     // what gardens have covered with sand, each cell once
    std::vector<ZCoordinate> sandEraseElementList;  // where sand was erased since
};

}  // namespace game
