#include "foundation/text/Parse.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/flow/handlers/Handlers.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game::handlers {
namespace {

// How obstacles go.

void Crumble(const ZMsgHit& hit) {
    hit.rsp.Animate(hit.anim.EraseWithCfg(hit.piece, 0));
}

void CrumbleSlowly(const ZMsgHit& hit) {
    Crumble(hit);
    hit.rsp.HoldElement(hit.at, Timing().Common_Element_Hold_Seg);
}

void Pop(const ZMsgHit& hit) {
    hit.rsp.Animate(hit.anim.NormalErase(hit.piece, 0, false, 1));
}

void FlyToGoal(const ZMsgHit& hit) {
    hit.rsp.Animate(hit.anim.FlyTargetAndEraseWithFx(hit.piece, 0.2f));
}

void OpenMedicalKit(const ZMsgHit& hit) {
    Crumble(hit);
    hit.rsp.Animate(hit.anim.PlayFlyToTarget(hit.piece));
}

void TakeCoin(const ZMsgHit& hit) {
    hit.rsp.Animate(hit.anim.CoinErase(hit.piece, hit.flow.isInBonusMode()));
}

void ClearSpreadSand(const ZMsgHit& hit) {
    hit.rsp.Animate(hit.anim.SpreadSandErase(hit.piece));
}

void BurstJamBag(const ZMsgHit& hit) {
    Crumble(hit);
    FireCross(hit, true, false);
}

void BreakSandJar(const ZMsgHit& hit) {
    const ZEraseMsg sand = ZPatternHelper::EraseSpreadSandJar(hit.map, hit.at);
    hit.rsp.Animate(hit.anim.EraseWithFx(hit.piece, "FX_jam_bag1", "m_gift_box", 2));
    hit.rsp.Pattern(sand).Animate(hit.anim.SpreadSandJarErase(hit.piece, sand.elements));
}

void BreakGarden(const ZMsgHit& hit) {
    Pop(hit);
    hit.rsp.Pattern(ZPatternHelper::EraseGarden(hit.map, hit.piece));
}

void BreakSafeBox(const ZMsgHit& hit) {
    hit.rsp.Animate(hit.anim.EraseWithFx(hit.piece, "fx_SafeBox_1", "", 0));
}

// One that a generator has made has none, and yields to blasts only.
int ColorOfBox(const ZEraseElement& box) {
    return TryParse<int>(box.param).value_or(0);
}

void BreakColorBox(const ZMsgHit& hit) {
    const std::string_view color = ZEraseDefine::GetColorDesc(ColorOfBox(hit.piece));
    hit.rsp.Animate(hit.anim.EraseWithFx(hit.piece, fmt::format("fx_wood_1_{}", color), "m_wood", 2));
}

struct Obstacle {
    ZElementGroup group;
    ZElementName firstLevel;
    int ZSegmentConfig::*block;  // how long its cell stays blocked when it has gone
    ZMsgAction go;
    EraseAnims (ZPredefinedAnim::*levelDown)(ZEraseElement&, ZEraseElement&, float) = &ZPredefinedAnim::ModifyWithCfg;
};

const Obstacle* FindObstacle(ZElementGroup group) {
    using Group = ZElementGroup;
    using enum ZElementName;
    constexpr ZElementName oneHit = COUNT;  // no kind is above it
    constexpr auto slow = &ZSegmentConfig::Normal_Element_Erase_Seg;
    constexpr auto quick = &ZSegmentConfig::Common_Element_Erase_Seg;
    // clang-format off
    static constexpr Obstacle obstacles[] = {
        {Group::CIRRUS,          CIRRUS_L1,        slow,    Crumble},
        {Group::JELLY,           JELLY_L1,         slow,    Crumble},
        {Group::HANOI,           HANOI_L1,         slow,    Crumble},
        {Group::TIRE,            oneHit,           slow,    Crumble},
        {Group::STONE,           STONE_L1,         quick,   Crumble},
        {Group::BULB,            BULB_1,           quick,   Crumble},
        {Group::BALLOON,         oneHit,           quick,   Crumble},
        {Group::BALL,            oneHit,           quick,   Crumble},
        {Group::BUBBLE,          oneHit,           nullptr, Crumble},
        {Group::ICE,             ICE_1,            quick,   CrumbleSlowly},
        {Group::WOOD,            WOOD_1,           quick,   CrumbleSlowly},
        {Group::STATUE,          STATUE_1,         quick,   FlyToGoal},
        {Group::JEWELRY_BOX,     JEWELRY_BOX1,     quick,   FlyToGoal},
        {Group::MedicalKit,      MEDICALKIT_1,     quick,   OpenMedicalKit},
        {Group::COIN,            oneHit,           quick,   TakeCoin},
        {Group::DIAMOND,         oneHit,           &ZSegmentConfig::DIAMOND_ERASE_MIN_BLOCK_SEG, Pop},
        {Group::SPREAD_SAND,     oneHit,           nullptr, ClearSpreadSand},
        {Group::JAM_BAG,         JAM_BAG1,         nullptr, BurstJamBag},
        {Group::GARDEN,          GARDEN1,          nullptr, BreakGarden},
        {Group::SPREAD_SAND_JAR, SPREAD_SAND_JAR1, nullptr, BreakSandJar,  &ZPredefinedAnim::ModifySpreadSandJar},
        {Group::COLOR_BOX,       COLOR_BOX1,       quick,   BreakColorBox, &ZPredefinedAnim::ModifyColorBox},
        {Group::SAFEBOX,         SAFEBOX_0,        quick,   BreakSafeBox},
    };
    // clang-format on
    const auto* found = std::ranges::find(obstacles, group, &Obstacle::group);
    return found == std::end(obstacles) ? nullptr : found;
}

void WearDownAs(const ZMsgHit& hit, ZElementGroup group) {
    const Obstacle& obstacle = *FindObstacle(group);
    if (hit.piece.name() > obstacle.firstLevel) {
        hit.rsp.Modify(hit.piece, LevelBelow(hit.piece.name()), 0, obstacle.levelDown);
        return;
    }
    hit.rsp.Erase(hit.piece);
    if (obstacle.block) hit.rsp.BlockCell(hit.at, Timing().*obstacle.block);
    obstacle.go(hit);
}

void CutRopes(const ZMsgHit& hit, ZEraseRopeElement& head) {
    const auto cut = head.GetRopeWithHead();
    const auto isCut = [&](const auto& rope) {
        return std::ranges::count(cut, rope.ropeIndex, &ZEraseMapData::RopeData::ropeIndex) > 0;
    };
    for (ZEraseCell* cell : hit.map.Cells()) {
        auto* piece = dynamic_cast<ZEraseRopeElement*>(cell->Get(ZElementLayer::ROPE));
        if (piece) std::erase_if(piece->ropeList, isCut);
    }

    for (const auto& part : ZMapPickeUtil::GetEraseRope(hit.map, cut)) {
        const float delay = 0.05f * static_cast<float>(part.ropeCellIndex);
        if (!part.isHead && (part.e->InRope() || part.animationType == 1)) {
            hit.rsp.Animate(hit.anim.RopeShake(*part.e, part.ropeIndex, delay));
            continue;
        }
        ZEraseElement& gone = part.isHead ? head : *part.e;
        hit.rsp.Erase(gone).BlockCell(gone.coordinate(), Timing().Common_Element_Erase_Seg);
        hit.rsp.Animate(hit.anim.EraseElement(gone, delay));
    }
}

void LayFloor(const ZMsgHit& hit, ZElementName floor, ZEraseMsgResponse::GenElement animation) {
    if (!hit.map.GetElement(hit.at, ZElementLayer::SAND)) hit.rsp.Gen(hit.at, floor, 0, {}, std::move(animation));
}

}  // namespace

