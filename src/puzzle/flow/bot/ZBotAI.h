#pragma once

#include "puzzle/flow/rules/ZEraseFlow.h"

namespace game {

// Chooses moves as a player would: it tries each through the real rules, and lets a row of decisions narrow them down.
// Asking changes nothing on the board, but spends draws of ZEraseRandom. Ask between ticks, while the board is at rest.
class ZBotAI : public Object {
public:
    enum class AIMoveType { SWAP, TAP };
    BOOST_DESCRIBE_NESTED_ENUM(AIMoveType, SWAP, TAP)

    struct AIMove : Object {
        AIMoveType type{};
        Ref<ZEraseMsgResponse> msgRsp = MakeRef<ZEraseMsgResponse>();  // what it would do
        ZCoordinate coFrom;
        ZCoordinate coTo;  // of a swap

        // Whether one of its messages goes to one of these cells.
        bool Contains(const std::vector<ZCoordinate>& cells) const;

        BOOST_DESCRIBE_CLASS(AIMove, (), (type, msgRsp, coFrom, coTo, Contains), (), ())
    };
    using Moves = std::vector<Ref<AIMove>>;

    // In success mode it goes for the targets before it makes specials.
    explicit ZBotAI(bool successMode = false) : _isSuccessMode(successMode) {}
    static Ref<ZBotAI> Make(bool successMode) { return MakeRef<ZBotAI>(successMode); }

    // It follows the flow from page to page. All below throws before this.
    void Init(ZEraseFlow& flow);

    Ref<AIMove> GetMove() const;  // null when there is none
    Moves AllPossibleMoves() const;

    ZEraseRuntimeData& runtime() const { return flow().runtime(); }
    ZEraseMap& eraseMap() const { return flow().eraseMap(); }
    static ZPredefinedAnim& prefinedAnim();                // one without a board
    bool isInBonusMode() const { return _isInBonusMode; }  // at Init
    bool operatableWhileSegmentsNotEmpty() const { return operationBlockCount == 0; }

    uint32_t operationBlockCount = 0;

    // What GetMove asks in turn: each a ZAiDecision::AiDecisionType.
    static const std::vector<int> decisionNormalMode, decisionSuccessMode;

private:
    ZEraseFlow& flow() const;

    Ref<ZEraseFlow> _bundle;
    bool _isSuccessMode;
    bool _isInBonusMode = false;

    BOOST_DESCRIBE_CLASS(ZBotAI, (),
                         (Make, Init, GetMove, AllPossibleMoves, runtime, eraseMap, prefinedAnim, isInBonusMode,
                          operatableWhileSegmentsNotEmpty, operationBlockCount, decisionNormalMode,
                          decisionSuccessMode),
                         (), ())
};

}  // namespace game
