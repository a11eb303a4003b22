#pragma once

#include "puzzle/flow/level/BoardScreen.h"

namespace game {

class ZEraseGameDialog;
class ZM3GameSuccessDialog;

// The screen of a real game: the board between its display or its story view, and the dialogs over them. It calls the
// scripts' UpdateFacade and MiniTowerProxy.
class GameScreen : public BoardScreen {
public:
    // The display is on the stack already. Either may be null.
    GameScreen(ZEraseGameDialog* display, SmallPuzzleStoryView* story);

    void Open(ZEraseMapController& level) override;
    void Close() override;

    IGameDisplay* display() const override;
    void SetStoryView(SmallPuzzleStoryView* story) override;

    void ShowPage(std::function<void(std::string_view dialog)> done) override;
    void SlideToPage(Done done) override;
    void ShowTargets(Done done) override;
    void FinishBooster(std::string_view id, bool used) override;

    void OfferMoreTime(Done end) override;
    void CompleteStory(Done finishGame) override;
    void ShowResult(Done resultEnded) override;
    void ShowSuccessDialog(Done goOn) override;
    void SkipSuccessDialog(Done done) override;
    void Finish(Done done) override;
    void PopDisplays(bool gameUi) override;

protected:
    Area MapArea() const override;

private:
    void HideDisplay(bool hide) const;

    Weak<ZEraseGameDialog> _gameUI;
    Weak<SmallPuzzleStoryView> _story;
};

}  // namespace game
