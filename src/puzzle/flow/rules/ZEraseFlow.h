#pragma once

#include "puzzle/flow/messages/ZEraseMsgResponse.h"
#include "puzzle/flow/timeline/ZTimelineExecutor.h"

namespace game {

class ZAnimationPlayer;
class ZEraseCell;
class ZEraseCurtainElement;
class ZEraseMap;
class ZEraseRuntimeData;
class ZPredefinedAnim;

enum class EraseEndType {
    BONUS_TIME,  // won, and a bonus run waits for EnterBonusMode
    SUCCESS,
    FAILED,
};
BOOST_DESCRIBE_ENUM(EraseEndType, BONUS_TIME, SUCCESS, FAILED)

class IEraseFlowListener : public virtual Object {
public:
    // It may start the next page or release the flow. The bonus run can be entered only after it has returned.
    virtual void EraseEnd(EraseEndType type) = 0;
    virtual void WaitForInput() = 0;

    BOOST_DESCRIBE_CLASS(IEraseFlowListener, (), (EraseEnd, WaitForInput), (), ())
};

// The rules of one play: it turns the player's operations into segments of its timeline, applies what they answer to
// the board, and decides at the end of each chain whether the player moves again, has lost or has won.
class ZEraseFlow : public Object {
public:
    enum class BonusMode { INIT, WAITING, RUNNING };

    // Player and listener may be null.
    ZEraseFlow(ZEraseRuntimeData& runtime, ZPredefinedAnim& animations, ZAnimationPlayer* player,
               IEraseFlowListener* listener);
    ~ZEraseFlow() override;

    // For each page, and after a continue. Whoever owns the flow then calls timeline().Tick() each fixed step.
    void Start(ZEraseMap& map, bool hasBonusMode);

    // The player's operations and the boosters of the level. One that is refused changes nothing.
    bool Swap(ZCoordinate from, ZCoordinate to);
    bool DoubleTap(ZCoordinate cell);
    bool SingleTap(ZCoordinate cell);  // sets a special off, or swaps with the neighbour that was tapped before
    bool Spade(ZCoordinate cell);
    bool BoomSet(ZCoordinate cell);
    bool LineEraseH(ZCoordinate cell);
    bool LineEraseV(ZCoordinate cell);
    bool Shuffle();

    // Puts the specials of the boosters on the board; false when none found a place.
    bool ReplaceBoosterItems(bool isPreBooster, std::vector<std::string> ids, bool boosterBeside);

    void DecreaseTime(float seconds);  // each frame; ends a timed level that is at rest
    void DisableDrop() { _dropEnable = false; }
    bool EnterBonusMode();  // refused unless one is waiting

    // Delivers each message to the piece that takes it in each of its cells, and lets it spread as the tables say.
    void DealOnePattern(std::span<const ZEraseMsg> messages, ZEraseMsgResponse& rsp);

    // Applies all but the follow-up messages. Gives the pieces that it has generated, then those it has modified.
    std::vector<Ref<ZEraseElement>> PlayRsp(ZEraseMsgResponse& rsp);

    void InsertMsgsToTimeline(ZEraseMsgs messages);  // a segment for each
    void IncreaseFestivalCurrency(ZEraseElement& element);

    // Hands them to the player, if there is one.
    void Play(const EraseAnim& anim);
    void Play(const EraseAnims& anims);

    // For the segments.
    std::vector<Ref<ZEraseElement>> DropOneSeg();  // the pieces that began to move
    ZEraseMsgs AutoMatchPattern();
    int Combo();
    bool IsBonusTimeReachMax() const;
    void ChainOver();
    void ChainOverMoveMode();
    void ChainOverTimeMode();
    void BonusModeChain();
    void EndGame(EraseEndType type);
    void WaitForInput();
    void Wake() { _isWaitingForInput = false; }  // the board falls and matches again
    void OpenCurtains(int ticks);                // goes on with those that have got their last piece

    // The bonus run sets off each special that is not frozen, but for those that it has tried in vain.
    ZEraseElement* SpecialForBonus(const ZEraseCell& cell) const;
    void PassOverInBonus(const ZEraseElement& element);

