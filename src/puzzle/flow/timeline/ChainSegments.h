#pragma once

// The two segments that keep the board moving between the player's moves.

#include "puzzle/flow/messages/ZEraseMsg.h"
#include "puzzle/flow/timeline/ZTimelineSegmentBase.h"

namespace game {

// Delivers its messages at its start, and inserts one like itself for each that follows from them. From its insertion
// to its end it holds the cells and targets of its first message.
class ZMatchSegment : public ZTimelineSegmentBase {
public:
    ZMatchSegment(ZEraseFlow& flow, ZEraseMsgs messages, std::function<void()> onTrigger);

    void OnSegmentTriggered(ZEraseFlow& flow) override;
    void OnSegmentEnd(ZEraseFlow&) override { _hold.Release(); }

private:
    ZEraseMsgs _messages;
    std::function<void()> _onTrigger;
    BoardHold _hold;
};

// The endless cycle of falling: each inserts the next at its end.
class ZDropSegment : public ZTimelineSegmentBase {
public:
    ZDropSegment();

    void OnSegmentTriggered(ZEraseFlow& flow) override;
    void OnSegmentEnd(ZEraseFlow& flow) override;

    // Collects what has come to rest, lets pieces fall and finds matches. It ends the chain when nothing moves and the
    // timeline holds no other segment.
    static void Step(ZEraseFlow& flow);

    // True while anything falls, on the board or on the screen.
    static bool FallOneTick(ZEraseFlow& flow);
};

}  // namespace game
