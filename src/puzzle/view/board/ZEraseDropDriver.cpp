#include "puzzle/view/board/ZEraseDropDriver.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/time/Clock.h"
#include "puzzle/core/board/ZSegmentConfig.h"
#include "puzzle/view/board/ZEraseMapBoard.h"

namespace game {
namespace {

void PlaceFalling(ZEraseElement& piece, Vector2 position) {
    piece.dropInfo.position = position;
    if (ZEraseElementView* view = ZEraseElementView::Of(piece)) view->SetPosition(position);
}

}  // namespace

void ZEraseDropDriver::Init(ZEraseMap& map, ZEraseMapBoard& board, bool showBg) {
    _map = &map;
    _mapBoard = &board;
    const ZSegmentConfig& config = ZEraseConfig::segConfig();
    const float turnsPerSecond = 50.0f / std::max(config.FALL_INTERVAL, 1);
    _initSpeed = turnsPerSecond * config.FALL_INIT_SPEED * 0.97f;
    _maxSpeed = turnsPerSecond * config.FALL_MAX_SPEED * 0.97f;
    _accelerate = turnsPerSecond * config.FALL_ACCELERATION * 0.97f;
    if (MatchBg) MatchBg->SetActive(showBg);
}

void ZEraseDropDriver::ClearAllDrop() {
    if (!_map) return;
    for (const ZEraseCell* cell : _map->Cells()) {
        for (const ZElementLayer layer : ZEraseMap::movingLayers) {
            if (ZEraseElement* piece = cell->Get(layer)) piece->dropInfo.Clear();
        }
    }
}

ZEraseElement* ZEraseDropDriver::GetDropControlElement(const ZEraseCell& cell) {
    for (auto layer = ZEraseMap::movingLayers.rbegin(); layer != ZEraseMap::movingLayers.rend(); ++layer) {
        if (ZEraseElement* piece = cell.Get(*layer)) return piece;
    }
    return nullptr;
}

void ZEraseDropDriver::MoveToPositionWithOtherLayers(const ZEraseElement& piece, Vector2 position) {
    for (const ZElementLayer layer : ZEraseMap::movingLayers) {
        if (ZEraseElement* rider = _map->GetElement(piece.coordinate(), layer)) PlaceFalling(*rider, position);
    }
}

void ZEraseDropDriver::DoAlpha(const ZEraseCell& cell, float from, float to, float seconds) {
    for (auto layer = uint32_t(ZElementLayer::FLAP); layer <= uint32_t(ZElementLayer::OBJECT); ++layer) {
        const ZEraseElement* piece = cell.Get(ZElementLayer(layer));
        if (ZEraseElementView* view = piece ? ZEraseElementView::Of(*piece) : nullptr) view->DoAlpha(from, to, seconds);
    }
}

float ZEraseDropDriver::CalculateTime(float speed, float distance) const {
    if (speed >= _maxSpeed || _accelerate <= 0) return distance / speed;
    return (std::sqrt(speed * speed + 2 * _accelerate * distance) - speed) / _accelerate;
}

bool ZEraseDropDriver::IsYDirection() const {
    return _map->dropDirection() == ZDirection::TOP || _map->dropDirection() == ZDirection::BOTTOM;
}

void ZEraseDropDriver::OnFrame() {
    const Ref<ZEraseMap> map = _map.Lock();
    if (!map) return;
    for (const ZEraseCell* cell : map->Cells()) {
        ZEraseElement* control = GetDropControlElement(*cell);
        if (control && control->dropInfo.hasMove()) Fall(*cell, *control, engine::Clock::Delta());
    }
}

void ZEraseDropDriver::Fall(const ZEraseCell& cell, ZEraseElement& control, float seconds) {
    ZDropInfo& fall = control.dropInfo;
    const float speedBefore = std::max(_initSpeed, fall.fallingSpeed);
    fall.fallingSpeed = std::min(_maxSpeed, speedBefore + seconds * _accelerate);
    float budget = seconds * float(engine::Truncate(speedBefore + fall.fallingSpeed) / 2);

    while (fall.hasMove() && budget > 0) {
        ZEraseElementView* view = ZEraseElementView::Of(control);
        if (!std::exchange(fall.isDropState, true) && view) view->PlayFallingAnim();
        const ZDropInfo::Move move = fall.currentMove();
        if (!std::exchange(fall.moves.front().triggered, true)) Begin(cell, control, move);

        const Vector2 goal = move.to.ToMapPosition();
        const float distance = engine::Distance(fall.position, goal);
        if (distance >= budget) {
            return MoveToPositionWithOtherLayers(control, engine::Lerp(fall.position, goal, budget / distance));
        }
        budget -= distance;
        Arrive(cell, control, goal);
    }
}

void ZEraseDropDriver::Begin(const ZEraseCell& cell, const ZEraseElement& control, const ZDropInfo::Move& move) {
    const bool isNew = move.dropType == ZEraseDropType::GENERATE;
    MoveToPositionWithOtherLayers(control, (isNew ? move.to + _map->dropDirection() : move.from).ToMapPosition());
    if (move.dropType == ZEraseDropType::NORMAL) return;

    const bool leaves = !isNew && move.state == 1;
    DoAlpha(cell, leaves, !leaves, CalculateTime(control.dropInfo.fallingSpeed, ZEraseDefine::CELL_SIZE));

    const ZEraseGroundView& ground = _mapBoard->currentMapGrid().groundView();
    if (move.dropType == ZEraseDropType::TRANS) {
        if (ZEraseWormHoleView* hole = ground.GetWormHoleView(leaves ? move.from : move.to)) hole->PlayEffect();
    } else if (const SceneObject* creator = isNew && move.state == 1 ? ground.GetSpecialCreator(move.to) : nullptr) {
        if (auto* player = creator->Get<engine::ClipPlayer>()) player->Play("SpecialCreator_anima");
    }
}

void ZEraseDropDriver::Arrive(const ZEraseCell& cell, ZEraseElement& control, Vector2 position) {
    for (const ZElementLayer layer : ZEraseMap::movingLayers) {
        ZEraseElement* piece = cell.Get(layer);
        if (!piece) continue;
        piece->dropInfo.finishCurrentMove();
        PlaceFalling(*piece, position);
        if (control.dropInfo.moves.size() > (piece == &control ? 0 : 1)) continue;

        piece->dropInfo.fallingSpeed = 0;
        control.dropInfo.isDropState = false;
        if (ZEraseElementView* view = ZEraseElementView::Of(*piece)) {
            view->PlayFallEndAnim(std::ranges::count(_map->collectPoints(), cell.coordinate()) > 0);
        }
    }
}

}  // namespace game
