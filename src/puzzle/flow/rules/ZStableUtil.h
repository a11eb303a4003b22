#pragma once

#include "foundation/Engine.h"

#include <vector>

namespace game {

class ZEraseFlow;
class ZEraseMap;
class ZEraseMouseHoleElement;
class ZEraseMsgResponse;

// The rules that answer no message, but run at fixed points of the flow.
class ZStableUtil {
public:
    // After a move: spreading sand and icebergs grow and jewelry boxes close, unless the move's own messages reach
    // them. True when any did.
    static bool StablizeMoveDone(const ZEraseMsgResponse& move, ZEraseFlow& flow);

    // At each step of falling: what is collected once it lies still. True when the response has work for the caller.
    static bool StablizeDropDone(ZEraseMsgResponse& rsp, ZEraseFlow& flow);
    static bool StablizeShell(ZEraseMsgResponse& rsp, ZEraseFlow& flow);  // all go together, when all are open

    // At the end of a chain: mice come back, and a board without a move is shuffled. True when it was.
    static bool StablizeChainOver(ZEraseFlow& flow, bool checkShuffle);
    static bool StablizeMouseHole(ZEraseFlow& flow);  // always false
    static std::vector<Ref<ZEraseMouseHoleElement>> MouseHoles(const ZEraseMap& map);

    // The player can't operate while it is shown.
    static void ShuffleAniamtion(ZEraseFlow& flow);
    static void ChangeIconLayer(ZEraseFlow& flow);

    static bool IsNeedEnterBonusMode(ZEraseFlow& flow);
    // Inserts the next steps of the bonus run; false when it is over.
    static bool StablizeBonus(ZEraseFlow& flow);

    static bool IsEnergyFull(ZEraseFlow& flow);
    static bool TriggerEnergyItem(ZEraseFlow&) { return false; }

    static inline bool debugEnergyItem = false;  // each move fills the energy

private:
    BOOST_DESCRIBE_CLASS(ZStableUtil, (),
                         (StablizeMoveDone, StablizeDropDone, StablizeShell, StablizeChainOver, StablizeMouseHole,
                          ShuffleAniamtion, ChangeIconLayer, IsNeedEnterBonusMode, StablizeBonus, IsEnergyFull,
                          TriggerEnergyItem, debugEnergyItem),
                         (), ())
};

}  // namespace game
