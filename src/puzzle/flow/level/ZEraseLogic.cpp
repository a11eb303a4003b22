#include "puzzle/flow/level/ZEraseLogic.h"

#include "engine/time/Clock.h"
#include "foundation/events/ZGameEventComponent.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/BoosterEvents.h"
#include "puzzle/events/PromptEvents.h"
#include "puzzle/events/StoryEvents.h"
#include "puzzle/flow/level/GameScreen.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/flow/screens/ZUIManager.h"
#include "puzzle/flow/screens/dialogs/ZEraseGameDialog.h"
#include "puzzle/flow/story/SmallPuzzleStoryView.h"
#include "puzzle/view/pools/ZEraseElementPool.h"
#include "resources/ResourceFacade.h"

namespace game {

void ZEraseLogic::registerEvents() {
    using namespace GameEvents;
    const Weak<ZEraseLogic> self = this;
    ZGameEventComponent& events = GetEventComp();
    events.Listen(this, &ZEraseLogic::OnStartGame);
    events.Listen(this, &ZEraseLogic::OnStartChallenge);
    events.Listen(this, &ZEraseLogic::OnEndGame);
    events.Listen<EraseSetActionAllowed>([self](auto* allowed) {
        if (self && allowed) self->_eraseActionMask = allowed->mask;
    });
    events.Listen<IsInGame>([self](auto* question) {
        if (self && question && question->callback) std::function(question->callback)(bool(self->_eraseController));
    });
    events.Listen(this, &ZEraseLogic::OnAction);
    events.Listen<InvalidAction>([self](auto*) {
        if (self && self->_eraseController) self->_eraseController->HideTapEffect();
    });
    events.Listen(this, &ZEraseLogic::OnIncreaseMove);
}

void ZEraseLogic::ShowGameScreens() {
    makeScreen = [this](const ZEraseRuntimeData& runtime) { return PushDisplays(runtime); };
}

Ref<LevelScreen> ZEraseLogic::PushDisplays(const ZEraseRuntimeData& runtime) {
    ZUIManager& stack = ZUIManager::Instance();
    const ZMapLevelType type = runtime.mapData().levelProperty.levelType;
    stack.PopDialog(std::exchange(_storyView, nullptr).Get());
    if (!stack.IsDialogShow(_gameDialog)) {
        _gameDialog = dynamic_cast<ZEraseGameDialog*>(
            stack.PushDialog(type == ZMapLevelType::Unlock ? "Game_Dialog_UnlockGround" : "Game_Dialog_Copy"));
    }
    if (type == ZMapLevelType::KING && runtime.gameMode == ZGameMode::NORMAL)
        _storyView = dynamic_cast<SmallPuzzleStoryView*>(stack.PushDialog("SmallPuzzleStoryUI"));
    return MakeRef<GameScreen>(_gameDialog, _storyView);
}

void ZEraseLogic::DestroyEraseGameDialoyUI() {
    if (_gameDialog) ResourceFacade::Destroy(_gameDialog->sceneObject);
    if (_storyView) ResourceFacade::Destroy(_storyView->sceneObject);
}

void ZEraseLogic::OnFixedStep() {
    if (_eraseController) _eraseController->FixedUpdate();
}

void ZEraseLogic::OnFrame() {
    if (_eraseController) _eraseController->Update(engine::Clock::Delta());
}

void ZEraseLogic::EndUnFinishedErase() {
    if (const Ref<ZEraseMapController> level = std::exchange(_eraseController, nullptr)) level->ReleasePlay();
    ZEraseManager::Instance().eraseController = nullptr;
    ZEraseManager::Instance().isInChallengeM3 = false;
    LevelContext::Instance().Reset();
}

void ZEraseLogic::OnStartGame(GameEvents::EraseStartGame* start) {
    if (!start) return;
    EndUnFinishedErase();
    const auto runtime = MakeRef<ZEraseRuntimeData>(start->levelId, start->mapDatas, start->usedItems,
                                                    start->BoosterInit, start->extraData, ZGameMode::NORMAL);
    const GameConfigRow& config = ZTableManager::Instance().Config();
    if (config.M3EnergyOpenLevel == start->levelId) runtime->IncreaseScore(int(config.M3MaxEnergy - 1u));
    runtime->constantWinId = start->constantWinId;
    Play(*runtime, start->isEditor, start->ShowOpeningAnimation, start->ShowMatchBg);
}

void ZEraseLogic::OnStartChallenge(GameEvents::EraseStartChallenge* start) {
    if (!start) return;
    if (ZUIManager::HasInstance()) ZUIManager::Instance().ClearDialogs();
    EndUnFinishedErase();
    const auto runtime = ZEraseRuntimeData::Make(start->stageId, start->mapDatas, start->usedItems, {},
                                                 start->extraData, ZGameMode::CHALLENGE);
    runtime->challengeId = start->chanllengeId;
    runtime->stageLevelIndex = start->index;
    ZEraseManager::Instance().isInChallengeM3 = true;
    Play(*runtime, false, true, true);
}

void ZEraseLogic::Play(ZEraseRuntimeData& runtime, bool isEditor, bool showOpeningAnimation, bool showMatchBg) {
    try {
        const Ref<LevelScreen> screen = makeScreen ? makeScreen(runtime) : MakeRef<LevelScreen>();
        const auto level = MakeRef<ZEraseMapController>(runtime, *screen);
        level->isEditor = isEditor;
        level->ShowOpeningAnimation = showOpeningAnimation;
        level->ShowMatchBg = showMatchBg;
        ZEraseManager::Instance().eraseController = _eraseController = level;
        level->Start();
    } catch (...) {
        EndUnFinishedErase();
        throw;
    }
}

void ZEraseLogic::OnEndGame(GameEvents::EraseEndGame*) {
    if (ZUIManager::HasInstance()) ZUIManager::Instance().ClearDialogs();
    _eraseActionMask = uint32_t(ZEraseActionType::ALL);
    EndUnFinishedErase();
    if (ZEraseElementPool::HasInstance()) ZEraseElementPool::Instance().WeedOut();
    GetEventComp().Send(GameEvents::CloseTip::Create());
    engine::Tween::KillAll("prompt_fly_res");
}

void ZEraseLogic::OnIncreaseMove(GameEvents::EraseIncreaseMove* more) {
    const Ref<ZEraseMapController> level = _eraseController;
    if (!level || !more) throw std::logic_error("No puzzle level is running, or no moves were given");
    ZEraseRuntimeData& runtime = level->eraseRuntime();
    runtime.mode() == ZMapMode::TIME ? runtime.AddTime(more->move) : runtime.AddMove(more->move);
    level->Restart(more->booster, more->boosterBeside);
}

void ZEraseLogic::OnAction(GameEvents::EraseAction* action) {
    const Ref<ZEraseMapController> level = _eraseController;
    if (!level || !action || (uint32_t(action->eventType) & _eraseActionMask) == 0) return;
    switch (action->eventType) {
        case ZEraseActionType::DOUBLE_TAP: level->DoubleTapElement(action->coordinate); break;
        case ZEraseActionType::TAP: Tap(*level, action->coordinate); break;
        case ZEraseActionType::DRAG: Drag(*level, action->coordinate, action->direction); break;
        default: break;
    }
}

void ZEraseLogic::Tap(ZEraseMapController& level, ZCoordinate cell) {
    if (!ZEraseManager::Instance().GuideCanTap(cell)) return;
    if (!level.boosterButtonPressed()) return void(level.SingleTapElement(cell));

    const std::string booster = level.boosterId();
    const bool used = level.BoosterTapElement(cell);
    if (used) GetEventComp().Send(GameEvents::UseBoosterItemDone::Create(true, booster));
    if (!booster.empty()) level.screen().FinishBooster(booster, used);
}

void ZEraseLogic::Drag(ZEraseMapController& level, ZCoordinate cell, ZDirection direction) {
    const auto dragIf = [level = Weak<ZEraseMapController>(&level), cell, direction](bool isAllowed) {
        if (const Ref<ZEraseMapController> alive = level.Lock(); alive && isAllowed)
            alive->DragElement(cell, direction);
    };
    if (level.isEditor) return dragIf(true);
    GetEventComp().Send(GameEvents::IsCoordsValidInFTE::Create({cell, cell + direction}, dragIf));
}

}  // namespace game
