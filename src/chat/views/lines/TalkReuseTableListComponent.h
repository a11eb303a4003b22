#pragma once

#include "engine/widgets/WidgetMath.h"
#include "ui/lists/ReuseAbtractListComponent.h"

#include <map>

namespace game {

// A recycling list of rows of unequal height. No height is known in advance or kept: each row is measured when it has
// its entry, and placed against its neighbour. A row that hides itself takes no room.
class TalkReuseTableListComponent : public ReuseAbtractListComponent {
public:
    enum class Direction { Down, Up };  // of a horizontal table: right, left
    BOOST_DESCRIBE_NESTED_ENUM(Direction, Down, Up)

    static constexpr int SCROLL_COUNT = 5;  // a longer way is jumped

    // Keeps what is in view where it is, while the head's entry and one in view are still there. Else it begins anew at
    // the last entry, and says so.
    void ValidateData() override;
    bool MovesViewForData() const override { return true; }
    void FillViewContent() override;
    void Dispose() override;

    void ScrollToTail();
    void ScrollToTailModified();  // also while the data is invalid
    void ScrollToFront();
    void ScrollToFrontModified();  // at once and to the bottom, which becomes the scroll view's initial position
    void MoveToIndex(int index);
    bool CanContentFillView() const;

    // After rows have changed their size: all but the head, those after an entry's row, or those before it.
    void Reposition(bool asyncMode) override;
    void RepositionFromData(const Value& entry);
    void RepositionToData(const Value& entry);

    // For an editor, which lays out the children as they are. In a running game there are none.
    std::vector<Transform*> GetChildList() const { return {}; }
    void RepositionVariableSize(const std::vector<Transform*>& children);

    // The local position that puts `row` on that side of `base`; without one, its alignment point is on the origin.
    virtual Vector3 CalculateNextPosition(const Transform& row, const Transform* base, Direction side) const;

    Event<> onOverrideDataValidateComplete;
    bool IsForceRenderAll = false;          // it always begins anew
    Direction direction = Direction::Down;  // where the next entry goes
    engine::Pivot pivot = engine::Pivot::TopLeft;
    engine::Pivot cellAlignment = engine::Pivot::TopLeft;
    bool hideInactive = true;  // a row's inactive widgets don't count
    Vector2 padding;           // the gap along the table, and a shift across it
    bool TableHorizontal = false;

private:
    engine::Bounds BoundsOf(const Transform& row) const;
    Direction SideOf(StartAt end) const;
    void Place(IItemRenderer& row, const IItemRenderer* base, StartAt end) const;
    void PlaceOnward(int place, StartAt end);
    int PlaceOf(const Value& entry) const;

    void ConfigRenderer(IItemRenderer& row, const IItemRenderer* base, int index, StartAt end);
    IItemRenderer* RowAt(StartAt end) const { return end == StartAt::Head ? GetHeadRenderer() : GetTailRenderer(); }
    bool Extend(StartAt end);  // false when there is no more
    void ExtendToEnd(StartAt end);
    bool IsShort() const;
    bool Fill(StartAt end);  // whether it has added a row
    void FillBothEnds();
    void NoticeVisibility();
    bool KeepRows();

    void BeginAt(int index, engine::Pivot shown);
    void RenderItemsToDataTail();
    void RenderItemsFromDataFront();

    void ScrollWith(std::function<void()> scroll);  // does nothing while there are no rows
    engine::Pivot RestingEnd() const;
    void ResetScrollView(engine::Pivot shown) const;
    void SpringScrollView(engine::Pivot shown) const;

    std::map<const IItemRenderer*, bool> _visuableMap;  // whether each was in view at the last fill

    BOOST_DESCRIBE_CLASS(TalkReuseTableListComponent, (ReuseAbtractListComponent),
                         (SCROLL_COUNT, ScrollToTail, ScrollToTailModified, ScrollToFront, ScrollToFrontModified,
                          MoveToIndex, CanContentFillView, RepositionFromData, RepositionToData, GetChildList,
                          RepositionVariableSize, CalculateNextPosition, onOverrideDataValidateComplete,
                          IsForceRenderAll, direction, pivot, cellAlignment, hideInactive, padding, TableHorizontal),
                         (), ())
};

}  // namespace game
