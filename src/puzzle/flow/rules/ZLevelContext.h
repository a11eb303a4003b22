#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"
#include "puzzle/core/board/ZCoordinate.h"

#include <map>
#include <vector>

namespace game {

class ZEraseCurtainElement;
class ZEraseUniversalGenElement;
enum class ZElementName : uint32_t;

// What the pieces and rules of one level share, over all its pages. ZPatternHelper::Reset ends it.
class ZLevelContext : public Singleton<ZLevelContext> {
public:
    ZLevelContext();
    ~ZLevelContext();

    // A generator enters itself whenever it is placed, and replaces the one that was there.
    void Register(ZEraseUniversalGenElement& generator);
    ZEraseUniversalGenElement* GeneratorAt(ZCoordinate cell) const;

    // By the kind that it waits for. A curtain enters itself when it is made; of two for one kind the last counts.
    std::map<ZElementName, Ref<ZEraseCurtainElement>> curCurtainInfo;

    std::vector<ZCoordinate> curTargets;            // where generators have sent pieces, the oldest first
    std::vector<ZCoordinate> curGenElementList;     // what gardens have covered with sand, each cell once
    std::vector<ZCoordinate> sandEraseElementList;  // where sand was erased since
    uint32_t lastGroupId = 0;
    int operationRound = 0;  // the player's completed moves

private:
    std::vector<Ref<ZEraseUniversalGenElement>> _generators;
};

}  // namespace game
