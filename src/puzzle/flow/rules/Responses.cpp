// The half of ZEraseFlow that delivers messages, and the one place where the rules change the board.

#include "foundation/events/ZEventManager.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/messages/ZMsgUtil.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/rules/ZEraseFlow.h"
#include "puzzle/flow/timeline/ChainSegments.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {
namespace {

// A little less than its view takes, so that the cells come free at the same tick in each game.
constexpr float curtainOpensSeconds = 3.9f;

bool LiesOn(const ZEraseMap& map, const ZEraseElement& piece) {
    return map.GetElement(piece.coordinate(), piece.layer(), piece.shape()) == &piece;
}

// By index and on copies, since a script's callback may change the response meanwhile.
template <class Item>
void ForEachSafely(const std::vector<Item>& items, const auto& visit) {
    for (size_t i = 0; i < items.size(); ++i) visit(Item(items[i]));
}

}  // namespace

void ZEraseFlow::DealOnePattern(std::span<const ZEraseMsg> messages, ZEraseMsgResponse& rsp) {
    for (const ZEraseMsg& message : messages) {
        ZMsgUtil::IsInsertUniversalGen(message.msg) ? DeliverUniversal(message, rsp) : Deliver(message, rsp);
    }
}

void ZEraseFlow::Deliver(const ZEraseMsg& message, ZEraseMsgResponse& rsp) {
    using enum ZDirection;
    const bool notifiesOtherLayers = ZMsgUtil::ShouldNotifyOtherLv(message.msg);
    const bool notifiesNeighbours = ZMsgUtil::ShouldNotifyNeighbor(message.msg);
    std::vector<ZCoordinate> neighbours;
    int color = 0;

    for (ZCoordinate at : message.elements) {
        const ZEraseCell* cell = eraseMap().GetCell(at);
        const Ref<ZEraseElement> target = cell ? cell->MsgTarget(message.msg, message.shape) : nullptr;
        if (!target) continue;
        ZMsgUtil::SendMsg(*target, message, *this, rsp);
        if (notifiesOtherLayers && target->pass_same_level_msg()) {
            rsp.Pattern(ZPatternHelper::SameLevelPattern(at, message.group_id));
        }
        if (notifiesNeighbours && target->pass_neighbor_msg()) {
            color = target->color();
            for (ZDirection side : {TOP, BOTTOM, LEFT, RIGHT}) AddCellOnce(neighbours, at + side);
        }
    }
    if (!neighbours.empty())
        rsp.Pattern(ZPatternHelper::NeighborPattern(std::move(neighbours), message.group_id, color));
}

void ZEraseFlow::DeliverUniversal(const ZEraseMsg& message, ZEraseMsgResponse& rsp) {
    for (ZCoordinate at : message.elements) {
        const ZEraseCell* cell = eraseMap().GetCell(at);
        if (!cell) continue;
        Ref<ZEraseElement> target = cell->MsgTarget(message.msg, message.shape);
        if (!target) {
            target = ZEraseElementFactory::Create(ZElementName::EMPTY);
            target->SetCoordinate(at);
        }
        ZMsgUtil::SendUniversalMsg(message.msg, *target, message, *this, rsp);
    }
}

void ZEraseFlow::InsertMsgsToTimeline(ZEraseMsgs messages) {
    for (ZEraseMsg& message : messages) timeline().InsertMatchSegment(std::move(message));
}

