#include "puzzle/flow/rules/ZSwapOverUtil.h"

#include "engine/core/Log.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/handlers/Handlers.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game {
namespace {

// A swap being resolved. Combinations are centred on `from`.
struct Swapped {
    ZEraseElement& from;
    ZEraseElement& to;
    std::span<const ZEraseMsg> matches;
    ZEraseFlow& flow;
    ZEraseMsgResponse& rsp;

    ZEraseMap& map = flow.eraseMap();
    ZPredefinedAnim& anim = flow.prefinedAnim();
    ZCoordinate center = from.coordinate();
    bool hasJam = HasJamAt(map, from.coordinate()) || HasJamAt(map, to.coordinate());

    // The piece of that group, `from` if both are; and the other one.
    ZEraseElement& The(ZElementGroup group) const { return from.group() == group ? from : to; }
    ZEraseElement& Besides(ZElementGroup group) const { return from.group() == group ? to : from; }

    ZEraseMsgResponse& AddMatches() const { return rsp.Pattern(ZEraseMsgs(matches.begin(), matches.end())); }
    ZEraseMsgResponse& Combine() const { return AddMatches().SpecialSwap(); }
};

void PlainSwap(const Swapped& swap) {
    swap.matches.empty() ? swap.rsp.SwapBack() : swap.AddMatches();
}

// A special that the swap's match makes outlives the blast of the one that was swapped.
void FireSpecial(const Swapped& swap, ZElementGroup group, ZMsgAction handler) {
    swap.AddMatches().IgnoreNextGroupIdBegin();
    handler({swap.The(group), ZPatternHelper::SwapPattern(swap.map, swap.from, swap.to), swap.flow, swap.rsp});
    swap.rsp.IgnoreNextGroupIdEnd();
}

void EraseColor(const Swapped& swap) {
    ZEraseElement& magic = swap.The(ZElementGroup::COLOR_ERASE);
    const auto isNoPlainThree = [](const ZEraseMsg& match) { return match.name != PatternName::THREE; };
    swap.rsp.Pattern({swap.matches.begin(), swap.matches.end()}, isNoPlainThree).IgnoreNextGroupIdBegin();
    handlers::FireRays(magic, swap.Besides(ZElementGroup::COLOR_ERASE), swap.hasJam, swap.flow, swap.rsp);
    swap.rsp.IgnoreNextGroupIdEnd();
}

void LineCross(const Swapped& swap) {
    auto row = ZPatternHelper::EraseH(swap.map, swap.center, swap.hasJam, false, false);
    auto column = ZPatternHelper::EraseV(swap.map, swap.center, swap.hasJam, true, false);
    swap.Combine().Erase(swap.to).Erase(swap.from).Pattern(std::move(row.messages)).Pattern(std::move(column.messages));
    swap.rsp.Animate(
        swap.anim.LineCross(swap.from, swap.to, row.firstEnd, row.secondEnd, column.firstEnd, column.secondEnd));
}

void LineBomb(const Swapped& swap) {
    auto [messages, cells] = ZPatternHelper::EraseThreeLine(swap.map, swap.center);
    swap.Combine().Erase(swap.to).Erase(swap.from).Pattern(std::move(messages));
    swap.rsp.Pattern(ZPatternHelper::CreateJamThreeLine(swap.map, swap.center));
    const auto edges = ZMapPickeUtil::GetThreeLineEdges(swap.map, cells, swap.center);
    swap.rsp.Animate(swap.anim.ThreeLineErase(swap.from, swap.to, edges, ZEraseDefine::LineBomb));
}

// The pieces of one colour become specials like the other one, and go off one after another.
void TurnColor(const Swapped& swap, std::string_view turnMessage) {
    ZEraseElement& magic = swap.The(ZElementGroup::COLOR_ERASE);
    ZEraseElement& other = swap.Besides(ZElementGroup::COLOR_ERASE);
    swap.Combine().Erase(magic).Erase(other).Animate(swap.anim.NormalErase(other, 0, false, 1));

    auto rays = ZPatternHelper::MagicTurnSpecial(turnMessage, swap.map, swap.from, other, swap.hasJam);
    swap.rsp.Pattern(std::move(rays.messages));
    swap.rsp.Animate(swap.anim.MagicErase(swap.from, magic, rays.targets, rays.delays, rays.flyTimes,
                                          rays.rayFinishTime, rays.color));
    swap.rsp.BlockCell(magic.coordinate(), rays.triggerFinishTime)
        .BlockCell(other.coordinate(), rays.triggerFinishTime);
}

void SuperBomb(const Swapped& swap) {
    const auto area = ZMapPickeUtil::SuperBomb(swap.map, swap.center);
    swap.Combine().Erase(swap.from).Erase(swap.to).Animate(swap.anim.SuperBombErase(swap.from, swap.to, area));
    swap.rsp.Pattern(ZPatternHelper::EraseSuperBomb(swap.map, swap.center, area, swap.hasJam));
}

void FullScreen(const Swapped& swap) {
    const auto area = ZMapPickeUtil::FullScreen(swap.map);
    swap.Combine().Erase(swap.from).Erase(swap.to).Animate(swap.anim.FullScreenErase(swap.from, swap.to));
    swap.rsp.Pattern(ZPatternHelper::EraseFullScreen(swap.map, area, swap.center));
    swap.rsp.Pattern(ZPatternHelper::CreateJamFullScreen(area, swap.center, swap.hasJam));
}

// A plane carries the other special to its target, where `message` sets it off.
void SquareCombo(const Swapped& swap, std::string_view planeKind, std::string_view message) {
    const int flight = Timing().Square_Plane_Seg;
    auto [cross, area] = ZPatternHelper::EraseSquare(swap.map, swap.from, Timing().Square_Erase_Delay);
    area.insert(area.end(), {swap.from.coordinate(), swap.to.coordinate()});
    const auto jam = ZPatternHelper::CreateJamArea(swap.map, swap.center, 0, area, swap.hasJam);
    const auto targets = ZMapPickeUtil::GetRocketTarget(swap.flow.runtime(), swap.map, swap.hasJam, 1, planeKind);

    ZEraseMsgResponse& rsp = swap.Combine();
    rsp.Erase(swap.from).Animate(swap.anim.SmallCrossErase(swap.from));
    rsp.Animate(swap.anim.NoEffectErase(swap.The(ZElementGroup::SQUARE_ERASE), true));
    rsp.Erase(swap.to).Animate(swap.anim.NormalErase(swap.Besides(ZElementGroup::SQUARE_ERASE), 0, false, 1));
    rsp.BlockCell(swap.from.coordinate(), Timing().Normal_Element_Erase_Seg);
    rsp.BlockCell(swap.to.coordinate(), Timing().Normal_Element_Erase_Seg);
    rsp.Pattern(std::move(cross)).Pattern(jam);
    for (ZCoordinate target : targets) {
        rsp.Animate(swap.anim.FlyTarget(swap.from, swap.to, planeKind, target, swap.flow)).RocketTarget(target, flight);
        if (jam) rsp.Pattern(ZPatternHelper::CreateJamPattern({target}, target, flight - 1));
        rsp.Pattern(ZPatternHelper::SquareCombPattern({target}, target, message, flight));
    }
}

void SuperSquare(const Swapped& swap) {
    const int delay = Timing().Square_Double_Erase_Delay;
    auto [cross, area] = ZPatternHelper::EraseSquare(swap.map, swap.from, delay);
    const auto jam = ZPatternHelper::CreateJamArea(swap.map, swap.center, delay, area, swap.hasJam);
    const auto targets =
        ZMapPickeUtil::GetRocketTarget(swap.flow.runtime(), swap.map, swap.hasJam, 3, ZEraseDefine::SuperSquare);

    ZEraseMsgResponse& rsp = swap.Combine();
    rsp.Erase(swap.from)
        .Animate(swap.anim.SmallCrossErase(swap.from))
        .Animate(swap.anim.NoEffectErase(swap.from, true));
    rsp.Erase(swap.to).Animate(swap.anim.NoEffectErase(swap.to, true));
    rsp.Pattern(std::move(cross)).Pattern(jam);
    for (int slot = 0; ZCoordinate target : targets) {
        const int flight =
            ZMapPickeUtil::CalculateSquareFlyTime(swap.center, target, false) + Timing().Super_Square_Fly_Time;
        rsp.Animate(swap.anim.FlyPlane(swap.from, handlers::PLANE_EFFECT, target, swap.flow, flight, slot++, nullptr));
        rsp.Pattern(ZPatternHelper::EraseSquareSquare_SingleCell(target, flight));
        if (jam) rsp.Pattern(ZPatternHelper::CreateJamPattern({target}, target, flight));
    }
}

struct SwapAction {
    std::string_view name;
    ZEraseMsgResponse::SwapType type;
    void (*run)(const Swapped&);
};

const SwapAction* FindSwapAction(std::string_view name) {
    using enum ZEraseMsgResponse::SwapType;
    using enum ZElementGroup;
    using Names = ZEraseDefine;
    // clang-format off
    static constexpr SwapAction actions[] = {
        {Names::Default,     REVERSIBLE,   PlainSwap},
        {Names::LineH,       REVERSIBLE,   [](auto& swap) { FireSpecial(swap, LINE_H, handlers::Line_H); }},
        {Names::LineV,       REVERSIBLE,   [](auto& swap) { FireSpecial(swap, LINE_V, handlers::Line_V); }},
        {Names::Bomb,        REVERSIBLE,   [](auto& swap) { FireSpecial(swap, BOMB, handlers::Bomb); }},
        {Names::SquareBase,  REVERSIBLE,   [](auto& swap) { FireSpecial(swap, SQUARE_ERASE, handlers::Square_Erase); }},
        {Names::MedicalKit,  REVERSIBLE,   [](auto& swap) { FireSpecial(swap, SQUARE_ERASE, handlers::Square_Erase); }},
        {Names::EraseColor,  REVERSIBLE,   EraseColor},
        {Names::LineCross,   IRREVERSIBLE, LineCross},
        {Names::LineBomb,    IRREVERSIBLE, LineBomb},
        {Names::SuperBomb,   REVERSIBLE,   SuperBomb},
        {Names::FullScreen,  REVERSIBLE,   FullScreen},
        {Names::SuperSquare, REVERSIBLE,   SuperSquare},
        {Names::LineColor,   REVERSIBLE,   [](auto& swap) { TurnColor(swap, Names::MSG_MAGIC_TURN_LINE); }},
        {Names::BombColor,   IRREVERSIBLE, [](auto& swap) { TurnColor(swap, Names::MSG_MAGIC_TURN_BOMB); }},
        {Names::SquareColor, IRREVERSIBLE, [](auto& swap) { TurnColor(swap, Names::MSG_MAGIC_TURN_SQUARE); }},
        {Names::SquareLineH, REVERSIBLE,   [](auto& swap) { SquareCombo(swap, Names::SquareLineH, Names::MSG_SQUARE_LINE_H); }},
        {Names::SquareLineV, REVERSIBLE,   [](auto& swap) { SquareCombo(swap, Names::SquareLineV, Names::MSG_SQUARE_LINE_V); }},
        {Names::SquareBomb,  REVERSIBLE,   [](auto& swap) { SquareCombo(swap, Names::SquareBomb, Names::MSG_SQUARE_BOMB); }},
    };
    // clang-format on
    const auto* found = std::ranges::find(actions, name, &SwapAction::name);
    return found == std::end(actions) ? nullptr : found;
}

}  // namespace

std::string_view ZSwapOverUtil::GetActionName(std::string_view firstGroup, std::string_view secondGroup) {
    return ZTableManager::Instance().SwapAction(firstGroup, secondGroup);
}

ZEraseMsgResponse& ZSwapOverUtil::DoSwap(ZEraseElement& from, ZEraseElement& to, std::span<const ZEraseMsg> patterns,
                                         ZEraseFlow& flow, ZEraseMsgResponse& rsp) {
    const std::string_view name = GetActionName(from.GetGroupString(), to.GetGroupString());
    if (const SwapAction* action = FindSwapAction(name)) {
        rsp.swapType = action->type;
        action->run({from, to, patterns, flow, rsp});
    } else {
        engine::Log::Error(fmt::format("No swap action: {}", name));
    }
    return rsp;
}

}  // namespace game
