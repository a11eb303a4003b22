#include "puzzle/flow/rules/ZStableUtil.h"

#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/messages/ZMsgUtil.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/rules/ZEraseFlow.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {
namespace {

bool CheckSpreadSand(const ZEraseMsgs& move, ZEraseFlow& flow) {
    ZEraseMap& map = flow.eraseMap();
    const std::vector<ZCoordinate> sands = ZMapPickeUtil::GetSpreadSands(map);
    if (sands.empty()) return false;

    // Of each message only the first cell counts in which sand lies and the message has a target.
    std::vector<ZCoordinate> touched;
    for (const ZEraseMsg& message : move) {
        for (ZCoordinate at : message.elements) {
            const bool onSand = IsOf(map.GetElement(at, ZElementLayer::SAND), ZElementGroup::SPREAD_SAND);
            const ZEraseElement* target = onSand ? map.GetCell(at)->MsgTarget(message.msg, message.shape) : nullptr;
            if (target && (target->pass_same_level_msg() || IsOf(target, ZElementGroup::SPREAD_SAND))) return false;
            if (target) break;
            touched.push_back(at);
        }
    }

    const ZCoordinate grown = ZMapPickeUtil::GenSpreadSand(map, sands, touched);
    if (grown == ZCoordinate::invalid) return false;
    ZEraseMsgResponse rsp;
    flow.PlayRsp(rsp.Gen(grown, ZElementName::SPREAD_SAND, 0, {}, &ZPredefinedAnim::GenSpreadSand));
    return true;
}

bool CheckIceBergs(const ZEraseMsgs& move, ZEraseFlow& flow) {
    ZEraseMap& map = flow.eraseMap();
    const std::vector<ZCoordinate> icebergs = ZMapPickeUtil::GetIceBergs(map);
    if (icebergs.empty()) return false;

    std::vector<ZCoordinate> touched;
    for (const ZEraseMsg& message : move) std::ranges::copy(message.elements, back_inserter(touched));
    for (ZCoordinate anchor : icebergs) {
        const ZEraseElement& iceberg = *map.GetElementOrEmpty(anchor, ZElementLayer::OBJECT);
        const auto meltsBeside = [&](ZCoordinate at) {
            return (at - anchor + ZCoordinate{1, 1}).IsInBox(iceberg.width() + 2, iceberg.height() + 2) &&
                   IsOf(map.GetTopElement(at), ZElementGroup::JELLY);
        };
        if (std::ranges::any_of(touched, meltsBeside)) return false;
    }

    const auto ice = ZMapPickeUtil::GenIce(map, icebergs, touched);
    if (!ice) return false;
    ZEraseMsgResponse rsp;
    rsp.Gen(ice->cell, ZElementName::JELLY_L1, 0.7f);
    rsp.Animate(flow.prefinedAnim().Iceberg(*map.GetElementOrEmpty(ice->iceberg, ZElementLayer::OBJECT), ice->cell));
    flow.PlayRsp(rsp);
    return true;
}

bool CheckJewelryBoxs(const ZEraseMsgs& move, ZEraseFlow& flow) {
    ZEraseMsgResponse rsp;
    for (ZCoordinate box : ZMapPickeUtil::GetLayerOneJewelryBoxs(flow.eraseMap())) {
        const auto reaches = [box](const ZEraseMsg& message) {
            const auto isBeside = [box](ZCoordinate at) { return at.IsConnect(box); };
            return HasCell(message.elements, box) ||
                   (ZMsgUtil::ShouldNotifyNeighbor(message.msg) && std::ranges::any_of(message.elements, isBeside));
        };
        if (std::ranges::any_of(move, reaches)) continue;
        rsp.Modify(*flow.eraseMap().GetElementOrEmpty(box, ZElementLayer::OBJECT), ZElementName::JEWELRY_BOX2, 0,
                   &ZPredefinedAnim::JewelryBoxClose);
    }
    if (rsp.modifes.empty()) return false;
    flow.PlayRsp(rsp);
    return true;
}

bool IsAtRest(const ZEraseElement& piece) {
    return piece.GetCommonValue(ZEraseElement::CommonIntKey::FALLING) == 0 && !piece.dropInfo.isDropState;
}

bool HasSpecialsForBonus(const ZEraseFlow& flow) {
    return std::ranges::any_of(flow.eraseMap().Cells(), [&](ZEraseCell* cell) { return flow.SpecialForBonus(*cell); });
}

}  // namespace