bool WearsDown(ZElementGroup group) {
    return FindObstacle(group) != nullptr;
}

void WearDown(const ZMsgHit& hit) {
    WearDownAs(hit, hit.piece.group());
}

void Sand(const ZMsgHit& hit) {
    if (hit.piece.level() >= 2) {
        hit.rsp.Modify(hit.piece, LevelBelow(hit.piece.name()), 0, &ZPredefinedAnim::SandLevelDown);
        return;
    }
    hit.rsp.Erase(hit.piece).Animate(hit.anim.SandErase(hit.piece));
    LevelContext::Instance().page().sandEraseElementList.push_back(hit.at);
}

void SafeBox(const ZMsgHit& hit) {
    WearDownAs(hit, ZElementGroup::SAFEBOX);
    const int level = int(hit.piece.name()) - int(ZElementName::SAFEBOX_0);
    if (level < 1) return;
    const std::string effect = level <= 4 ? fmt::format("fx_SafeBox_{}", level + 1) : "";
    hit.rsp.Animate(hit.anim.SafeBoxHit(hit.piece, "RainbowCake_Click", effect));
}

void Shell(const ZMsgHit& hit) {
    if (hit.piece.name() <= ZElementName::SHELL1) return;
    hit.rsp.Modify(hit.piece, LevelBelow(hit.piece.name())).BlockCell(hit.at, Timing().SHELL_ERASE_MIN_BLOCK_SEG);
}

