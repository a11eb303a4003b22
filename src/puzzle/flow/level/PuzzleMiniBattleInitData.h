#pragma once

#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/events/BoosterEvents.h"
#include "puzzle/events/LevelEvents.h"

namespace game {

enum class PuzzleMiniBattleType { MiniTower = 1, GroundLock };
BOOST_DESCRIBE_ENUM(PuzzleMiniBattleType, MiniTower, GroundLock)

// How a game has ended.
struct PuzzleMiniBattleEndData : Object {
    Ref<GameEvents::EraseGameFinish> EraseGameFinish;
    int LevelId = 0;  // of the first page
};
BOOST_DESCRIBE_STRUCT(PuzzleMiniBattleEndData, (), (EraseGameFinish, LevelId))

// The game that a caller wants. Any callback may be empty.
struct PuzzleMiniBattleInitData : Object {
    std::vector<int> LevelIds;  // rows of PuzzleMiniLevel_QRV, one for each page
    PuzzleMiniBattleType BattleType{};
    std::vector<std::string> UsedItems;  // boosters that are placed when the last page starts
    ILDictionary<std::string, int> BoosterInitDict;
    std::function<void(PuzzleMiniBattleEndData*)> FinishCallBack;
    std::function<void()> TryEndGameBack;
    std::function<void(GameEvents::EraseBuyBooster*)> BoosterBuyCallBack;
    std::function<void(PuzzleMiniBattleEndData*)> BattleFailCallBack;
    std::function<void(PuzzleMiniBattleEndData*)> BattleVictoryCallBack;
    std::function<void()> StartGameCallBack;
    std::function<void()> ExitGameCallBack;
    bool ShowBg = true;
    bool HideUI = false;
    float mapBoardScale = 1;
    int orderLayer = 0;
};
BOOST_DESCRIBE_STRUCT(PuzzleMiniBattleInitData, (),
                      (LevelIds, BattleType, UsedItems, BoosterInitDict, FinishCallBack, TryEndGameBack,
                       BoosterBuyCallBack, BattleFailCallBack, BattleVictoryCallBack, StartGameCallBack,
                       ExitGameCallBack, ShowBg, HideUI, mapBoardScale, orderLayer))

}  // namespace game
