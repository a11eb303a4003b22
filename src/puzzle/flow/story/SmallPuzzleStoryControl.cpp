#include "puzzle/flow/story/SmallPuzzleStoryControl.h"

#include "engine/core/Log.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/scene/Live.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "foundation/text/Split.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/level/MatchManager.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/flow/screens/ScreenParts.h"

namespace game {
namespace {

constexpr int prefaceOrderLayer = 3005;

const ZEraseRuntimeData* RunningPlay() {
    if (!ZEraseManager::HasInstance() || !ZEraseManager::Instance().IsInM3()) return nullptr;
    return &ZEraseManager::Instance().eraseController->eraseRuntime();
}

const ZEraseGoal& RunningGoal() {
    if (!RunningPlay()) throw std::logic_error("No puzzle level is running");
    return *RunningPlay()->goal;
}

SmallPuzzleStoryControl::Behaviours BehavioursOf(const PuzzleMiniEvent_QRVMeta& event) {
    SmallPuzzleStoryControl::Behaviours behaviours;
    for (const int id : event.behaviourList) {
        if (const auto* row = PuzzleMiniBehaviour_QRVMeta::Get(id)) behaviours.push_back(row);
    }
    return behaviours;
}

void AskForAudio(const std::string& name, bool flag) {
    const auto names = MakeRef<engine::List>();
    names->items.emplace_back(name);
    HotFixUtilHelper::Tell("AudioUtils::PlayAudio", {names, flag});
}

}  // namespace

// Opening

Ref<PuzzleMiniBattleInitData> SmallPuzzleStoryControl::Prepare(std::vector<int> levelIds, Action exitgame) {
    if (levelIds.empty() || !LevelRow::Get(levelIds[0]))
        throw std::invalid_argument(fmt::format("There is no story of the levels [{}]", fmt::join(levelIds, ", ")));
    const auto game = MakeRef<PuzzleMiniBattleInitData>();
    game->mapBoardScale = GetPuzzleMiniLevelData(levelIds)[0]->scale;
    game->LevelIds = std::move(levelIds);
    game->HideUI = true;
    game->ShowBg = false;
    game->ExitGameCallBack = std::move(exitgame);
    isMask = IsInMiniPuzzle = true;
    return game;
}

void SmallPuzzleStoryControl::OpenPuzzleMiniView(std::vector<int> levelIds, Action startgame, Action exitgame) {
    MatchManager& mode = Live(MatchManager::Current());
    if (mode.isFighting) return;
    const Ref<PuzzleMiniBattleInitData> game = Prepare(std::move(levelIds), std::move(exitgame));
    game->BattleType = PuzzleMiniBattleType::MiniTower;
    game->StartGameCallBack = std::move(startgame);
    game->FinishCallBack = [](PuzzleMiniBattleEndData*) { IsInMiniPuzzle = false; };
    game->mapBoardScale *= 2;
    game->orderLayer = prefaceOrderLayer;
    IsInFirstMiniPuzzle = true;
    mode.PlayGame(*game, {}, false);
}

void SmallPuzzleStoryControl::OpenPuzzleMiniStory(int id, Action exitgame, MatchManager::SceneLoaded loadUI,
                                                  int layer) {
    MatchManager& mode = Live(MatchManager::Current());
    if (mode.isFighting) return;
    const Ref<PuzzleMiniBattleInitData> game = Prepare({id}, std::move(exitgame));
    game->BattleType = PuzzleMiniBattleType::GroundLock;
    game->FinishCallBack = [](PuzzleMiniBattleEndData*) {
        IsInMiniPuzzle = false;
        ReleaseEvent();
    };
    game->TryEndGameBack = ReleaseEvent;
    game->orderLayer = layer;
    mode.PlayGame(*game, std::move(loadUI), false);
}

// Rows

std::vector<const PuzzleMiniLevel_QRVMeta*> SmallPuzzleStoryControl::GetPuzzleMiniLevelData(
    const std::vector<int>& ids) {
    puzzleMinimetaData.clear();
    for (const int id : ids) {
        const LevelRow* level = puzzleMinimetaData.emplace_back(LevelRow::Get(id));
        dictPuzzleminiEventMetadatas.Clear();
        for (const int eventId : level ? level->eventList : std::vector<int>()) {
            if (const auto* event = PuzzleMiniEvent_QRVMeta::Get(eventId))
                dictPuzzleminiEventMetadatas.Set(eventId,
                                                 {eventId, event->param1, event->param2, BehavioursOf(*event)});
        }
    }
    return puzzleMinimetaData;
}

const PuzzleMiniLevel_QRVMeta* SmallPuzzleStoryControl::CurrentMiniLevel_QRVMeta() const {
    if (!IsInMiniPuzzle && !puzzleMinimetaData.empty()) return puzzleMinimetaData[0];
    const ZEraseRuntimeData* play = RunningPlay();
    if (play && play->currentPage() < std::ssize(puzzleMinimetaData)) return puzzleMinimetaData[play->currentPage()];
    engine::Log::Error(play ? fmt::format("The story has no row for page {}", play->currentPage())
                            : "No story level is running");
    return nullptr;
}

const PuzzleMiniEvent_QRVMeta* SmallPuzzleStoryControl::GetTypeData(int eventType, std::string_view targetname) const {
    const LevelRow* level = CurrentMiniLevel_QRVMeta();
    if (!level) return nullptr;
    for (const int id : level->eventList) {
        const auto* event = PuzzleMiniEvent_QRVMeta::Get(id);
        if (event && event->type == eventType && (targetname.empty() || event->param1 == targetname)) return event;
    }
    return nullptr;
}

// Events

bool SmallPuzzleStoryControl::ConditionMeet(int type, std::string_view args, Behaviours& behaviours) const {
    behaviours.clear();
    if (type < SmallPuzzleEvent::start || type > SmallPuzzleEvent::Failure) return false;
    const bool takesPair = type >= SmallPuzzleEvent::time && type <= SmallPuzzleEvent::GetTarget;
    const std::vector<std::string> pair = takesPair ? Split(args, ':') : std::vector<std::string>();
    if (takesPair && pair.size() < 2) return false;

    const std::string_view name = takesPair ? pair[0] : type == SmallPuzzleEvent::CompleteTarget ? args : "";
    const PuzzleMiniEvent_QRVMeta* event = GetTypeData(type, name);
    if (!event) return false;
    behaviours = BehavioursOf(*event);
    return !takesPair || event->param2 == pair[1];
}

void SmallPuzzleStoryControl::ParseEvent(int type, std::string args,
                                         std::function<void(const std::string&)> playeffect) const {
    Behaviours behaviours;
    if (!ConditionMeet(type, args, behaviours)) return;
    for (const PuzzleMiniBehaviour_QRVMeta* step : behaviours) {
        CallIfSet(playeffect, step->type == timelineStep ? step->param2 : step->param1 + "|" + step->param2);
        if (step->sound.empty()) continue;
        engine::Log::Info("play sound " + step->sound);
        AskForAudio(step->sound, false);
    }
}

std::string SmallPuzzleStoryControl::GetAudioId(int eventIndex) const {
    const LevelRow* level = CurrentMiniLevel_QRVMeta();
    if (!level || size_t(eventIndex) >= level->eventList.size()) return {};
    const auto* event = PuzzleMiniEvent_QRVMeta::Get(level->eventList[eventIndex]);
    for (const PuzzleMiniBehaviour_QRVMeta* step : event ? BehavioursOf(*event) : Behaviours()) {
        if (step->type != timelineStep) return step->sound;
    }
    return {};
}

void SmallPuzzleStoryControl::PlayBgMusic() {
    const LevelRow* level = CurrentMiniLevel_QRVMeta();
    if (!level) return;
    AskForAudio(level->bgSound, level->bgCtrl == 2);
    currentbgAudio = level->bgSound;
}

void SmallPuzzleStoryControl::StopBgMusic() {
    engine::Log::Info("-------------StopBgMusic----------");
    HotFixUtilHelper::Tell("AudioUtils::PlayCityBgM");
}

// The running play

int SmallPuzzleStoryControl::GetTargetIndex(ZLvTarget target) {
    return RunningGoal().LastIndexOf(target);
}

ZLevelTargetData* SmallPuzzleStoryControl::GetZLevelTargetData(int index) {
    const std::vector<Ref<ZLevelTargetData>>& targets = RunningGoal().targets();
    return size_t(index) < targets.size() ? targets[index].Get() : nullptr;
}

ZLevelTargetData* SmallPuzzleStoryControl::GetLevelTarget(ZLvTarget target) {
    return RunningGoal().FindTarget(target);
}

// Bound anew each time, since the bus ends with each game and the object needn't.
void SmallPuzzleStoryControl::RegistEvent() {
    if (!_eventObject) _eventObject = engine::World::Create("EreaseEventObject");
    ZGameEventComponent::Create(*_eventObject).Listen<GameEvents::EraseIncreaseTargetDisplay>([](auto* counted) {
        if (counted) CallIfSet(Instance().IncreaseTargetDisplayEvent, GetTargetIndex(counted->target));
    });
}

void SmallPuzzleStoryControl::ReleaseEvent() {
    engine::Log::Info("smallpuzzle ReleaseEvent********");
    engine::World::DestroyNow(std::exchange(_eventObject, nullptr));
}

void SmallPuzzleStoryControl::ShowMask(bool show) {
    ShowPart(currentMask, isMask = show);
}

void SmallPuzzleStoryControl::SetMapBoardPos(float x, float y) {
    ZEraseManager::Instance().SetMapBoardPos(x, y);
}

}  // namespace game
