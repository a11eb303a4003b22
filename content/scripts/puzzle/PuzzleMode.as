// What the puzzle calls by name. The sample has no updaters and covers of its own to stop for it.
namespace UpdateFacade {
void RemoveFrameUpdatorsWhenBattle() {}
void AddFrameUpdatorsWhenLeaveBattle() {}
}

namespace EventCoverManager {
void ClearRemoveData() {}
}

namespace MiniTowerProxy {
// No result is shown until the level is told that this has ended.
void showMiniPuzzleResult() { Timer::Schedule(0.4f, ShowSuccess); }

void ShowSuccess() {
    ZEraseMapController@ level = PuzzleMode::Level();
    if (level is null) return;
    level.ResultAnmiEndCallBack();
    ZM3GameSuccessDialog@ dialog = cast<ZM3GameSuccessDialog>(ZUIManager::Instance().GetTop());
    if (dialog !is null) dialog.transform.Find("result/hint").sceneObject.SetActive(level.IsInBonusTime());  // what can be skipped
}
}

namespace AudioUtils {
void PlayAudio(const List@ names, bool loops) {
    const string name = names[0];
    if (!name.isEmpty() && !loops) AudioFacade::PlayOnce(name);
}
void PlayCityBgM() {}
}

namespace NoviceGuideUtils {
// A story masks each of its pages. There is no guide to wait for, so the mask goes when the page has come in.
void StartGuideById(int) {
    GameEvents::GameLevelPageStarted::Listen(function(page) {
        SmallPuzzleStoryControl::ShowMask(false);
        ZEraseManager::Instance().SetGuideElement(null);
    });
}
}

namespace PuzzleMode {

ZEraseMapController@ Level() { return ZEraseManager::Instance().eraseController; }

// Ends whatever is being played, at any moment.
void Close() {
    if (AppLaunch::Instance().MatchManager.isFighting) ZEraseManager::Instance().ExitGameScene();
}

// A story that has run to its end leaves the widgets deaf.
void GiveTouchesBack() { UIManager::kitCamera.SetEnabled(true); }

}
