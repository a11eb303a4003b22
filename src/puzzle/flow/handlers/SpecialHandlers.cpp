#include "engine/core/Log.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/handlers/Handlers.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game::handlers {
namespace {

struct Rockets {
    bool hasJam = false;
    bool ignoreCenter = false;
    int color = -1;
    bool removeView = true;
    std::string_view effect;
};

void SweepRow(const ZMsgHit& hit, const Rockets& how) {
    auto [messages, left, right] = ZPatternHelper::EraseH(hit.map, hit.at, how.hasJam, how.ignoreCenter, false);
    hit.rsp.Pattern(std::move(messages));
    hit.rsp.Animate(hit.anim.LineHErase(hit.piece, left, right, how.color, how.removeView, true, how.effect));
}

void SweepColumn(const ZMsgHit& hit, const Rockets& how) {
    auto [messages, up, down] = ZPatternHelper::EraseV(hit.map, hit.at, how.hasJam, how.ignoreCenter, false);
    hit.rsp.Pattern(std::move(messages));
    hit.rsp.Animate(hit.anim.LineVErase(hit.piece, up, down, how.color, how.removeView, true, how.effect));
}

void FlyToCurtain(const ZMsgHit& hit) {
    const auto& curtain = LevelContext::Instance().page().curCurtainInfo[hit.piece.name()];
    if (curtain && curtain->curtainEraseElementNumber >= 1) hit.rsp.Animate(hit.anim.FlyToCurtain(hit.piece, *curtain));
}

// One that a colour special has made hits only its own cell.
ZPatternHelper::Blast SmallCross(const ZMsgHit& hit) {
    const int delay = Timing().Square_Erase_Delay;
    if (hit.msg.extraMsg != ZEraseDefine::SquareColor) return ZPatternHelper::EraseSquare(hit.map, hit.piece, delay);
    ZEraseMsg own = ZPatternHelper::SquareCombPattern({}, hit.at, ZEraseDefine::MSG_SQUARE_ERASE, delay);
    own.group_id = ZPatternHelper::GetUniqueId();
    return {{std::move(own)}, {hit.at}};
}

void LandPlane(const ZMsgHit& hit, ZCoordinate target, int flight) {
    hit.rsp.Pattern(ZPatternHelper::EraseSquareSquare_SingleCell(target, flight));
    if (const ZEraseElement* object = hit.map.GetElement(target, ZElementLayer::OBJECT)) {
        for (ZCoordinate covered : object->GetCoordinates()) hit.rsp.BlockCell(covered, flight);
    } else {
        hit.rsp.BlockCell(target, flight);
    }
    if (hit.msg.hasJam || HasJamAt(hit.map, hit.at)) {
        hit.rsp.Pattern(ZPatternHelper::CreateJamPattern({target}, target, flight));
    }
}

}  // namespace

void Normal(const ZMsgHit& hit) {
    hit.rsp.Erase(hit.piece).BlockCell(hit.at, Timing().Normal_Element_Erase_Seg);
    hit.rsp.Animate(hit.anim.NormalErase(hit.piece, 0, hit.msg.name != PatternName::NONE, hit.flow.comboEraseRound()));
    FlyToCurtain(hit);
}

void Line_H(const ZMsgHit& hit) {
    hit.rsp.Erase(hit.piece).BlockCell(hit.at, Timing().LINE_ERASE_MIN_BLOCK_SEG + Timing().LINE_ERASE_WAIT_SEG);
    SweepRow(hit, {.hasJam = hit.msg.hasJam});
}

void Line_V(const ZMsgHit& hit) {
    hit.rsp.Erase(hit.piece).BlockCell(hit.at, Timing().LINE_ERASE_MIN_BLOCK_SEG + Timing().LINE_ERASE_WAIT_SEG);
    SweepColumn(hit, {.hasJam = hit.msg.hasJam});
}

void SquareLineH(const ZMsgHit& hit) {
    hit.rsp.BlockCell(hit.at, Timing().LINE_ERASE_MIN_BLOCK_SEG);
    SweepRow(hit, {.hasJam = hit.msg.hasJam});
}

void SquareLineV(const ZMsgHit& hit) {
    hit.rsp.BlockCell(hit.at, Timing().LINE_ERASE_MIN_BLOCK_SEG);
    SweepColumn(hit, {.hasJam = hit.msg.hasJam});
}

void Bomb(const ZMsgHit& hit) {
    hit.rsp.Erase(hit.piece);
    SquareBomb(hit);
}

void SquareBomb(const ZMsgHit& hit) {
    const auto area = ZMapPickeUtil::Bomb(hit.map, hit.at, false);
    hit.rsp.Pattern(ZPatternHelper::EraseBomb(hit.map, hit.at, area, hit.msg.hasJam));
    hit.rsp.BlockCell(hit.at, Timing().BOMB_ERASE_MIN_BLOCK_SEG).Animate(hit.anim.BombErase(hit.piece, area));
}

void Color_Erase(const ZMsgHit& hit) {
    FireRays(hit.piece, hit.piece, hit.msg.hasJam, hit.flow, hit.rsp);
}

void FireRays(ZEraseElement& magic, ZEraseElement& target, bool hasJam, ZEraseFlow& flow, ZEraseMsgResponse& rsp) {
    auto rays = ZPatternHelper::EraseColor(flow.eraseMap(), magic, target, hasJam);
    rsp.Erase(magic).Pattern(std::move(rays.messages)).BlockCell(magic.coordinate(), rays.rayFinishTime);
    rsp.Animate(flow.prefinedAnim().MagicErase(magic, magic, rays.targets, rays.delays, rays.flyTimes,
                                               rays.rayFinishTime, rays.color));
}

