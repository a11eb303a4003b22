#pragma once

#include "engine/widgets/scrolling/ScrollView.h"
#include "ui/lists/DragReceiver.h"
#include "ui/lists/ListContract.h"
#include "ui/lists/pages/PageController.h"

namespace game {

// Who has the drag that a list shares with the one around it.
BOOST_DEFINE_ENUM_CLASS(DragEventSplitState, Invalid, Idle, Self, Parent)

// What lists have in common, whether they keep a renderer for each entry or only for those in view: the data, the
// selection, and the way of a touch from a renderer to the scroll view, the listeners and the enclosing list.
//
// A change of the selection is proposed, and committed in the list's next frame.
class DataListComponent : public AbstractListComponent, public DragReceiver {
public:
    static constexpr int NONE_INDEX_COMMIT = -2;
    static constexpr int NONE_INDEX_SELECT = -1;

    Ref<engine::List> data() const { return _data; }
    virtual void set_data(Ref<engine::List> entries);
    bool dataInvalid() const { return _dataInvalid; }
    virtual void InvalidateData() { _dataInvalid = true; }  // it is shown anew in the next frame
    Value GetData(int index) const;                         // none outside the data
    int FindDataIndex(const Value& entry) const;            // -1 when it isn't there

    int selectedIndex() const { return _selectedIndex; }
    virtual void set_selectedIndex(int index) { SelectIndex(index, false); }
    void SelectIndex(int index, bool dispatchChangeEvent);  // past the end it means the last, below 0 none
    Value selectedData();  // where a selection is required and there is none, it becomes 0 without a word

    Value context() const override { return _context; }
    void set_context(Value context) override { _context = std::move(context); }
    void Reposition(bool /*asyncMode*/) override {}
    void OnItemEventRaised(IItemRenderer* render, std::string_view eventName, Value param) override;
    void OnItemEventMasked(std::string_view eventName) override;

    // Presses and drags count only while the list has a draggable area that is active.
    void OnPress(SceneObject* go, bool pressed) override;
    void OnDragStart(SceneObject* go) override;
    void OnDrag(SceneObject* go, Vector2 delta) override;
    void OnDragEnd(SceneObject* go) override;

    Weak<engine::ScrollView> scrollView;
    Weak<SceneObject> itemTemplate;  // must not lie where the renderers go, which is cleared at the start
    Weak<PageController> EasyPage;   // enters itself here
    bool requireSelection = false;
    bool preventSelectionChange = false;
    bool raiseEventToParentCpt = true;
    bool dragEventSplitMode = false;  // a drag along the list is its own, one across it the enclosing list's
    DragEventSplitState dragEventSplitState = DragEventSplitState::Invalid;

    Event<IItemRenderer*, const std::string&, Value> onItemEvent;
    Event<int, Value, int, Value> onSelectItemChanged;  // index and entry: the old, then the new
    Event<> onValidateDataComplete;
    Event<bool> onScrollViewPress;
    Event<Vector2> onScrollViewDrag;

protected:
    int DataCount() const { return _data ? int(_data->items.size()) : 0; }
    bool HasEntry(int index) const { return index >= 0 && index < DataCount(); }

    virtual Transform* RendererParent() const = 0;  // may be null

    // What each kind's Init does: it clears the renderers' parent, and finds the enclosing list.
    void SetUp(SceneObject* area);
    bool IsSetUp();
    Ref<IItemRenderer> MakeRenderer();  // null without a factory, or when that gives none

    // When data have their renderers, or a part of them has.
    void ShowInView(bool complete);
    void TakeView();    // each frame: the first data, and what has waited
    void NoteChange();  // of what the list shows there

    // For all that the list is asked to do with its view. While it is hidden in there, that waits.
    void MoveView(std::function<void()> move);
    bool IsHiddenInView() const;

    void CommitSelection();
    virtual void ItemSelect(int index, bool selected) = 0;
    virtual void BeforeSelectionEvent() {}

    virtual void OnItemClick(IItemRenderer& renderer) { SelectIndex(renderer.index(), true); }
    virtual bool IsAreaActive() const = 0;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    Ref<engine::List> _data;
    Ref<IItemRendererFactory> _itemFactory;
    bool _initDone = false;
    bool _dataInvalid = false;
    int _selectedIndex = NONE_INDEX_SELECT;
    int _proposedSelectedIndex = NONE_INDEX_COMMIT;
    bool _dispatchChangeEvent = false;

private:
    bool IsDragOf(DragEventSplitState owner) const { return dragEventSplitMode && dragEventSplitState == owner; }
    void SetUpDragSplit();
    void ScrollBy(std::string_view eventName, const Value& param);
    void PressView(bool pressed);
    void DragView(Vector2 delta);

    Value _context;
    Weak<AbstractListComponent> _parentComponent;
    bool _initDoneIsOwn = false;  // else it may be that of the list of which this is a copy
    bool _hasBegun = false;       // its first data have been shown
    std::function<void()> _moveWhenShown;

    BOOST_DESCRIBE_CLASS(DataListComponent, (AbstractListComponent, DragReceiver),
                         (NONE_INDEX_COMMIT, NONE_INDEX_SELECT, data, set_data, dataInvalid, InvalidateData, GetData,
                          FindDataIndex, selectedIndex, set_selectedIndex, SelectIndex, selectedData, scrollView,
                          itemTemplate, EasyPage, requireSelection, preventSelectionChange, raiseEventToParentCpt,
                          dragEventSplitMode, dragEventSplitState, onItemEvent, onSelectItemChanged,
                          onValidateDataComplete, onScrollViewPress, onScrollViewDrag),
                         (_initDone), (_parentComponent))
};

}  // namespace game
