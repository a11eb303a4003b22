// The controller's way from the flow's verdict to the next page, the bonus run or the result.

#include "foundation/events/ZEventManager.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/flow/level/ZEraseManager.h"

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
    bus.Send(EraseGirlAction::Create());
    bus.Send(GameSuccessAction::Create());
}

void ZEraseMapController::ResultAnmiEndCallBack() {
    if (const auto openDialog = SucctionAcc) openDialog();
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

}  // namespace game
