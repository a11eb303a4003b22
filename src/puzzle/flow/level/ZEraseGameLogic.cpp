#include "puzzle/flow/level/ZEraseGameLogic.h"

#include "foundation/events/CallIfSet.h"
#include "puzzle/events/AccountEvents.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/events/ShopEvents.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/screens/ZUIManager.h"

namespace game {

void ZEraseGameLogic::registerEvents() {
    using namespace GameEvents;
    Hear<EraseGameFinish>(*this, [this](auto& finish) { OnFinish(finish); });
    Hear<GameToHome>(*this, [this](auto&) { PauseMusic(false); });
    Hear<EraseGameFailed>(*this, [this](auto&) { OnFailed(); });
    Hear<EraseTryEndGame>(*this, [this](auto& question) { OfferContinue(question); });
    GetEventComp().DefineProperty<EraseGameEnergyStatus>(
        [self = Weak(this)] { return EraseGameEnergyStatus::Create(self && self->_isUnlimitEnergy); });
}

void ZEraseGameLogic::PauseMusic(bool pause) {
    GetEventComp().Send(GameEvents::PauseMusic::Create(pause, GameEvents::WhereSwitchMusic::game));
}

void ZEraseGameLogic::OnFinish(const GameEvents::EraseGameFinish& finish) {
    const Ref<ZEraseRuntimeData> runtime = finish.runtime;
    PauseMusic(true);
    if (!finish.success || !runtime) return;
    if (ZUIManager::HasInstance()) ZUIManager::Instance().ClearDialogsTillLevel(1);
    GetEventComp().Send(GameEvents::FinishM3Level::Create(runtime->levelId));
    if (runtime->festivalCurrencyCount < 1 || !runtime->extraMapData) return;
    GetEventComp().Send(GameEvents::UserAddItem::Create(runtime->extraMapData->currencyId,
                                                        runtime->festivalCurrencyCount, "level", false, ""));
}

void ZEraseGameLogic::OnFailed() {
    if (!ZEraseManager::Instance().IsInM3()) return;
    ZEraseManager::Instance().eraseController->EndGame();
    PauseMusic(true);
}

void ZEraseGameLogic::OfferContinue(const GameEvents::EraseTryEndGame& question) {
    const Ref<ZEraseRuntimeData> runtime = question.runtime;
    const auto callback = question.callback;
    if (!runtime || runtime->goal->IsCoinGoal() || runtime->ContinueTimes() > 0) return CallIfSet(callback, false);
    TryWatchVide(*runtime, [runtime, callback](bool watched, int reward) {
        if (watched) {
            ZEventManager::Instance().Send(GameEvents::EraseIncreaseMove::Create(reward, {}, false));
            ZEventManager::Instance().Send(GameEvents::AddMoveOrTime::Create());
            runtime->increaseWatchedRvTimes();
        }
        CallIfSet(callback, watched);
    });
}

void ZEraseGameLogic::TryWatchVide(ZEraseRuntimeData&, const VideoAnswer& answer) {
    CallIfSet(answer, false, 0);
}

}  // namespace game
