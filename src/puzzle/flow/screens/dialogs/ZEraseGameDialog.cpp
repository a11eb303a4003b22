/*
 * Puts a running puzzle level on screen and turns player input into requests to it. Init binds the
 * controller and its runtime data, and what reads the level goes through Runtime(), so Init has to
 * come first. After that, updates arrive from two sides: bus events, wired up in ListenToBus, and
 * the runtime's move event, which leads through MoveChanged to SetMoveText. Booster buttons are
 * pooled across plays, and boosterId decides whether the level stays paused when the dialog is
 * uncovered. The character alternates between a self-renewing idle chain and moods that interrupt
 * it.
 */
#include "puzzle/flow/screens/dialogs/ZEraseGameDialog.h"

#include "config/Language.h"
#include "engine/canvas/Canvas.h"
#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "engine/widgets/layout/Container.h"
#include "foundation/events/ZGameEventComponent.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "foundation/text/Parse.h"
#include "map/framework/camera/MainCameraManager.h"
#include "puzzle/core/framework/ZLocalizationManager.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/events/PromptEvents.h"
#include "puzzle/flow/level/ZEraseMapController.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/screens/ZLocalizeLabel.h"
#include "ui/root/UIManager.h"

namespace game {
namespace {

// The shadow camera is off from OnStarted until OnDestroyed. Without a camera manager the call
// does nothing.
void ShowShadows(bool shown) {
    if (MainCameraManager* cameras = MainCameraManager::Instance()) cameras->ActiveShadowCamera(shown);
}

std::string_view MisuseCodeOf(std::string_view booster) {
    if (booster == ZEraseDefine::BOOSTER_IN_ONE_ERASE || booster == ZEraseDefine::BOOSTER_IN_LINE_ERASE)
        return "TID_CODE_ONE_INCORRECT_USE";
    return booster == ZEraseDefine::BOOSTER_IN_BOMB_SET ? "TID_CODE_BOMB_INCORRECT_USE" : "";
}

}  // namespace

void ZEraseGameDialog::OnCreated() {
    sendPushEvent = false;
    auto* panel = sceneObject->Get<engine::Panel>();
    if (panel && UIManager::instance()) panel->Anchor(UIManager::instance()->matchLayer->sceneObject, 0, 0, 0, 0);
}

void ZEraseGameDialog::OnEnabled() {
    if (returnButton) returnButton->onClick.Add(this, &ZEraseGameDialog::ReturnBtnClickEvent);
}

void ZEraseGameDialog::OnDisabled() {
    // Clear drops every listener of the button, not just this dialog's, so a handler added
    // elsewhere is lost on disabling too. It balances the Add in OnEnabled; otherwise each
    // re-enabling would add another handler and one click would end the game several times.
    if (returnButton) returnButton->onClick.Clear();
}

void ZEraseGameDialog::OnStarted() {
    ListenToBus();
    // On a first play the button list is still empty, so Init skips the boosters and they are
    // built here, provided Init has already run.
    if (_controller) InitBooster();
    ShowShadows(false);
    ShowPart(maskObj, true);
}

void ZEraseGameDialog::OnDestroyed() {
    // The move callback and the idle timer hold a bare this, so both are stopped before the dialog
    // goes.
    _moveChanged.End();
    _girlGoesOn.Cancel();
    ShowShadows(true);
}

// The sand of AddCollectTarget is added by LevelScreen, which is there without a display too.
void ZEraseGameDialog::ListenToBus() {
    using namespace GameEvents;
    Hear<GoldMultiply>(*this, [this](auto& event) { ShowMultiplier(event.multiply); });
    // Remembers what is left when the event arrives, as the start from which MoveChanged lets the
    // limit count up.
    Hear<AddMoveOrTime>(*this, [this](auto&) { from = LimitDisplay::Left(Runtime()); });
    Hear<BonusModeAddCoin>(*this, [this](auto& event) {
        if (event.element && event.zEraseFlow) AddBonusCoins(*event.element, *event.zEraseFlow);
    });
    Hear<EraseGirlAction>(*this, [this](auto&) {
        // The swap needs both objects; if one is missing, the targets stay in view and only the
        // cheer plays. Init swaps them back for the next play.
        if (commonTargetObj && coinTargetObj) {
            commonTargetObj->SetActive(false);
            coinTargetObj->SetActive(true);
        }
        PlayTopGirlSuccessAnim();
    });
    Hear<EraseIncreaseTargetDisplay>(*this, [this](auto& event) { IncreaseTargetDisplay(event.target); });
    Hear<EraseSyncTargetNeedDisplay>(*this, [this](auto& event) { SyncTargetDisplay(event.target); });
    Hear<EraseFestivalCurrency>(*this, [this](auto&) {
        // The count goes on growing after EraseHideFestivalCurrency, but the label is then no
        // longer written from here.
        AddWrapping(_festivalCurrencyCount, 1);
        if (!_festivalFlyCompleted) SetPartNumber(festivalText, _festivalCurrencyCount);
    });
    Hear<EraseHideFestivalCurrency>(*this, [this](auto&) {
        _festivalFlyCompleted = true;
        SetPartNumber(festivalText, 0);
    });
    // This event is a question: the handler writes its answer into the event for the sender to
    // read.
    Hear<GetChallengeRecomendUI>(*this, [this](auto& event) { event.component = TransformOf(challengeTicket); });
    Hear<EraseIncreaseMove>(*this, [this](auto&) { PlayTopGirlIdleAnim(); });
    Hear<EraseGameFinish>(*this, [this](auto& event) {
        if (!event.success && event.ExecuteFailAction) PlayTopGirlFailAnim();
    });
}

void ZEraseGameDialog::Init(ZEraseMapController& level) {
    _controller = &level;
    _runtime = &level.eraseRuntime();
    _moveChanged = _runtime->MoveChangeEvent.Add([this] { MoveChanged(); });

    // Also what a play before has left.
    ShowPart(boosterTemplate, false);
    ShowPart(coinTargetObj, false);
    ShowPart(commonTargetObj, true);
    SetPartNumber(coinNum, curCoinNum = 0);
    _cheeredTargets.clear();
    if (returnButton) returnButton->SetInteractive(true);
    // A filled list means that an earlier play built the buttons, so they are set up again for
    // this level. This also disarms a booster left over from that play.
    if (!boosterBtnList.empty()) InitBooster();

    UpdateNewLevel();
    PlayTopGirlIdleAnim();
    ShowPart(left, true);
    SetPartText(leftLabel, Language::GetContent("minipuzzleTopTips01"));
    SetPartText(rightLabel, Language::GetContent("minipuzzleTopTips02"));
    if (_runtime->gameMode == ZGameMode::CHALLENGE) {
        // The label test is nested so that a challenge without a stageLabel does not fall through
        // and show a level number instead.
        if (stageLabel) ZLocalizeLabel::SetText(*stageLabel, "TID_CODE_STAGE_NUM", _runtime->stageId);
    } else if (levelLabel) {
        ZLocalizeLabel::SetText(*levelLabel, "TID_CODE_LEVEL", _runtime->levelId);
    }
    InitFestival();
}

void ZEraseGameDialog::UpdateNewLevel() {
    ShowMode();
    MoveChanged();
    InitTarget();
}

void ZEraseGameDialog::ShowMode() {
    for (SceneObject* part : {normal, normalTitle}) ShowPart(part, Runtime().gameMode == ZGameMode::NORMAL);
    for (SceneObject* part : {challenge, challengeTitle}) ShowPart(part, Runtime().gameMode == ZGameMode::CHALLENGE);
    ShowPart(limitLabelMove, Runtime().mode() == ZMapMode::MOVE);
    ShowPart(limitLabelTime, Runtime().mode() == ZMapMode::TIME);
}

void ZEraseGameDialog::SetHide(bool hide) {
    ShowPart(content, !hide);
}

ZEraseMapController* ZEraseGameDialog::controller() const {
    return _controller;
}

// Hands out the shared level data itself, not a copy, so changes made through it are seen by the
// controller as well.
ZEraseRuntimeData& ZEraseGameDialog::Runtime() const {
    if (!_runtime) throw std::logic_error("The display shows no level yet");
    return *_runtime;
}

void ZEraseGameDialog::OnLoseTop() {
    ZGameDialogBase::OnLoseTop();
    if (_controller) _controller->Pause(true);
}

void ZEraseGameDialog::OnBecomeTop(bool fromPush) {
    ZGameDialogBase::OnBecomeTop(fromPush);
    if (!_controller) return;
    // Resume lifts the pause from OnLoseTop, and an armed booster then pauses again. In the
    // opposite order the level would run on while boosterId is still set.
    _controller->Resume();
    if (!boosterId.empty()) _controller->Pause(false);  // it still waits for its cell
}

void ZEraseGameDialog::ReturnBtnClickEvent() {
    HotFixUtilHelper::Tell("UpdateFacade::AddFrameUpdatorsWhenLeaveBattle");
    ShowPart(UIContainer::uiRoot, true);
    // Only asks for the end of the game, passing the runtime along. This method neither pops the
    // dialog nor stops the level itself.
    GetEventComp().Send(GameEvents::EraseTryEndGame::Create(_runtime, {}));
    HotFixUtilHelper::Tell("EventCoverManager::ClearRemoveData");
}

// Callers must expect null: for a part the template lacks, and for an Anchor value without a case
// here.
Transform* ZEraseGameDialog::GetAnchor(Anchor anchor) const {
    switch (anchor) {
        case Anchor::Hummer: return Hummer;
        case Anchor::FlyTargetContainer: return FlyTargetContainer;
        case Anchor::EnergyPos: return EnergyPos;
        case Anchor::limitLabelMove: return TransformOf(limitLabelMove);
        case Anchor::limitLabelTime: return TransformOf(limitLabelTime);
        case Anchor::coinTargetIcon: return coinTargetIcon ? coinTargetIcon->transform.Get() : nullptr;
    }
    return nullptr;
}

// The limit

void ZEraseGameDialog::MoveChanged() {
    // The limit display chooses between the two callbacks: a plain value goes to SetMoveText, a
    // step of a count to ShowCountStep.
    _limit.Update(
        *this, Runtime(), from, [this](int value) { SetMoveText(value); },
        [this](LimitDisplay::Step step) { ShowCountStep(step); });
}

void ZEraseGameDialog::ShowCountStep(LimitDisplay::Step step) {
    // Both operands are converted first, since whole-number division would give 0 for every step
    // before the last. Counting time from 10 to 25, step 2 of 4 has share 0.5 and shows 17, cut
    // from 17.5. Moves ignore the share and rise by one per step, so the same step shows 12.
    const float share = float(step.index) / float(step.count);
    SetMoveText(Runtime().mode() == ZMapMode::TIME
                    ? engine::Truncate(engine::Lerp(float(step.from), float(step.to), share))
                    : step.from + step.index);
    ShowPart(fxMove, true);
    if (fxMove) Burst(fxMove->FirstBelow<engine::ParticleSystem>(true));
    ZPredefinedAnim::PlayAudio("m_add_steps");
}

void ZEraseGameDialog::SetMoveText(int value) {
    const ZEraseRuntimeData& runtime = Runtime();
    if (runtime.gameMode == ZGameMode::NORMAL) {
        if (runtime.mode() == ZMapMode::MOVE) SetPartNumber(limitLabelMove, value);
        // A time of 75 shows as "1 : 15". The lower bound keeps a slightly negative rest from
        // printing a minus sign in the seconds: -5 gives "0 : 00".
        if (runtime.mode() == ZMapMode::TIME)
            SetPartText(limitLabelTime, fmt::format("{} : {:02}", value / 60, std::max(value % 60, 0)));
        return;
    }
    SetPartNumber(challengeMove, value);
    // Used moves are shown as a negative number, 3 as -3. The cast stands before the minus so that
    // the negation is done in 64 bits.
    SetPartNumber(challengeUsedMove, -int64_t(runtime.moveUsed));
    // The label itself is the memory of the last value, so it must be read before it is
    // overwritten below. With "5" on it and 4 recommended moves left, the clip plays; with text
    // that is no number, or no label, the -1 keeps it still.
    const int shown = challengeTicket ? TryParse<int>(challengeTicket->Text()).value_or(-1) : -1;
    if (shown >= 0 && shown != runtime.recommendMoveLeft) Replay(ticketReduce, "ticket_reduce");
    SetPartNumber(challengeTicket, runtime.recommendMoveLeft);
}

// Boosters

void ZEraseGameDialog::InitBooster() {
    if (!boosterTemplate) return;
    // The list is a copy, so filtering and sorting leave the table's own order alone. Only ids
    // that begin with "in" stay, and rows of equal Order keep their table sequence.
    std::vector<Ref<BoosterRow>> rows = ZTableManager::Instance().GetBooster().entries();
    std::erase_if(rows, [](const Ref<BoosterRow>& row) { return !row->Id.starts_with("in"); });
    std::ranges::stable_sort(rows, {}, [](const Ref<BoosterRow>& row) { return row->Order; });

    for (size_t place = 0; place < rows.size(); ++place) {
        // Buttons are matched to rows by place. A first play with four rows makes four copies of
        // the template; a replay with the same four makes none and only initialises them again.
        if (place == boosterBtnList.size()) {
            auto* button = engine::World::Copy(*boosterTemplate->sceneObject, boosterGrid)->Get<ZM3BoosterBtn>();
            if (button->choose) button->choose->name = fmt::format("choose {}", place);
            boosterBtnList.emplace_back(button);
        }
        // A booster that the level hides still keeps its button and is initialised, so places in
        // the list and rows stay in step.
        ShowPart(boosterBtnList[place], !Runtime().mapData().levelProperty.CheckPropIsHide(rows[place]->Id));
        boosterBtnList[place]->Init(*this, rows[place].Get(), _controller->isEditor);
    }
    boosterId.clear();
    SetMaskDisable();
    // Laid out last, once it is settled which buttons are shown.
    if (auto* row = boosterGrid ? boosterGrid->sceneObject->Get<engine::Container>() : nullptr) row->Reposition();
}

ZM3BoosterBtn* ZEraseGameDialog::GetBoosterBtnById(std::string_view id) const {
    for (ZM3BoosterBtn* button : boosterBtnList) {
        if (button && button->boosterId == id) return button;
    }
    return nullptr;
}

Vector3 ZEraseGameDialog::GetHummerPos() const {
    // Falls back to the dialog's own position when there is no button yet or the first one has
    // gone.
    const Component* first = boosterBtnList.empty() ? nullptr : boosterBtnList[0].Get();
    return (first ? first : this)->transform->Position();
}

// The id is taken by value because it is read again for the tip after the button has finished; a
// reference to boosterId could have changed by then.
void ZEraseGameDialog::FinishBooster(std::string id, bool dontShowTip) {
    if (ZM3BoosterBtn* button = GetBoosterBtnById(id)) button->FinishBooster();
    if (dontShowTip) return;
    GetEventComp().Send(
        GameEvents::PromptShowTip::Create(ZLocalizationManager::Instance().Translate(MisuseCodeOf(id))));
}

void ZEraseGameDialog::SetOtherBoosterMask(std::string_view id, bool enable) {
    // Loops over a copy, so the iteration holds even if SetMask leads to a change of
    // boosterBtnList.
    for (ZM3BoosterBtn* button : std::vector(boosterBtnList)) {
        if (button && button->boosterId != id) button->SetMask(enable);
    }
}

void ZEraseGameDialog::SetSortingLayer(const std::string& layer) {
    if (auto* panel = sceneObject->Get<engine::Panel>()) panel->sortingLayer = layer;
    if (auto* canvas = sceneObject->Get<engine::Canvas>()) canvas->sortingLayer = layer;
}

// The character

GirlIdleState ZEraseGameDialog::CalculateProb(const std::vector<GirlAnim>& states) {
    return ChooseByProb(states).girlState;
}

void ZEraseGameDialog::PlayTopGirlIdleAnim() {
    if (!girlIconSkeleton || girlIdleStates.empty()) return;
    // These names must match the moods given to PlayGirlMood. While one of them loops, calls for
    // the idle animation are ignored.
    if (const std::string now = girlIconSkeleton->Current(); now == "xiyue" || now == "jusang") return;
    _girlGoesOn.Cancel();
    // The enumerator's name is used as the clip's name, so renaming a GirlIdleState value changes
    // which clip is requested.
    girlIconSkeleton->SetAnimation(0, engine::EnumName(CalculateProb(girlIdleStates)), false);
    _girlIdleEnded = girlIconSkeleton->complete.Add(
        [this](int) { engine::Timer::Schedule(_girlGoesOn, 0, [this] { PlayTopGirlIdleAnim(); }); });
}

void ZEraseGameDialog::PlayGirlMood(std::string mood) {
    if (!girlIconSkeleton) return;
    // Without this, the end of the mood's opening clip would count as the end of an idle clip and
    // restart the idle chain.
    _girlIdleEnded.End();
    girlIconSkeleton->SetAnimation(0, mood + "chufa", false);
    // For "xiyue", "xiyuechufa" plays once and "xiyue" loops after the delay. The callback holds
    // the skeleton rather than this, and checks that it still exists.
    engine::Timer::Schedule(_girlGoesOn, 2, [girl = girlIconSkeleton, mood] {
        if (girl) girl->SetAnimation(0, mood, true);
    });
}

}  // namespace game
