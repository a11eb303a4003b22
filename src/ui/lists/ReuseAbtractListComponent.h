#pragma once

#include "engine/widgets/Widget.h"
#include "ui/lists/DataListComponent.h"

namespace game {

// The base of the lists that have renderers only for what is in view, as children of their own object; the others wait
// in a pool. Where an entry goes, and when its renderer is given up, is for the subclass to say.
class ReuseAbtractListComponent : public DataListComponent {
public:
    enum class StartAt { Head = 1, Tail = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(StartAt, Head, Tail)

    // The spare renderers, the oldest first. Each that enters is logged.
    class RenderPool {
    public:
        void Enqueue(Ref<IItemRenderer> renderer);
        Ref<IItemRenderer> Dequeue();  // null when it is empty
        int Count() const { return int(_queue.size()); }
        void EnsurePooledRenderScale() const;  // to zero
        void LogAllScale(std::string_view name) const;

    private:
        std::vector<Ref<IItemRenderer>> _queue;
    };

    Ref<IItemRendererFactory> itemFactory() const { return _itemFactory; }
    void set_itemFactory(Ref<IItemRendererFactory> factory) { _itemFactory = std::move(factory); }
    void PreAllocateRenderers(int num);

    void set_data(Ref<engine::List> entries) override;

    // What each frame does, or a part of it, now.
    void ForceUpdate();
    void ForceValidateDataDisplay();
    void ForceFillOnce();
    virtual void RefreshItemSelected() { CommitSelection(); }

    // These wait for valid data.
    void Refresh();
    void Refresh(const Value& entry);

    // Of the active renderers.
    IItemRenderer* GetItemRendererAt(int index) const;
    IItemRenderer* GetRendererByData(const Value& entry) const;
    IItemRenderer* GetItemRendererBySceneObject(SceneObject* object) const;

    bool IsInView(const Value& entry) const { return IsRendererInView(GetRendererByData(entry)); }
    bool IsTotallyInView(const Value& entry) const { return IsRendererTotallyInView(GetRendererByData(entry)); }
    bool IsRendererInView(IItemRenderer* renderer) const;
    bool IsRendererTotallyInView(IItemRenderer* renderer) const;

    Transform* container() const { return transform; }

    void OnItemEventRaised(IItemRenderer* render, std::string_view eventName, Value param) override;
    void OnMove(engine::Panel&) { _shouldFillContent = true; }
    void BeforeScrollViewRestrictWithinBounds();

    virtual void Dispose();  // destroys the renderers; the next frame begins anew

    // ---- For subclasses

    virtual void Init();
    virtual void ValidateData() = 0;
    virtual void FillViewContent() = 0;                      // is called in every frame, and takes _shouldFillContent
    virtual bool MovesViewForData() const { return false; }  // so ValidateData waits while the list is hidden in there

    Ref<IItemRenderer> CreateRenderer();  // inactive, and in neither list; null when the factory gives none

    // One more at that end, or null when none can be made. Where the two at the other end are both out of view, the
    // outer one is given up for it.
    IItemRenderer* AllocateRendererAfterTail();
    IItemRenderer* AllocateRender() { return AllocateRendererAfterTail(); }
    IItemRenderer* AllocateRendererBeforeHead();

    void RecyleRenderer(IItemRenderer& renderer);  // does nothing for one that isn't active
    void RecyleAllRenders();

    IItemRenderer* GetHeadRenderer() const { return ActiveAt(0); }
    IItemRenderer* GetTailRenderer() const { return ActiveAt(GetActiveRenderCount() - 1); }
    int GetActiveRenderCount() const { return int(_active.size()); }
    int GetRednerCounts() const { return GetActiveRenderCount(); }
    std::vector<Ref<IItemRenderer>> GetRendererIEnumlator() const { return _active; }  // from the head
    bool GetHaveRendersActiveSelf() const;                                             // at least two of them

    void ConfigRendererIndex(IItemRenderer* renderer, int dataIndex);
    void ReSetIndex(int newIndex, int dir);  // in steps of `dir`: from the head for 1, else from the tail
    void ItemSelect(int index, bool selected) override;

    static bool WithinOrIntersects(engine::Bounds container, engine::Bounds cell);  // touching is not enough
    static engine::Rect OverlopRect(engine::Rect r1, engine::Rect r2);              // else without a size, at the first

    Weak<engine::Widget> draggableArea;  // a background that scrolls the list too
    // The scroll view's own drags turn the pages, and the renderers' events are ignored.
    bool IsDragGrandchildTriggerEasyPage = false;
    Event<> onViewContentChanged;  // for subclasses to raise

protected:
    void OnStarted() override { EnsureInit(); }
    void OnFrame() override { ForceUpdate(); }
    void OnDestroyed() override;

    void EnsureInit();
    void ValidateAhead();                      // for who can't wait for the next step, which still tells of it
    IItemRenderer* ActiveAt(int place) const;  // null outside
    IItemRenderer* AddRenderer(StartAt end);   // gives up none for it

    bool _shouldFillContent = false;
    Weak<engine::Panel> _panel;
    RenderPool _renderersPool;

private:
    Transform* RendererParent() const override { return transform; }
    bool IsAreaActive() const override { return draggableArea && draggableArea->ActiveAndEnabled(); }
    void RunStep();
    Ref<IItemRenderer> SpareOrNew();
    bool AreOutOfView(int place, int neighbour) const;
    std::optional<engine::Bounds> BoundsInPanel(IItemRenderer* renderer) const;
    engine::Bounds PanelBounds() const;
    void ForEachActive(const auto& visit);
    template <class Test>
    IItemRenderer* FindActive(Test test) const;

    // Renderers run script code that may change it: it is walked by place, with a hold on each.
    std::vector<Ref<IItemRenderer>> _active;
    Subscription _clipMoves;
    std::array<Subscription, 3> _viewEvents;
    bool _validatedAhead = false;

    BOOST_DESCRIBE_CLASS(ReuseAbtractListComponent, (DataListComponent),
                         (itemFactory, set_itemFactory, PreAllocateRenderers, ForceUpdate, ForceValidateDataDisplay,
                          ForceFillOnce, RefreshItemSelected, (void())Refresh, (void(const Value&))Refresh,
                          GetItemRendererAt, GetRendererByData, GetItemRendererBySceneObject, IsInView, IsTotallyInView,
                          IsRendererInView, IsRendererTotallyInView, container, OnMove,
                          BeforeScrollViewRestrictWithinBounds, Dispose, Init, ValidateData, FillViewContent,
                          CreateRenderer, AllocateRendererAfterTail, AllocateRender, AllocateRendererBeforeHead,
                          RecyleRenderer, RecyleAllRenders, GetHeadRenderer, GetTailRenderer, GetActiveRenderCount,
                          GetRednerCounts, GetRendererIEnumlator, GetHaveRendersActiveSelf, ConfigRendererIndex,
                          ReSetIndex, ItemSelect, WithinOrIntersects, OverlopRect, draggableArea,
                          IsDragGrandchildTriggerEasyPage, onViewContentChanged),
                         (_shouldFillContent, _panel), ())
};

}  // namespace game
