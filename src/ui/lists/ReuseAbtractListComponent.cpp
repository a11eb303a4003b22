#include "ui/lists/ReuseAbtractListComponent.h"

#include "engine/core/Log.h"
#include "engine/script/Ordering.h"
#include "ui/util/UITools.h"

#include <fmt/format.h>

namespace game {
namespace {

void LogRendererScale(std::string_view tags, const IItemRenderer& renderer) {
    const SceneObject* view = renderer.viewObject();
    if (!view) return;
    const Vector3 scale = view->transform->LocalScale();
    engine::Log::Info(fmt::format("{} name:{} scale:({:.1f}, {:.1f}, {:.1f}) hash:{}", tags, view->name, scale.x,
                                  scale.y, scale.z, view->Id()));
}

void ShrinkAway(const IItemRenderer& renderer) {
    if (const SceneObject* view = renderer.viewObject()) view->transform->SetLocalScale({});
}

}  // namespace

using engine::Bounds;
using engine::Rect;

void ReuseAbtractListComponent::RenderPool::Enqueue(Ref<IItemRenderer> renderer) {
    _queue.push_back(renderer);
    LogRendererScale("[RenderPool][Enqueue]", *renderer);
}

Ref<IItemRenderer> ReuseAbtractListComponent::RenderPool::Dequeue() {
    if (_queue.empty()) return nullptr;
    Ref<IItemRenderer> oldest = std::move(_queue.front());
    _queue.erase(_queue.begin());
    return oldest;
}

void ReuseAbtractListComponent::RenderPool::EnsurePooledRenderScale() const {
    for (const auto& renderer : std::vector(_queue)) ShrinkAway(*renderer);
}

void ReuseAbtractListComponent::RenderPool::LogAllScale(std::string_view name) const {
    const std::string tags = fmt::format("[{}][DebugLogScale]", name);
    for (const auto& renderer : std::vector(_queue)) LogRendererScale(tags, *renderer);
}

// ---- Life

void ReuseAbtractListComponent::EnsureInit() {
    if (!IsSetUp()) Init();
}

void ReuseAbtractListComponent::Init() {
    SetUp(draggableArea ? draggableArea->sceneObject.Get() : nullptr);
    _panel = scrollView ? scrollView->GetPanel() : sceneObject->Above<engine::Panel>();
    if (_panel) _clipMoves = _panel->onClipMove.Add([this](engine::Panel& panel) { OnMove(panel); });
    if (!scrollView) return;

    const auto forPages = [this](void (DragReceiver::*handler)(SceneObject*)) {
        return [self = Weak(this), handler] {
            if (self && self->IsDragGrandchildTriggerEasyPage) (self.Lock().Get()->*handler)(self->sceneObject);
        };
    };
    _viewEvents = {scrollView->beforeRestrict.Add([self = Weak(this)] {
                       if (const auto list = self.Lock()) list->BeforeScrollViewRestrictWithinBounds();
                   }),
                   scrollView->onDragStarted.Add(forPages(&DragReceiver::OnDragStart)),
                   scrollView->onDragFinished.Add(forPages(&DragReceiver::OnDragEnd))};
}

void ReuseAbtractListComponent::Dispose() {
    const Ref<IItemRendererFactory> factory = _itemFactory;
    _viewEvents = {};
    _initDone = false;
    std::vector<Ref<IItemRenderer>> renderers = std::exchange(_active, {});
    while (Ref<IItemRenderer> spare = _renderersPool.Dequeue()) renderers.push_back(std::move(spare));
    for (const Ref<IItemRenderer>& renderer : renderers) {
        if (factory) engine::Guarded([&] { factory->DestroyItem(renderer.Get()); });
    }
}

void ReuseAbtractListComponent::OnDestroyed() {
    std::exchange(_active, {});
    std::exchange(_renderersPool, {});
    DataListComponent::OnDestroyed();
}

void ReuseAbtractListComponent::ForceUpdate() {
    const Ref<Object> self = this;
    engine::Guarded([this] { RunStep(); });  // the next frame tries again
}

void ReuseAbtractListComponent::RunStep() {
    EnsureInit();
    const bool completes = std::exchange(_validatedAhead, false) || _dataInvalid;
    if (_dataInvalid) {
        ForceValidateDataDisplay();
        _renderersPool.EnsurePooledRenderScale();
    }
    FillViewContent();
    TakeView();
    if (_proposedSelectedIndex != NONE_INDEX_COMMIT) RefreshItemSelected();
    if (completes) onValidateDataComplete.Raise();
    ForEachActive([](IItemRenderer& renderer) { renderer.OnUpdate(); });
}

void ReuseAbtractListComponent::BeforeScrollViewRestrictWithinBounds() {
    if (!_dataInvalid) FillViewContent();  // else it has no size for them yet
}

// ---- Data

void ReuseAbtractListComponent::set_data(Ref<engine::List> entries) {
    DataListComponent::set_data(std::move(entries));
    if (EasyPage) EasyPage->maxPage = DataCount();
}

void ReuseAbtractListComponent::ForceValidateDataDisplay() {
    const Ref<Object> self = this;
    if (MovesViewForData() && IsHiddenInView()) return;
    _shouldFillContent = true;
    const Ref<engine::List> validated = _data;
    ValidateData();
    _dataInvalid = _data != validated;  // a renderer has given it other data, which is still to be validated
    ShowInView(/*complete=*/!_dataInvalid);
}

void ReuseAbtractListComponent::ValidateAhead() {
    if (!_dataInvalid) return;
    ForceValidateDataDisplay();
    _validatedAhead = true;
}

void ReuseAbtractListComponent::ForceFillOnce() {
    _shouldFillContent = true;
    FillViewContent();
}

void ReuseAbtractListComponent::Refresh() {
    if (_dataInvalid) return;
    _shouldFillContent = true;
    ForEachActive([](IItemRenderer& renderer) { renderer.Refresh(); });
}

void ReuseAbtractListComponent::Refresh(const Value& entry) {
    if (_dataInvalid) return;
    ForEachActive([&](IItemRenderer& renderer) {
        if (engine::AreEqual(renderer.data(), entry)) renderer.Refresh();
    });
}

void ReuseAbtractListComponent::ItemSelect(int index, bool selected) {
    if (!HasEntry(index)) return;
    ForEachActive([&](IItemRenderer& renderer) {
        if (renderer.index() == index) renderer.set_selected(selected);
    });
}

void ReuseAbtractListComponent::OnItemEventRaised(IItemRenderer* render, std::string_view eventName, Value param) {
    if (!IsDragGrandchildTriggerEasyPage) DataListComponent::OnItemEventRaised(render, eventName, std::move(param));
}

// ---- The active renderers

IItemRenderer* ReuseAbtractListComponent::ActiveAt(int place) const {
    return place >= 0 && place < GetActiveRenderCount() ? _active[place].Get() : nullptr;
}

// What one throws takes nothing from the others.
void ReuseAbtractListComponent::ForEachActive(const auto& visit) {
    for (int i = 0; const Ref<IItemRenderer> renderer = ActiveAt(i); ++i) engine::Guarded([&] { visit(*renderer); });
}

template <class Test>
IItemRenderer* ReuseAbtractListComponent::FindActive(Test test) const {
    for (int i = 0; const Ref<IItemRenderer> renderer = ActiveAt(i); ++i) {
        if (test(*renderer)) return ActiveAt(i);
    }
    return nullptr;
}

IItemRenderer* ReuseAbtractListComponent::GetItemRendererAt(int index) const {
    return FindActive([&](IItemRenderer& renderer) { return renderer.index() == index; });
}

IItemRenderer* ReuseAbtractListComponent::GetRendererByData(const Value& entry) const {
    return FindActive([&](IItemRenderer& renderer) { return engine::AreEqual(renderer.data(), entry); });
}

IItemRenderer* ReuseAbtractListComponent::GetItemRendererBySceneObject(SceneObject* object) const {
    return FindActive([&](IItemRenderer& renderer) { return renderer.viewObject() == object; });
}

bool ReuseAbtractListComponent::GetHaveRendersActiveSelf() const {
    int shown = 0;
    return FindActive([&](IItemRenderer& renderer) {
        const SceneObject* view = renderer.viewObject();
        return view && view->ActiveSelf() && ++shown == 2;
    });
}

void ReuseAbtractListComponent::ConfigRendererIndex(IItemRenderer* renderer, int dataIndex) {
    if (renderer) renderer->set_index(dataIndex);
}

void ReuseAbtractListComponent::ReSetIndex(int newIndex, int dir) {
    const int count = GetActiveRenderCount();
    for (int i = 0; i < count; ++i) {
        const Ref<IItemRenderer> renderer = ActiveAt(dir == 1 ? i : count - 1 - i);
        ConfigRendererIndex(renderer.Get(), engine::Truncate(newIndex + double(dir) * i));
    }
}

// ---- Allocation

Ref<IItemRenderer> ReuseAbtractListComponent::CreateRenderer() {
    const Ref<IItemRenderer> renderer = itemTemplate ? MakeRenderer() : nullptr;
    if (!renderer) return nullptr;
    UITools::SetGameActive(renderer->viewObject(), false);
    renderer->set_index(-1);
    return renderer;
}

void ReuseAbtractListComponent::PreAllocateRenderers(int num) {
    EnsureInit();
    for (int i = 0; i < num; ++i) {
        const Ref<IItemRenderer> renderer = CreateRenderer();
        if (!renderer) return;
        _renderersPool.Enqueue(renderer);
    }
}

Ref<IItemRenderer> ReuseAbtractListComponent::SpareOrNew() {
    return _renderersPool.Count() > 0 ? _renderersPool.Dequeue() : CreateRenderer();
}

IItemRenderer* ReuseAbtractListComponent::AddRenderer(StartAt end) {
    const Ref<IItemRenderer> renderer = SpareOrNew();
    if (renderer) _active.insert(end == StartAt::Tail ? _active.end() : _active.begin(), renderer);
    return renderer.Get();
}

bool ReuseAbtractListComponent::AreOutOfView(int place, int neighbour) const {
    const Ref<IItemRenderer> outer = ActiveAt(place), inner = ActiveAt(neighbour);
    return outer && inner && !IsRendererInView(outer.Get()) && !IsRendererInView(inner.Get());
}

IItemRenderer* ReuseAbtractListComponent::AllocateRendererAfterTail() {
    const Ref<IItemRenderer> head = GetHeadRenderer();
    if (AreOutOfView(0, 1) && std::erase(_active, head)) _renderersPool.Enqueue(head);
    return AddRenderer(StartAt::Tail);
}

IItemRenderer* ReuseAbtractListComponent::AllocateRendererBeforeHead() {
    const int last = GetActiveRenderCount() - 1;
    const Ref<IItemRenderer> tail = GetTailRenderer();
    if (!AreOutOfView(last, last - 1) || !std::erase(_active, tail)) return AddRenderer(StartAt::Head);
    _active.insert(_active.begin(), tail);
    return tail.Get();
}

void ReuseAbtractListComponent::RecyleRenderer(IItemRenderer& renderer) {
    const Ref<IItemRenderer> held = &renderer;
    if (std::ranges::find(_active, held) == _active.end()) return;
    engine::Guarded([&] {
        renderer.set_data({});
        renderer.set_index(-1);
    });
    ShrinkAway(renderer);
    UITools::SetGameActive(renderer.viewObject(), false);
    if (std::erase(_active, held)) _renderersPool.Enqueue(held);
}

void ReuseAbtractListComponent::RecyleAllRenders() {
    for (const Ref<IItemRenderer>& renderer : GetRendererIEnumlator()) RecyleRenderer(*renderer);
}

// ---- Geometry. It is reckoned in the panel's space, where a row far down a list is still exact.

std::optional<Bounds> ReuseAbtractListComponent::BoundsInPanel(IItemRenderer* renderer) const {
    const SceneObject* view = renderer ? renderer->viewObject() : nullptr;
    if (!view || !view->ActiveSelf() || !_panel) return std::nullopt;
    return WidgetBounds(*view->transform, _panel->transform);
}

Bounds ReuseAbtractListComponent::PanelBounds() const {
    const Rect area = _panel->LocalRect();
    return {ToVector3(area.Centre()), ToVector3(area.Size())};
}

bool ReuseAbtractListComponent::IsRendererInView(IItemRenderer* renderer) const {
    const std::optional<Bounds> cell = BoundsInPanel(renderer);
    return cell && WithinOrIntersects(PanelBounds(), *cell);
}

bool ReuseAbtractListComponent::IsRendererTotallyInView(IItemRenderer* renderer) const {
    const std::optional<Bounds> cell = BoundsInPanel(renderer);
    if (!cell) return false;
    const Bounds panel = PanelBounds();
    const Vector3 apart = cell->centre - panel.centre, room = panel.extents - cell->extents;
    constexpr float slack = 0.01f;  // for one that rests at the edge
    return WithinOrIntersects(panel, *cell) && std::abs(apart.x) <= room.x + slack &&
           std::abs(apart.y) <= room.y + slack;
}

bool ReuseAbtractListComponent::WithinOrIntersects(Bounds container, Bounds cell) {
    const Vector3 apart = cell.centre - container.centre, reach = container.extents + cell.extents;
    return std::abs(apart.x) < reach.x && std::abs(apart.y) < reach.y;
}

Rect ReuseAbtractListComponent::OverlopRect(Rect r1, Rect r2) {
    return r1.Overlaps(r2) ? Rect::FromMinMax(Max(r1.Min(), r2.Min()), Min(r1.Max(), r2.Max())) : Rect{r1.x, r1.y};
}

}  // namespace game