    ZEraseMap& eraseMap() const;  // throws before Start
    ZEraseRuntimeData& runtime() const { return *_eraseRuntime; }
    ZTimelineExecutor& timeline() const { return *_timelineExecutor; }
    ZPredefinedAnim& prefinedAnim() const { return *_prefinedAnim; }
    ZAnimationPlayer* animPlayer() const { return _animPlayer; }
    bool isRunning() const { return static_cast<bool>(_eraseMap); }
    bool isDropEnabled() const { return _dropEnable; }
    bool isWaitingForInput() const { return _isWaitingForInput; }
    bool isInBonusMode() const { return _bonusMode == BonusMode::RUNNING; }
    bool isBonusModeWaiting() const { return _bonusMode == BonusMode::WAITING; }
    bool operatableWhileSegmentsNotEmpty() const { return operationBlockCount == 0; }
    int autoEraseRound() const { return _autoEraseRound; }
    int comboEraseRound() const { return _comboEraseRound; }
    int operationRound() const;
    void set_operationRound(int round);

    bool isEditor = false;
    int operationBlockCount = 0;
    ZCoordinate lastTapCoordinate = ZCoordinate::invalid;
    ZCoordinate collectionGen = ZCoordinate::invalid;  // where the next generator must drop its item
    std::vector<ZCoordinate> spadeTarget;              // the small crosses of this tick's squares
    float ComboMaxInterval = 1.5f;                     // seconds

private:
    bool IsKingLevel() const;
    bool CanPlayOn() const;
    void Lose();
    void PlayLineBooster(ZEraseMsgs messages, EraseAnims anims);
    void Deliver(const ZEraseMsg& message, ZEraseMsgResponse& rsp);
    void DeliverUniversal(const ZEraseMsg& message, ZEraseMsgResponse& rsp);
    void Place(ZEraseElement& piece, ZCoordinate at);
    void PlayErase(ZEraseElement& piece);
    Ref<ZEraseElement> PlayGen(const ZEraseMsgResponse::GenData& gen, ZEraseMsgResponse& rsp);
    Ref<ZEraseElement> PlayModify(const ZEraseMsgResponse::ModifyData& modify, ZEraseMsgResponse& rsp);
    void CountForCurtain(ZElementName erased);
    void EndCurtain(ZEraseCurtainElement& curtain);
    bool TakeOff(const ZEraseCurtainElement& curtain);

    Ref<ZEraseRuntimeData> _eraseRuntime;
    Ref<ZPredefinedAnim> _prefinedAnim;
    Weak<ZAnimationPlayer> _animPlayer;
    Weak<IEraseFlowListener> _listener;
    Ref<ZTimelineExecutor> _timelineExecutor;
    Ref<ZEraseMap> _eraseMap;
    BonusMode _bonusMode = BonusMode::INIT;
    std::vector<int> _passedOverInBonus;  // ids of pieces
    int _bonusTimeMaxSpecial;
    int _autoEraseRound = 0;
    int _comboEraseRound = 1;
    double _lastComboTimestamp = 0;
    bool _hasBonusMode = false;
    bool _isWaitingForInput = false;
    bool _dropEnable = true;

    BOOST_DESCRIBE_CLASS(ZEraseFlow, (),
                         (Start, Swap, DoubleTap, SingleTap, Spade, BoomSet, LineEraseH, LineEraseV, Shuffle,
                          ReplaceBoosterItems, DecreaseTime, DisableDrop, EnterBonusMode, DealOnePattern, PlayRsp,
                          InsertMsgsToTimeline, IncreaseFestivalCurrency, DropOneSeg, AutoMatchPattern, Combo,
                          IsBonusTimeReachMax, ChainOver, ChainOverMoveMode, ChainOverTimeMode, BonusModeChain, EndGame,
                          WaitForInput, eraseMap, runtime, timeline, prefinedAnim, animPlayer, isRunning,
                          isWaitingForInput, isInBonusMode, isBonusModeWaiting, operatableWhileSegmentsNotEmpty,
                          autoEraseRound, comboEraseRound, operationRound, set_operationRound, isEditor,
                          operationBlockCount, lastTapCoordinate, collectionGen, spadeTarget, ComboMaxInterval),
                         (), ())
};

}  // namespace game
