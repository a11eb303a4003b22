#include "puzzle/flow/bot/ZAiDecision.h"

#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/flow/bot/KeepMoves.h"

namespace game {
namespace {

using Move = ZBotAI::AIMove;

bool SwapsTwoSpecials(const ZEraseMap& map, const Move& move) {
    const auto isSpecial = [&](ZCoordinate at) {
        const ZEraseElement* piece = map.GetElement(at, ZElementLayer::OBJECT);
        return piece && ZEraseDefine::IsSpecialElement(piece->group());
    };
    return move.type == ZBotAI::AIMoveType::SWAP && isSpecial(move.coFrom) && isSpecial(move.coTo);
}

int WorthOfNewSpecials(const Move& move) {
    constexpr std::array byPattern = {0, 6, 2, 2, 4, 4, 4, 2, 0};
    int worth = 0;
    for (const ZEraseMsg& message : move.msgRsp->patterns) worth += byPattern.at(size_t(message.name));
    return move.type == ZBotAI::AIMoveType::SWAP ? worth : 0;
}

bool MakesColourSpecial(const Move& move) {
    return move.type == ZBotAI::AIMoveType::SWAP &&
           std::ranges::count(move.msgRsp->patterns, PatternName::FIVE_ONE_LINE, &ZEraseMsg::name) > 0;
}

int CostOfSpending(const ZEraseElement* piece) {
    switch (piece ? piece->name() : ZElementName::NONE) {
        case ZElementName::LINE_H:
        case ZElementName::LINE_V: return 5;
        case ZElementName::BOMB: return 4;
        case ZElementName::COLOR_ERASE: return 10;
        default: return 0;
    }
}

int64_t HeightAndCost(const ZEraseMap& map, const Move& move) {
    int64_t sum = 0;
    for (const ZEraseMsg& message : move.msgRsp->patterns) {
        for (const ZCoordinate at : message.elements)
            sum += int64_t(at.y) + CostOfSpending(map.GetElement(at, ZElementLayer::OBJECT));
    }
    return sum;
}

}  // namespace

ZBotAI::Moves ZAiDecision::Liked(const ZBotAI::Moves& moves, ZEraseFlow& flow) const {
    using enum AiDecisionType;
    ZEraseMap& map = flow.eraseMap();
    const auto withAMessageThat = [&](auto holds) {
        return KeepWhere(moves, [&](const Move& move) {
            return std::ranges::any_of(move.msgRsp->patterns,
                                       [&](const ZEraseMsg& message) { return holds(map, move, message); });
        });
    };
    switch (_type) {
        case SPECIAL_SWAP: return KeepWhere(moves, [&](const Move& move) { return SwapsTwoSpecials(map, move); });
        case MERGE_COLOR_ERASE: return KeepWhere(moves, MakesColourSpecial);
        case MERGE_SPECIAL: return KeepBest(moves, 1, WorthOfNewSpecials);
        case LINK_SPECIAL: return withAMessageThat(ZAiLinkSpecial::canLinkSpecial);
        case NEAR_COLOR_ERASE: return withAMessageThat(ZAiNearColorErase::canNear);
        case TARGET: return ZAiTarget::FilterMoves(flow, moves);
        case OBSTACLE: return ZAiObstacle::FilterMoves(map, moves);
        case FALL_BACK: return KeepBest(moves, -1e7f, [&](const Move& move) { return -HeightAndCost(map, move); });
        default: throw std::out_of_range(fmt::format("There is no decision {}", int(_type)));
    }
}

bool ZAiDecision::MakeDecision(ZAiDecisionFlow& choice, ZEraseFlow& flow) const {
    using enum AiDecisionType;
    if (_type == MERGE_OR_TARGET) {
        if (flow.runtime().GetMoveOrTimeProcess() <= 0.3f) {
            return AskInTurn({TARGET, MERGE_COLOR_ERASE, LINK_SPECIAL, MERGE_SPECIAL}, choice, flow);
        }
        return AskInTurn({MERGE_COLOR_ERASE, LINK_SPECIAL, MERGE_SPECIAL, TARGET}, choice, flow);
    }

    ZBotAI::Moves liked = Liked(choice.moves, flow);
    const bool decides = liked.size() == 1 || (_type == FALL_BACK && !liked.empty());
    if (decides) choice.finalMove = liked[0];
    if (liked.size() > 1) choice.moves = std::move(liked);
    return decides;
}

bool ZAiDecision::AskInTurn(std::initializer_list<AiDecisionType> order, ZAiDecisionFlow& choice, ZEraseFlow& flow) {
    return std::ranges::any_of(order,
                               [&](AiDecisionType type) { return ZAiDecision(type).MakeDecision(choice, flow); });
}

}  // namespace game