bool ZStableUtil::StablizeMoveDone(const ZEraseMsgResponse& move, ZEraseFlow& flow) {
    flow.set_operationRound(flow.operationRound() + 1);
    bool changed = false;
    for (auto check : {CheckSpreadSand, CheckIceBergs, CheckJewelryBoxs}) changed |= check(move.patterns, flow);
    if (debugEnergyItem) flow.runtime().IncreaseScore(100000);
    flow.timeline().InsertSwapDoneSegment();
    return changed;
}

bool ZStableUtil::StablizeDropDone(ZEraseMsgResponse& rsp, ZEraseFlow& flow) {
    const ZEraseMap& map = flow.eraseMap();
    bool collected = false;
    for (ZEraseCell* cell : map.Cells()) {
        ZEraseElement* top = cell->IsBlocked() ? nullptr : cell->GetTopElementExceptBubble(ZElementLayer::SAND);
        if (IsOf(top, ZElementGroup::COLLECTION) && IsAtRest(*top) &&
            HasCell(map.collectPoints(), cell->coordinate())) {
            rsp.Erase(*top).Animate(flow.prefinedAnim().Collection1Collect(*top, 0, false, 1));
            collected = true;
        } else if (IsOf(top, ZElementGroup::DIAMOND) && IsAtRest(*top) && !cell->isFrozen()) {
            rsp.Erase(*top).BlockCell(cell->coordinate(), Timing().DIAMOND_ERASE_MIN_BLOCK_SEG);
            rsp.Animate(flow.prefinedAnim().NormalErase(*top, 0, false, 1));
            collected = true;
        }
    }
    return collected || StablizeShell(rsp, flow);
}

bool ZStableUtil::StablizeShell(ZEraseMsgResponse& rsp, ZEraseFlow& flow) {
    if (!flow.eraseMap().HasElementGroupByInit(ZElementGroup::SHELL)) return false;
    std::vector<ZEraseElement*> shells;
    for (ZEraseCell* cell : flow.eraseMap().Cells()) {
        ZEraseElement* shell = cell->Get(ZElementLayer::OBJECT);
        if (!IsOf(shell, ZElementGroup::SHELL)) continue;
        if (cell->IsBlocked() || shell->name() != ZElementName::SHELL1) return false;
        shells.push_back(shell);
    }
    for (ZEraseElement* shell : shells) {
        rsp.Erase(*shell).BlockCell(shell->coordinate(), Timing().Common_Element_Erase_Seg);
        rsp.Animate(flow.prefinedAnim().EraseWithCfg(*shell, 0));
    }
    return !shells.empty();
}

bool ZStableUtil::StablizeChainOver(ZEraseFlow& flow, bool checkShuffle) {
    StablizeMouseHole(flow);
    ZEraseMap& map = flow.eraseMap();
    if (!checkShuffle || flow.runtime().goal->IsTargetFinished() || !map.isOpenAutoShuffle()) return false;

    // One that fails would fail again at every end of a chain. Then there is no move, and the level ends.
    if (!map.CheckAndShuffle(false)) return false;
    flow.runtime().AutoShuff();
    ShuffleAniamtion(flow);
    return true;
}

