#include "puzzle/flow/timeline/ChainSegments.h"

#include "foundation/events/ZEventManager.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/rules/ZEraseFlow.h"
#include "puzzle/flow/rules/ZStableUtil.h"

namespace game {
namespace {

void Land(ZEraseElement& piece, int tick) {
    using enum ZEraseElement::CommonIntKey;
    piece.SetCommonValue(FALLING, 0);
    piece.SetCommonValue(FALL_ENDED, tick);
    piece.SetCommonValue(FALLING_SPEED, Timing().FALL_INIT_SPEED);
}

// Moves the cell's top piece on by one step of its fall into this cell. True while it is still on its way.
bool AdvanceFall(ZEraseCell& cell, ZEraseElement& top, int tick) {
    using enum ZEraseElement::CommonIntKey;
    if (top.GetCommonValue(FALLING) == 0) {
        // A cover that doesn't fall stops the object under it.
        ZEraseElement* object = cell.Get(ZElementLayer::OBJECT);
        if (object && object->GetCommonValue(FALLING) == 1) Land(*object, 1);
        return false;
    }

    top.SetCommonValue(FALL_ENDED, 0);
    if (top.GetCommonValue(FALLING_LEN) < 1) return false;
    const int64_t speed = top.GetCommonValue(FALLING_SPEED);
    const int64_t faster = std::min<int64_t>(Timing().FALL_MAX_SPEED, speed + Timing().FALL_ACCELERATION);
    const int64_t left = top.GetCommonValue(FALLING_LEN) - (speed + faster) / 2;
    if (left > 0) {
        top.SetCommonValue(FALLING_LEN, static_cast<int>(left));
        top.SetCommonValue(FALLING_SPEED, static_cast<int>(faster));
        return true;
    }

    for (auto layer = uint32_t(top.layer()); layer <= uint32_t(ZElementLayer::OBJECT); ++layer) {
        if (ZEraseElement* piece = cell.Get(ZElementLayer(layer))) Land(*piece, tick);
    }
    return false;
}

void BeginFall(ZEraseElement& piece) {
    using enum ZEraseElement::CommonIntKey;
    if (piece.GetCommonValue(FALLING_SPEED) < 1) piece.SetCommonValue(FALLING_SPEED, Timing().FALL_INIT_SPEED);
    piece.SetCommonValue(FALLING, 1);
    piece.SetCommonValue(FALLING_LEN, ZEraseDefine::CELL_SIZE);
}

bool CollectWhatRests(ZEraseFlow& flow) {
    ZEraseMsgResponse rsp;
    if (!ZStableUtil::StablizeDropDone(rsp, flow)) return false;
    flow.PlayRsp(rsp);
    flow.InsertMsgsToTimeline(std::move(rsp.patterns));
    return true;
}

}  // namespace

ZMatchSegment::ZMatchSegment(ZEraseFlow& flow, ZEraseMsgs messages, std::function<void()> onTrigger)
    : ZTimelineSegmentBase(ETimelineSegmentType::Match, messages.at(0).segCount),
      _messages(std::move(messages)),
      _onTrigger(std::move(onTrigger)) {
    const ZEraseMsg& first = _messages.front();
    for (ZCoordinate at : first.elements) {
        ZEraseCell* cell = flow.eraseMap().GetCell(at);
        if (!cell) continue;
        _hold.Block(cell);

        // A piece that another segment has marked is that one's to release.
        ZEraseElement* target = cell->MsgTarget(first.msg);
        if (target && !IsMatching(*target)) _hold.Mark(target);
    }
}

void ZMatchSegment::OnSegmentTriggered(ZEraseFlow& flow) {
    flow.Wake();  // a script may have sent it to a board at rest
    ZEraseMsgResponse rsp;
    flow.DealOnePattern(_messages, rsp);
    for (const auto& made : flow.PlayRsp(rsp)) _hold.Mark(made.Get());
    for (ZEraseMsg& message : rsp.patterns) {
        std::function<void()> action = message.segAction;
        flow.timeline().InsertMatchSegment(std::move(message), std::move(action));
    }
    if (_onTrigger) _onTrigger();
    ZEventManager::Instance().Send(GameEvents::GameMatchAnimDone::Create());
}

ZDropSegment::ZDropSegment() : ZTimelineSegmentBase(ETimelineSegmentType::Drop, Timing().FALL_INTERVAL) {}

void ZDropSegment::OnSegmentTriggered(ZEraseFlow& flow) {
    flow.OpenCurtains(SegCount());
    Step(flow);
}

void ZDropSegment::OnSegmentEnd(ZEraseFlow& flow) {
    flow.timeline().InsertDropSegment();
}

void ZDropSegment::Step(ZEraseFlow& flow) {
    if (flow.isWaitingForInput()) return;

    CollectWhatRests(flow);
    const bool moving = FallOneTick(flow);
    flow.InsertMsgsToTimeline(flow.AutoMatchPattern());
    if (moving || flow.timeline().AllSegmentCount() != 1) return;

    // The piece that has landed last may lie on its exit.
    if (CollectWhatRests(flow)) return;
    flow.ChainOver();
    ZEventManager::Instance().Send(GameEvents::ElementFallEnd::Create());
}

bool ZDropSegment::FallOneTick(ZEraseFlow& flow) {
    const int tick = flow.timeline().CurrentTick();
    bool moving = false;
    for (ZEraseCell* cell : flow.eraseMap().Cells()) {
        ZEraseElement* top = cell->GetTopElement(ZElementLayer::OBJECT);
        if (top && (AdvanceFall(*cell, *top, tick) || top->dropInfo.hasMove())) moving = true;
    }

    const auto started = flow.DropOneSeg();
    for (const auto& piece : started) BeginFall(*piece);
    // A cell that was held ever since it gave a piece away sits out its turn only now, with all else at rest.
    return moving || !started.empty() || (flow.isDropEnabled() && flow.eraseMap().HasDelayedACell());
}

}  // namespace game
