#pragma once

#include "engine/scene/routines/Routine.h"
#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/flow/level/LevelScreen.h"
#include "puzzle/flow/rules/ZEraseFlow.h"

namespace game {

// Runs one play of a level: its pages one after the other, the player's input, the clock, the hints and the end. What
// is seen of it is its LevelScreen's. Any listener of the events that it sends may release it.
class ZEraseMapController : public IEraseFlowListener {
public:
    enum class State { INIT, RUNNING, PAUSED, BONUS_TIME, ENDED };  // INIT: until the page's first operation
    BOOST_DESCRIBE_NESTED_ENUM(State, INIT, RUNNING, PAUSED, BONUS_TIME, ENDED)

    ZEraseMapController(ZEraseRuntimeData& runtime, LevelScreen& screen) : _eraseRuntime(&runtime), _screen(&screen) {}

    // Builds all pages, or throws a LevelError; then opens the first.
    void Start();
    void Init();
    void StartGame();  // of the current page
    void NextPage();
    // In a dialog, if the start event has asked for it. The callback, which may be empty, comes as that closes.
    void DisplayLevelTarget(std::function<void()> callback);
    void AddSmallPuzzleStoryView(SmallPuzzleStoryView* view) { _screen->SetStoryView(view); }
    // After more moves or time were given.
    void Restart(std::vector<std::string> boosters, bool boosterBeside);
    // Nothing goes on afterwards. Scripts call it Release, which every Object has for its holders.
    void ReleasePlay();
    static void CompleteFacts(engine::TypeInfo::Facts& facts);  // for engine::TypeOf

    void FixedUpdate();          // one tick of the rules
    void Update(float seconds);  // the clock and the hint, each frame

    // Input, as the guide and the state of the board allow. False when nothing has begun.
    bool canOperate() const;
    bool DragElement(ZCoordinate cell, ZDirection direction);
    bool DoubleTapElement(ZCoordinate cell);
    bool SingleTapElement(ZCoordinate cell);
    // Without those checks.
    bool Swap(ZCoordinate a, ZCoordinate b);
    bool DoubleTap(ZCoordinate cell);
    bool SingleTap(ZCoordinate cell);
    void OnOperate();

    // A booster of the level is armed by its button, and used on the next tapped cell, which disarms it in any case.
    bool CanUserBooster() const;
    void OnBooster(std::string id, int itemIndex);
    bool BoosterTapElement(ZCoordinate cell);
    void OnEndBooster();
    bool boosterButtonPressed() const { return _boosterButtonPressed; }
    const std::string& boosterId() const { return _boosterId; }

    // The rules go on meanwhile; the clock and the hints don't.
    void Pause(bool disableInput);
    void Resume();

    void HideTapEffect();
    void HideHintEffect() { _screen->animations().HideHint(); }
    void SetMapGridMask();  // dims the pieces outside the guide

    // The board's view: BoardAppearance.cpp. A callback may be empty; with several pages that of MapAppear comes at
    // once.
    void SetMapBoardPos();
    void HideBoardForAppear();
    void MapAppear(std::function<void()> callback);
    void MapDisappear(std::function<void()> callback);
    ZEraseMapBoard* eraseMapBoard() const { return _screen->board(); }

    // The end: LevelEnd.cpp
    void EraseEnd(EraseEndType type) override;
    void DealEndGame(EraseEndType type);
    void ShowLevelSuccess(std::function<void()> goOn);
    void ResultAnmiEndCallBack();
    void EndGame();
    void FinishGame(bool success);
    void ExitMap(bool success);
    void ExitChallengeMap(bool success);  // a challenge ends only by this
    void ShowWeeklySuccess(std::function<void()>) {}
    void FinishChallenge(bool) {}

    // Runs the rest of the bonus run unseen, while the success dialog closes, and then reports the end. Outside a bonus
    // run it does nothing.
    engine::RoutineHandle SkipBonusMode(Component& host, bool mapDisappear, bool closeGameUi);
    void DoSkipBonusMode(bool mapDisappear, bool closeGameUi);
    void CheckSkipEnd();
    bool isSkipping() const { return _isSkipping; }

    void WaitForInput() override;

