#include "ui/lists/pages/PageController.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/scrolling/Springs.h"
#include "ui/lists/DataListComponent.h"

namespace game {

void PageController::Attach(DataListComponent& list, Vector2 cellSize) {
    const bool vertical = _scrollView->movement == engine::Movement::Vertical;
    if (!vertical && _scrollView->movement != engine::Movement::Horizontal) return;
    const Vector3 position = _scrollView->transform->LocalPosition();
    movementType = vertical ? MovementType::Vertical : MovementType::Horizontal;
    _pageSize = vertical ? cellSize.y : cellSize.x;
    _across = vertical ? position.x : position.y;
    _moveTarget = PlaceOf(_curPage);
    _scrollView->onMomentumMove.Add(this, &PageController::SpringToTarget);
    _scrollView->onStoppedMoving.Add(this, &PageController::OnStoppedMoving);
    list.onValidateDataComplete.Add(this, &PageController::OnDataValidated);
}

// The first data may have taken the view back to its start. Later it stays where somebody has put it.
void PageController::OnDataValidated() {
    if (maxPage == 0) return;
    const bool begins = !std::exchange(_hasBegun, true);
    if (_curPage >= maxPage || (begins && (_curPage > 0 || _scrollView->resetsAtStart) && !_scrollView->IsMoving()))
        PageTo(std::min(_curPage, maxPage - 1), /*anim=*/false);
}

Vector3 PageController::PlaceOf(int page) const {
    const float way = _pageSize * float(page);
    return movementType == MovementType::Horizontal ? Vector3{-way, _across, 0} : Vector3{_across, way, 0};
}

void PageController::PageTo(int page, bool anim) {
    const Ref<Object> self = this;
    const bool turns = page != _curPage;
    _turning = anim && (turns || _turning);
    if (_scrollView) {
        _moveTarget = PlaceOf(page);
        if (anim) {
            SpringToTarget();
        } else {
            _scrollView->StopSpring();
            _scrollView->MoveRelative(_moveTarget - _scrollView->transform->LocalPosition());
        }
    }
    if (!turns) return;
    onPageChanged.Raise(_curPage, page);
    _curPage = page;
    if (!_noticeListComponent) return;
    ShowEntry(page);
    PageTo(page, anim);  // the list takes the view only to where it sees the entry, which may lie between pages
}

void PageController::SpringToTarget() {
    engine::SpringPanel::Start(*_scrollView->sceneObject, _moveTarget, 10);
    WatchArrival();
}

// After every start of the spring, which forgets its callback.
void PageController::WatchArrival() {
    auto* spring = _turning && _scrollView ? _scrollView->sceneObject->Get<engine::SpringPanel>() : nullptr;
    if (!spring) return;
    spring->onFinished = [self = Weak(this)] {
        if (self && std::exchange(self->_turning, false)) self.Lock()->OnArrived();
    };
}

void PageController::OnPageDragStart() {
    if (movementType != MovementType::None) _startPos = _scrollView->transform->LocalPosition();
}

void PageController::OnPageDragEnd() {
    if (movementType == MovementType::None) return;
    const Vector3 moved = _scrollView->transform->LocalPosition() - _startPos;
    const float travel = movementType == MovementType::Vertical ? moved.y : -moved.x;
    const int turn = std::abs(travel) >= _turnPageThreshold ? (travel > 0) - (travel < 0) : 0;
    PageTo(int(engine::Clamp(int64_t(_curPage) + turn, 0, std::max(maxPage, 1) - 1)));
}

}  // namespace game
