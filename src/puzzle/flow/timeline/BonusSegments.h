#pragma once

// The steps of the bonus run. Both send "bonus_time".

#include "puzzle/flow/timeline/ZTimelineSegmentBase.h"

namespace game {

// Spends one step on turning the piece of a cell into a special.
class ZMagicTurnSegment : public ZTimelineSegmentBase {
public:
    ZMagicTurnSegment(ZEraseFlow& flow, ZCoordinate cell);

    void OnSegmentTriggered(ZEraseFlow& flow) override;
    void OnSegmentEnd(ZEraseFlow&) override { _hold.Release(); }

private:
    ZCoordinate _cell;
    BoardHold _hold;
};

// Sets off the first special that no other segment holds, and inserts the next like itself until there is none.
class ZMagicExploreSegment : public ZTimelineSegmentBase {
public:
    explicit ZMagicExploreSegment(ZEraseFlow& flow);

    void OnSegmentTriggered(ZEraseFlow& flow) override;
    void OnSegmentEnd(ZEraseFlow& flow) override;

private:
    Ref<ZEraseElement> _special;
    BoardHold _hold;
};

}  // namespace game