std::vector<Ref<ZEraseElement>> ZEraseFlow::PlayRsp(ZEraseMsgResponse& rsp) {
    const Ref<ZEraseFlow> self = this;
    runtime().IncreaseLevelScore(rsp.levelScore);
    runtime().IncreaseSpecial(rsp.genSpecial, isInBonusMode());
    if (!isInBonusMode() && (isEditor || runtime().levelId >= ZTableManager::Instance().Config().M3EnergyOpenLevel)) {
        runtime().IncreaseScore(rsp.score);
    }

    for (const auto& [cell, count] : rsp.blockCells) timeline().InsertCellBlockSegmeng(cell, count, 0);
    for (const auto& [cell, count] : rsp.rocketTarget) timeline().InsertRocketTargetSegment(cell, count);
    ForEachSafely(rsp.erases, [&](const auto& piece) {
        if (piece && LiesOn(eraseMap(), *piece)) PlayErase(*piece);
    });
    for (ZElementName name : rsp.targets) runtime().goal->CollectElement(name);

    std::vector<Ref<ZEraseElement>> made;
    ForEachSafely(rsp.gens, [&](const auto& gen) { made.push_back(PlayGen(gen, rsp)); });
    ForEachSafely(rsp.modifes, [&](const auto& modify) { made.push_back(PlayModify(modify, rsp)); });
    std::erase_if(made, [](const auto& piece) { return !piece; });

    Play(rsp.anims);
    return made;
}

void ZEraseFlow::PlayErase(ZEraseElement& piece) {
    const ZCoordinate at = piece.coordinate();
    if (piece.group() == ZElementGroup::NORMAL) {
        runtime().NormalErase();
        ZEraseMsgs charges = ZPatternHelper::EnergyBomb(eraseMap(), piece);
        if (!charges.empty()) timeline().InsertMatchSegment(std::move(charges));
        IncreaseFestivalCurrency(piece);
    } else if (ZEraseDefine::IsSpecialElement(piece.group()) && isInBonusMode()) {
        runtime().IncreaseBonus(piece.name());
        ZEventManager::Instance().Send(GameEvents::BonusModeAddCoin::Create(&piece, this));
        ZEventManager::Instance().Send(GameEvents::EraseMagicExplore::Create(&piece));
    }
    if (piece.layer() == ZElementLayer::OBJECT) {
        timeline().InsertMatchSegment(ZPatternHelper::CreateEraseMsg(ZEraseDefine::MSG_OBJECT_LEVEL_ERASE, {at}, 0, 0));
    }

    if (piece.name() == ZElementName::LOGGERS) {
        eraseMap().RemoveSingleElement(at, piece.layer(), piece.shape());
    } else {
        eraseMap().RemoveElement(at, piece.layer(), piece.shape());
    }
    CountForCurtain(piece.name());
    runtime().goal->CollectElement(piece.name());
    if (!piece.canDrop()) eraseMap().DirtyMapDrop();
}

Ref<ZEraseElement> ZEraseFlow::PlayGen(const ZEraseMsgResponse::GenData& gen, ZEraseMsgResponse& rsp) {
    if (gen.canGenerate && !gen.canGenerate(eraseMap(), gen.co)) return nullptr;
    Ref<ZEraseElement> made = ZEraseElementFactory::Create(gen.name);
    if (!eraseMap().IsInside(gen.co) || IsNamed(eraseMap().GetElement(gen.co, made->layer()), gen.name)) return nullptr;

    Place(*made, gen.co);
    runtime().goal->GenerateElement(gen.name);
    if (gen.callback) gen.callback(*made);

    if (!gen.generateAnim) {
        rsp.Animate(prefinedAnim().SimpleGen(*made, gen.animDelay));
    } else if (eraseMap().IsConposeTNT() || made->layer() != ZElementLayer::OBJECT) {
        rsp.Animate(gen.generateAnim(prefinedAnim(), *made, gen.animDelay));
    } else {
        // On this page matches leave no specials, though they are counted.
        eraseMap().RemoveElement(gen.co, ZElementLayer::OBJECT);
    }
    return made;
}

