#include "puzzle/flow/screens/ZM3BoosterBtn.h"

#include "engine/input/Collider.h"
#include "foundation/components/BehaviourExt.h"
#include "foundation/io/PathUtil.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/BoosterEvents.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/flow/level/ZEraseMapController.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/screens/dialogs/ZEraseGameDialog.h"

namespace game {
namespace {

constexpr float unlockSeconds = 1.9f;
constexpr std::string_view chooseSound = "m_pre_booster_choose";

Ref<ZEraseMapController> LevelOf(const Weak<ZEraseGameDialog>& dialog) {
    if (!dialog || !dialog->controller()) throw std::logic_error("The booster's button belongs to no level");
    return dialog->controller();
}

}  // namespace

void ZM3BoosterBtn::OnEnabled() {
    if (button) button->onClick.Add(this, &ZM3BoosterBtn::OnButtonClick);
}

// The wait of DoAnimation ends with the object's activity.
void ZM3BoosterBtn::OnDisabled() {
    if (button) button->onClick.Clear();
    SetAnimationPlaying(false);
}

void ZM3BoosterBtn::OnStarted() {
    Hear<GameEvents::BoosterChange>(*this, [this](auto& change) {
        if (change.boosterId != boosterId) return;
        if (change.changeCount > 0) Animate("add");
        UpdateBooster(false);
    });
    Hear<GameEvents::GameTargetDisplayDialogClosed>(*this, [this](auto&) { UpdateBooster(true); });
}

void ZM3BoosterBtn::Init(ZEraseGameDialog& dialog, BoosterRow* row, bool isEditor) {
    if (!row) return;
    _dialog = &dialog;
    _isEditor = isEditor;
    _boosterButtonPressed = false;
    boosterId = row->Id;
    SetPartSprite(icon, PathUtil::GetFileNameWithoutExtension(row->Resource));
    SetUsing(false);
    SetMask(false);
    UpdateBooster(false);
}

void ZM3BoosterBtn::UpdateBooster(bool targetDisplayDialogClosed) {
    if (!_dialog || !_dialog->controller()) return;
    _boosterNum = _dialog->controller()->eraseRuntime().GetBoosterRemainNum(boosterId);
    if (_isEditor) {
        SetPartNumber(num, _boosterNum);
        ShowPart(NumPanel, _boosterNum > 0);
        ShowPart(buy, _boosterNum < 1);
        return;
    }
    Animate(targetDisplayDialogClosed ? "unlock" : "lock");
    if (targetDisplayDialogClosed) DoAnimation(unlockSeconds);
}

void ZM3BoosterBtn::OnButtonClick() {
    if (_isAnimationPlaying || !LevelOf(_dialog)->CanUserBooster()) return;
    ZPredefinedAnim::PlayAudio(chooseSound);
    const BoosterRow* row = ZTableManager::Instance().GetBoosterByID(boosterId);
    if (!row) return;
    if (_boosterNum < 1 && row->BuyAble == 1) return BuyBooster();
    _boosterButtonPressed ? FinishBooster() : StartBooster(0);
}

void ZM3BoosterBtn::OnExpandButtonClick(int index) {
    if (_isAnimationPlaying) return;
    ZPredefinedAnim::PlayAudio(chooseSound);
    StartBooster(index);
}

void ZM3BoosterBtn::StartBooster(int itemIndex) {
    const Ref<ZEraseMapController> level = LevelOf(_dialog);
    Animate("select");
    SetUsing(_boosterButtonPressed = true);
    _dialog->SetBoosterMask();
    _dialog->boosterId = boosterId;
    level->OnBooster(boosterId, itemIndex);
    _dialog->SetOtherBoosterMask(boosterId, true);
    if (boosterId != ZEraseDefine::BOOSTER_IN_SHUFFLE) return Pause(false);

    Animate("click");
    const bool used = level->BoosterTapElement(ZCoordinate::zero);
    if (used && !Destroyed()) GetEventComp().Send(GameEvents::UseBoosterItemDone::Create(true, boosterId));
    if (!Destroyed()) FinishBooster();
}

void ZM3BoosterBtn::FinishBooster() {
    const Ref<ZEraseMapController> level = LevelOf(_dialog);
    if (boosterId != ZEraseDefine::BOOSTER_IN_SHUFFLE) Animate("idle");
    SetUsing(_boosterButtonPressed = false);
    UpdateBooster(false);
    _dialog->SetMaskDisable();
    _dialog->boosterId.clear();
    level->OnEndBooster();
    _dialog->SetOtherBoosterMask(boosterId, false);
    Resume();
}

// The answer may come when the button has gone.
void ZM3BoosterBtn::BuyBooster() {
    const Ref<ZEraseRuntimeData> runtime = &LevelOf(_dialog)->eraseRuntime();
    const auto bought = [self = Weak(this), runtime, id = boosterId](int buyNum, int cost) {
        runtime->OnBuyBooster(id, buyNum, cost);
        if (self) self->UpdateBooster(false);
    };
    GetEventComp().Send(GameEvents::EraseBuyBooster::Create(runtime, boosterId, bought));
}

void ZM3BoosterBtn::SetMask(bool enable) {
    ShowPart(mask, enable);
    if (auto* collider = button ? button->sceneObject->Get<engine::Collider>() : nullptr) collider->SetEnabled(!enable);
}

void ZM3BoosterBtn::SetUsing(bool isUsing) {
    ShowPart(choose, isUsing);
}

void ZM3BoosterBtn::Pause(bool disableInput) {
    if (_dialog && _dialog->controller()) _dialog->controller()->Pause(disableInput);
}

void ZM3BoosterBtn::Resume() {
    if (_dialog && _dialog->controller()) _dialog->controller()->Resume();
}

void ZM3BoosterBtn::DoAnimation(float duration) {
    SetAnimationPlaying(BehaviourExt::Delay(*this, duration, [this] { SetAnimationPlaying(false); }).Running());
}

void ZM3BoosterBtn::SetAnimationPlaying(bool isPlaying) {
    _isAnimationPlaying = isPlaying;
    if (button) button->SetEnabled(!isPlaying);
}

void ZM3BoosterBtn::Animate(std::string_view state) {
    Replay(ani, fmt::format("UI_game_booster_{}", state));
}

}  // namespace game
