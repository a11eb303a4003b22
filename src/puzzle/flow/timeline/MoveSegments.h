#pragma once

// The segments that carry a move of the player to the start of its matches.

#include "puzzle/core/elements/SpecialElements.h"
#include "puzzle/flow/messages/ZEraseMsgResponse.h"
#include "puzzle/flow/timeline/ZTimelineSegmentBase.h"

namespace game {

// Swaps two pieces and asks the swap table at its start; at its end it counts the move and applies the answer, or
// swaps them back.
class ZSwapSegment : public ZTimelineSegmentBase {
public:
    ZSwapSegment(ZEraseFlow& flow, ZCoordinate from, ZCoordinate to);  // both must be cells

    void OnSegmentTriggered(ZEraseFlow& flow) override;
    void OnSegmentEnd(ZEraseFlow& flow) override;

private:
    bool Stays() const { return _rsp.swapType != ZEraseMsgResponse::SwapType::INVAILD; }
    void SetOperated(int value);
    void SwapAnim(ZEraseFlow& flow, bool needFx, bool checkEnd);

    ZCoordinate _from, _to;
    Ref<ZEraseElement> _first, _second;
    ZEraseMsgResponse _rsp;
    BoardHold _pair, _outcome;
};

class ZDoubleTapSegment : public ZTimelineSegmentBase {
public:
    explicit ZDoubleTapSegment(ZEraseElement& tapped)
        : ZTimelineSegmentBase(ETimelineSegmentType::DoubleTap, 1), _tapped(&tapped) {}

    void OnSegmentTriggered(ZEraseFlow& flow) override;
    void OnSegmentEnd(ZEraseFlow& flow) override;

private:
    Ref<ZEraseElement> _tapped;
    BoardHold _hold;
};

// Follows each completed move: flaps turn after every third, and the mice change holes.
class ZSwapDoneSegment : public ZTimelineSegmentBase {
public:
    ZSwapDoneSegment() : ZTimelineSegmentBase(ETimelineSegmentType::SwapDone, 30) {}

    void OnSegmentTriggered(ZEraseFlow& flow) override;
    void OnSegmentEnd(ZEraseFlow& flow) override;

private:
    void FlapTrigger(ZEraseFlow& flow);
    void MousePrepare(ZEraseFlow& flow);
    void FlapEnd(ZEraseFlow& flow);
    void MouseTrigger(ZEraseFlow& flow);

    std::vector<Ref<ZEraseFlapElement>> _flaps;
    std::vector<Ref<ZEraseMouseHoleElement>> _holes;
    BoardHold _hold;
};

}  // namespace game
