#include "ui/lists/ReuseGridListComponent.h"

#include "engine/core/Log.h"
#include "foundation/threading/timers/RealTimer.h"
#include "ui/util/UIUtil.h"

namespace game {

void ReuseGridListComponent::Init() {
    ReuseAbtractListComponent::Init();
    _widget = sceneObject->GetOrAdd<engine::Widget>();
    _widget->SetSize(0, 0);
    _widget->SetRawPivot(pivot);
}

void ReuseGridListComponent::ValidateData() {
    EnsureInit();
    if (columnLimit <= 0) columnLimit = std::numeric_limits<int>::max();
    const double lines = std::ceil(double(DataCount()) / columnLimit), perLine = std::min(columnLimit, DataCount());
    const bool inRows = arrangement == Arrangement::Horizontal;
    _widget->SetSize(engine::Truncate((inRows ? perLine : lines) * std::trunc(cellWidth)),
                     engine::Truncate((inRows ? lines : perLine) * std::trunc(cellHeight)));

    ProposeSelectionAgain();
    _bindsAnew = true;
    DataCount() == 0 ? RecyleAllRenders() : FillViewContent();
    _dataInvalid = false;
    if (scrollView) scrollView->UpdateScrollBars();
}

void ReuseGridListComponent::ProposeSelectionAgain() {
    const int old = std::exchange(_selectedIndex, NONE_INDEX_SELECT);
    if (_proposedSelectedIndex == NONE_INDEX_COMMIT) {
        _proposedSelectedIndex = HasEntry(old) ? old : requireSelection ? 0 : NONE_INDEX_SELECT;
    }
    if (_proposedSelectedIndex != NONE_INDEX_SELECT && !preventSelectionChange) _dispatchChangeEvent = true;
}

// ---- Cells

bool ReuseGridListComponent::CellRange::Contains(Vector2Int cell) const {
    return cell.x >= first.x && cell.x <= last.x && cell.y >= first.y && cell.y <= last.y;
}

Vector2Int ReuseGridListComponent::CellOf(int index) const {
    const int limit = std::max(columnLimit, 1);
    const int along = index % limit, line = index / limit;
    return arrangement == Arrangement::Horizontal ? Vector2Int{along, line} : Vector2Int{line, along};
}

Vector3 ReuseGridListComponent::CalculatePosition(int index, int) {
    if (columnLimit == 0) columnLimit = 1;
    const Vector2 size = _widget ? _widget->LocalRect().Size() : Vector2();
    const Vector2 share = PivotFraction(pivot), cell = CellOf(index).ToFloat();
    return {cell.x * cellWidth - share.x * size.x, -cell.y * cellHeight - (share.y - 1) * size.y, 0};
}

ReuseGridListComponent::CellRange ReuseGridListComponent::VisibleCells() const {
    using engine::Ceiling, engine::Truncate;
    const engine::Rect whole = _widget->LocalRect();
    const engine::Rect shown =
        OverlopRect(whole, TransformRect(engine::SpaceChange(_panel->transform, transform), _panel->LocalRect()));
    const double left = shown.x - whole.x, right = shown.XMax() - whole.x;
    const double top = whole.YMax() - shown.YMax(), bottom = whole.YMax() - shown.y;
    return {{Truncate(left / cellWidth), Truncate(top / cellHeight)},
            {std::min(Ceiling(right / cellWidth), Ceiling(whole.width / double(cellWidth)) - 1),
             std::min(Truncate(bottom / cellHeight), Ceiling(whole.height / double(cellHeight)) - 1)}};
}

// ---- Filling

void ReuseGridListComponent::OnAfterFrame() {
    if (_shouldFillContent && IsSetUp() && !_dataInvalid && !_forceFill) FillViewContent();
}

void ReuseGridListComponent::FillViewContent() {
    if (!_shouldFillContent || !Enabled() || !sceneObject->ActiveSelf()) return;
    _shouldFillContent = false;
    EnsureInit();
    if (_panel && cellWidth >= 1 && cellHeight >= 1) RenderItemsInOverlapRect();
}

void ReuseGridListComponent::RenderItemsInOverlapRect() {
    const CellRange range = VisibleCells();
    const bool bindsAnew = std::exchange(_bindsAnew, false) || _dataInvalid;
    if (!_forceFill && !bindsAnew && range == _lastRange) return;
    _lastRange = range;
    _forceFill = false;

    for (int place = 0; const Ref<IItemRenderer> renderer = ActiveAt(place);) {
        const int index = renderer->index();
        if (!HasEntry(index) || !range.Contains(CellOf(index))) RecyleRenderer(*renderer);
        if (ActiveAt(place) == renderer.Get()) ++place;
    }

    const int64_t limit = std::max(columnLimit, 1);
    for (int64_t row = range.first.y; row <= range.last.y + int64_t(1); ++row) {
        for (int64_t column = range.first.x; column <= range.last.x; ++column) {
            const int64_t index = arrangement == Arrangement::Horizontal ? row * limit + column : column * limit + row;
            if (index >= DataCount() || !IsSetUp()) break;
            FillCell(int(index), bindsAnew);
        }
    }
    if (scrollView && scrollView->IsDragging() && !GetHaveRendersActiveSelf()) scrollView->Press(false);
}

void ReuseGridListComponent::FillCell(int index, bool bindsAnew) {
    if (const Ref<IItemRenderer> renderer = GetItemRendererAt(index)) {
        if (bindsAnew) Bind(*renderer, index);
    } else if (MustWait()) {
        _shouldFillContent = _forceFill = true;
    } else {
        ++_allocations;
        _lastAllocationMs = RealTimer::elapsedMilliseconds();
        AddRendererFor(index);
    }
}

bool ReuseGridListComponent::MustWait() const {
    return createIntervalEffectTimes != 0 && _allocations <= createIntervalEffectTimes && _lastAllocationMs &&
           RealTimer::elapsedMilliseconds() - *_lastAllocationMs < createIntervalMs;
}

// It takes none from the head: one whose widgets are just out of view may be in a cell that the range still holds, and
// no pass would fill that again.
IItemRenderer* ReuseGridListComponent::AddRendererFor(int index) {
    if (const Ref<IItemRenderer> renderer = AddRenderer(StartAt::Tail)) Bind(*renderer, index);
    return GetItemRendererAt(index);
}

void ReuseGridListComponent::Bind(IItemRenderer& renderer, int index) {
    engine::Guarded([&] { ConfigRenderer(renderer, index); });  // or the cells behind it would stay empty
}

void ReuseGridListComponent::ConfigRenderer(IItemRenderer& renderer, int dataIndex) {
    const Weak view = renderer.viewObject();
    if (view) {
        view->transform->SetLocalScale(Vector3::One());
        view->SetActive(true);
    }
    engine::Guarded([&] {  // it gets its place in any case
        renderer.set_host(this);
        renderer.set_index(dataIndex);
        renderer.set_data(GetData(dataIndex));
        if (renderer.selected() != (dataIndex == _selectedIndex)) renderer.set_selected(dataIndex == _selectedIndex);
    });
    if (view) view->transform->SetLocalPosition(CalculatePosition(dataIndex));
}

IItemRenderer* ReuseGridListComponent::ForceGetIItemRendererAt(int index) {
    if (!HasEntry(index)) return nullptr;
    ValidateAhead();  // else the cell has no place yet, and first data would take the view back to its start
    EnsureInit();     // later it would destroy the new renderer's object
    IItemRenderer* renderer = GetItemRendererAt(index);
    return renderer ? renderer : AddRendererFor(index);
}

std::vector<Transform*> ReuseGridListComponent::GetChildList() const {
    std::vector<Transform*> children;
    for (Transform* child : transform->Children()) {
        if (child->sceneObject->ActiveInHierarchy()) children.push_back(child);
    }
    return children;
}

void ReuseGridListComponent::ResetPosition(const std::vector<Transform*>& list) {
    for (int i = 0; i < std::ssize(list); ++i) {
        if (list[i]) list[i]->SetLocalPosition(CalculatePosition(i));
    }
}

// ---- Scrolling

void ReuseGridListComponent::MoveTo(int index, std::function<void(const Transform&)> move) {
    MoveView([=, this] {
        const Ref<IItemRenderer> renderer = ForceGetIItemRendererAt(index);
        const SceneObject* view = renderer ? renderer->viewObject() : nullptr;
        if (view && scrollView) move(*view->transform);
    });
}

void ReuseGridListComponent::MoveToIndex(int index) {
    MoveTo(index, [this](const Transform& target) { UIUtil::SpringInView(*scrollView, target); });
}

void ReuseGridListComponent::MoveToIndex(int index, engine::Pivot side, bool animationMode) {
    MoveTo(index, [=, this](const Transform& target) {
        UIUtil::SpringInView(*scrollView, target, side, false, {}, animationMode);
    });
}

void ReuseGridListComponent::MoveToIndex(int index, std::function<void()> onFinished) {
    MoveTo(index,
           [=, this](const Transform& target) { UIUtil::SpringInView(*scrollView, target, pivot, false, onFinished); });
}

void ReuseGridListComponent::MoveToIndex(int index, Vector3 localPosition) {
    MoveTo(index, [=, this](const Transform&) { UIUtil::SpringInView(*scrollView, localPosition); });
}

void ReuseGridListComponent::ResetScrollView() {
    MoveView([this] { scrollView->ResetPosition(); });
}

}  // namespace game
