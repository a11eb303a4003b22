/*
 * Carries booster requests and results between senders and listeners that need to share only these
 * types. Two are bare signals; the others take their values through Create in the order of its
 * Sets list.
 */
#pragma once

#include "foundation/events/ZGameEvent.h"
#include "puzzle/events/Carried.h"

// Buying, using and counting boosters during a level.
namespace game::GameEvents {

struct EraseCheckBoosterUnlock : ZGameEventBase<EraseCheckBoosterUnlock> {};
struct EraseBoosterItemExpanded : ZGameEventBase<EraseBoosterItemExpanded> {};

struct EraseBuyBooster : ZGameEventBase<EraseBuyBooster> {
    Ref<ZEraseRuntimeData> runtime;
    std::string BoosterId;
    // Hands two ints back to the sender. It is empty unless set, so test it before calling.
    std::function<void(int, int)> BuyCallback;
    static constexpr Sets<&EraseBuyBooster::runtime, &EraseBuyBooster::BoosterId, &EraseBuyBooster::BuyCallback>
        Create{};
};

struct UseBoosterItemDone : ZGameEventBase<UseBoosterItemDone> {
    bool success = false;
    std::string boosterId;
    static constexpr Sets<&UseBoosterItemDone::success, &UseBoosterItemDone::boosterId> Create{};
};

struct BoosterChange : ZGameEventBase<BoosterChange> {
    std::string boosterId;
    // Signed, so it can express a loss as well as a gain.
    int changeCount = 0;
    static constexpr Sets<&BoosterChange::boosterId, &BoosterChange::changeCount> Create{};
};

}  // namespace game::GameEvents
