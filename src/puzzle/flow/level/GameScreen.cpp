#include "puzzle/flow/level/GameScreen.h"

#include "engine/core/types/TypeInfo.h"
#include "engine/widgets/Panel.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "puzzle/flow/level/PuzzleMiniBattleInitData.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/flow/screens/ZUIManager.h"
#include "puzzle/flow/screens/dialogs/ZEraseGameDialog.h"
#include "puzzle/flow/screens/dialogs/ZM3ContinueBaseDialog.h"
#include "puzzle/flow/screens/dialogs/ZM3GameSuccessDialog.h"
#include "puzzle/flow/screens/dialogs/ZM3GameTargetDisplayDialog.h"
#include "puzzle/flow/story/SmallPuzzleStoryView.h"

namespace game {
namespace {

// Null when a listener has closed it again at once.
template <class Dialog>
Dialog* Push(std::string name) {
    ZGameDialogBase* pushed = ZUIManager::Instance().PushDialog(name);
    auto* dialog = dynamic_cast<Dialog*>(pushed);
    if (pushed && !dialog) throw std::runtime_error(fmt::format("{} is no {}", name, engine::NameOf(typeid(Dialog))));
    return dialog;
}

ZM3GameSuccessDialog* SuccessDialogOnTop() {
    return dynamic_cast<ZM3GameSuccessDialog*>(ZUIManager::Instance().GetTop());
}

}  // namespace

GameScreen::GameScreen(ZEraseGameDialog* display, SmallPuzzleStoryView* story) : _gameUI(display), _story(story) {}

void GameScreen::Open(ZEraseMapController& opened) {
    HotFixUtilHelper::Tell("UpdateFacade::RemoveFrameUpdatorsWhenBattle");
    if (_gameUI) _gameUI->Init(opened);
    if (_story) _story->Init(opened.eraseRuntime());
    BoardScreen::Open(opened);
}

void GameScreen::Close() {
    HotFixUtilHelper::Tell("UpdateFacade::AddFrameUpdatorsWhenLeaveBattle");
    BoardScreen::Close();
}

IGameDisplay* GameScreen::display() const {
    return _gameUI.Get();
}

void GameScreen::SetStoryView(SmallPuzzleStoryView* story) {
    _story = story;
}

BoardScreen::Area GameScreen::MapArea() const {
    const bool isStory = _story && level().mapLevelType() == ZMapLevelType::KING;
    engine::Widget* area = isStory ? _story->mapArea.Get() : _gameUI ? _gameUI->mapArea.Get() : nullptr;
    if (!area) return BoardScreen::MapArea();
    // The dialog has not been drawn yet.
    if (auto* panel = area->sceneObject->Above<engine::Panel>()) panel->UpdateAnchors();
    area->UpdateAnchors();
    return {area->transform->Position(), area->width, area->height};
}

void GameScreen::HideDisplay(bool hide) const {
    if (_gameUI) _gameUI->SetHide(hide);
}

// A hidden display takes the new page too, since the animations ask it which targets are still wanted.
void GameScreen::ShowPage(std::function<void(std::string_view dialog)> done) {
    const ZMapLevelType type = level().mapLevelType();
    const bool isStory = type == ZMapLevelType::KING || type == ZMapLevelType::STORY;
    const PuzzleMiniBattleInitData* game = ZEraseManager::startData();
    level().SetMapBoardPos();
    HideDisplay(isStory && game && game->HideUI);
    if (_gameUI) _gameUI->UpdateNewLevel();
    // The display hears only of a dialog that comes later.
    if (_gameUI && !_story && ZUIManager::Instance().GetTop() != _gameUI) level().Pause(true);

    const auto appear = [done](ZGameDialogBase* dialog, std::string_view announced) {
        dialog ? void(dialog->Appear([done, announced] { done(announced); })) : done(announced);
    };
    if (!isStory) return appear(_gameUI, "Game_Dialog_Game_Dialog_Copy");
    if (_story) _story->SetVisible(true);
    level().MapAppear(
        [appear, story = _story, gameUI = _gameUI] { story ? appear(story, {}) : appear(gameUI, "Game_Dialog"); });
}

void GameScreen::SlideToPage(Done done) {
    HideDisplay(true);
    BoardScreen::SlideToPage(std::move(done));
}

void GameScreen::ShowTargets(Done done) {
    auto* dialog = Push<ZM3GameTargetDisplayDialog>("Game_Target_Display_Dialog");
    if (!dialog) return Later(std::move(done));
    dialog->Init(level().eraseRuntime(), level().isEditor);
    dialog->ClosedBeginEvent.Add(std::move(done)).Keep();
}

void GameScreen::FinishBooster(std::string_view id, bool used) {
    if (_gameUI) _gameUI->FinishBooster(std::string(id), used);
}

void GameScreen::OfferMoreTime(Done end) {
    auto* dialog = Push<ZM3ContinueBaseDialog>("Game_Gold_Level_Add_Time_Dialog");
    if (!dialog) return Later(std::move(end));
    dialog->Init(level().eraseRuntime(), [end](bool goesOn) {
        if (!goesOn) end();
    });
}

void GameScreen::CompleteStory(Done) {
    if (_story) _story->OnTargetComplete();
}

void GameScreen::ShowResult(Done) {
    HotFixUtilHelper::Tell("MiniTowerProxy::showMiniPuzzleResult");
}

void GameScreen::ShowSuccessDialog(Done goOn) {
    auto* dialog = Push<ZM3GameSuccessDialog>("Game_Success_Dialog");
    if (!dialog) return Later(std::move(goOn));
    dialog->Init(level(), std::move(goOn));
    if (_gameUI && _gameUI->returnButton) _gameUI->returnButton->SetInteractive(false);
}

void GameScreen::SkipSuccessDialog(Done done) {
    SuccessDialogOnTop() ? SuccessDialogOnTop()->CloseWithSkip(std::move(done)) : done();
}

void GameScreen::Finish(Done done) {
    SuccessDialogOnTop() ? SuccessDialogOnTop()->Finish(std::move(done)) : done();
}

void GameScreen::PopDisplays(bool gameUi) {
    if (gameUi) ZUIManager::Instance().PopDialog(_gameUI.Get());
    ZUIManager::Instance().PopDialog(_story.Get());
}

}  // namespace game
