#include "puzzle/flow/bot/ZBotAI.h"

#include "collections/Singleton.h"
#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/flow/bot/Exchanged.h"
#include "puzzle/flow/bot/ZAiDecision.h"
#include "puzzle/flow/messages/ZMsgUtil.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/rules/ZSwapOverUtil.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {
namespace {

// The rules do a little outside their response: they start animations, count planes against their targets, and reserve
// cells until the next tick. While this lives no animation is built, and at its end the rest is taken back.
class Trial {
public:
    explicit Trial(ZEraseFlow& flow)
        : _flow(flow),
          _wasEmptyAnim(std::exchange(flow.prefinedAnim().isEmptyAnim, true)),
          _spadeTarget(flow.spadeTarget),
          _timelineMark(flow.timeline().InsertionMark()) {
        for (const ZEraseCell* cell : flow.eraseMap().Cells()) {
            for (uint32_t layer = 0; layer < uint32_t(ZElementLayer::COUNT); ++layer) {
                ZEraseElement* piece = cell->Get(ZElementLayer(layer));
                if (piece) _planeHits.emplace_back(piece, piece->GetCommonValue(planeHitsKey));
            }
        }
    }

    ~Trial() {
        Rewind();
        _flow.prefinedAnim().isEmptyAnim = _wasEmptyAnim;
    }

    // So that each move is tried on the board as it is.
    void Rewind() {
        for (const auto& [piece, hits] : _planeHits) piece->SetCommonValue(planeHitsKey, hits);
        _flow.spadeTarget = _spadeTarget;
        _flow.timeline().DiscardSince(_timelineMark);
    }

private:
    static constexpr auto planeHitsKey = ZEraseElement::CommonIntKey::SQUARE;

    ZEraseFlow& _flow;
    bool _wasEmptyAnim;
    std::vector<ZCoordinate> _spadeTarget;
    uint64_t _timelineMark;
    std::vector<std::pair<Ref<ZEraseElement>, int>> _planeHits;
};

Ref<ZBotAI::AIMove> NewMove(ZBotAI::AIMoveType type, ZCoordinate from, ZCoordinate to) {
    const auto move = MakeRef<ZBotAI::AIMove>();
    move->type = type;
    move->coFrom = from;
    move->coTo = to;
    return move;
}

// Gives each match its colour, and lets the specials of a swap answer.
void CompleteSwap(ZEraseFlow& flow, ZEraseMsgResponse& rsp) {
    const ZEraseMap& map = flow.eraseMap();
    const auto objectAt = [&](ZCoordinate at) { return map.GetElement(at, ZElementLayer::OBJECT); };
    for (size_t i = 0, count = rsp.patterns.size(); i < count; ++i) {
        if (ZEraseMsg& message = rsp.patterns[i]; message.name != PatternName::NONE) {
            const auto first = std::ranges::find_if(message.elements, objectAt);
            if (first != message.elements.end()) message.color = objectAt(*first)->color();
        }
        if (rsp.patterns[i].msg != ZEraseDefine::MSG_SWAP) continue;
        const ZEraseMsg swap = rsp.patterns[i];
        for (const ZCoordinate at : swap.elements) {
            ZEraseElement* receiver = map.IsInside(at) ? map.GetCell(at)->MsgTarget(swap.msg) : nullptr;
            if (receiver) ZMsgUtil::SendMsg(*receiver, swap, flow, rsp);
        }
    }
}

void TrySwap(ZEraseFlow& flow, Trial& trial, ZCoordinate a, ZCoordinate b, ZBotAI::Moves& moves) {
    using SwapType = ZEraseMsgResponse::SwapType;
    ZEraseMap& map = flow.eraseMap();
    if (!map.CanSwap(a, b)) return;
    const Ref<ZEraseElement> first = map.GetElementOrEmpty(a, ZElementLayer::OBJECT);
    const Ref<ZEraseElement> second = map.GetElementOrEmpty(b, ZElementLayer::OBJECT);

    const Exchanged exchanged(map, a, b);
    const ZEraseMsgs matches =
        ZPatternHelper::PatternMsgs(map, ZPatternUtil::FindErasePatterns(map, {first.Get(), second.Get()}));
    const auto move = NewMove(ZBotAI::AIMoveType::SWAP, a, b);
    ZSwapOverUtil::DoSwap(*first, *second, matches, flow, *move->msgRsp);
    if (move->msgRsp->swapType == SwapType::INVAILD) return;
    CompleteSwap(flow, *move->msgRsp);
    trial.Rewind();

    if (move->msgRsp->swapType == SwapType::IRREVERSIBLE) {
        moves.push_back(NewMove(ZBotAI::AIMoveType::SWAP, b, a));
        ZSwapOverUtil::DoSwap(*second, *first, matches, flow, *moves.back()->msgRsp);
        trial.Rewind();
    }
    moves.push_back(move);
}

}  // namespace

using Decision = ZAiDecision::AiDecisionType;
const std::vector<int> ZBotAI::decisionNormalMode{int(Decision::SPECIAL_SWAP), int(Decision::MERGE_OR_TARGET),
                                                  int(Decision::OBSTACLE), int(Decision::FALL_BACK)};
const std::vector<int> ZBotAI::decisionSuccessMode{int(Decision::SPECIAL_SWAP), int(Decision::TARGET),
                                                   int(Decision::MERGE_SPECIAL), int(Decision::OBSTACLE),
                                                   int(Decision::FALL_BACK)};

bool ZBotAI::AIMove::Contains(const std::vector<ZCoordinate>& cells) const {
    return msgRsp && std::ranges::any_of(msgRsp->patterns, [&](const ZEraseMsg& message) {
               return std::ranges::find_first_of(message.elements, cells) != message.elements.end();
           });
}

void ZBotAI::Init(ZEraseFlow& flow) {
    _bundle = &flow;
    _isInBonusMode = flow.isInBonusMode();
}

ZEraseFlow& ZBotAI::flow() const {
    if (!_bundle) throw std::logic_error("The bot has no level: call Init");
    return *_bundle;
}

ZPredefinedAnim& ZBotAI::prefinedAnim() {
    struct Boardless : Singleton<Boardless> {
        Ref<ZPredefinedAnim> library = MakeRef<ZPredefinedAnim>();
    };
    return *Boardless::Instance().library;
}

ZBotAI::Moves ZBotAI::AllPossibleMoves() const {
    Trial trial(flow());
    Moves moves;
    for (const ZEraseCell* cell : eraseMap().Cells()) {
        const ZCoordinate at = cell->coordinate();
        // Under a curtain the tap would be taken, and cost a move for nothing.
        if (ZEraseElement* tapped = cell->MsgTarget(ZEraseDefine::MSG_DOUBLE_TAP);
            tapped && !cell->IsUnderCurtain(at)) {
            moves.push_back(NewMove(AIMoveType::TAP, at, {}));
            ZMsgUtil::SendMsg(*tapped, ZPatternHelper::DoubleTapPattern(at), flow(), *moves.back()->msgRsp);
            trial.Rewind();
        }
        for (const ZDirection side : {ZDirection::RIGHT, ZDirection::TOP}) TrySwap(flow(), trial, at, at + side, moves);
    }
    return moves;
}

Ref<ZBotAI::AIMove> ZBotAI::GetMove() const {
    const auto choice = MakeRef<ZAiDecisionFlow>();
    choice->moves = AllPossibleMoves();
    for (const int type : _isSuccessMode ? decisionSuccessMode : decisionNormalMode) {
        if (ZAiDecision(Decision(type)).MakeDecision(*choice, flow())) break;
    }
    return choice->finalMove;
}

}  // namespace game
