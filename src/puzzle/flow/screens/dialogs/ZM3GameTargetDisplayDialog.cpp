#include "puzzle/flow/screens/dialogs/ZM3GameTargetDisplayDialog.h"

#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/screens/ZLocalizeLabel.h"

namespace game {

void ZM3GameTargetDisplayDialog::Init(ZEraseRuntimeData& runtime, bool isEditor) {
    const bool isCoinLevel = runtime.goal->IsCoinGoal();
    _isEditor = isEditor;
    ShowPart(normalLevelRoot, !isCoinLevel);
    ShowPart(coinLevelRoot, isCoinLevel);
    ShowPart(gemIcon, isCoinLevel);
    isCoinLevel ? InitCoinLevel(runtime.levelId) : InitNormalLevel(runtime);
    _portraitAnimation = isCoinLevel ? coinAnimation : targetAnimation;
    PlayOpenAnimation();
    if (!_hasAppeared || !_autoContinue) return;
    After(0, [self = Weak(this)] {
        if (self) self->OnClose();
    });
}

void ZM3GameTargetDisplayDialog::InitNormalLevel(const ZEraseRuntimeData& runtime) {
    const std::vector<Ref<ZLevelTargetData>>& goals = runtime.goal->targets();
    for (size_t place = 0; place < targets.size(); ++place) {
        const Target slot = targets[place];
        ShowPart(slot.root, place < goals.size());
        if (place >= goals.size()) continue;
        const M3GoalRow* row = ZTableManager::Instance().GetM3GoalByID(goals[place]->target);
        slot.num->text = std::to_string(goals[place]->need);
        slot.icon->sprite = ZEraseManager::Instance().GetTargetResource(goals[place]->target);
        slot.icon->SetEnabled(bool(slot.icon->sprite));
        if (row) slot.icon->transform->SetLocalScale(Vector3::One() * row->Scale);
    }
    _autoContinue = true;
}

void ZM3GameTargetDisplayDialog::InitCoinLevel(int levelId) {
    const GameConfigRow& config = ZTableManager::Instance().Config();
    _autoContinue = levelId < config.M3CoinLevelMultiplyStart;
    if (coinDescText) {
        ZLocalizeLabel::SetText(*coinDescText,
                                _autoContinue ? "TID_UI_MULTIPLY_COINS_DESC" : "TID_UI_MULTIPLY_COINS_DESC_2");
    }
    for (int place = 0; place <= config.M3CoinLevelMultiplyRatioCount && place < std::ssize(btnX); ++place) {
        ShowPart(btnX[place], !_autoContinue);
        if (!_autoContinue && place > 0)
            gemText.at(place - 1)->text = std::to_string(config.GetM3CoinLevelMultiplyGemByIndex(place - 1));
    }
}

void ZM3GameTargetDisplayDialog::PlayOpenAnimation() {
    if (!_portraitAnimation) return;
    _portraitAnimation->SetAnimation(0, "open", false);
    _portraitOpened = _portraitAnimation->complete.Add([portrait = _portraitAnimation](int) {
        if (portrait->Current() == "open") portrait->SetAnimation(0, "idle", true);
    });
}

void ZM3GameTargetDisplayDialog::Buy(int index) {
    if (_isEditor || _isLeaving) return OnClickX1();
    ZPredefinedAnim::PlayAudio("ui_purchase");
    Choose(ZTableManager::Instance().Config().GetM3CoinLevelMultiplyRatioByIndex(index));
}

void ZM3GameTargetDisplayDialog::Choose(int multiply) {
    if (_isLeaving) return;
    GetEventComp().Send(GameEvents::GoldMultiply::Create(multiply));
    OnClose();
}

void ZM3GameTargetDisplayDialog::OnLoseTop() {
    ShowPart(_portraitAnimation, false);
}

void ZM3GameTargetDisplayDialog::OnBecomeTop(bool) {
    TryShowBanner();
    ShowPart(_portraitAnimation, true);
}

void ZM3GameTargetDisplayDialog::OnAppearFinished() {
    ZGameDialogBase::OnAppearFinished();
    _hasAppeared = true;
    if (_autoContinue) OnClose();
}

void ZM3GameTargetDisplayDialog::OnClose() {
    if (std::exchange(_isLeaving, true)) return;
    if (_portraitAnimation) _portraitAnimation->SetAnimation(0, "close", false);
    PlayThen("UI_Target_disappear", [self = Weak(this)] {
        if (self) self->CloseDialog();
    });
}

}  // namespace game
