#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "puzzle/core/elements/SpecialElements.h"

namespace game {

// What the pieces and the rules of one page share. Cells are those of that page.
struct PageContext : Object {
    bool IsUnderCurtain(ZCoordinate at) const;

    // By the kind that each waits for. A curtain enters itself when it is made, in place of an earlier one.
    ILDictionary<ZElementName, Ref<ZEraseCurtainElement>> curCurtainInfo;
    // A generator enters itself when it is placed.
    ILDictionary<ZCoordinate, Ref<ZEraseUniversalGenElement>> universalGenDict;

    std::vector<ZCoordinate> curTargets;            // where generators have sent pieces, the oldest first
    std::vector<ZCoordinate> curGenElementList;     // where gardens have laid or found sand, each cell once
    std::vector<ZCoordinate> sandEraseElementList;  // where sand was erased since
};

// What those of one play share, across its pages. Main thread only.
class LevelContext : public Singleton<LevelContext> {
public:
    // Between two plays.
    void Reset();

    // The page that is being built or played.
    PageContext& page() const { return *_page; }
    void Enter(PageContext& page) { _page = &page; }

    int operationRound = 0;    // the player's completed moves
    uint32_t lastGroupId = 0;  // of messages

private:
    Ref<PageContext> _page = MakeRef<PageContext>();
};

}  // namespace game
