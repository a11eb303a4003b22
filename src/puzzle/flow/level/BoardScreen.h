#pragma once

#include "puzzle/flow/level/LevelScreen.h"
#include "puzzle/view/board/ZEraseMapBoard.h"

namespace game {

// The screen that shows the board and takes the player's touches, but has no display and no dialogs.
class BoardScreen : public LevelScreen {
public:
    // Throws when the board's template is missing.
    void Open(ZEraseMapController& level) override;
    void Close() override;  // the views go back to their pool

    ZPredefinedAnim& animations() const override;
    ZAnimationPlayer* player() const override { return _board ? &_board->animPlayer() : nullptr; }
    ZEraseMapBoard* board() const override { return _board; }

    void ShowPage(std::function<void(std::string_view dialog)> done) override;
    void SlideToPage(Done done) override;
    bool isMoving() const override { return LevelScreen::isMoving() || (_board && _board->isMoving()); }
    void SetInputEnabled(bool enabled) override;

protected:
    // Where the board goes: a middle in the world, and a size in the widget kit's units.
    struct Area {
        Vector3 centre;
        int width = 0;
        int height = 0;
    };
    virtual Area MapArea() const;

    ZEraseMapController& level() const { return *_level; }

private:
    void DriveCurrentPage();

    Weak<ZEraseMapController> _level;
    Weak<ZEraseMapBoard> _board;
    Ref<ZPredefinedAnim> _boardAnimations;
};

}  // namespace game
