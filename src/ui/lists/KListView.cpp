#include "ui/lists/KListView.h"

#include "engine/core/Log.h"
#include "engine/core/RaisedFlag.h"
#include "engine/input/Collider.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/scrolling/Springs.h"
#include "foundation/scene/Live.h"

namespace game {
namespace {

// A copy, since the callback may replace itself.
template <class Callback>
auto AskOwner(Callback callback, auto... arguments) {
    return callback(arguments...);
}

}  // namespace

// ---- Setting up

// What fits its view waits until now: that may have got another size since the list was filled.
void KListView::OnCreated() {
    SetUp();
    if (!content) {
        content = sceneObject->Add<engine::DragScrollView>();
        content->scrollView = dragPanel;
        FitCollider(GetClipRange());
    }
    FitScrollBar();
    _isCreated = true;
}

void KListView::SetUp() {
    if (_panel) return;
    sceneObject->name = "ListView";
    if (!dragPanel) FindScrollView();
    _panel = dragPanel->GetPanel();
    DropCopiedRows();
    if (GrowsUp()) dragPanel->contentPivot = engine::Pivot::BottomLeft;

    dragPanel->onMoved.Add(this, &KListView::OnContentMoved);
    dragPanel->onDragStarted.Clear();
    dragPanel->onDragStarted.Add(this, &KListView::OnDragBegin);
    dragPanel->onDragFinished.Clear();
    dragPanel->onDragFinished.Add(this, &KListView::OnDragFinished);
    GetTotalHeight = [self = Weak(this)] { return self->OwnTotalHeight(); };
}

// A copy of a list has copies of its rows, but they lack the listeners that its owner gives to each new one.
void KListView::DropCopiedRows() {
    if (std::exchange(_rowsAreOwn, true)) return;
    for (const ViewListItem* row : dragPanel->sceneObject->AllBelow<ViewListItem>(/*inactiveToo=*/true)) {
        if (row->ListView() == this) engine::World::DestroyNow(row->sceneObject);
    }
}

void KListView::FindScrollView() {
    dragPanel = sceneObject->FirstBelow<engine::ScrollView>(/*inactiveToo=*/!sceneObject->ActiveInHierarchy());
    if (!dragPanel) {
        SceneObject& child = *engine::World::Create("scrollView");
        child.layer = sceneObject->layer;
        child.transform->SetParent(transform, engine::Keep::LocalPose);
        dragPanel = child.Add<engine::ScrollView>();
        dragPanel->movement = movement;
    }
    dragPanel->GetPanel()->clipping = engine::Clipping::SoftClip;
    dragPanel->GetPanel()->SetRect(400, bottomData ? 200 : -200, 800, 400);
}

void KListView::FitCollider(Vector4 clip) {
    engine::BoxCollider& collider = *content->sceneObject->GetOrAdd<engine::BoxCollider>();
    collider.centre = {clip.x, clip.y, 1};
    collider.size = {clip.z, clip.w, 1};
}

void KListView::FitScrollBar() {
    const engine::ScrollBar* bar = dragPanel->verticalBar;
    if (!bar) return;
    const Vector2 view = _panel->ViewSize();
    const float inset = bar->foreground ? bar->foreground->transform->LocalScale().x : 0;
    bar->transform->SetLocalPosition({view.x - inset, 0, bar->transform->LocalPosition().z});
    if (engine::Widget* back = bar->background) {
        back->SetSize(engine::Truncate(back->transform->LocalScale().x), engine::Truncate(view.y));
    }
}

void KListView::ResetClipRange(Vector4 clip) {
    SetUp();
    _panel->SetRect(clip.x, clip.y, clip.z, clip.w);
    if (content) FitCollider(clip);
    ReloadData();
}

// ---- Geometry

int KListView::RowCount() {
    return numOfRows ? std::max(AskOwner(numOfRows, this), 0) : 0;
}

float KListView::HeightOf(int index) {
    if (index < 0 || index >= RowCount()) return 0;
    return heightForRowAtIndexPath ? AskOwner(heightForRowAtIndexPath, this, index) : cellHeight;
}

float KListView::SumOfHeights(int rows) {
    const auto heightOf = heightForRowAtIndexPath;
    if (!heightOf) return float(rows) * cellHeight;
    float sum = 0;
    for (int i = 0; i < rows; ++i) sum += heightOf(this, i);
    return sum;
}

float KListView::OwnTotalHeight() {
    return movement == engine::Movement::Horizontal ? cellHeight : SumOfHeights(RowCount());
}

float KListView::TotalHeight() const {
    return GetTotalHeight ? AskOwner(GetTotalHeight) : 0;
}

float KListView::Scrolled() const {
    const engine::Rect clip = _panel->LocalRect();
    return !IsVertical() ? clip.x : bottomData ? clip.y : -clip.YMax();
}

KListView::Stretch KListView::InView() const {
    const engine::Rect clip = _panel->LocalRect();
    if (GrowsUp()) return {clip.y, clip.YMax()};
    return {Scrolled(), Scrolled() + (IsVertical() ? clip.height : clip.width)};
}

KListView::Stretch KListView::StretchOf(const IListItem& row) {
    const Vector3 position = row.Position();
    const float length = LengthOf(row.ItemIndex());
    const float begin = !IsVertical() ? position.x : bottomData ? position.y - length : -position.y;
    return {begin, begin + length};
}

void KListView::PlaceAt(IListItem& row, float begin) {
    const float z = row.Position().z;
    if (!IsVertical()) return row.set_Position({begin, 0, z});
    row.set_Position({0, bottomData ? begin + HeightOf(row.ItemIndex()) : -begin, z});
}

bool KListView::FitsOnOnePage() {
    const Vector2 view = _panel->ViewSize();
    const int count = RowCount();
    if (GrowsUp()) return TotalHeight() <= view.y;
    if (!IsVertical())
        return std::floor((view.x - (focusItem ? (focusScale - 1) * cellWidth : 0)) / cellWidth) >= float(count);
    if (!heightForRowAtIndexPath) return std::floor(view.y / cellHeight) >= float(count);
    float sum = 0;
    for (int i = 0; i < count && sum <= view.y / 2; ++i) sum += HeightOf(i);
    return sum <= view.y / 2;
}

void KListView::FindStartIndex() {
    const float scrolled = Scrolled();
    const int last = RowCount() - 1;
    const auto heightOf = heightForRowAtIndexPath;
    if (!IsVertical() || !heightOf || last < 0) {
        const float length = IsVertical() ? cellHeight : cellWidth;
        _startIndex = std::min(std::max(engine::Floor(scrolled / length), 0), last);
        _startsAt = float(_startIndex) * length;
        return;
    }
    for (_startIndex = 0, _startsAt = 0; _startIndex < last; ++_startIndex) {
        const float end = _startsAt + heightOf(this, _startIndex);
        if (scrolled <= end) break;
        _startsAt = end;
    }
}

// ---- Loading

void KListView::SetContentSize(float width, float height) {
    dragPanel->SetContentBounds({{width / 2, (bottomData ? height : -height) / 2, 0}, {width, height, 0}});
}

// Its anchors may not have placed the panel yet, and a long list would also lie within its ends further on.
void KListView::BeginAtStart() {
    _panel->UpdateAnchors();
    SetContentSize(_panel->ViewSize().x, _panel->ViewSize().y);
    dragPanel->RestrictWithinBounds(/*instant=*/true);
}

void KListView::ReloadData() {
    SetUp();
    _reloadDue = _fillingRows;
    if (_reloadDue) return;
    const Ref<Object> self = this;
    const engine::RaisedFlag filling(_fillingRows);

    if (!std::exchange(_hasBegun, true)) BeginAtStart();
    const Vector2 view = _panel->ViewSize();
    const float width = IsVertical() ? cellWidth : float(RowCount()) * cellWidth;
    SetContentSize(std::max(width, view.x), std::max(TotalHeight(), view.y));
    dragPanel->RestrictWithinBounds(/*instant=*/true);
    RestrictSpring();
    dragPanel->UpdateScrollBars();
    if (!_isCreated) {  // its owner, the rows and its size may not be ready
        _reloadDue = true;
        return;
    }
    _isFilled = true;
    FindStartIndex();
    Rebuild();
}

// One under way may lead to an end that is gone. Only to a row in focus may it lead beyond the ends.
void KListView::RestrictSpring() {
    if (!dragPanel->IsSpringing() || (focusItem && _focusedItemIndex < RowCount())) return;
    auto& spring = *dragPanel->sceneObject->Get<engine::SpringPanel>();
    const Vector3 way = spring.target - dragPanel->transform->LocalPosition();
    const engine::Bounds bounds = dragPanel->ContentBounds();
    spring.target += _panel->OffsetInto((bounds.Min() + way).XY(), (bounds.Max() + way).XY());
}

void KListView::OnFrame() {
    if (_reloadDue) ReloadData();
}

void KListView::Rebuild() {
    while (!_rows.empty()) Recycle(_rows.end() - 1);
    if (RowCount() > 0) {
        // The few rows of a list that grows up hang from the top of its view.
        const float spare = GrowsUp() ? _panel->ViewSize().y - TotalHeight() : 0;
        AppendRows(_startIndex, _startsAt + std::max(spare, 0.0f));
    }
    HideSpareRows();
}

void KListView::InsertRows(std::vector<int>& indexArray) {
    std::ranges::sort(indexArray);
    const Vector3 size = dragPanel->ContentBounds().Size();
    const Vector2 view = _panel->ViewSize();
    if (size.x < view.x || size.y <= view.y) return ReloadData();
    SetContentSize(size.x, TotalHeight());
}

void KListView::DeleteRows(std::vector<int>& indexArray) {
    std::ranges::sort(indexArray, std::greater());
}

void KListView::RemoveAll(bool) {
    ReloadData();
    ResetPosition();
}

// ---- Rows

IListItem* KListView::DequeueReusableItem(const std::string& itemType) {
    Rows& spare = _spareRows[itemType];
    std::erase(spare, nullptr);
    if (spare.empty()) return nullptr;
    const Weak<IListItem> row = spare.back();
    spare.pop_back();
    row->set_Visible(true);
    return _handedOut = row;
}

IListItem* KListView::CreateNewItem(IListItem& itemTemplate) {
    DropCopiedRows();  // the owner may make some before the list is first shown
    const Component& source = Live(dynamic_cast<Component*>(&itemTemplate));
    const Weak copy = engine::World::Copy(*source.sceneObject, dragPanel->transform);
    const Weak row = copy->Get<IListItem>();
    row->set_ListView(this);
    return _handedOut = row;
}

IListItem* KListView::CellForRowAtIndexPath(int index) const {
    const auto found =
        std::ranges::find_if(_rows, [index](IListItem* row) { return row && row->ItemIndex() == index; });
    return found == _rows.end() ? nullptr : found->Get();
}

Weak<IListItem> KListView::Fetch(int index, float begin) {
    Ref<IListItem> row;
    _handedOut = nullptr;
    const auto ask = [&] {
        if (itemForRowAtIndexPath) row = AskOwner(itemForRowAtIndexPath, this, index);
    };
    if (!engine::Guarded(ask)) row = _handedOut.Get();  // as far as its owner has come with it
    const auto* component = dynamic_cast<Component*>(row.Get());
    if (IsMissing(component)) throw std::logic_error("itemForRowAtIndexPath gave no row " + std::to_string(index));
    row->set_ItemIndex(index);
    _editMode ? row->EnterEditMod(false) : row->QuitEditMod(false);
    if (component->transform->Parent() != dragPanel->transform) {
        component->transform->SetParent(dragPanel->transform, engine::Keep::LocalPose);
    }
    PlaceAt(*row, begin);
    return row;
}

void KListView::Recycle(Rows::iterator row) {
    const Weak<IListItem> leaving = *row;
    _rows.erase(row);
    if (leaving) _spareRows[leaving->Type()].push_back(leaving);
}

void KListView::HideSpareRows() {
    for (const auto& [type, spare] : _spareRows) {
        for (size_t i = 0; i < spare.size(); ++i) {
            if (spare[i]) spare[i]->set_Visible(false);
        }
    }
}

void KListView::SetEditMode(bool on) {
    for (const Weak<IListItem>& row : ItemList()) {
        if (row) on ? row->EnterEditMod(true) : row->QuitEditMod(true);
    }
    _editMode = on;
}

void KListView::set_Visible(bool value) {
    dragPanel->SetEnabled(value);
    for (const Weak<IListItem>& row : ItemList()) {
        if (row) row->set_Visible(value);
    }
}

// ---- Following the scroll view. At least one row stays live, for the next to be placed by.

void KListView::OnContentMoved(Vector3 by) {
    if (_fillingRows || !_isFilled || RowCount() == 0) return;
    const Ref<Object> self = this;
    _relative = by;
    const float forward = !IsVertical() ? -by.x : bottomData ? -by.y : by.y;
    {
        const engine::RaisedFlag filling(_fillingRows);
        FindStartIndex();
        if (forward == 0 || FitsOnOnePage()) return;
        if (AreRowsStale()) {
            Rebuild();
        } else {
            forward > 0 ? MoveForward() : MoveBackward();
            if (IsVertical()) HideSpareRows();
        }
    }
    if (IsVertical() && !bottomData) TestForEnd();
}

// After a jump past all of them, or when rows or entries have gone without a reload.
bool KListView::AreRowsStale() {
    if (_rows.empty() || std::ranges::count(_rows, nullptr, &Weak<IListItem>::Get) > 0) return true;
    const int last = RowCount() - 1, lastLive = _rows.back()->ItemIndex();
    const Stretch view = InView();
    return lastLive > last || (lastLive < last && StretchOf(*_rows.back()).end < view.begin) ||
           (_rows.front()->ItemIndex() > 0 && StretchOf(*_rows.front()).begin > view.end);
}

void KListView::MoveForward() {
    while (_rows.size() > 1 && StretchOf(*_rows.front()).end < InView().begin) Recycle(_rows.begin());
    AppendRows(_rows.back()->ItemIndex() + 1, StretchOf(*_rows.back()).end);
}

// Up to the end of the view. A row that its owner fails to make leaves its place empty.
void KListView::AppendRows(int index, float begin) {
    for (; index < RowCount() && begin < InView().end; begin += LengthOf(index++)) {
        engine::Guarded([&] { _rows.push_back(Fetch(index, begin)); });
    }
}

void KListView::MoveBackward() {
    const auto isPast = [this](float begin) { return IsVertical() ? begin > InView().end : begin >= InView().end; };
    while (_rows.size() > 1 && isPast(StretchOf(*_rows.back()).begin)) Recycle(_rows.end() - 1);
    float begin = StretchOf(*_rows.front()).begin;
    for (int index = _rows.front()->ItemIndex() - 1; index >= _startIndex; --index) {
        begin -= LengthOf(index);
        engine::Guarded([&] {
            const Weak<IListItem> row = Fetch(index, begin);
            _rows.insert(_rows.begin(), row);
        });
    }
}

void KListView::TestForEnd() {
    const bool atEnd = !_rows.empty() && StretchOf(*_rows.back()).end < InView().end;
    if (!std::exchange(_atEnd, atEnd) && atEnd) onEndHandler.Raise(this, {});
}

// ---- Scrolling

void KListView::ResetPosition() {
    dragPanel->ResetPosition();
    float begin = 0;
    for (const Weak<IListItem>& row : ItemList()) {
        PlaceAt(*row, begin);
        begin += LengthOf(row->ItemIndex());
    }
    if (focusItem) _focusedItemIndex = 0;
}

void KListView::MoveToTop() {
    MoveAndRestrict(_panel->LocalRect().YMax() - dragPanel->ContentBounds().Max().y);
}

void KListView::MoveToBottom() {
    const engine::Bounds bounds = dragPanel->ContentBounds();
    if (bounds.Size().y > _panel->ViewSize().y) MoveAndRestrict(_panel->LocalRect().y - bounds.Min().y);
}

void KListView::MoveAndRestrict(float up) {
    dragPanel->Jump({0, up, 0});
    dragPanel->RestrictWithinBounds(/*instant=*/true);
    _panel->Refresh();
}

float KListView::PlaceOf(int index) {
    return !IsVertical() ? -cellWidth * float(index) : SumOfHeights(index) * (bottomData ? -1.0f : 1.0f);
}

void KListView::Focus(int index, float time, bool instant, bool reloadData) {
    if (index < 0 || index >= RowCount() || (_focusing && !instant)) return;
    if (focusItem) _focusedItemIndex = index;
    const float target = PlaceOf(index);
    if (instant) {
        ScrollTo(target);
        if (reloadData && !IsVertical()) ReloadData();
        return;
    }
    _focusing = true;
    const float from = _panel->transform->LocalPosition()[IsVertical() ? 1 : 0];
    engine::Tween::FromTo(from, target, time, [self = Weak(this)](float value) { self->ScrollTo(value); })
        ->Ease(engine::EaseKind::Linear)
        ->Target(this)
        ->OnComplete([self = Weak(this), index, target] {
            self->_focusing = false;
            // The rows may be others by now.
            if (index >= self->RowCount() || self->PlaceOf(index) != target)
                self->dragPanel->RestrictWithinBounds(/*instant=*/true);
            self->onMoveFinished.Raise();
        });
}

void KListView::ScrollTo(float coordinate) {
    const Vector3 from = _panel->transform->LocalPosition();
    dragPanel->Jump(IsVertical() ? Vector3{0, coordinate - from.y, 0} : Vector3{coordinate - from.x, 0, 0});
}

void KListView::OnDragBegin() {
    if (!std::exchange(_hasBegun, true)) BeginAtStart();  // a copy stands where the other list was
    onListViewDragBegin.Raise();
}

void KListView::OnDragFinished() {
    const Ref<Object> self = this;
    if (focusItem) Recentre();
    onListViewDragFinished.Raise();
}

void KListView::Recentre() {
    dragPanel->StopMomentum();
    const int axis = IsVertical() ? 1 : 0;
    const float focus =
        _panel->LocalRect().Min()[axis] + focusOffset + (IsVertical() ? cellHeight : -cellWidth) * focusScale / 2;

    struct Candidate {
        int index = -1;
        float way = engine::Infinity;
    } nearest, second;
    for (const Weak<IListItem>& row : ItemList()) {
        const int index = row->ItemIndex();
        Candidate candidate{index, focus - (row->Position()[axis] - (IsVertical() ? HeightOf(index) / 2 : 0))};
        if (std::abs(candidate.way) < std::abs(nearest.way)) std::swap(candidate, nearest);
        if (std::abs(candidate.way) < std::abs(second.way)) second = candidate;
    }
    const bool leaves =
        nearest.index == _focusedItemIndex && second.way * second.way < smoothPara * nearest.way * nearest.way;
    const Candidate chosen = leaves ? second : nearest;
    if (chosen.index < 0) return;

    _focusedItemIndex = chosen.index;
    const Vector3 way = IsVertical() ? Vector3{0, chosen.way, 0} : Vector3{chosen.way, 0, 0};
    auto* spring =
        engine::SpringPanel::Start(*_panel->sceneObject, _panel->transform->LocalPosition() + way, springStrength);
    spring->onFinished = [self = Weak(this)] {
        if (self) self->onFinished.Raise();
    };
}

}  // namespace game
