#include "puzzle/flow/timeline/BonusSegments.h"

#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/rules/ZEraseFlow.h"

namespace game {
namespace {

ZEraseMsgResponse PlayBonusTime(ZEraseFlow& flow, ZCoordinate cell) {
    ZEraseMsgResponse rsp;
    flow.DealOnePattern({{ZPatternHelper::BonusTime({cell})}}, rsp);
    flow.PlayRsp(rsp);
    return rsp;
}

}  // namespace

ZMagicTurnSegment::ZMagicTurnSegment(ZEraseFlow& flow, ZCoordinate cell)
    : ZTimelineSegmentBase(ETimelineSegmentType::MagicTurn, 60), _cell(cell) {
    _hold.Block(flow.eraseMap().GetCell(cell));
    _hold.Mark(flow.eraseMap().GetElement(cell, ZElementLayer::OBJECT));
}

void ZMagicTurnSegment::OnSegmentTriggered(ZEraseFlow& flow) {
    PlayBonusTime(flow, _cell);
    flow.runtime().DoBonusOnce();
}

ZMagicExploreSegment::ZMagicExploreSegment(ZEraseFlow& flow)
    : ZTimelineSegmentBase(ETimelineSegmentType::MagicExplore, Timing().BONUS_MODE_EXPLORE_INTERVAL) {
    for (ZEraseCell* cell : flow.eraseMap().Cells()) {
        ZEraseElement* special = flow.SpecialForBonus(*cell);
        if (!special || IsMatching(*special)) continue;
        _special = special;
        _hold.Mark(special);
        break;
    }
}

void ZMagicExploreSegment::OnSegmentTriggered(ZEraseFlow& flow) {
    if (!_special) return;
    ZEraseMsgResponse rsp = PlayBonusTime(flow, _special->coordinate());

    // Under a curtain, say. It would be the first again, for ever.
    if (rsp.erases.empty() && rsp.modifes.empty()) flow.PassOverInBonus(*_special);
    flow.InsertMsgsToTimeline(std::move(rsp.patterns));
}

void ZMagicExploreSegment::OnSegmentEnd(ZEraseFlow& flow) {
    _hold.Release();
    if (_special) flow.timeline().InsertMagicExploreSegment();
}

}  // namespace game
