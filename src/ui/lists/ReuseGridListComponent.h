#pragma once

#include "ui/lists/ReuseAbtractListComponent.h"

namespace game {

// A reusing list of equal cells. A widget on its own object is as large as the whole grid, so that the scroll view has
// its full way. Only the cells that the panel shows, and one row more, have renderers; a renderer's origin is the top
// left of its cell.
class ReuseGridListComponent : public ReuseAbtractListComponent {
public:
    enum class Arrangement { Horizontal, Vertical };  // which way a line of columnLimit cells runs
    BOOST_DESCRIBE_NESTED_ENUM(Arrangement, Horizontal, Vertical)

    // These do nothing for an index without an entry.
    void MoveToIndex(int index);  // springs as little as will show it
    void MoveToIndex(int index, engine::Pivot side, bool animationMode);
    void MoveToIndex(int index, std::function<void()> onFinished);
    void MoveToIndex(int index, Vector3 localPosition);  // by so much, at once
    void ResetScrollView();

    IItemRenderer* ForceGetIItemRendererAt(int index);  // gives it one, also out of view

    engine::Widget* UiWidget() const { return _widget; }
    std::vector<Transform*> GetChildList() const;  // the active ones
    Vector3 CalculatePosition(int index, int dataCount = 0);

    void Init() override;
    void ValidateData() override;
    void FillViewContent() override;
    virtual void ConfigRenderer(IItemRenderer& renderer, int dataIndex);
    virtual void ResetPosition(const std::vector<Transform*>& list);  // each to the cell of its place in the list

    Arrangement arrangement = Arrangement::Horizontal;
    engine::Pivot pivot = engine::Pivot::TopLeft;
    int columnLimit = 0;  // 0: one line
    float cellWidth = 200, cellHeight = 200;

    // The first createIntervalEffectTimes + 1 cells are filled at least so far apart. With 0 times none waits.
    int createIntervalMs = 0;
    int createIntervalEffectTimes = 0;

protected:
    void OnAfterFrame() override;  // springs and tweens move the view after the list's own step

private:
    // Columns and rows, both ends included.
    struct CellRange {
        Vector2Int first, last;

        bool Contains(Vector2Int cell) const;
        bool operator==(const CellRange&) const = default;
    };

    Vector2Int CellOf(int index) const;
    CellRange VisibleCells() const;
    void ProposeSelectionAgain();
    void RenderItemsInOverlapRect();
    void FillCell(int index, bool bindsAnew);
    bool MustWait() const;
    IItemRenderer* AddRendererFor(int index);
    void Bind(IItemRenderer& renderer, int index);
    void MoveTo(int index, std::function<void(const Transform&)> move);

    Weak<engine::Widget> _widget;
    CellRange _lastRange;
    bool _forceFill = false;
    bool _bindsAnew = false;  // outlasts _dataInvalid where the data is validated while the grid is hidden
    int64_t _allocations = 0;
    std::optional<int64_t> _lastAllocationMs;

    BOOST_DESCRIBE_CLASS(ReuseGridListComponent, (ReuseAbtractListComponent),
                         ((void(int))MoveToIndex, (void(int, engine::Pivot, bool))MoveToIndex,
                          (void(int, std::function<void()>))MoveToIndex, (void(int, Vector3))MoveToIndex,
                          ResetScrollView, ForceGetIItemRendererAt, UiWidget, GetChildList, CalculatePosition,
                          ConfigRenderer, ResetPosition, arrangement, pivot, columnLimit, cellWidth, cellHeight,
                          createIntervalMs, createIntervalEffectTimes),
                         (), ())
};

// Lets touches on its object scroll a grid that has a draggable area.
class UIDragReuseGridListComponent : public DragForwarder {
public:
    Weak<ReuseGridListComponent> gridListComponent;

private:
    DragReceiver* Receiver() const override { return gridListComponent; }
    void SetReceiver(DragReceiver* grid) override { gridListComponent = dynamic_cast<ReuseGridListComponent*>(grid); }
    DragReceiver* Nearest() const override { return sceneObject->Above<ReuseGridListComponent>(); }

    BOOST_DESCRIBE_CLASS(UIDragReuseGridListComponent, (DragForwarder), (gridListComponent), (), ())
};

}  // namespace game
