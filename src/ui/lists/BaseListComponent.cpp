#include "ui/lists/BaseListComponent.h"

#include "engine/core/Log.h"
#include "engine/scene/ScenePath.h"
#include "engine/time/Clock.h"
#include "engine/widgets/scrolling/Springs.h"
#include "foundation/threading/timers/RealTimer.h"
#include "platform/audio/AudioFacade.h"
#include "ui/util/UITools.h"

#include <fmt/format.h>

namespace game {

using engine::Movement;

void BaseListComponent::OnStarted() {
    if (!IsSetUp()) Init();
}

void BaseListComponent::Init() {
    if (!container) container = sceneObject->Get<engine::Container>();
    if (center) requireSelection = true;
    SetUp(draggableArea);
    if (container) container->onReposition.Add(this, &BaseListComponent::OnLaidOut);
    if (center) {
        center->Recenter();
        center->onCenter.Add(this, &BaseListComponent::OnCentred);
    }
    _focusedIndex = -1;
    if (scrollView) {
        scrollView->GetPanel()->onClipMove.Add(this, &BaseListComponent::OnClipMove);
        scrollView->onMomentumMove.Add(this, &BaseListComponent::OnMomentumMove);
        scrollView->onStoppedMoving.Add(this, &BaseListComponent::OnStoppedMoving);
        scrollView->onContentChanged.Add(this, &BaseListComponent::OnContentChanged);
    }
}

void BaseListComponent::OnFrame() {
    ValidateData();
    TakeView();
    for (int i = 0; i < rendererCount(); ++i) {
        ForRenderer(i, [](IItemRenderer& renderer) {
            if (!renderer.data().IsNone()) renderer.OnUpdate();
        });
    }
}

void BaseListComponent::OnDestroyed() {
    TakeRenderers();
    DataListComponent::OnDestroyed();
}

// They are detached too: until the frame ends they would keep their places in the layout, before those of new data.
void BaseListComponent::Dispose() {
    const Ref<IItemRendererFactory> factory = _itemFactory;
    const Weak parent = RendererParent();
    for (const Ref<IItemRenderer>& renderer : TakeRenderers()) {
        const Weak view = renderer->viewObject();
        if (factory) engine::Guarded([&] { factory->DestroyItem(renderer.Get()); });
        if (view && view->transform->Parent() == parent.Get())
            view->transform->SetParent(nullptr, engine::Keep::WorldPose);
    }
}

std::vector<Ref<IItemRenderer>> BaseListComponent::removeAllRenderBeforeDispose() {
    std::vector<Ref<IItemRenderer>> taken = TakeRenderers();
    for (const Ref<IItemRenderer>& renderer : taken) {
        if (const SceneObject* view = renderer->viewObject())
            view->transform->SetParent(nullptr, engine::Keep::WorldPose);
    }
    return taken;
}

std::vector<Ref<IItemRenderer>> BaseListComponent::TakeRenderers() {
    ++_dataVersion;
    _dataInvalid = false;
    _lastActiveRendererNum = 0;
    std::vector<Ref<IItemRenderer>> taken = std::exchange(_renderers, {});
    std::erase(taken, Ref<IItemRenderer>());
    _data = nullptr;
    return taken;
}

// ---- Data

// Those of a part of the data aren't all that it is going to show.
void BaseListComponent::OnLaidOut() {
    if (!_dataInvalid) NoteChange();
}

Ref<IItemRendererFactory> BaseListComponent::itemFactory() const {
    if (!_itemFactory) engine::Log::Error("Not Set ItemFactory :" + sceneObject->name);
    return _itemFactory;
}

void BaseListComponent::set_data(Ref<engine::List> entries) {
    DataListComponent::set_data(std::move(entries));
    InvalidateData();
    _forceFocus = true;
    if (!_data) ValidateData();
}

void BaseListComponent::InvalidateData() {
    ++_dataVersion;
    _dataInvalid = true;
    _nextRenderIndex = 0;
}

void BaseListComponent::ValidateData() {
    const Ref<Object> self = this;
    if (!IsSetUp()) {
        if (!sceneObject->ActiveInHierarchy() && !initItemInInactive) return;
        Init();
    }
    if (!_dataInvalid) return CommitSelection();
    if (!BindRenderers()) return;

    _dataInvalid = false;
    if (DataCount() == 0) _settledIndex = _focusedIndex = -1;
    if (_proposedSelectedIndex == NONE_INDEX_COMMIT) {
        _proposedSelectedIndex = HasEntry(_selectedIndex) ? _selectedIndex : requireSelection ? 0 : NONE_INDEX_SELECT;
    }
    _selectedIndex = NONE_INDEX_SELECT;
    _dispatchChangeEvent = true;
    CommitSelection();
    onValidateDataComplete.Raise();
}

// Whether it got through the data. The renderer at which a frame's budget ends is bound again in the next.
bool BaseListComponent::BindRenderers() {
    const int version = _dataVersion, count = DataCount();
    int index = std::min(_nextRenderIndex, rendererCount());
    for (int made = 0; index < count; ++index) {
        if (index < rendererCount()) {
            if (const Transform* view = TransformAt(index)) view->sceneObject->SetActive(true);
            Bind(index);
        } else {
            if (!AddRenderer()) return false;
            ++made;
        }
        if (version != _dataVersion) return false;
        if (made > 0 && made >= _creationsPerFrame) break;
    }
    _nextRenderIndex = index;
    RetireFrom(count);
    if (std::exchange(_lastActiveRendererNum, index) != index) Reposition(/*asyncMode=*/false);
    ShowInView(/*complete=*/index >= count);
    return index >= count && version == _dataVersion;
}

bool BaseListComponent::AddRenderer() {
    if (!itemFactory()) return false;
    if (!container) ReportOnce("the list has no container, so its rows aren't on the screen");
    const int64_t began = RealTimer::elapsedMilliseconds();
    try {
        Ref<IItemRenderer> renderer = MakeRenderer();
        _renderers.push_back(std::move(renderer));
    } catch (const std::exception& error) {
        if (itemTemplate) throw;
        ReportOnce(std::string("the list has no itemTemplate, or it lay where the rows go: ") + error.what());
        return false;
    }
    Bind(rendererCount() - 1);
    if (!_creationsPerFrame) {
        constexpr int budgetMilliseconds = 33;
        const int64_t took = std::max<int64_t>(RealTimer::elapsedMilliseconds() - began, 1);
        _creationsPerFrame = std::max({int(budgetMilliseconds / took), 1, frameCreateLimit});
    }
    return true;
}

// Every frame tries again.
void BaseListComponent::ReportOnce(std::string_view problem) {
    if (!std::exchange(_hasReported, true)) engine::Log::Error(fmt::format("{}: {}", PathOf(*sceneObject), problem));
}

void BaseListComponent::Bind(int index) {
    ForRenderer(index, [&](IItemRenderer& renderer) {
        renderer.set_host(this);
        renderer.set_index(index);
        renderer.set_data(GetData(index));
        renderer.set_selected(false);
    });
}

void BaseListComponent::RetireFrom(int index) {
    for (; index < rendererCount(); ++index) {
        ForRenderer(index, [](IItemRenderer& renderer) {
            renderer.set_data({});
            renderer.set_selected(false);
        });
        ForRenderer(index, [](IItemRenderer& renderer) { UITools::SetGameActive(renderer.viewObject(), false); });
    }
}

void BaseListComponent::Refresh(int index) {
    if (_dataInvalid) return;
    const bool all = index < 0 || index >= rendererCount();
    for (int i = all ? 0 : index; i < rendererCount() && (all || i == index); ++i) {
        ForRenderer(i, [](IItemRenderer& renderer) { renderer.Refresh(); });
    }
}

void BaseListComponent::Refresh(const Value& entry) {
    if (!entry.IsNone()) Refresh(FindDataIndex(entry));
}

// What it throws takes nothing from the others.
void BaseListComponent::ForRenderer(int index, const auto& visit) {
    if (const Ref<IItemRenderer> renderer = GetItemRendererAt(index)) engine::Guarded([&] { visit(*renderer); });
}

IItemRenderer* BaseListComponent::GetItemRendererAt(int index) const {
    return index >= 0 && index < rendererCount() ? _renderers[index].Get() : nullptr;
}

IItemRenderer* BaseListComponent::GetItemRendererBySceneObject(SceneObject* object) const {
    for (int i = 0; i < rendererCount(); ++i) {
        const Ref<IItemRenderer> renderer = _renderers[i];
        if (renderer && renderer->viewObject() == object) return GetItemRendererAt(i);
    }
    return nullptr;
}

Transform* BaseListComponent::TransformAt(int index) const {
    const Ref<IItemRenderer> renderer = GetItemRendererAt(index);
    const SceneObject* view = renderer ? renderer->viewObject() : nullptr;
    return view ? view->transform.Get() : nullptr;
}

// ---- Selection

void BaseListComponent::set_selectedIndex(int index) {
    if (center) center->CenterOn(TransformAt(index), /*notify=*/false);
    SelectIndex(index, false);
}

void BaseListComponent::ItemSelect(int index, bool selected) {
    ForRenderer(index, [selected](IItemRenderer& renderer) { renderer.set_selected(selected); });
}

void BaseListComponent::BeforeSelectionEvent() {
    if (center && HasEntry(_selectedIndex)) center->CenterOn(TransformAt(_selectedIndex), /*notify=*/false);
}

void BaseListComponent::OnItemClick(IItemRenderer& renderer) {
    if (center) {
        center->CenterOn(TransformAt(renderer.index()));
    } else {
        SelectIndex(renderer.index(), true);
    }
    const std::string sound = clickAudioId.empty() ? clickAudio : clickAudioId;
    if (!mute && !sound.empty()) AudioFacade::PlayOnce(sound);
}

void BaseListComponent::OnCentred(SceneObject* object) {
    const Ref<IItemRenderer> renderer = GetItemRendererBySceneObject(object);
    if (renderer && !renderer->data().IsNone()) SelectIndex(renderer->index(), true);
}

// ---- Focus and scrolling

// In the scroll view's space.
Vector3 BaseListComponent::FocusPoint() const {
    if (customCenter) return engine::SpaceChange(customCenter, scrollView->transform).TransformPoint({});
    return ToVector3(scrollView->GetPanel()->LocalRect().Centre());
}

Vector3 BaseListComponent::WayToFocus(IItemRenderer& renderer) const {
    const Vector3 way = FocusPoint() - scrollView->transform->ToLocal(renderer.center());
    return Scale(way, {float(scrollView->CanMoveHorizontally()), float(scrollView->CanMoveVertically()), 1});
}

// Between two entries there is none at the focus point, but a nearest.
int BaseListComponent::CalcFocusedIndex(bool orNearest) {
    const auto filled = [this](int index) {
        const Ref<IItemRenderer> renderer = GetItemRendererAt(index);
        return renderer && !renderer->data().IsNone() ? renderer : nullptr;
    };
    int last = rendererCount() - 1;
    while (last >= 0 && !filled(last)) --last;
    if (last < 0) return -1;

    const bool vertical = scrollView->movement == Movement::Vertical;
    if (!vertical && scrollView->movement != Movement::Horizontal) {
        throw std::logic_error("the focus of a list that scrolls both ways is not implemented");
    }
    const int axis = Axis();
    const float focus = std::trunc(FocusPoint()[axis]);
    int nearest = -1;
    float least = engine::Infinity;
    for (int i = 0; i <= last; ++i) {
        const Ref<IItemRenderer> renderer = filled(i);
        if (!renderer) continue;
        const float half = std::trunc(GetItemRendererSizeAt(i)[axis] / 2);
        const float middle = std::trunc(scrollView->transform->ToLocal(renderer->center())[axis]);
        const float low = middle - half, high = middle + half;
        const bool beforeFirst = i == 0 && (vertical ? focus > high : focus < high);
        const bool pastLast = i == last && (vertical ? focus <= low : focus >= low);
        if (beforeFirst || pastLast || (low <= focus && focus < high)) return i;
        if (!(std::abs(focus - middle) < least)) continue;
        nearest = i;
        least = std::abs(focus - middle);
    }
    return orNearest ? nearest : -1;
}

void BaseListComponent::OnClipMove(engine::Panel&) {
    if (onFocusedItemChanged.Empty() && onItemFocused.Empty() && !focusWhenDragFinish) return;
    const Ref<Object> self = this;
    const int index = CalcFocusedIndex();
    const Ref<IItemRenderer> renderer = GetItemRendererAt(index);
    if (renderer && std::exchange(_focusedIndex, index) != index) onFocusedItemChanged.Raise(index, renderer->data());
}

bool BaseListComponent::RestsOnEntries() const {
    const Movement movement = scrollView->movement;
    return focusWhenDragFinish && (movement == Movement::Horizontal || movement == Movement::Vertical);
}

void BaseListComponent::OnMomentumMove() {
    if (!RestsOnEntries()) return;
    Vector3 momentum = scrollView->momentum;
    const Vector3 inWorld = SpringDampen(momentum, scrollView->dampenStrength, engine::Clock::UnscaledDelta());
    const Vector3 step = scrollView->transform->WorldToLocal().TransformVector(inWorld);
    const int axis = Axis();
    if (step[axis] >= 0.3f * GetItemRendererSizeAt(_focusedIndex)[axis]) return;
    _focusedIndex = CalcFocusedIndex(/*orNearest=*/true);
    MoveToIndex(_focusedIndex, /*selected=*/true);
}

// Only now, since a throw may have carried it past the entry on which it began to rest.
void BaseListComponent::OnStoppedMoving() {
    if (RestsOnEntries()) TriggerFocusEvent();
}

void BaseListComponent::TriggerFocusEvent() {
    const Ref<Object> self = this;
    const int index = _focusedIndex = CalcFocusedIndex(/*orNearest=*/true);
    const bool changed = std::exchange(_settledIndex, index) != index;
    const Ref<IItemRenderer> renderer = GetItemRendererAt(index);
    if (renderer && !onItemFocused.Empty() && (changed || _forceFocus)) {
        _forceFocus = false;
        onItemFocused.Raise(renderer->index(), renderer->data());
    }
    if (focusWhenDragFinish && _focusedIndex != -1) MoveToIndex(_focusedIndex, /*selected=*/true);
}

// One that rests on its entries lies beyond its ends with the first or the last. But what rested in the middle may be
// gone, or there was nothing to rest on.
void BaseListComponent::OnContentChanged() {
    if (!RestsOnEntries() || IsHiddenInView()) return;
    const int nearest = CalcFocusedIndex(/*orNearest=*/true), axis = Axis();
    const Ref<IItemRenderer> renderer = GetItemRendererAt(nearest);
    const bool isGone = renderer && std::abs(WayToFocus(*renderer)[axis]) > GetItemRendererSizeAt(nearest)[axis] / 2;
    isGone || _settledIndex == -1 ? TriggerFocusEvent() : scrollView->ChoosePlace();
}

void BaseListComponent::MoveToIndex(int index, bool selected, bool instant, bool triggerFocus) {
    MoveTo(index, selected, instant, triggerFocus, /*restrict=*/true);
}

void BaseListComponent::MoveToIndexWithoutRestrict(int index, bool selected, bool instant, bool triggerFocus) {
    MoveTo(index, selected, instant, triggerFocus, /*restrict=*/false);
}

void BaseListComponent::MoveTo(int index, bool selected, bool instant, bool triggerFocus, bool restrict) {
    if (!scrollView) return engine::Log::Error("Calling MoveToIndex need ScrollView component");
    if (!GetItemRendererAt(index)) return;
    const Ref<Object> self = this;
    MoveView([=, this] { FocusOn(index, instant, triggerFocus, restrict); });
    if (!selected) return;
    if (index == _selectedIndex) _proposedSelectedIndex = NONE_INDEX_COMMIT;  // else one from this frame would stay
    SelectIndex(index, true);
}

void BaseListComponent::FocusOn(int index, bool instant, bool triggerFocus, bool restrict) {
    index = std::min(index, DataCount() - 1);  // some may have gone while this waited
    const Ref<IItemRenderer> renderer = GetItemRendererAt(index);
    if (!renderer) return;
    const Vector3 offset = WayToFocus(*renderer);
    if (instant) {
        scrollView->Jump(offset);
        _focusedIndex = index;
        if (restrict && scrollView->restrictWithinPanel) scrollView->RestrictWithinBounds(/*instant=*/true);
        if (triggerFocus) TriggerFocusEvent();
    } else {
        const Vector3 target = scrollView->transform->LocalPosition() + offset;
        engine::SpringPanel::Start(*scrollView->sceneObject, target, 5)->onFinished = [list = Weak(this),
                                                                                       triggerFocus] {
            if (triggerFocus && list) list->TriggerFocusEvent();
        };
    }
}

void BaseListComponent::ResetScroll() {
    MoveView([this] { scrollView->ResetPosition(); });
}

void BaseListComponent::ScrollToFront() {
    if (IsSetUp() && !_dataInvalid) MoveView([this] { SpringToEnd(); });
}

void BaseListComponent::SpringToEnd() {
    const engine::Rect view = scrollView->GetPanel()->LocalRect();
    const Vector3 whole = scrollView->ContentBounds().Size();
    const bool fills = whole.y > view.height || whole.x > view.width;

    const engine::Bounds content = BoundsWithin(*transform, scrollView->transform);
    const float way = fills ? view.y - content.Min().y : view.YMax() - content.Max().y;
    const Vector3 from = scrollView->transform->LocalPosition();
    engine::SpringPanel::Start(*scrollView->sceneObject, {0, std::rint(from.y + way), from.z}, 13);
}

void BaseListComponent::ScrollToTail() {
    if (DataCount() > 0) ScrollToFront();
}

}  // namespace game
