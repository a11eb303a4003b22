// The controller's way from the flow's verdict to the next page, the bonus run or the result.

#include "foundation/events/ZEventManager.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/board/ZEraseMapBoard.h"

namespace game {

void ZEraseMapController::EraseEnd(EraseEndType type) {
    if (IsInBonusTime() || !_eraseRuntime->goal->IsCoinGoal()) return DealEndGame(type);
    _screen->OfferMoreTime(WhileAlive([type](ZEraseMapController& level) { level.DealEndGame(type); }));
}

void ZEraseMapController::DealEndGame(EraseEndType type) {
    const Ref<ZEraseMapController> self = this;
    const bool isChallenge = _eraseRuntime->gameMode == ZGameMode::CHALLENGE;
    if (type == EraseEndType::BONUS_TIME) {
        _state = State::BONUS_TIME;
        if (!isChallenge)
            ShowLevelSuccess(WhileAlive([](ZEraseMapController& level) { level.eraseFlow().EnterBonusMode(); }));
        return;
    }

    const bool success = type == EraseEndType::SUCCESS;
    const bool goesOn = success && _eraseRuntime->HasNextPage();
    const bool isYetToBeCheered = success && !goesOn && !IsInBonusTime();
    EndGame();
    if (_isSkipping) return;
    if (isYetToBeCheered) {
        if (!isChallenge) ShowLevelSuccess(WhileAlive([](ZEraseMapController& level) { level.FinishGame(true); }));
        return;
    }
    ZEventManager::Instance().Send(GameEvents::GameMatchWaitForInput::Create());
    if (_isReleased) return;
    if (goesOn) return NextPage();
    if (!isChallenge) FinishGame(success);
}

void ZEraseMapController::ShowLevelSuccess(std::function<void()> goOn) {
    using namespace GameEvents;
    const Ref<ZEraseMapController> self = this;
    ZEventManager& bus = ZEventManager::Instance();
    switch (mapLevelType()) {
        case ZMapLevelType::KING:
            return _screen->CompleteStory(WhileAlive([](ZEraseMapController& level) { level.FinishGame(true); }));
        case ZMapLevelType::STORY: return bus.Send(EraseExitGame::Create(_eraseRuntime));
        case ZMapLevelType::Unlock: return bus.Send(EraseGameFinish::Create(_eraseRuntime, true, false, true, true));
        default: break;
    }
    SucctionAcc =
        WhileAlive([goOn](ZEraseMapController& level) { level._screen->ShowSuccessDialog(goOn ? goOn : [] {}); });
    _screen->ShowResult(WhileAlive([](ZEraseMapController& level) { level.ResultAnmiEndCallBack(); }));
    if (_isReleased) return;
    bus.Send(EraseGirlAction::Create());
    bus.Send(GameSuccessAction::Create());
}

void ZEraseMapController::ResultAnmiEndCallBack() {
    if (const auto openDialog = std::exchange(SucctionAcc, {})) openDialog();
}

void ZEraseMapController::EndGame() {
    if (!_eraseRuntime->hasEnded()) _eraseRuntime->End();
    _state = State::ENDED;
}

void ZEraseMapController::FinishGame(bool success) {
    ZEraseManager::Instance().OnMoveChangedAction = nullptr;
    _screen->Finish(WhileAlive([success](ZEraseMapController& level) { level.ExitMap(success); }));
}

void ZEraseMapController::ExitMap(bool success) {
    ZEventManager::Instance().Send(GameEvents::EraseGameFinish::Create(_eraseRuntime, success, success, true, true));
}

void ZEraseMapController::ExitChallengeMap(bool success) {
    const auto report = WhileAlive([success](ZEraseMapController& level) {
        ZEventManager::Instance().Send(GameEvents::EraseChallengeFinish::Create(level._eraseRuntime, success));
    });
    if (!success) return report();
    _screen->PopDisplays(true);
    MapDisappear(report);
}

// Skipping the bonus run

engine::RoutineHandle ZEraseMapController::SkipBonusMode(Component& host, bool mapDisappear, bool closeGameUi) {
    return host.StartRoutine(Skip(this, mapDisappear, closeGameUi));
}

engine::Routine ZEraseMapController::Skip(Ref<ZEraseMapController> level, bool mapDisappear, bool closeGameUi) {
    constexpr int mostTicks = 7000, ticksPerFrame = 20;
    const auto runs = [&level] { return level->IsInBonusTime() && !level->_isReleased; };
    if (!runs() || std::exchange(level->_isSkipping, true)) co_return;

    // Also when the routine is stopped, or a tick throws.
    struct Finish {
        ZEraseMapController& level;
        ~Finish() {
            level._skipSimFinished = true;
            level.CheckSkipEnd();
        }
    } finish{*level};

    ZEraseFlow& flow = level->eraseFlow();
    if (level->eraseMapBoard()) level->eraseMapBoard()->dropDriver().ClearAllDrop();
    flow.prefinedAnim().isEmptyAnim = true;
    if (flow.isBonusModeWaiting()) flow.EnterBonusMode();
    level->DoSkipBonusMode(mapDisappear, closeGameUi);

    for (int ticks = 0; runs() && ticks < mostTicks;) {
        const bool waits = !level->_skipAnimFinished;
        for (int left = waits ? ticksPerFrame : 1; left > 0 && runs(); --left, ++ticks) flow.timeline().Tick();
        if (waits) co_await engine::NextFrame();
    }
}

void ZEraseMapController::DoSkipBonusMode(bool mapDisappear, bool closeGameUi) {
    _screen->PopDisplays(closeGameUi);
    if (mapDisappear) MapDisappear({});
    if (_eraseRuntime->gameMode != ZGameMode::NORMAL) return;
    _screen->SkipSuccessDialog(WhileAlive([](ZEraseMapController& level) {
        level._skipAnimFinished = true;
        level.CheckSkipEnd();
    }));
}

void ZEraseMapController::CheckSkipEnd() {
    if (!_skipSimFinished || !_skipAnimFinished || _isReleased || std::exchange(_isSkipEnded, true)) return;
    if (ZEventManager::HasInstance()) ExitMap(true);
}

}  // namespace game
