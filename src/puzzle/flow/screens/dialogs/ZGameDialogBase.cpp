/*
 * Runs the opening and closing of a dialog as a chain: OnPush leads to Appear and OnPop to
 * Disappear, and both hand their closing steps to PlayThen. That runs them at once when there is
 * no clip to wait for, or else leaves them to a delay. Because a dialog can be destroyed during
 * that delay, the steps hold a Ref to it and ask Destroyed() before using it as a live object.
 * CloseDialog starts the way out by asking the manager to pop it.
 */
#include "puzzle/flow/screens/dialogs/ZGameDialogBase.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/RectTransform.h"
#include "engine/core/Log.h"
#include "foundation/components/BehaviourExt.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/events/ZGameEventComponent.h"
#include "platform/ZPlatformUtils.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/flow/screens/ZUIManager.h"
#include "resources/ResourceFacade.h"

namespace game {

bool ZBackButton::IsValid() const {
    return !onlyWhenVisible || sceneObject->ActiveInHierarchy();
}

float ZGameDialogBase::OnPush(Action callback) {
    // Has to come before Appear, which reads openAnimName.
    InitAnimation();
    _isClosing = false;
    Sound(openSound);
    return Appear([this, callback] {
        CallIfSet(callback);
        TryShowBanner();
    });
}

float ZGameDialogBase::OnPop(Action callback) {
    Sound(closeSound);
    TryHideBanner();
    return Disappear(std::move(callback), true);
}

void ZGameDialogBase::OnBackKey() {
    // Only the first mark found counts. If it is not valid or has no canvas button, the key does
    // nothing and no other mark is tried.
    const auto* mark = ZGame::GameUtils::FindChildTypeRecursive<ZBackButton>(*transform);
    auto* button = mark && mark->IsValid() ? mark->sceneObject->Get<engine::CanvasButton>() : nullptr;
    if (button) engine::NotifyAs(*button, button->onClick, button->calls);
}

void ZGameDialogBase::SetVisible(bool isVisible) {
    sceneObject->SetActive(isVisible);
    OnVisible(isVisible);
}

float ZGameDialogBase::Appear(Action callback) {
    SetVisible(true);
    return PlayThen(openAnimName, [self = Ref(this), callback] {
        if (self->Destroyed()) return;
        CallIfSet(callback);
        // Asked a second time because the callback itself may destroy the dialog.
        if (!self->Destroyed()) self->OnAppearFinished();
    });
}

float ZGameDialogBase::Disappear(Action callback, bool needDestroy) {
    // A hidden dialog skips its closing clip, and PlayThen then finishes within this call.
    _isClosing = !closeAnimName.empty() && sceneObject->ActiveInHierarchy();
    // The Ref keeps the component usable for the flag and events after its object is destroyed.
    // The flag is cleared before the events are raised, so listeners see isClosing() as false;
    // plays keeps its earlier value for the test below.
    return PlayThen(_isClosing ? closeAnimName : "", [self = Ref(this), callback, needDestroy, plays = _isClosing] {
        if (needDestroy) {
            ResourceFacade::Destroy(self->sceneObject);
        } else if (!self->Destroyed()) {
            self->SetVisible(false);
        }
        self->_isClosing = false;
        if (plays) self->OnDisappearFinished();
        CallIfSet(callback);
        self->CallCloseEvent();
    });
}

float ZGameDialogBase::PlayThen(const std::string& clip, Action step) {
    const float seconds = clip.empty() ? 0 : PlayAnimation(clip);
    // With a clip of 0.3 seconds the step is delayed and 0.3 returned; with length 0 the step has
    // already run when the caller gets the result.
    seconds > 0 ? After(seconds, std::move(step)) : step();
    return seconds;
}

Component& ZGameDialogBase::Waiter() {
    return dialogManager ? static_cast<Component&>(*dialogManager) : *this;
}

void ZGameDialogBase::After(float seconds, Action step) {
    BehaviourExt::Delay(Waiter(), seconds, std::move(step));
}

void ZGameDialogBase::CloseDialog() {
    // Keeps the dialog alive until the end of this method, even if a listener or the pop lets go
    // of the last other reference.
    const Ref<ZGameDialogBase> self = this;
    engine::Guarded([this] { ClosedBeginEvent.Raise(); });  // else it would stay, and keep the touches from the board
    if (ZUIManager::HasInstance()) ZUIManager::Instance().PopDialog(this);
}

void ZGameDialogBase::PlaySound(std::string name) {
    GetEventComp().Send(GameEvents::PlaySound::Create(std::move(name), 1, {}, false));
}

void ZGameDialogBase::Sound(GameEvents::ButtonSound sound) {
    if (sound != GameEvents::ButtonSound::None) GetEventComp().Send(GameEvents::PlaySound::Create(sound));
}

std::string ZGameDialogBase::InitAnimClip(engine::AnimationClip* clip) {
    if (!clip) return {};
    auto* player = sceneObject->GetOrAdd<engine::ClipPlayer>();
    // Clips are known by name, so pushing the dialog again adds nothing. A different clip with a
    // name already taken is not added either, and the earlier one plays.
    if (!player->Find(clip->name)) player->Add(clip, clip->name);
    return clip->name;
}

void ZGameDialogBase::InitAnimation() {
    // Overwrites any name set before; a missing clip gives an empty name, which PlayThen takes as
    // nothing to wait for.
    openAnimName = InitAnimClip(openAnim.Get());
    closeAnimName = InitAnimClip(closeAnim.Get());
}

void ZGameDialogBase::TryShowBanner() {
    engine::Log::Info("[ZGameDialogBase.TryShowBanner] is called");
}

void ZGameDialogBase::TryHideBanner() {
    // Logs the flag's former value and clears it in the same step.
    engine::Log::Info(fmt::format("[ZGameDialogBase.TryHideBanner] is called. m_bannerShowing is {}.",
                                  std::exchange(m_bannerShowing, false)));
}

void ZGameDialogBase::AdjustBottomIfIsIPhoneX(float pixels) {
    engine::RectTransform* rect = rectTransfrom();
    // Moves only the lower edge; x is passed back unchanged because the setter takes both.
    if (rect && ZPlatformUtils::Instance().IsIPhoneX()) rect->SetOffsetMin({rect->OffsetMin().x, pixels});
}

void ZGameDialogBase::set_isIgnoreMask(bool ignores) {
    // The exchange yields the old value, so the order is rebuilt only on a real change; setting
    // true twice resets it once.
    if (std::exchange(_isIgnoreMask, ignores) != ignores && dialogManager) dialogManager->ResetOrder();
}

}  // namespace game
