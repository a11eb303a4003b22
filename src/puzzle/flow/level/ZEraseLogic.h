#pragma once

#include "puzzle/core/framework/ZLogicBase.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/flow/level/ZEraseMapController.h"

namespace game {

class ZEraseGameDialog;

// Turns the bus events of a game into its plays, and drives the running one from the frame loop.
class ZEraseLogic : public ZLogicBase {
public:
    // Releases the running play, and all that its pieces and rules shared.
    void EndUnFinishedErase();

    // From the next play on each has a GameScreen. They share one display for as long as that is on the stack.
    void ShowGameScreens();
    void DestroyEraseGameDialoyUI();  // the display and the story view

    // Gives each new play its screen; without it, nothing is shown.
    std::function<Ref<LevelScreen>(ZEraseRuntimeData&)> makeScreen;

protected:
    void registerEvents() override;

private:
    void OnFixedStep() override;
    void OnFrame() override;

    void OnStartGame(GameEvents::EraseStartGame* start);
    void OnStartChallenge(GameEvents::EraseStartChallenge* start);
    void OnEndGame(GameEvents::EraseEndGame*);
    void OnIncreaseMove(GameEvents::EraseIncreaseMove* more);
    void OnAction(GameEvents::EraseAction* action);

    void Play(ZEraseRuntimeData& runtime, bool isEditor, bool showOpeningAnimation, bool showMatchBg);
    Ref<LevelScreen> PushDisplays(const ZEraseRuntimeData& runtime);
    void Tap(ZEraseMapController& level, ZCoordinate cell);
    void Drag(ZEraseMapController& level, ZCoordinate cell, ZDirection direction);

    Ref<ZEraseMapController> _eraseController;
    Weak<ZEraseGameDialog> _gameDialog;
    Weak<SmallPuzzleStoryView> _storyView;
    uint32_t _eraseActionMask = uint32_t(ZEraseActionType::ALL);

    BOOST_DESCRIBE_CLASS(ZEraseLogic, (ZLogicBase), (EndUnFinishedErase, DestroyEraseGameDialoyUI), (), ())
};

}  // namespace game
