#include "ui/lists/DataListComponent.h"

#include "engine/core/Log.h"
#include "engine/script/Ordering.h"
#include "engine/widgets/WidgetEvents.h"
#include "foundation/helpers/CommonUtil.h"

namespace game {

using engine::Movement;

void DataListComponent::SetUp(SceneObject* area) {
    _initDone = _initDoneIsOwn = true;
    CommonUtil::ClearChildren(RendererParent());
    const int wanted = _proposedSelectedIndex == NONE_INDEX_COMMIT ? 0 : _proposedSelectedIndex;
    _selectedIndex = requireSelection ? wanted : NONE_INDEX_SELECT;

    if (itemTemplate && itemTemplate->transform->Parent()) itemTemplate->SetActive(false);
    if (area) ListenTo(*area);
    if (!_parentComponent && transform->Parent()) {
        _parentComponent = transform->Parent()->sceneObject->Above<AbstractListComponent>();
    }
    SetUpDragSplit();
}

bool DataListComponent::IsSetUp() {
    if (!std::exchange(_initDoneIsOwn, true)) _initDone = false;
    return _initDone;
}

void DataListComponent::SetUpDragSplit() {
    dragEventSplitState = DragEventSplitState::Invalid;
    if (!dragEventSplitMode) return;
    const bool hasAxis =
        scrollView && (scrollView->movement == Movement::Horizontal || scrollView->movement == Movement::Vertical);
    if (hasAxis && raiseEventToParentCpt) {
        dragEventSplitState = DragEventSplitState::Idle;
    } else {
        engine::Log::Warning("Init drag event split mode warning...Drag event split mode will not work.");
    }
}

Ref<IItemRenderer> DataListComponent::MakeRenderer() {
    const Weak parent = RendererParent();
    const Ref<IItemRendererFactory> factory = _itemFactory;
    const Ref<IItemRenderer> renderer = factory ? factory->CreateItem(itemTemplate) : nullptr;
    if (const Weak view = renderer ? renderer->viewObject() : nullptr) {
        view->transform->SetParent(parent, engine::Keep::LocalPose);
        CommonUtil::ResetTransform(view->transform);
    }
    return renderer;
}

void DataListComponent::ShowInView(bool complete) {
    if (!scrollView) return;
    if (complete) NoteChange();
    TakeView();
    if (DataCount() > 0) scrollView->AnswerChange();  // else others may come in this very frame
}

void DataListComponent::NoteChange() {
    if (scrollView) scrollView->NoteChange();
}

void DataListComponent::TakeView() {
    if (!scrollView || (_hasBegun && !_moveWhenShown) || IsHiddenInView()) return;
    if (!_hasBegun && DataCount() > 0) {
        _hasBegun = true;
        scrollView->BeginAnew();
    }
    if (_moveWhenShown && !_dataInvalid) MoveView(std::exchange(_moveWhenShown, nullptr));
}

bool DataListComponent::IsHiddenInView() const {
    const Transform* at = RendererParent() ? RendererParent() : transform.Get();  // before it has started
    const Transform* view = scrollView ? scrollView->transform.Get() : nullptr;
    while (at && at != view && at->sceneObject->ActiveSelf()) at = at->Parent();
    return view && at && at != view;
}

void DataListComponent::MoveView(std::function<void()> move) {
    if (!scrollView) return;
    _moveWhenShown = nullptr;
    if (IsHiddenInView()) {
        _moveWhenShown = std::move(move);
    } else {
        TakeView();
        if (!_dataInvalid) scrollView->AnswerChange();
        move();
    }
}

void DataListComponent::OnEnabled() {
    if (!_dataInvalid) NoteChange();
}

// What was chosen for it counts no longer when others are shown there.
void DataListComponent::OnDisabled() {
    NoteChange();  // it may be destroyed
    if (IsHiddenInView()) scrollView->ForgetChoice();
}

// These may be script objects that hold the list in turn.
void DataListComponent::OnDestroyed() {
    _data = nullptr;
    _itemFactory = nullptr;
    _context = {};
    _moveWhenShown = nullptr;
}

// ---- Data and selection

void DataListComponent::set_data(Ref<engine::List> entries) {
    _dataInvalid = true;
    _data = std::move(entries);
}

Value DataListComponent::GetData(int index) const {
    return HasEntry(index) ? _data->items[index] : Value();
}

int DataListComponent::FindDataIndex(const Value& entry) const {
    if (!_data) return -1;
    const auto found = std::ranges::find_if(_data->items, std::bind_front(engine::AreEqual, entry));
    return found == _data->items.end() ? -1 : int(found - _data->items.begin());
}

void DataListComponent::SelectIndex(int index, bool dispatchChangeEvent) {
    index = std::max(index, NONE_INDEX_SELECT);
    if (index == _selectedIndex || preventSelectionChange) return;
    _proposedSelectedIndex = index;
    _dispatchChangeEvent = dispatchChangeEvent;
}

Value DataListComponent::selectedData() {
    if (requireSelection && _selectedIndex == NONE_INDEX_SELECT && DataCount() > 0) _selectedIndex = 0;
    return GetData(_selectedIndex);
}

// All is settled before the renderers hear of it, since they may propose another.
void DataListComponent::CommitSelection() {
    if (_proposedSelectedIndex == NONE_INDEX_COMMIT) return;
    const int proposed = std::exchange(_proposedSelectedIndex, NONE_INDEX_COMMIT);
    const int chosen = DataCount() > 0 ? std::min(proposed, DataCount() - 1) : proposed;
    const int old = std::exchange(_selectedIndex, chosen);
    const bool dispatch = std::exchange(_dispatchChangeEvent, false);

    if (HasEntry(old)) ItemSelect(old, false);
    if (HasEntry(chosen)) ItemSelect(chosen, true);
    if (!dispatch || (old == NONE_INDEX_SELECT && chosen == NONE_INDEX_SELECT)) return;
    BeforeSelectionEvent();
    onSelectItemChanged.Raise(old, GetData(old), chosen, GetData(chosen));
}

// ---- Touches

void DataListComponent::OnItemEventRaised(IItemRenderer* render, std::string_view eventName, Value param) {
    using Names = ItemRendererEventNames;
    const Ref<Object> self = this, held = render;
    if (eventName == Names::DRAGSTART) OnDragStart(sceneObject);
    if (eventName == Names::DRAGEND) OnDragEnd(sceneObject);
    if (scrollView) ScrollBy(eventName, param);
    if (eventName == Names::CLICK && render && render->host() == this && !render->data().IsNone()) OnItemClick(*render);
    onItemEvent.Raise(render, std::string(eventName), param);

    const auto parent = raiseEventToParentCpt ? _parentComponent.Lock() : nullptr;
    if (!parent || parent == this) return;
    if (IsDragOf(DragEventSplitState::Self)) return parent->OnItemEventMasked(eventName);
    parent->OnItemEventRaised(render, eventName, param);
}

void DataListComponent::ScrollBy(std::string_view eventName, const Value& param) {
    if (IsDragOf(DragEventSplitState::Parent)) {
        if (eventName == ItemRendererEventNames::PRESS) dragEventSplitState = DragEventSplitState::Idle;
    } else if (eventName == ItemRendererEventNames::PRESS) {
        PressView(param.As<bool>());
    } else if (eventName == ItemRendererEventNames::DRAG) {
        DragView(param.As<Vector2>());
    } else if (eventName == ItemRendererEventNames::DRAGSTART && !scrollView->IsHeldByTouch()) {
        scrollView->Press(true);  // a list inside, which had the drag before this one, has kept the press
    }
}

void DataListComponent::OnItemEventMasked(std::string_view eventName) {
    if (scrollView && eventName == ItemRendererEventNames::DRAG) scrollView->maskNextDrag = true;
}

void DataListComponent::PressView(bool pressed) {
    scrollView->Press(pressed);
    onScrollViewPress.Raise(pressed);
}

void DataListComponent::DragView(Vector2 delta) {
    scrollView->Drag();
    onScrollViewDrag.Raise(delta);
}

void DataListComponent::OnPress(SceneObject*, bool pressed) {
    if (scrollView && IsAreaActive()) PressView(pressed);
}

void DataListComponent::OnDrag(SceneObject*, Vector2 delta) {
    if (scrollView && IsAreaActive()) DragView(delta);
}

void DataListComponent::OnDragStart(SceneObject* go) {
    if (IsCalledByName(*this, go)) return;
    const engine::WidgetTouch* touch = engine::WidgetEvents::currentTouch;
    if (dragEventSplitMode && dragEventSplitState != DragEventSplitState::Invalid && scrollView && touch) {
        const bool sideways = std::abs(touch->totalDelta.Normalised().x) > 0.7f;
        const Movement along = sideways ? Movement::Horizontal : Movement::Vertical;
        const Movement across = sideways ? Movement::Vertical : Movement::Horizontal;
        if (scrollView->movement == along) dragEventSplitState = DragEventSplitState::Self;
        if (scrollView->movement == across) dragEventSplitState = DragEventSplitState::Parent;
    }
    if (const auto pages = EasyPage.Lock()) pages->OnPageDragStart();
}

void DataListComponent::OnDragEnd(SceneObject* go) {
    if (IsCalledByName(*this, go)) return;
    if (const auto pages = EasyPage.Lock()) pages->OnPageDragEnd();
}

}  // namespace game