void ColorBox(const ZMsgHit& hit) {
    if (hit.msg.color == 0 || hit.msg.color == ColorOfBox(hit.piece)) ColorBoxWithoutColor(hit);
}

void ColorBoxWithoutColor(const ZMsgHit& hit) {
    WearDownAs(hit, ZElementGroup::COLOR_BOX);
}

void Loggers(const ZMsgHit& hit) {
    auto* log = dynamic_cast<ZEraseLoggersElement*>(&hit.piece);
    if (!log) return;
    log->EraseLoggers();
    hit.rsp.Erase(*log);  // takes one cell
    if (log->plaidNumber < 1) {
        hit.rsp.BlockCell(hit.at, Timing().Common_Element_Erase_Seg).HoldElement(hit.at, 45);
        hit.rsp.Animate(hit.anim.EraseWithCfg(*log, 1));
    } else {
        hit.rsp.Animate(hit.anim.EraseWithCfgWithoutAnim(*log));
    }
    hit.anim.LoggersHit(*log, "fx_feller_1_break");
}

void RopeHead(const ZMsgHit& hit) {
    const auto* head = dynamic_cast<ZEraseRopeElement*>(&hit.piece);
    if (head && hit.msg.color >= 1 && hit.msg.color == head->ropeColor) RopeHeadWithoutColor(hit);
}

void RopeHeadWithoutColor(const ZMsgHit& hit) {
    const Ref<ZEraseRopeElement> head = dynamic_cast<ZEraseRopeElement*>(&hit.piece);
    if (IsNamed(head.Get(), ZElementName::ROPE_HEAD1)) CutRopes(hit, *head);
    if (!IsNamed(head.Get(), ZElementName::ROPE_HEAD2)) return;
    hit.rsp.Modify(*head, ZElementName::ROPE_HEAD1, 0, &ZPredefinedAnim::ModifyRopeHead,
                   [head](ZEraseElement& made) { dynamic_cast<ZEraseRopeElement&>(made).Init(*head); });
}

void GenJam(const ZMsgHit& hit) {
    LayFloor(hit, ZElementName::JAM, &ZPredefinedAnim::GenJam);
}

void GenSpreadSand(const ZMsgHit& hit) {
    LayFloor(hit, ZElementName::SPREAD_SAND, &ZPredefinedAnim::GenSpreadSand);
}

void GenGardenSand(const ZMsgHit& hit) {
    if (auto* floor = hit.map.GetElement(hit.at, ZElementLayer::SAND)) hit.rsp.Modify(*floor, ZElementName::SAND_L2);
    LayFloor(hit, ZElementName::SAND_L2, &ZPredefinedAnim::GardenGenSpreadSand);
}

}  // namespace game::handlers