void Square_Erase(const ZMsgHit& hit) {
    auto [cross, area] = SmallCross(hit);
    const auto jam = ZPatternHelper::CreateJamArea(hit.map, hit.at, 0, area, hit.msg.hasJam);
    const auto targets =
        ZMapPickeUtil::GetRocketTarget(hit.flow.runtime(), hit.map, jam.has_value(), 1, ZEraseDefine::SquareBase);
    const bool flies = !targets.empty();
    const ZCoordinate target = flies ? targets.front() : ZCoordinate::invalid;
    const int flight = ZMapPickeUtil::CalculateSquareFlyTime(target, hit.at, false);

    if (flies) std::ranges::copy(area, back_inserter(hit.flow.spadeTarget));
    hit.flow.timeline().InsertNextTickSegment([&flow = hit.flow] { flow.spadeTarget.clear(); });

    hit.rsp.Erase(hit.piece).Animate(hit.anim.SmallCrossErase(hit.piece));
    hit.rsp.Animate(hit.anim.FlyPlane(hit.piece, PLANE_EFFECT, target, hit.flow, flight, -1, nullptr));
    hit.rsp.Animate(hit.anim.NoEffectErase(hit.piece, flies));
    hit.rsp.RocketTarget(target, flight).Pattern(std::move(cross)).Pattern(jam);
    flies ? LandPlane(hit, target, flight) : engine::Log::Error("Square_Erase");
}

void MatchBomb(const ZMsgHit& hit) {
    hit.rsp.Erase(hit.piece).Animate(hit.anim.NormalErase(hit.piece, 0, false, 1));
    if (hit.msg.name == PatternName::NONE || hit.msg.name == PatternName::THREE) return;
    const Rockets rockets{.hasJam = hit.msg.hasJam, .ignoreCenter = true};
    if (ZMapPickeUtil::IsMatchBombCenter(hit.msg, hit.piece, true)) SweepRow(hit, rockets);
    if (ZMapPickeUtil::IsMatchBombCenter(hit.msg, hit.piece, false)) SweepColumn(hit, rockets);
}

void EnergyBomb(const ZMsgHit& hit) {
    const auto* bomb = dynamic_cast<ZEraseEnergyBombElement*>(&hit.piece);
    if (!bomb) return;
    if (bomb->energy < 0) return engine::Log::Error("能量值小于0！出问题了");
    hit.rsp.Animate(hit.anim.IncreaseEnergy(hit.piece, 0));
    if (bomb->energy > 0) return;

    hit.rsp.Erase(hit.piece).Animate(hit.anim.NormalErase(hit.piece, 0, false, 1));
    if (ZEraseElement* cirrus = hit.map.GetElement(hit.at, ZElementLayer::CIRRUS)) {
        hit.rsp.Erase(*cirrus).BlockCell(hit.at, Timing().Normal_Element_Erase_Seg);
        hit.rsp.Animate(hit.anim.EraseWithCfg(*cirrus, 0));
    }
    FireCross(hit, HasJamAt(hit.map, hit.at), true);
}

void FireCross(const ZMsgHit& hit, bool hasJam, bool removeView) {
    SweepRow(hit, {hasJam, false, hit.piece.color(), removeView, ZEraseDefine::fx_dj_daodan_b});
    SweepColumn(hit, {hasJam, true, hit.piece.color(), removeView, ZEraseDefine::fx_dj_daodan_b});
}

void GenByPattern(const ZMsgHit& hit, ZElementName special) {
    if (hit.flow.IsBonusTimeReachMax()) return;
    hit.rsp.Erase(hit.piece).BlockCell(hit.at, Timing().Combie_Special_Block_Seg);
    if (hit.at == hit.msg.center) {
        const auto ignoreGroups = [first = int64_t{hit.msg.ignore_begin},
                                   last = int64_t{hit.msg.ignore_end}](ZEraseElement& made) {
            // It would forget all but the last few anyway.
            for (int64_t id = std::max(first, last - ZEraseElement::MSG_BUFFER_COUNT); id <= last; ++id) {
                made.HandleMsg(static_cast<uint32_t>(id));
            }
        };
        hit.rsp.Animate(hit.anim.CombieErase(hit.piece, hit.msg.group_id));
        hit.rsp.Gen(hit.at, special, 0, {}, &ZPredefinedAnim::CombieTurn, ignoreGroups).GenSpecial();
    } else {
        hit.rsp.Animate(hit.anim.CombieToSpecial(hit.piece, hit.msg, 0));
    }
    FlyToCurtain(hit);
}

void GenBombWithoutScore(const ZMsgHit& hit) {
    hit.rsp.Modify(hit.piece, ZElementName::BOMB, 0, &ZPredefinedAnim::ModifyBooster);
}

void TurnSpecial(const ZMsgHit& hit) {
    constexpr std::array kinds = {ZElementName::LINE_H, ZElementName::LINE_V, ZElementName::BOMB};
    const auto& config = ZTableManager::Instance().Config();
    const int weights[] = {config.M3ResStepLineH, config.M3ResStepLineV, config.M3ResStepBomb};
    hit.rsp.Modify(hit.piece, ZEraseRandom::RandomElementByWeight(kinds, weights), 0,
                   &ZPredefinedAnim::BonusModeTurnSpecial);
}

void MagicTurn(const ZMsgHit& hit, ZElementName special) {
    hit.rsp.Modify(hit.piece, special, 0, &ZPredefinedAnim::MagicTurnElement);
}

void MagicTurnLineErase(const ZMsgHit& hit) {
    MagicTurn(hit, ZEraseRandom::Range(0, 2) == 0 ? ZElementName::LINE_V : ZElementName::LINE_H);
}

}  // namespace game::handlers
