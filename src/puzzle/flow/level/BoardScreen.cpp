#include "puzzle/flow/level/BoardScreen.h"

#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "resources/ResourceFacade.h"

namespace game {

void BoardScreen::Open(ZEraseMapController& opened) {
    using enum ZGestureRecognizer2d::GestureType;
    _level = &opened;
    _board = ZEraseManager::Instance().LoadMapBoard();
    if (!_board) throw std::runtime_error("Match/Dialogs/Game_Map_Board is missing");
    _boardAnimations = &_board->prefinedAnim();
    LevelScreen::Open(opened);

    _board->InitMap(opened.eraseRuntime().mapDatas);
    _board->FullFillMap(opened.pages());
    const Area area = MapArea();
    _board->FixBoardIntoRect(area.centre, area.width, area.height);
    _board->input().RegisterGesture({TAP, DOUBLE_TAP, DRAG});
    DriveCurrentPage();
}

void BoardScreen::Close() {
    LevelScreen::Close();
    if (!_board) return;
    _boardAnimations->Close();
    _board->ReleaseAllPages();
    SceneObject* object = _board->sceneObject;
    ResourceFacade::Destroy(object);
    engine::World::DestroyNow(object);
}

ZPredefinedAnim& BoardScreen::animations() const {
    return _boardAnimations ? *_boardAnimations : LevelScreen::animations();
}

// A little above the middle, which leaves room for the display over it and the boosters under it.
BoardScreen::Area BoardScreen::MapArea() const {
    return {ZEraseInputBoard::BoardCamera().ViewportToWorld({0.5f, 0.54f, 1}), 1020, 1020};
}

void BoardScreen::DriveCurrentPage() {
    _board->dropDriver().Init(*level().eraseMap(), *_board, level().ShowMatchBg);
}

void BoardScreen::ShowPage(std::function<void(std::string_view dialog)> done) {
    level().SetMapBoardPos();
    done({});
}

void BoardScreen::SlideToPage(Done done) {
    _board->MoveToPage(level().eraseRuntime().currentPage(), [self = Weak<BoardScreen>(this), done] {
        if (!self || !self->_level) return;
        self->DriveCurrentPage();
        done();
    });
}

void BoardScreen::SetInputEnabled(bool enabled) {
    if (_board) _board->input().SetEnabled(enabled);
}

}  // namespace game
