#include "puzzle/flow/level/ZEraseManager.h"

#include "config/tables/puzzle/PuzzleTables.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "foundation/events/ZGameEventComponent.h"
#include "foundation/scene/Live.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/level/MatchManager.h"
#include "puzzle/flow/screens/ZUIManager.h"
#include "puzzle/flow/story/SmallPuzzleStoryControl.h"

namespace game {

Ref<ZEraseMapData> ZEraseManager::GetLevelDataById(int id) {
    const PuzzleMiniLevel_QRVMeta* row = PuzzleMiniLevel_QRVMeta::Get(id);
    if (!row) {
        engine::Log::Error(fmt::format("GetLevelDataById error level={}", id));
        return ZEraseMapData::FromText("{}", fmt::format("Level {}", id));
    }
    const std::string path = "Level/" + row->json;
    const auto* file = engine::Assets::Load<engine::TextAsset>(path);
    if (!file) throw LevelError(fmt::format("{}, the file of level {}, is missing", path, id));
    return ZEraseMapData::FromText(file->Text(), path);
}

PuzzleMiniBattleInitData* ZEraseManager::startData() {
    return MatchManager::Current() ? MatchManager::Current()->BattleInitData.Get() : nullptr;
}

void ZEraseManager::StartGame() {
    if (ZUIManager::HasInstance()) ZUIManager::Instance().ClearDialogs();
    SendStartGameEvent();
}

void ZEraseManager::EraseRestart(PuzzleMiniBattleInitData& game) {
    Live(MatchManager::Current()).BattleInitData = &game;
    SendStartGameEvent();
}

void ZEraseManager::SendStartGameEvent() {
    if (!startData()) throw LevelError("No puzzle game has been asked for");
    SendStartGameEvent(*startData());
}

void ZEraseManager::SendStartGameEvent(PuzzleMiniBattleInitData& game) {
    if (game.LevelIds.empty()) throw LevelError("A puzzle game needs a level");
    const Ref<PuzzleMiniBattleInitData> held = &game;
    std::vector<Ref<ZEraseMapData>> pages;
    for (const int id : game.LevelIds) pages.push_back(GetLevelDataById(id));
    const auto extra = MakeRef<ZEraseMapExtraData>(*pages[0]);
    extra->SetPlayCount(GetCurrentPlayCount());

    const int firstId = game.LevelIds[0];
    GetEventComp().Send(
        GameEvents::EraseStartGame::Create(0, pages, game.UsedItems, game.BoosterInitDict, extra, game.ShowBg, true));
    if (!IsInM3()) throw LevelError(fmt::format("Level {} could not be started", firstId));
    if (const auto started = game.StartGameCallBack) started();
}

void ZEraseManager::EraseIncreaseMove(int moves) {
    GetEventComp().Send(GameEvents::EraseIncreaseMove::Create(moves, {}, false));
}

void ZEraseManager::EraseExitGame(bool settlement, bool executeFailAction, bool executeVictoryAction) {
    if (!eraseController) throw std::logic_error("No puzzle level is running");
    GetEventComp().Send(GameEvents::EraseGameFinish::Create(&eraseController->eraseRuntime(), false, settlement,
                                                            executeFailAction, executeVictoryAction));
    if (!Destroyed()) ExitGameScene();  // else a callback has begun the next game
}

void ZEraseManager::ExitGameScene() {
    GetEventComp().Send(GameEvents::EraseExitGame::Create(nullptr));
}

void ZEraseManager::SetGuideElement(std::optional<std::vector<ZCoordinate>> cells) {
    _currentGuideElements = std::move(cells);
    if (eraseController) eraseController->SetMapGridMask();
}

bool ZEraseManager::IsGuidElement(ZCoordinate cell) const {
    return !SmallPuzzleStoryControl::isMask &&
           (!HasGuideCells() || std::ranges::count(*_currentGuideElements, cell) > 0);
}

bool ZEraseManager::GuideCanTap(ZCoordinate cell) const {
    return IsGuidElement(cell) && (!HasGuideCells() || _currentGuideElements->size() == 1);
}

bool ZEraseManager::GuideCanSwap(ZCoordinate a, ZCoordinate b) const {
    if (SmallPuzzleStoryControl::isMask) return false;
    if (!_currentGuideElements) return true;
    const std::vector<ZCoordinate>& guide = *_currentGuideElements;
    return guide.size() == 2 && std::ranges::count(guide, a) + std::ranges::count(guide, b) == 2;
}

}  // namespace game
