#include "ui/lists/pages/PageView.h"

#include "engine/widgets/WidgetListener.h"
#include "engine/widgets/scrolling/Springs.h"

namespace game {

void PagedScrollView::SetUp(BaseListComponent* list, int firstPage) {
    const Weak self = this;
    if (draggableArea) {
        ListenTo(*draggableArea);
        _clicks = engine::WidgetListener::Get(draggableArea)->onClick.Add([self](SceneObject* go) {
            if (self) self->OnClick(go);
        });
    }
    if (list) {
        _validations = list->onValidateDataComplete.Add([self] {
            if (self) self.Lock()->OnValidateComplete();
        });
    }
    if (scrollView) startingScrollPosition = scrollView->transform->LocalPosition();
    _curPage = firstPage;
    _toSetPage = -1;
}

void PagedScrollView::OnValidateComplete() {
    onValidateComplete.Raise();
    OnValidated(_toSetPage);
    _toSetPage = -1;
}

int PagedScrollView::PageCount(const engine::Container* pages) {
    if (!pages) return 0;
    return int(std::ranges::count_if(pages->transform->Children(), [pages](const Transform* page) {
        return !pages->hideInactive || page->sceneObject->ActiveSelf();
    }));
}

float PagedScrollView::WayFrom(Vector3 position) const {
    const Vector3 moved = scrollView->transform->LocalPosition() - position;
    return movementType == MovementType::Horizontal ? -moved.x : moved.y;
}

Vector3 PagedScrollView::GetTarget(float distance) const {
    return movementType == MovementType::Horizontal ? Vector3{distance, 0, 0} : Vector3{0, -distance, 0};
}

void PagedScrollView::MoveBy(Vector3 target, int newPage, bool animated) {
    const Ref<Object> held = this;
    const Vector3 place = startingScrollPosition - target;
    if (scrollView && animated) {
        SpringTo(place);
    } else if (scrollView) {
        scrollView->StopSpring();
        scrollView->MoveRelative(place - scrollView->transform->LocalPosition());
    }
    if (std::exchange(_curPage, newPage) != newPage) onPageChanged.Raise(newPage);
}

void PagedScrollView::SpringTo(Vector3 place) {
    engine::SpringPanel::Start(*scrollView->sceneObject, place, springStrength)->onFinished = [self = Weak(this)] {
        if (self) self.Lock()->OnArrived();
    };
}

void PagedScrollView::OnPress(SceneObject*, bool pressed) {
    if (!TakesTouches()) return;
    _pressedAt = scrollView->transform->LocalPosition();
    if (pressed) _caughtMoving = scrollView->IsSpringing();
    scrollView->Press(pressed);
    onScrollViewPress.Raise(pressed);
}

void PagedScrollView::OnDrag(SceneObject*, Vector2 delta) {
    if (!TakesTouches()) return;
    scrollView->Drag();
    onScrollViewDrag.Raise(delta);
}

void PagedScrollView::OnClick(SceneObject* go) {
    if (!IsCalledByName(*this, go)) onClick.Raise(go);
}

// ---- PageView

void PageView::Init() {
    SetUp(listComponent, 0);
    if (scrollView) scrollView->onStoppedMoving.Add(this, &PageView::OnStoppedMoving);
}

// Nobody tells of a drag's end when a row was dragged, or when what was dragged has been hidden.
void PageView::OnStoppedMoving() {
    MoveToPage(_curPage);
}

float PageView::_cellLength() const {
    return movementType == MovementType::Horizontal ? grid->cellWidth : grid->cellHeight;
}

void PageView::OnDragEnd(SceneObject* go) {
    if (!scrollView || IsCalledByName(*this, go)) return;
    const float way = DraggedWay();
    const int64_t page = int64_t(NearestPage(_cellLength())) + (way > threshold) - (way < -threshold);
    if (page > _curPage) return NextPage();
    if (page < _curPage) return PreviousPage();
    MoveToPage(_curPage);
}

void PageView::NextPage() {
    MoveToPage(_curPage < PageCount(grid) - 1 ? _curPage + 1 : _curPage);
}

void PageView::PreviousPage() {
    MoveToPage(_curPage > 0 ? _curPage - 1 : _curPage);
}

void PageView::PageTo(int index, bool animated) {
    if (index < 0 || index >= PageCount(grid)) {
        _toSetPage = index;
        return;
    }
    const bool isOnItsWay = scrollView && scrollView->IsSpringing();
    if (index != _curPage || (isOnItsWay && !animated)) MoveToPage(index, animated);
}

void PageView::OnValidated(int pendingPage) {
    if (pendingPage >= 0) PageTo(pendingPage);
    const int last = PageCount(grid) - 1;
    if (last >= 0 && _curPage > last) MoveToPage(last, /*animated=*/false);
}

// ---- VariationSizePageView

void VariationSizePageView::Init() {
    bFixPreFrame = false;
    maxPreloadCount = 2;
    SetUp(listComponent, 1);
    _centreX = startingScrollPosition.x;
    _moving = false;
    if (scrollView) scrollView->onDragFinished.Add(this, &VariationSizePageView::OnDragFinished);
}

// The area tells of no end when it has been hidden during the drag.
void VariationSizePageView::OnDragFinished() {
    if (!scrollView->IsSpringing()) OnDragEnd(draggableArea);
}

Vector3 VariationSizePageView::GetTarget(float distance) const {
    return PagedScrollView::GetTarget(movementType == MovementType::Horizontal ? distance + offset.x
                                                                               : distance - offset.x);
}

void VariationSizePageView::OnDragEnd(SceneObject* go) {
    if (!scrollView || IsCalledByName(*this, go)) return;
    if (std::abs(DraggedWay()) < threshold && !CaughtMoving()) return;
    const int page = NearestPage(cellSize);
    if (page > _curPage) return NextPage(page);
    if (page < _curPage) return PreviousPage(page);
    MoveToPage(engine::Clamp(page, 1, std::max(LastPage(), 1)));
}

void VariationSizePageView::PageTo(int index, bool animated, bool force) {
    const Ref<Object> self = this;
    if (!force && (index < 1 || index > LastPage())) {
        _toSetPage = index;
    } else if (force || index != _curPage) {
        MoveToPage(index, animated);
    }
    UpdateSize();
}

void VariationSizePageView::OnValidated(int pendingPage) {
    if (pendingPage >= 0) PageTo(pendingPage, /*animated=*/false);
    if (LastPage() >= 1 && _curPage > LastPage()) MoveToPage(LastPage(), /*animated=*/false);
    UpdateSize();
}

void VariationSizePageView::OnArrived() {
    _moving = false;
    UpdateSize();
}

void VariationSizePageView::UpdateSize() {
    const Ref<TableListComponent> list = listComponent.Lock();
    if (!list || !scrollView) return;
    const float scrolled = scrollView->transform->LocalPosition().x - _centreX;
    int centred = 0;
    for (int i = 0; i < list->rendererCount(); ++i) {
        const Ref<IItemRenderer> renderer = list->GetItemRendererAt(i);
        const SceneObject* view = renderer ? renderer->viewObject() : nullptr;
        if (!view) continue;
        const Vector3 place{offset.x + cellSize * float(i), offset.y, 0};
        const float nearness = 1 - std::abs(scrolled + place.x) / cellSize;
        view->transform->SetLocalPosition(place);
        view->transform->SetLocalScale(Vector3::One() *
                                       std::max(engine::Lerp(hidescaleRate, scaleRate, nearness), hidescaleRate));
        if (!(nearness > 0)) continue;
        renderer->Refresh();
        centred = i;
    }
    for (int i = std::max(centred - 1, 1); i - centred < maxPreloadCount && i < list->rendererCount() - 1; ++i) {
        const Ref<IItemRenderer> renderer = list->GetItemRendererAt(i);
        if (renderer && i != centred) renderer->Refresh();
    }
}

void VariationSizePageView::OnFrame() {
    if (_moving) UpdateSize();
    if (bFixPreFrame && scrollView && !scrollView->IsDragging()) LeaveSpacers();
}

void VariationSizePageView::LeaveSpacers() {
    const float x = scrollView->transform->LocalPosition().x, rest = -(offset.x + cellSize * float(_curPage));
    if (!(_curPage == 1 && x > rest + 5) && !(_curPage == LastPage() && x < rest)) return;
    SpringTo({rest, startingScrollPosition.y, 0});
}

}  // namespace game
