#include "ui/lists/pages/EasyPage.h"

namespace game {

void EasyPage::OnStarted() {
    movementType = MovementType::None;
    if (!_scrollView || !_listComp || !_grid) return;
    _listComp->focusWhenDragFinish = false;
    _listComp->EasyPage = this;
    Attach(*_listComp, {_grid->cellWidth, _grid->cellHeight});
    _grid->onReposition.Add(this, &EasyPage::RefreshMaxPage);
    RefreshMaxPage();
}

// The list's spare renderers are children too, but no pages.
void EasyPage::RefreshMaxPage() {
    if (_grid) maxPage = int(_grid->ChildList().size());
}

void EasyPage::ShowEntry(int page) {
    if (_listComp) _listComp->MoveToIndex(page, /*selected=*/true);
}

void EasyPageForReuseGridList::OnStarted() {
    movementType = MovementType::None;
    if (!_scrollView || !_listComp) return;
    _listComp->EasyPage = this;
    Attach(*_listComp, {_listComp->cellWidth, _listComp->cellHeight});
    maxPage = _listComp->data() ? int(_listComp->data()->items.size()) : 0;
}

void EasyPageForReuseGridList::OnPageDragStart() {
    PageController::OnPageDragStart();
    if (movementType != MovementType::None) onPageDragStart.Raise(CurrentPage());
}

void EasyPageForReuseGridList::ShowEntry(int page) {
    if (_listComp) _listComp->MoveToIndex(page);
}

void EasyPageForReuseGridList::OnArrived() {
    if (const auto callback = onPageChangedEnd) callback();
}

}  // namespace game
