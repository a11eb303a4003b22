#pragma once

#include "puzzle/flow/bot/ZBotAI.h"

namespace game {

// The moves with the highest score, unless that is below `least`. Scores within a millionth are equal.
inline ZBotAI::Moves KeepBest(const ZBotAI::Moves& moves, float least, const auto& scoreOf) {
    ZBotAI::Moves kept;
    float best = least;
    for (const Ref<ZBotAI::AIMove>& move : moves) {
        if (!move || !move->msgRsp) throw std::invalid_argument("A move is missing, or has no response");
        const auto score = static_cast<float>(scoreOf(*move));
        if (score > best) {
            kept.clear();
            best = score;
        }
        if (score == best || std::abs(score - best) <= 1e-6f) kept.push_back(move);
    }
    return kept;
}

inline ZBotAI::Moves KeepWhere(const ZBotAI::Moves& moves, const auto& isLiked) {
    return KeepBest(moves, 1, isLiked);
}

}  // namespace game