bool ZStableUtil::StablizeMouseHole(ZEraseFlow& flow) {
    constexpr auto mouse = ZEraseMouseHoleElement::HoleState::MOUSE;
    const int wanted = flow.eraseMap().currentMouseRefresh();
    auto holes = MouseHoles(flow.eraseMap());
    auto mice = std::ranges::count(holes, mouse, [](const auto& hole) { return hole->holeState; });
    if (mice >= wanted) return false;

    ZEraseRandom::ArrayShuffle(holes);
    for (const auto& hole : holes) {
        if (mice >= wanted || hole->holeState == mouse) continue;
        hole->SetHoleState(mouse);
        flow.Play(flow.prefinedAnim().MouseHoleUpdate(*hole));
        ++mice;
    }
    return false;
}

std::vector<Ref<ZEraseMouseHoleElement>> ZStableUtil::MouseHoles(const ZEraseMap& map) {
    std::vector<Ref<ZEraseMouseHoleElement>> holes;
    if (!map.HasElementGroupByInit(ZElementGroup::MOUSE_HOLE)) return holes;
    for (ZEraseCell* cell : map.Cells()) {
        auto* hole = dynamic_cast<ZEraseMouseHoleElement*>(cell->Get(ZElementLayer::OBJECT));
        if (IsOf(hole, ZElementGroup::MOUSE_HOLE)) holes.push_back(hole);
    }
    return holes;
}

void ZStableUtil::ShuffleAniamtion(ZEraseFlow& flow) {
    ZPredefinedAnim& anim = flow.prefinedAnim();
    EraseAnims anims;
    for (ZEraseCell* cell : flow.eraseMap().Cells()) {
        if (!cell->canShuffle() || cell->IsUnderCurtain(cell->coordinate())) continue;
        for (ZElementLayer layer : ZEraseMap::movingLayers) {
            ZEraseElement* piece = cell->Get(layer);
            if (!piece) continue;
            anim.ChangeRootIconLayer(*piece);
            anims.push_back(anim.Shuffle(*piece));
        }
    }
    anims.push_back(anim.ShuffleFx());
    flow.timeline().InsertAnimSegment(std::move(anims));
    flow.timeline().InsertBlockOperationSegment(Timing().Shuff_Animation_Seg + Timing().Shuff_Animation_Waite_Seg);
}

void ZStableUtil::ChangeIconLayer(ZEraseFlow& flow) {
    for (ZEraseCell* cell : flow.eraseMap().Cells()) {
        for (ZElementLayer layer : ZEraseMap::movingLayers) {
            if (ZEraseElement* piece = cell->Get(layer)) flow.prefinedAnim().ChangeRootIconLayer(*piece);
        }
    }
}

bool ZStableUtil::IsNeedEnterBonusMode(ZEraseFlow& flow) {
    return IsEnergyFull(flow) || flow.runtime().GetBonusStep() > 0 || HasSpecialsForBonus(flow);
}

bool ZStableUtil::StablizeBonus(ZEraseFlow& flow) {
    const int steps = flow.runtime().GetBonusStep();
    if (steps <= 0) {
        if (!HasSpecialsForBonus(flow)) return false;
        flow.timeline().InsertMagicExploreSegment();
        return true;
    }
    if (flow.runtime().gameMode == ZGameMode::CHALLENGE) return false;

    std::vector<ZCoordinate> candidates;
    for (ZEraseCell* cell : flow.eraseMap().Cells()) {
        if (!cell->isFrozen() && IsOf(cell->GetTopElement(ZElementLayer::OBJECT), ZElementGroup::NORMAL)) {
            candidates.push_back(cell->coordinate());
        }
    }
    ZEraseRandom::ArrayShuffle(candidates);
    const int count = std::min(static_cast<int>(candidates.size()), steps);
    for (int i = 0; i < count; ++i) flow.timeline().InsertMagicTurnSegment(candidates[i], 9 * i);
    return count > 0;
}

bool ZStableUtil::IsEnergyFull(ZEraseFlow& flow) {
    return flow.runtime().energyScore >= ZTableManager::Instance().Config().M3MaxEnergy;
}

}  // namespace game
