// How the controller brings the board's view in and out. Without one, only the callbacks are called.

#include "engine/core/Random.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/board/ZEraseMapBoard.h"

namespace game {
namespace {

constexpr float waveSeconds = 0.8f;

Ref<engine::Tween> FadeGround(ZEraseMapGrid& grid, float from, float to, float seconds) {
    const auto show = [faded = Weak<ZEraseMapGrid>(&grid)](float alpha) { faded->SetGroundViewAlpha(alpha); };
    show(from);
    return engine::Tween::FromTo(from, to, seconds, show)->Target(&grid);
}

// When each cell appears: from the middle outward, from the rim inward, or from the upper left corner on.
std::function<float(ZCoordinate)> RandomWave(const ZEraseMap& map) {
    const int pattern = engine::Random::Int(0, 3);
    const ZCoordinate origin =
        pattern == 2 ? ZCoordinate{0, map.height() - 1} : ZCoordinate{map.width() / 2, map.height() / 2};
    return [origin, isInward = pattern == 1](ZCoordinate cell) {
        const int reach = origin.x + origin.y, steps = std::abs(cell.x - origin.x) + std::abs(cell.y - origin.y);
        return float(isInward ? reach - steps : steps) / std::max(reach, 1) * waveSeconds;
    };
}

}  // namespace

void ZEraseMapController::SetMapBoardPos() {
    if (!eraseMapBoard()) return;
    eraseMapBoard()->transform->SetLocalPosition(ZEraseManager::Instance().GetMapBoarPos());
}

void ZEraseMapController::HideBoardForAppear() {
    if (!eraseMapBoard()) return;
    for (ZEraseElementView* view : eraseMapBoard()->currentMapGrid().views()) view->SetVisiable(false);
    eraseMapBoard()->currentMapGrid().SetGroundViewAlpha(0);
}

void ZEraseMapController::MapAppear(std::function<void()> callback) {
    ZEraseMapBoard* board = eraseMapBoard();
    if (!board || _eraseMaps.size() > 1) return callback ? callback() : void();

    FadeGround(board->currentMapGrid(), 0, 1, 1.1f);
    const auto delayOf = RandomWave(*eraseMap());
    for (const ZEraseElementView* view : board->currentMapGrid().views()) {
        if (ZEraseElement* piece = view->element()) {
            board->animPlayer().AddAnim(board->prefinedAnim().Appearance(*piece, delayOf(piece->coordinate())));
        }
    }
    board->animPlayer().DelayCall(waveSeconds, std::move(callback));
}

void ZEraseMapController::MapDisappear(std::function<void()> callback) {
    ZEraseMapBoard* board = eraseMapBoard();
    if (!board) return callback ? callback() : void();

    ZEraseMapGrid& grid = board->currentMapGrid();
    FadeGround(grid, 1, 0, waveSeconds)->OnComplete([faded = Weak<ZEraseMapGrid>(&grid), callback] {
        faded->elementRoot().sceneObject->SetActive(false);
        if (callback) callback();
    });
    grid.effectRoot().sceneObject->SetActive(false);
    for (ZEraseElementView* view : grid.views()) {
        board->animPlayer().AddAnim(board->prefinedAnim().Disappear(*view, waveSeconds));
    }
}

}  // namespace game
