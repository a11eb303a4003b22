#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/layout/Container.h"
#include "engine/widgets/scrolling/CenterOnChild.h"
#include "ui/lists/DataListComponent.h"

namespace game {

// A list with one renderer for each entry, under a container that its subclasses lay out. It makes renderers for some
// 33 ms a frame, and keeps those that shorter data leaves over, inactive.
class BaseListComponent : public DataListComponent {
public:
    static inline std::string clickAudio;  // for the lists without a clickAudioId

    Ref<IItemRendererFactory> itemFactory() const;  // logs an error while there is none
    void set_itemFactory(Ref<IItemRendererFactory> factory) { _itemFactory = std::move(factory); }

    void set_data(Ref<engine::List> entries) override;  // null is validated at once
    void InvalidateData() override;
    void ValidateData();  // each frame runs it

    // These wait for valid data. For what the list doesn't have, all renderers are refreshed.
    void Refresh(int index);
    void Refresh(const Value& entry);

    int rendererCount() const { return int(_renderers.size()); }  // with the spare ones
    IItemRenderer* GetItemRendererAt(int index) const;
    IItemRenderer* GetItemRendererBySceneObject(SceneObject* object) const;
    virtual Vector2 GetItemRendererSizeAt(int /*index*/) { return {}; }

    void set_selectedIndex(int index) override;

    // The focus is the middle of the view, or customCenter.
    int focusedIndex() const { return _focusedIndex; }
    void MoveToIndex(int index, bool selected = false, bool instant = false, bool triggerFocus = false);
    void MoveToIndexWithoutRestrict(int index, bool selected = false, bool instant = false, bool triggerFocus = false);
    void ResetScroll();

    // Both spring to the bottom, or to the top where the content doesn't fill the view.
    void ScrollToFront();
    void ScrollToTail();

    // Both drop the data. The first destroys the renderers, the second detaches them and hands them over.
    void Dispose();
    std::vector<Ref<IItemRenderer>> removeAllRenderBeforeDispose();

    Weak<engine::Container> container;  // else the one on its own object
    Weak<SceneObject> draggableArea;    // a background that scrolls the list too
    Weak<engine::Label> title;          // for scripts
    Weak<engine::CenterOnChild> center;
    Weak<Transform> customCenter;
    std::string clickAudioId;
    bool mute = false;
    bool isPlayCommonAudio = true;     // stored only
    bool focusWhenDragFinish = false;  // it then springs to the focused entry, and selects it
    bool initItemInInactive = false;   // ValidateData works before the object has ever been active
    int frameCreateLimit = -1;         // it makes at least so many renderers a frame

    Event<int, Value> onFocusedItemChanged;  // while it moves
    Event<int, Value> onItemFocused;         // when it has settled

protected:
    virtual void Init();

    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    Transform* RendererParent() const override { return container ? container->transform.Get() : nullptr; }
    void OnLaidOut();
    bool BindRenderers();
    bool AddRenderer();
    void ReportOnce(std::string_view problem);
    void ForRenderer(int index, const auto& visit);
    void Bind(int index);
    void RetireFrom(int index);
    std::vector<Ref<IItemRenderer>> TakeRenderers();

    void ItemSelect(int index, bool selected) override;
    void BeforeSelectionEvent() override;
    void OnItemClick(IItemRenderer& renderer) override;
    bool IsAreaActive() const override { return draggableArea && draggableArea->ActiveInHierarchy(); }
    Transform* TransformAt(int index) const;
    void OnCentred(SceneObject* object);

    int Axis() const { return scrollView->movement == engine::Movement::Vertical ? 1 : 0; }
    Vector3 FocusPoint() const;
    Vector3 WayToFocus(IItemRenderer& renderer) const;
    int CalcFocusedIndex(bool orNearest = false);
    void OnClipMove(engine::Panel&);
    bool RestsOnEntries() const;
    void OnMomentumMove();
    void OnStoppedMoving();
    void OnContentChanged();
    void TriggerFocusEvent();
    void MoveTo(int index, bool selected, bool instant, bool triggerFocus, bool restrict);
    void FocusOn(int index, bool instant, bool triggerFocus, bool restrict);
    void SpringToEnd();

    std::vector<Ref<IItemRenderer>> _renderers;  // null where the factory gave none
    int _dataVersion = 0;                        // tells a binding step that a renderer has changed the data
    int _nextRenderIndex = 0;
    int _lastActiveRendererNum = 0;
    std::optional<int> _creationsPerFrame;  // measured once, at the first
    int _focusedIndex = 0;
    std::optional<int> _settledIndex;  // that onItemFocused has told of; -1 while there is none
    bool _forceFocus = false;
    bool _hasReported = false;

    BOOST_DESCRIBE_CLASS(BaseListComponent, (DataListComponent),
                         (clickAudio, itemFactory, set_itemFactory, ValidateData, (void(int))Refresh,
                          (void(const Value&))Refresh, rendererCount, GetItemRendererAt, GetItemRendererBySceneObject,
                          GetItemRendererSizeAt, focusedIndex, MoveToIndex, MoveToIndexWithoutRestrict, ResetScroll,
                          ScrollToFront, ScrollToTail, Dispose, removeAllRenderBeforeDispose, container, draggableArea,
                          title, center, customCenter, clickAudioId, mute, isPlayCommonAudio, focusWhenDragFinish,
                          initItemInInactive, frameCreateLimit, onFocusedItemChanged, onItemFocused),
                         (Init), ())
};

}  // namespace game
