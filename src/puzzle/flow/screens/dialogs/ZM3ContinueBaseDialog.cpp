#include "puzzle/flow/screens/dialogs/ZM3ContinueBaseDialog.h"

#include "foundation/events/CallIfSet.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/screens/ZUIManager.h"

namespace game {

void ZM3ContinueBaseDialog::Init(ZEraseRuntimeData& runtime, Answer answer) {
    runtimeData = &runtime;
    callback = std::move(answer);
}

// Only once: a second click would ask while the level is still paused. The answer may come when the dialog has gone.
void ZM3ContinueBaseDialog::OnClose() {
    if (!dialogManager || !dialogManager->IsDialogShow(this)) return;
    dialogManager->PopDialog(this, [self = Ref(this)] {
        ZEventManager::Instance().Send(GameEvents::EraseTryEndGame::Create(
            self->runtimeData, [self](bool continuePlay) { self->DoCallback(continuePlay); }));
    });
}

void ZM3ContinueBaseDialog::DoCallback(bool continuePlay) {
    CallIfSet(std::exchange(callback, {}), continuePlay);
}

void ZGameGoldLevelAddTimeDialog::Init(ZEraseRuntimeData& runtime, Answer answer) {
    ZM3ContinueBaseDialog::Init(runtime, std::move(answer));
    ShowPart(booster, false);
    ShowPart(plus, false);
    if (boosterRoot) boosterRoot->SetLocalScale({1, 1, 0});
    ShowPart(goldX1, runtime.glodMultiply == 1);
    ShowPart(goldX2, runtime.glodMultiply == 2);
    ShowPart(goldX3, runtime.glodMultiply != 1 && runtime.glodMultiply != 2);
}

}  // namespace game