Ref<ZEraseElement> ZEraseFlow::PlayModify(const ZEraseMsgResponse::ModifyData& modify, ZEraseMsgResponse& rsp) {
    if (!modify.element || modify.element->name() == modify.toName) return nullptr;
    const ZEraseElement& named = *modify.element;
    const ZCoordinate at = named.coordinate();
    if (!eraseMap().IsInside(at)) return nullptr;

    // Made first: if that fails, the board is still whole.
    Ref<ZEraseElement> made = ZEraseElementFactory::Create(modify.toName, named.param, named.shape());

    // It is the place that counts. The piece that was named may have been replaced since, or only stand for its cell.
    Ref<ZEraseElement> old = eraseMap().RemoveElement(at, named.layer(), named.shape());
    if (IsOf(old.Get(), ZElementGroup::NORMAL)) {
        runtime().goal->CollectElement(old->name());
        rsp.Animate(prefinedAnim().NormalModifyCollect(*old));
    }
    if (old && !old->canDrop()) eraseMap().DirtyMapDrop();
    if (!old) old = eraseMap().GetElementOrEmpty(at, ZElementLayer::OBJECT);
    IncreaseFestivalCurrency(*old);

    made->TakeOverHandled(*old);  // or each further message of one event would take a level off
    Place(*made, at);
    EraseAnims anims = modify.onModify ? modify.onModify(prefinedAnim(), *old, *made, modify.animDelay)
                                       : prefinedAnim().ModifyWithCfg(*old, *made, modify.animDelay);
    if (modify.callback) modify.callback(*made);
    rsp.Animate(std::move(anims));
    return made;
}

void ZEraseFlow::Place(ZEraseElement& piece, ZCoordinate at) {
    piece.SetCoordinate(at);
    for (ZCoordinate covered : piece.GetCoordinates()) eraseMap().SetElement(covered, piece, false);
    if (!piece.canDrop()) eraseMap().DirtyMapDrop();
}

void ZEraseFlow::IncreaseFestivalCurrency(ZEraseElement& element) {
    if (!element.IsFestivalCurrency()) return;
    runtime().increaseFestivalCurrency();
    ZEventManager::Instance().Send(GameEvents::EraseAddFestivalCurrency::Create());
    if (runtime().goal->IsTargetFinished()) {
        ZEventManager::Instance().Send(GameEvents::EraseSyncFestivalCurrency::Create(&element));
    } else {
        Play(prefinedAnim().FlyToCurrency(element));
    }
}

void ZEraseFlow::CountForCurtain(ZElementName erased) {
    const auto& curtain = LevelContext::Instance().page().curCurtainInfo[erased];
    if (!curtain) return;
    if (--curtain->curtainEraseElementNumber == 0) {
        curtain->ticksToOpen = engine::Truncate<int>(curtainOpensSeconds / Timing().SecPerSeg());
    }

    // The curtain's view calls this at its end.
    const auto end = [weak = Weak<ZEraseFlow>(this)](ZEraseCurtainElement* broken) {
        if (const Ref<ZEraseFlow> flow = weak.Lock(); flow && broken) flow->EndCurtain(*broken);
    };
    ZEventManager::Instance().Send(GameEvents::CurtainEraseElement::Create(erased, end));
}

void ZEraseFlow::OpenCurtains(int ticks) {
    auto& curtains = LevelContext::Instance().page().curCurtainInfo;
    std::vector<Ref<ZEraseCurtainElement>> open;
    for (const auto& [awaited, curtain] : curtains) {
        if (curtain->ticksToOpen > 0 && (curtain->ticksToOpen -= ticks) <= 0) open.push_back(curtain);
    }
    for (const auto& curtain : open) {
        curtains.Remove(curtain->curtainEraseElement);
        if (TakeOff(*curtain)) Wake();
        prefinedAnim().ReleaseCurtainView(*curtain);
    }
}

void ZEraseFlow::EndCurtain(ZEraseCurtainElement& curtain) {
    const Ref<ZEraseCurtainElement> keep = &curtain;
    const bool isEarly = TakeOff(curtain);
    prefinedAnim().ReleaseCurtainView(curtain);
    if (!isEarly || !timeline().IsStarted()) return;  // a page that has ended must not end a second time
    Wake();
    ZDropSegment::Step(*this);  // only now: else the board may be shuffled for want of the moves that have come free
}

bool ZEraseFlow::TakeOff(const ZEraseCurtainElement& curtain) {
    if (!LiesOn(eraseMap(), curtain)) return false;
    eraseMap().RemoveElement(curtain.coordinate(), curtain.layer(), curtain.shape());
    eraseMap().DirtyMapDrop();
    return true;
}

}  // namespace game
