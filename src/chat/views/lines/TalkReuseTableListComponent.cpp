#include "chat/views/lines/TalkReuseTableListComponent.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "engine/widgets/scrolling/Springs.h"
#include "foundation/scene/Live.h"
#include "ui/util/Parts.h"

namespace game {

namespace {

using engine::Pivot;

SceneObject& ObjectOfRow(const IItemRenderer& row) {
    return Live(row.viewObject());
}

}  // namespace

// ---- Placing

engine::Bounds TalkReuseTableListComponent::BoundsOf(const Transform& row) const {
    return row.sceneObject->ActiveSelf() ? WidgetBounds(row, &row, !hideInactive) : engine::Bounds();
}

Vector3 TalkReuseTableListComponent::CalculateNextPosition(const Transform& row, const Transform* base,
                                                           Direction side) const {
    const engine::Bounds own = BoundsOf(row);
    const Vector2 size = own.Size().XY(), alignment = PivotFraction(cellAlignment);
    Vector2 corner = Scale(alignment, size) * -1;
    if (base) {
        const engine::Bounds other = BoundsOf(*base);
        const Vector2 otherCorner = (base->LocalPosition() + other.Min()).XY(), otherSize = other.Size().XY();
        // The gap belongs to the later of the two, so that a hidden row lies in one place from whichever side it came.
        const Vector2 gap = (side == direction ? row : *base).sceneObject->ActiveSelf() ? padding : Vector2();
        const int along = TableHorizontal ? 0 : 1;
        const bool rises = (side == Direction::Up) != TableHorizontal;
        corner = otherCorner + gap + Scale(alignment, otherSize - size);
        corner[along] = otherCorner[along] + (rises ? otherSize[along] + gap[along] : -gap[along] - size[along]);
    }
    return engine::ToVector3(corner - own.Min().XY(), row.LocalPosition().z);
}

TalkReuseTableListComponent::Direction TalkReuseTableListComponent::SideOf(StartAt end) const {
    return (direction == Direction::Up) == (end == StartAt::Tail) ? Direction::Up : Direction::Down;
}

void TalkReuseTableListComponent::Place(IItemRenderer& row, const IItemRenderer* base, StartAt end) const {
    Transform& placed = *ObjectOfRow(row).transform;
    placed.SetLocalPosition(
        CalculateNextPosition(placed, base ? ObjectOfRow(*base).transform.Get() : nullptr, SideOf(end)));
}

// The row at that place stays.
void TalkReuseTableListComponent::PlaceOnward(int place, StartAt end) {
    const int step = end == StartAt::Tail ? 1 : -1;
    for (; ActiveAt(place) && ActiveAt(place + step); place += step)
        Place(*ActiveAt(place + step), ActiveAt(place), end);
}

int TalkReuseTableListComponent::PlaceOf(const Value& entry) const {
    for (int place = 0; !entry.IsNone() && ActiveAt(place); ++place) {
        if (ActiveAt(place)->data() == entry) return place;
    }
    return -1;
}

void TalkReuseTableListComponent::Reposition(bool) {
    if (!_data) return;
    PlaceOnward(0, StartAt::Tail);
    _shouldFillContent = true;
    if (!scrollView) return;
    scrollView->InvalidateBounds();
    scrollView->RestrictWithinBounds(/*instant=*/true);
}

void TalkReuseTableListComponent::RepositionFromData(const Value& entry) {
    PlaceOnward(PlaceOf(entry), StartAt::Tail);
}

void TalkReuseTableListComponent::RepositionToData(const Value& entry) {
    PlaceOnward(PlaceOf(entry), StartAt::Head);
}

void TalkReuseTableListComponent::RepositionVariableSize(const std::vector<Transform*>& children) {
    const Transform* before = nullptr;
    for (Transform* child : children) {
        Live(child).SetLocalPosition(CalculateNextPosition(Live(child), before, direction));
        before = child;
    }
    const Vector2 size = WidgetBounds(*transform, transform).Size().XY();
    const Vector3 shift = engine::ToVector3(Scale(PivotFraction(pivot) - Vector2{0, 1}, size));
    for (Transform* child : children) {
        if (auto* spring = child->sceneObject->Get<engine::SpringPosition>()) {
            spring->target -= shift;
        } else {
            child->SetLocalPosition(child->LocalPosition() - shift);
        }
    }
}

// ---- Filling

void TalkReuseTableListComponent::ConfigRenderer(IItemRenderer& row, const IItemRenderer* base, int index,
                                                 StartAt end) {
    const Ref<IItemRenderer> held = &row;
    ObjectOfRow(row).SetActive(true);
    ObjectOfRow(row).transform->SetLocalScale(Vector3::One());
    engine::Guarded([&] {  // or the lines beyond it would never come
        row.set_host(this);
        row.set_data(GetData(index));
        if (const bool selected = index == _selectedIndex; row.selected() != selected) row.set_selected(selected);
    });
    Place(row, base, end);
    row.set_index(index);
}

bool TalkReuseTableListComponent::Extend(StartAt end) {
    const Ref<IItemRenderer> base = RowAt(end), head = GetHeadRenderer();
    if (!base) return false;
    const int64_t index = int64_t{base->index()} + (end == StartAt::Tail ? 1 : -1);
    if (index < 0 || index >= DataCount()) return false;

    IItemRenderer* row = IsShort()              ? AddRenderer(end)
                         : end == StartAt::Tail ? AllocateRendererAfterTail()
                                                : AllocateRendererBeforeHead();
    // A head that has gone to the pool would still be drawn, and count as content.
    if (end == StartAt::Tail && head != GetHeadRenderer() && head != row) ShowPart(head->viewObject(), false);
    if (row) ConfigRenderer(*row, base.Get(), static_cast<int>(index), end);
    return row && row == RowAt(end) && row->index() == index;
}

void TalkReuseTableListComponent::ExtendToEnd(StartAt end) {
    while (Extend(end)) {
    }
}

// Less than the view's length would look like all there is, and the view come to rest with a gap.
bool TalkReuseTableListComponent::IsShort() const {
    const int axis = TableHorizontal ? 0 : 1;
    return _panel && BoundsWithin(*transform, transform).Size()[axis] < _panel->ViewSize()[axis];
}

bool TalkReuseTableListComponent::Fill(StartAt end) {
    const auto wantsNeighbour = [this](IItemRenderer* row) {
        return row && (!ObjectOfRow(*row).ActiveSelf() || IsRendererInView(row) || IsShort());
    };
    bool added = false;
    while (wantsNeighbour(RowAt(end)) && Extend(end)) added = true;
    return added;
}

void TalkReuseTableListComponent::FillViewContent() {
    if (_shouldFillContent && ActiveAndEnabled() && std::exchange(_shouldFillContent, false) && !_dataInvalid)
        FillBothEnds();
}

void TalkReuseTableListComponent::FillBothEnds() {
    if (!_panel || DataCount() == 0) return;
    const bool before = Fill(StartAt::Head), after = Fill(StartAt::Tail);
    if ((before || after) && scrollView) scrollView->InvalidateBounds();
    NoticeVisibility();
}

void TalkReuseTableListComponent::NoticeVisibility() {
    bool changed = false;
    for (int place = 0; const Ref<IItemRenderer> row = ActiveAt(place); ++place) {
        const bool inView = IsRendererInView(row.Get());
        changed |= std::exchange(_visuableMap[row.Get()], inView) != inView;
    }
    if (changed) onViewContentChanged.Raise();
}

// ---- New data

void TalkReuseTableListComponent::ValidateData() {
    EnsureInit();
    if (DataCount() == 0 || !_dataInvalid) return RecyleAllRenders();
    if (!IsForceRenderAll && KeepRows()) return FillBothEnds();
    RenderItemsToDataTail();
    onOverrideDataValidateComplete.Raise();
}

// Those around the first that is in view stay, as long as their entries still follow each other.
bool TalkReuseTableListComponent::KeepRows() {
    const std::vector<Ref<IItemRenderer>> rows = GetRendererIEnumlator();
    const auto isInView = [this](const Ref<IItemRenderer>& row) { return IsRendererInView(row.Get()); };
    const auto isInData = [this](const Ref<IItemRenderer>& row) { return FindDataIndex(row->data()) >= 0; };
    if (rows.empty() || !isInData(rows.front())) return false;

    auto kept = std::ranges::find_if(rows, [&](const auto& row) { return isInView(row) && isInData(row); });
    if (kept == rows.end()) {
        if (std::ranges::any_of(rows, isInView)) return false;
        kept = rows.begin();
    }
    int first = static_cast<int>(kept - rows.begin()), end = first + 1;
    const int shift = FindDataIndex((*kept)->data()) - first;
    const auto follows = [&](int place) { return rows[place]->data() == GetData(place + shift); };
    while (first > 0 && follows(first - 1)) --first;
    while (end < std::ssize(rows) && follows(end)) ++end;
    for (int place = 0; place < std::ssize(rows); ++place) {
        if (place >= first && place < end) {
            rows[place]->set_index(place + shift);
        } else {
            RecyleRenderer(*rows[place]);
        }
    }
    return true;
}

void TalkReuseTableListComponent::BeginAt(int index, Pivot shown) {
    RecyleAllRenders();
    _visuableMap.clear();
    if (IItemRenderer* row = AddRenderer(StartAt::Tail)) ConfigRenderer(*row, nullptr, index, StartAt::Tail);
    ResetScrollView(shown);
    _shouldFillContent = true;
}

void TalkReuseTableListComponent::RenderItemsToDataTail() {
    BeginAt(DataCount() - 1, Pivot::Bottom);
    Fill(StartAt::Head);
    ResetScrollView(RestingEnd());
}

void TalkReuseTableListComponent::RenderItemsFromDataFront() {
    BeginAt(0, Pivot::Top);
    Fill(StartAt::Tail);
    ResetScrollView(RestingEnd());
}

void TalkReuseTableListComponent::Dispose() {
    _visuableMap.clear();
    ReuseAbtractListComponent::Dispose();
}

// ---- Scrolling

bool TalkReuseTableListComponent::CanContentFillView() const {
    const Vector2 content = scrollView->ContentBounds().Size().XY(), view = _panel->ViewSize();
    return content.y > view.y || content.x > view.x;
}

Pivot TalkReuseTableListComponent::RestingEnd() const {
    return _panel && BoundsWithin(*transform, _panel->transform).Size().y > _panel->ViewSize().y ? Pivot::Bottom
                                                                                                 : Pivot::Top;
}

void TalkReuseTableListComponent::ResetScrollView(Pivot shown) const {
    if (!scrollView) return;
    const Vector2 share = PivotFraction(shown);
    scrollView->InvalidateBounds();
    scrollView->SetDragAmount(share.x, 1 - share.y);
}

void TalkReuseTableListComponent::SpringScrollView(Pivot shown) const {
    const engine::Bounds content = BoundsWithin(*transform, _panel->transform);
    const engine::Rect clip = _panel->LocalRect();
    const float way = shown == Pivot::Bottom ? clip.y - content.Min().y : clip.YMax() - content.Max().y;
    const Vector3 from = scrollView->transform->LocalPosition();
    engine::SpringPanel::Start(*_panel->sceneObject, {0, std::rint(from.y + way), from.z},
                               engine::ScrollView::springStrength);
}

void TalkReuseTableListComponent::ScrollToTail() {
    if (!_dataInvalid) ScrollToTailModified();
}

void TalkReuseTableListComponent::ScrollToTailModified() {
    if (DataCount() == 0) return;
    ScrollWith([this] {
        if (GetTailRenderer()->index() < DataCount() - SCROLL_COUNT) {
            RenderItemsToDataTail();
            ResetScrollView(Pivot::Top);
        } else {
            ExtendToEnd(StartAt::Tail);
        }
        SpringScrollView(RestingEnd());
    });
}

void TalkReuseTableListComponent::ScrollToFront() {
    if (_dataInvalid) return;
    ScrollWith([this] {
        if (GetHeadRenderer()->index() > SCROLL_COUNT) {
            RenderItemsFromDataFront();
            ResetScrollView(Pivot::Bottom);
        } else {
            ExtendToEnd(StartAt::Head);
        }
        Fill(StartAt::Tail);  // or a table that grows upward would seem too short for its view
        SpringScrollView(CanContentFillView() ? Pivot::Bottom : Pivot::Top);
    });
}

void TalkReuseTableListComponent::ScrollToFrontModified() {
    ScrollWith([this] {
        GetHeadRenderer()->index() > SCROLL_COUNT ? RenderItemsFromDataFront() : ExtendToEnd(StartAt::Head);
        ResetScrollView(Pivot::Bottom);
        scrollView->KeepAsInitialPosition();
    });
}

void TalkReuseTableListComponent::ScrollWith(std::function<void()> scroll) {
    if (!IsSetUp()) return;
    MoveView([this, scroll = std::move(scroll)] {
        if (GetActiveRenderCount() > 0) scroll();
    });
}

void TalkReuseTableListComponent::MoveToIndex(int index) {
    if (!IsSetUp() || !HasEntry(index)) return;
    MoveView([this, index] {
        if (!HasEntry(index)) return;
        BeginAt(index, Pivot::Center);
        Fill(StartAt::Head);
    });
}

}  // namespace game
