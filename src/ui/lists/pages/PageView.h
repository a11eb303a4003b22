#pragma once

#include "engine/widgets/layout/Grid.h"
#include "engine/widgets/layout/Table.h"
#include "ui/lists/ListLayouts.h"

namespace game {

// A scroll view that is dragged by an area behind its pages, and rests on one of them. Page 0 is where the scroll view
// stands when this is created. A page that the list hasn't made yet is gone to after the list's next validation.
class PagedScrollView : public Component, public DragReceiver {
public:
    enum class MovementType { Horizontal = 1, Vertical = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(MovementType, Horizontal, Vertical)

    virtual void Init() = 0;  // runs when it is created

    int curPage() const { return _curPage; }
    void MoveBy(Vector3 target, int newPage, bool animated);  // to so far from the starting position
    virtual Vector3 GetTarget(float distance) const;

    // Presses and drags count only while the draggable area is active.
    void OnPress(SceneObject* go, bool pressed) override;
    void OnDragStart(SceneObject*) override {}
    void OnDrag(SceneObject* go, Vector2 delta) override;
    void OnClick(SceneObject* go);

    Weak<engine::ScrollView> scrollView;
    Weak<SceneObject> draggableArea;
    MovementType movementType = MovementType::Horizontal;
    float springStrength = 8;
    float threshold = 80;  // a shorter drag turns no page by itself
    Vector3 startingScrollPosition;

    Event<int> onPageChanged;
    Event<SceneObject*> onClick;
    Event<bool> onScrollViewPress;
    Event<Vector2> onScrollViewDrag;
    Event<> onValidateComplete;

protected:
    void OnCreated() override { Init(); }
    void SetUp(BaseListComponent* list, int firstPage);

    void SpringTo(Vector3 place);

    virtual void OnValidated(int pendingPage) = 0;  // below 0 when none waits
    virtual void OnArrived() {}

    // Toward the later pages.
    float DraggedWay() const { return WayFrom(_pressedAt); }
    bool CaughtMoving() const { return _caughtMoving; }  // by the last press, on its way to a page
    int NearestPage(float pageSize) const { return engine::Round(WayFrom(startingScrollPosition) / pageSize); }

    static int PageCount(const engine::Container* pages);  // without the list's spare renderers

    int _curPage = 0;
    int _toSetPage = -1;

private:
    float WayFrom(Vector3 position) const;
    bool TakesTouches() const { return scrollView && draggableArea && draggableArea->ActiveInHierarchy(); }
    void OnValidateComplete();

    Vector3 _pressedAt;
    bool _caughtMoving = false;
    Subscription _clicks, _validations;

    BOOST_DESCRIBE_CLASS(PagedScrollView, (Component, DragReceiver),
                         (Init, curPage, MoveBy, GetTarget, OnClick, scrollView, draggableArea, movementType,
                          springStrength, threshold, startingScrollPosition, onPageChanged, onClick, onScrollViewPress,
                          onScrollViewDrag, onValidateComplete),
                         (), ())
};

// The pages are the cells of a grid. A release turns one at most.
class PageView : public PagedScrollView {
public:
    void Init() override;
    void OnDragEnd(SceneObject* go) override;

    void NextPage();
    void PreviousPage();
    void PageTo(int index, bool animated = true);

    float _cellLength() const;

    Weak<engine::Grid> grid;
    Weak<GridListComponent> listComponent;

private:
    void OnValidated(int pendingPage) override;
    void OnStoppedMoving();
    void MoveToPage(int page, bool animated = true) { MoveBy(GetTarget(float(page) * _cellLength()), page, animated); }

    BOOST_DESCRIBE_CLASS(PageView, (PagedScrollView),
                         (NextPage, PreviousPage, PageTo, _cellLength, grid, listComponent), (), ())
};

// The pages are the cells of a table, scaled by their distance from the middle. The first and the last cell only keep
// room, so pages count from 1. A release may turn several.
class VariationSizePageView : public PagedScrollView {
public:
    void Init() override;  // also resets bFixPreFrame and maxPreloadCount
    void OnDragStart(SceneObject*) override { _moving = true; }
    void OnDragEnd(SceneObject* go) override;

    void NextPage(int newPage) { MoveToPage(std::min(newPage, LastPage())); }
    void PreviousPage(int newPage) { MoveToPage(std::max(newPage, 1)); }
    void PageTo(int index, bool animated = true, bool force = false);
    Vector3 GetTarget(float distance) const override;

    void UpdateSize();  // scales and places the cells, and refreshes those near the middle

    Weak<engine::Table> table;
    Weak<TableListComponent> listComponent;
    float cellSize = 540;
    float scaleRate = 1, hidescaleRate = 1;  // in the middle, and a page or more away
    Vector2 offset;
    bool bFixPreFrame = false;  // it springs back from the two spacers
    int maxPreloadCount = 2;

protected:
    void OnFrame() override;

private:
    void OnValidated(int pendingPage) override;
    void OnArrived() override;
    void OnDragFinished();
    int LastPage() const { return PageCount(table) - 2; }
    void MoveToPage(int page, bool animated = true) { MoveBy(GetTarget(float(page) * cellSize), page, animated); }
    void LeaveSpacers();

    float _centreX = 0;
    bool _moving = false;

    BOOST_DESCRIBE_CLASS(VariationSizePageView, (PagedScrollView),
                         (NextPage, PreviousPage, PageTo, UpdateSize, table, listComponent, cellSize, scaleRate,
                          hidescaleRate, offset, bFixPreFrame, maxPreloadCount),
                         (), ())
};

// Lets touches on its object turn the pages of a PageView.
class UIDragPageView : public DragForwarder {
public:
    Weak<PageView> pageView;

private:
    DragReceiver* Receiver() const override { return pageView; }
    void SetReceiver(DragReceiver* view) override { pageView = dynamic_cast<PageView*>(view); }
    DragReceiver* Nearest() const override { return sceneObject->Above<PageView>(); }

    BOOST_DESCRIBE_CLASS(UIDragPageView, (DragForwarder), (pageView), (), ())
};

}  // namespace game
