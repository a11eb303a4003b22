#pragma once

#include "foundation/components/ZSingleton.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/flow/level/ZEraseMapController.h"

namespace game {

struct PuzzleMiniBattleInitData;

// The hub of a puzzle game: it reads the levels, starts them, and knows the running one.
//
// Not yet: StartGame and EraseRestart, which take the start data from the mode's entry; the board's object; sprites.
class ZEraseManager : public ZSingleton::Singleton<ZEraseManager> {
public:
    // The file that the row of PuzzleMiniLevel_QRV names; a LevelError when it is missing or damaged. An id without a
    // row is logged, and gives an empty page.
    static Ref<ZEraseMapData> GetLevelDataById(int id);
    static std::vector<ZEraseMapData::Target> getTargetsByLevel(int id) { return GetLevelDataById(id)->targets; }
    static int GetCurrentPlayCount() { return 0; }

    // Has ZEraseLogic build and start the play. A LevelError when that fails; the log has the reason.
    void SendStartGameEvent(PuzzleMiniBattleInitData& game);

    void EraseIncreaseMove(int moves);  // or seconds; the play goes on
    // Gives the running play up.
    void EraseExitGame(bool settlement, bool executeFailAction, bool executeVictoryAction);
    void ExitGameScene();

    bool IsInM3() const { return static_cast<bool>(eraseController); }
    static const auto& universalGenDict() { return LevelContext::Instance().universalGenDict; }

    // The cells to which a tutorial confines the player: one to tap, or two to swap. None lifts the limit.
    void SetGuideElement(std::optional<std::vector<ZCoordinate>> cells);
    bool IsGuidElement(ZCoordinate cell) const;
    bool GuideCanTap(ZCoordinate cell) const;
    bool GuideCanSwap(ZCoordinate a, ZCoordinate b) const;

    // Set while the story covers the board: the three answers above are then no.
    bool isStoryMasked = false;

    Ref<ZEraseMapController> eraseController;
    std::function<void()> OnMoveChangedAction;  // for the next play
    bool isInChallengeM3 = false;
    ZDirection dropDirection = ZDirection::TOP;

private:
    bool HasGuideCells() const { return _currentGuideElements && !_currentGuideElements->empty(); }

    std::optional<std::vector<ZCoordinate>> _currentGuideElements;

    BOOST_DESCRIBE_CLASS(ZEraseManager, (ZSingleton::Singleton<ZEraseManager>),
                         (GetLevelDataById, getTargetsByLevel, GetCurrentPlayCount, SendStartGameEvent,
                          EraseIncreaseMove, EraseExitGame, ExitGameScene, IsInM3, universalGenDict, SetGuideElement,
                          IsGuidElement, GuideCanTap, GuideCanSwap, eraseController, OnMoveChangedAction,
                          isInChallengeM3, dropDirection),
                         (), ())
};

}  // namespace game