    State state() const { return _state; }
    bool IsInBonusTime() const { return _state == State::BONUS_TIME; }
    bool isWaitingForInput() const { return eraseFlow().isWaitingForInput(); }
    ZMapLevelType mapLevelType() const { return _eraseRuntime->mapData().levelProperty.levelType; }
    ZEraseRuntimeData& eraseRuntime() const { return *_eraseRuntime; }
    LevelScreen& screen() const { return *_screen; }
    const std::vector<Ref<ZEraseMap>>& pages() const { return _eraseMaps; }
    ZEraseMap* eraseMap() const { return _eraseMaps.empty() ? nullptr : _eraseMaps[_currentPage].Get(); }
    ZEraseFlow& eraseFlow() const;  // throws before Init

    Vector3 FestivalCurrencyPosition() const;  // zero without a display
    int GetTargetIndex(ZLvTarget target) const { return _eraseRuntime->goal->LastIndexOf(target); }
    bool IsTargetDisplayFinished(ZLvTarget target) const;

    // After an operation was accepted.
    std::function<void(ZCoordinate, ZCoordinate)> SwapSucceed;
    std::function<void(ZCoordinate)> SingleTapSucceed;

    std::function<void()> SucctionAcc;  // opens the success dialog
    bool isEditor = false;
    bool ShowOpeningAnimation = false;
    bool ShowMatchBg = false;

private:
    // For the screen, which may call it after the play was released.
    template <class Step>
    auto WhileAlive(Step step) {
        return [self = Weak<ZEraseMapController>(this), step](auto... arguments) {
            if (const Ref<ZEraseMapController> level = self.Lock(); level && !level->_isReleased)
                step(*level, arguments...);
        };
    }

    void OnPageShown(std::string_view dialog);
    bool IsIdle() const;
    bool UseBooster(ZCoordinate cell);
    bool AcceptTap(bool accepted, ZCoordinate cell);
    void HintErase();
    static engine::Routine Skip(Ref<ZEraseMapController> level, bool mapDisappear, bool closeGameUi);

    Ref<ZEraseRuntimeData> _eraseRuntime;
    Ref<LevelScreen> _screen;
    std::vector<Ref<ZEraseMap>> _eraseMaps;
    Ref<ZEraseFlow> _eraseFlow;
    Subscription _moveChanged;
    int _currentPage = 0;
    State _state = State::INIT;
    State _stateBeforePause = State::INIT;
    bool _isReleased = false;
    float _noOperationTime = 0;

    bool _boosterButtonPressed = false;
    std::string _boosterId;
    int _itemIndex = 0;

    bool _isSkipping = false;  // for the rest of the play
    bool _skipSimFinished = false, _skipAnimFinished = false, _isSkipEnded = false;

    BOOST_DESCRIBE_CLASS(ZEraseMapController, (IEraseFlowListener),
                         (Start, Init, StartGame, NextPage, DisplayLevelTarget, AddSmallPuzzleStoryView, Restart,
                          ReleasePlay, canOperate, DragElement, DoubleTapElement, SingleTapElement, Swap, DoubleTap,
                          SingleTap, OnOperate, CanUserBooster, OnBooster, BoosterTapElement, OnEndBooster,
                          boosterButtonPressed, boosterId, Pause, Resume, HideTapEffect, HideHintEffect, SetMapGridMask,
                          SetMapBoardPos, HideBoardForAppear, MapAppear, MapDisappear, eraseMapBoard, DealEndGame,
                          ShowLevelSuccess, ResultAnmiEndCallBack, EndGame, FinishGame, ExitMap, ExitChallengeMap,
                          ShowWeeklySuccess, FinishChallenge, SkipBonusMode, DoSkipBonusMode, CheckSkipEnd, isSkipping,
                          FestivalCurrencyPosition, state, IsInBonusTime, isWaitingForInput, mapLevelType, eraseRuntime,
                          eraseMap, eraseFlow, GetTargetIndex, IsTargetDisplayFinished, SwapSucceed, SingleTapSucceed,
                          SucctionAcc, isEditor, ShowOpeningAnimation, ShowMatchBg),
                         (), ())
};

}  // namespace game
