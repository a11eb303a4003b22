/*
 * Builds an EraseSetActionAllowed event by folding a list of action kinds into one bit mask.
 */
#include "puzzle/events/BoardEvents.h"

namespace game::GameEvents {

Ref<EraseSetActionAllowed> EraseSetActionAllowed::Create(const std::vector<ZEraseActionType>& kinds) {
    Ref<EraseSetActionAllowed> event = Create();
    event->mask = 0;
    // Kinds valued 1 and 4 would give 5; duplicates change nothing, and an empty list leaves 0.
    for (const ZEraseActionType kind : kinds) event->mask |= static_cast<uint32_t>(kind);
    return event;
}

}  // namespace game::GameEvents
