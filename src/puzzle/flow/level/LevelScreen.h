#pragma once

#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

class SmallPuzzleStoryView;
class ZAnimationPlayer;
class ZEraseMapBoard;
class ZEraseMapController;
class ZEventListener;

// All that a play asks of the board's view, the display and the dialogs, and the places where it waits for them.
//
// This class is the screen that shows nothing: whatever takes time is over by the end of the next fixed step, and
// whatever the player would be asked is declined. It also takes the two steps of the rules that belong to views: it
// adds a garden's sand to the goal, and refills the generators that have no view. Bots, tests and benchmarks play on
// it.
//
// A completion is called at most once, and never inside the call that was given it unless that says so.
class LevelScreen : public Object {
public:
    using Done = std::function<void()>;

    LevelScreen();
    ~LevelScreen() override;

    // Once the pages are built, before the flow is. The controller outlasts the time between the two.
    virtual void Open(ZEraseMapController& level);
    virtual void Close();

    // Final once it is open. There may be no player and no board.
    virtual ZPredefinedAnim& animations() const { return *_animations; }
    virtual ZAnimationPlayer* player() const { return nullptr; }
    virtual IGameDisplay* display() const { return nullptr; }
    virtual ZEraseMapBoard* board() const { return nullptr; }
    virtual void SetStoryView(SmallPuzzleStoryView*) {}

    // The current page and its display come in. `done` may be called at once; it gets the name of the dialog to
    // announce, or none.
    virtual void ShowPage(std::function<void(std::string_view dialog)> done) { done({}); }
    virtual void SlideToPage(Done done) { Later(std::move(done)); }
    virtual void ShowTargets(Done done) { Later(std::move(done)); }
    virtual bool isMoving() const { return !_pending.empty(); }

    virtual void SetInputEnabled(bool) {}
    virtual void FinishBooster(std::string_view /*id*/, bool /*used*/) {}

    // A coin level has run out. Unless the player buys more time, `end` follows.
    virtual void OfferMoreTime(Done end) { Later(std::move(end)); }

    // A KING level is won; the story ends the game.
    virtual void CompleteStory(Done finishGame) { Later(std::move(finishGame)); }

    // A NORMAL level is won. First the scripts' result, after which they call ResultAnmiEndCallBack; then the dialog.
    virtual void ShowResult(Done resultEnded) { Later(std::move(resultEnded)); }
    virtual void ShowSuccessDialog(Done goOn) { Later(std::move(goOn)); }

    // The game is over, or its bonus run is skipped: a success dialog closes first. `done` may be called at once.
    virtual void Finish(Done done) { done(); }
    virtual void SkipSuccessDialog(Done done) { done(); }

    // The story view, and with `gameUi` the display.
    virtual void PopDisplays(bool /*gameUi*/) {}

    // After each fixed step, also once the level has ended.
    void AfterStep();

protected:
    void Later(Done done) { _pending.push_back(std::move(done)); }

private:
    Ref<ZPredefinedAnim> _animations = MakeRef<ZPredefinedAnim>();
    std::vector<Done> _pending;
    std::vector<Ref<ZEventListener>> _listeners;
};

}  // namespace game
