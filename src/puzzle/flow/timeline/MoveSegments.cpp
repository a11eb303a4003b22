#include "puzzle/flow/timeline/MoveSegments.h"

#include "foundation/events/ZEventManager.h"
#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/rules/ZEraseFlow.h"
#include "puzzle/flow/rules/ZStableUtil.h"
#include "puzzle/flow/rules/ZSwapOverUtil.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

ZSwapSegment::ZSwapSegment(ZEraseFlow& flow, ZCoordinate from, ZCoordinate to)
    : ZTimelineSegmentBase(ETimelineSegmentType::Swap, 10),
      _from(from),
      _to(to),
      _first(flow.eraseMap().GetElementOrEmpty(from, ZElementLayer::OBJECT)),
      _second(flow.eraseMap().GetElementOrEmpty(to, ZElementLayer::OBJECT)) {
    if (!_first || !_second) throw std::out_of_range("There is no cell to swap at " + (_first ? to : from).ToString());
}

void ZSwapSegment::OnSegmentTriggered(ZEraseFlow& flow) {
    ZEraseMap& map = flow.eraseMap();
    SetOperated(1);
    map.SwapElement(_from, _to);
    const auto matches = ZPatternUtil::FindErasePatterns(map, {_first.Get(), _second.Get()});
    ZSwapOverUtil::DoSwap(*_first, *_second, ZPatternHelper::PatternMsgs(map, matches), flow, _rsp);

    if (Stays()) {
        for (const ZEraseMsg& message : _rsp.patterns) {
            for (ZCoordinate at : message.elements) {
                _outcome.Block(map.GetCell(at));
                _outcome.Mark(map.GetElementOrEmpty(at, ZElementLayer::OBJECT));
            }
        }
    }
    if (Stays() && _rsp.isSpecialSwap) {
        flow.Play(flow.prefinedAnim().SpecialSwapEffect(_from, _to));
        flow.Play(flow.prefinedAnim().Swap(*_first, false, false));
    } else {
        SwapAnim(flow, true, false);
    }
    _pair.Mark(_first.Get());
    _pair.Mark(_second.Get());
    _pair.Block(map.GetCell(_from));
    _pair.Block(map.GetCell(_to));
}

void ZSwapSegment::OnSegmentEnd(ZEraseFlow& flow) {
    _pair.Release();
    SetOperated(0);
    if (Stays()) {
        flow.runtime().DoMove();
        flow.Combo();
        flow.PlayRsp(_rsp);
        _outcome.Release();
        flow.InsertMsgsToTimeline(_rsp.patterns);
        ZStableUtil::StablizeMoveDone(_rsp, flow);
    } else {
        flow.eraseMap().SwapElement(_from, _to);
        SwapAnim(flow, false, true);
    }
    ZEventManager::Instance().Send(GameEvents::SwapFinish::Create());
}

void ZSwapSegment::SetOperated(int value) {
    _first->SetCommonValue(ZEraseElement::CommonIntKey::OPERATED, value);
    _second->SetCommonValue(ZEraseElement::CommonIntKey::OPERATED, value);
}

void ZSwapSegment::SwapAnim(ZEraseFlow& flow, bool needFx, bool checkEnd) {
    ZPredefinedAnim& anim = flow.prefinedAnim();
    for (ZElementLayer layer : ZEraseMap::movingLayers) {
        if (ZEraseElement* piece = flow.eraseMap().GetElement(_from, layer)) {
            if (std::exchange(needFx, false)) flow.Play(anim.SwapEffect(*piece, _from.y == _to.y));
            flow.Play(anim.Swap(*piece, true, checkEnd));
        }
        if (ZEraseElement* piece = flow.eraseMap().GetElement(_to, layer))
            flow.Play(anim.Swap(*piece, false, checkEnd));
    }
}

void ZDoubleTapSegment::OnSegmentTriggered(ZEraseFlow&) {
    _hold.Mark(_tapped.Get());
}

void ZDoubleTapSegment::OnSegmentEnd(ZEraseFlow& flow) {
    flow.runtime().DoMove();
    _hold.Release();
    ZEraseMsgResponse rsp;
    flow.DealOnePattern({{ZPatternHelper::DoubleTapPattern(_tapped->coordinate())}}, rsp);
    flow.PlayRsp(rsp);
    flow.InsertMsgsToTimeline(rsp.patterns);
    ZStableUtil::StablizeMoveDone(rsp, flow);
    ZEventManager::Instance().Send(GameEvents::DoubleTapFinish::Create());
}

void ZSwapDoneSegment::OnSegmentTriggered(ZEraseFlow& flow) {
    FlapTrigger(flow);
    MousePrepare(flow);
}

void ZSwapDoneSegment::OnSegmentEnd(ZEraseFlow& flow) {
    _hold.Release();
    FlapEnd(flow);
    MouseTrigger(flow);
}

void ZSwapDoneSegment::FlapTrigger(ZEraseFlow& flow) {
    ZEraseMsgResponse rsp;
    for (ZEraseCell* cell : flow.eraseMap().Cells()) {
        auto* flap = dynamic_cast<ZEraseFlapElement*>(cell->Get(ZElementLayer::FLAP));
        if (!IsOf(flap, ZElementGroup::FLAP) || int64_t{flow.operationRound()} - flap->currentRound <= 2) continue;
        flap->currentRound = flow.operationRound();  // else the next move, if it comes soon, would turn it back
        _flaps.push_back(flap);
        _hold.Block(cell);
        rsp.Animate(flow.prefinedAnim().FlapActive(*flap, !flap->isActive));
    }
    flow.PlayRsp(rsp);
}

void ZSwapDoneSegment::MousePrepare(ZEraseFlow& flow) {
    _holes = ZStableUtil::MouseHoles(flow.eraseMap());
    for (const auto& hole : _holes) _hold.Block(hole->currentCell());
}

void ZSwapDoneSegment::FlapEnd(ZEraseFlow& flow) {
    for (const auto& flap : _flaps) {
        flap->isActive = !flap->isActive;
        if (ZEraseCell* cell = flap->currentCell()) cell->UpdateState();
        flow.Play(flow.prefinedAnim().FlapActive(*flap, flap->isActive));  // its view may be a new one
    }
    flow.eraseMap().DirtyMapDrop();
}

void ZSwapDoneSegment::MouseTrigger(ZEraseFlow& flow) {
    using enum ZEraseMouseHoleElement::HoleState;
    int mice = flow.eraseMap().currentMouseRefresh();

    // A hole that a plane is heading for stays as it is.
    std::erase_if(_holes, [&](const auto& hole) {
        const bool isAimedAt = hole->currentCell() && hole->currentCell()->IsRocketTarget();
        if (isAimedAt && hole->holeState == MOUSE && mice > 0) --mice;
        return isAimedAt;
    });
    if (mice < 1 || _holes.empty()) return;

    const std::vector<bool> getsMouse = ZEraseRandom::RandomPut(static_cast<int>(_holes.size()), mice);
    for (size_t i = 0; i < _holes.size(); ++i) {
        _holes[i]->SetHoleState(getsMouse[i] ? MOUSE : EMPTY);
        flow.Play(flow.prefinedAnim().MouseHoleUpdate(*_holes[i]));
    }
}

}  // namespace game
