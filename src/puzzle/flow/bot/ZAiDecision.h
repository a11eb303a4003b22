#pragma once

#include "puzzle/flow/bot/ZBotAI.h"

namespace game {

// The bot's choice, while it is being made.
class ZAiDecisionFlow : public Object {
public:
    void Clear() {
        moves.clear();
        finalMove = nullptr;
    }

    ZBotAI::Moves moves;
    Ref<ZBotAI::AIMove> finalMove;

    BOOST_DESCRIBE_CLASS(ZAiDecisionFlow, (), (Clear, moves, finalMove), (), ())
};

// One preference of the bot. Of the moves that it likes, a single one is the choice; several are left to the next
// decision; without any it passes.
class ZAiDecision : public Object {
public:
    enum class AiDecisionType {
        SPECIAL_SWAP,       // two specials
        LINK_SPECIAL,       // lets one special fall onto another
        MERGE_SPECIAL,      // makes the most valuable specials
        TARGET,             // does most for the goal
        MERGE_OR_TARGET,    // specials first, but the goal first in the last three tenths of the limit
        OBSTACLE,           // breaks most
        FALL_BACK,          // the lowest on the board that spends no specials; it always chooses
        MERGE_COLOR_ERASE,  // five in a line
        NEAR_COLOR_ERASE,   // lets a pair fall onto a pair of its colour
    };
    BOOST_DESCRIBE_NESTED_ENUM(AiDecisionType, SPECIAL_SWAP, LINK_SPECIAL, MERGE_SPECIAL, TARGET, MERGE_OR_TARGET,
                               OBSTACLE, FALL_BACK, MERGE_COLOR_ERASE, NEAR_COLOR_ERASE)

    explicit ZAiDecision(AiDecisionType type) : _type(type) {}
    static Ref<ZAiDecision> GetDecision(AiDecisionType type) { return MakeRef<ZAiDecision>(type); }

    // True when it has set finalMove.
    bool MakeDecision(ZAiDecisionFlow& choice, ZEraseFlow& flow) const;
    static bool AskInTurn(std::initializer_list<AiDecisionType> order, ZAiDecisionFlow& choice, ZEraseFlow& flow);

private:
    ZBotAI::Moves Liked(const ZBotAI::Moves& moves, ZEraseFlow& flow) const;

    AiDecisionType _type;

    BOOST_DESCRIBE_CLASS(ZAiDecision, (), (GetDecision, MakeDecision), (), ())
};

// How the decisions read the board: BoardReading.cpp

class ZAiTarget {
public:
    // Those with the best score, which may be 0.
    static ZBotAI::Moves FilterMoves(ZEraseFlow& flow, const ZBotAI::Moves& moves);
    // A hit that counts once for a target is worth one over its need.
    static float CellTargetScore(ZEraseFlow& flow, const std::vector<ZCoordinate>& collectables, std::string_view msg,
                                 ZCoordinate at);
    static bool IsHitFromBeside(ZLvTarget target);

    BOOST_DESCRIBE_CLASS(ZAiTarget, (), (FilterMoves, CellTargetScore), (), ())
};

class ZAiObstacle {
public:
    static ZBotAI::Moves FilterMoves(ZEraseMap& map, const ZBotAI::Moves& moves);
    static int GetScore(const ZEraseMap& map, ZCoordinate at);  // the layers to break there
    static bool IsObstacle(ZElementGroup group);

    BOOST_DESCRIBE_CLASS(ZAiObstacle, (), (FilterMoves, GetScore, IsObstacle), (), ())
};

class ZAiLinkSpecial {
public:
    static bool canLinkSpecial(const ZEraseMap& map, const ZBotAI::AIMove& move, const ZEraseMsg& message);

    BOOST_DESCRIBE_CLASS(ZAiLinkSpecial, (), (canLinkSpecial), (), ())
};

class ZAiNearColorErase {
public:
    static constexpr int upStep = 2;  // rows in which the upper pair may begin

    static bool canNear(const ZEraseMap& map, const ZBotAI::AIMove& move, const ZEraseMsg& message);

    BOOST_DESCRIBE_CLASS(ZAiNearColorErase, (), (upStep, canNear), (), ())
};

}  // namespace game
