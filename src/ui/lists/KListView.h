#pragma once

#include "engine/widgets/scrolling/ScrollView.h"
#include "ui/lists/ViewListItem.h"

namespace game {

// A list of rows of any height, or of equal columns, of which only those in the clip area are live. It holds no data:
// its owner says how many rows there are and how high each is, and fills a row for an index. Rows that leave the view
// wait, by their type, to be dequeued again.
class KListView : public Component {
public:
    using Rows = std::vector<Weak<IListItem>>;
    using Handlers = std::map<std::string, std::function<void(ItemEventArgs*)>>;

    // For itemForRowAtIndexPath: the row of that type that left last, visible again, or null; then a copy of a
    // template.
    IListItem* DequeueReusableItem(const std::string& itemType);
    IListItem* CreateNewItem(IListItem& itemTemplate);

    void ReloadData();
    void InsertRows(std::vector<int>& indexArray);  // sorts them; a list that overflows its view only gets longer
    void DeleteRows(std::vector<int>& indexArray);  // only sorts them, from the last
    void RemoveAll(bool destroy = false);           // reloads, and goes to the start
    void ResetClipRange(Vector4 clip);
    Vector4 GetClipRange() const { return _panel->FinalClipRegion(); }

    void ResetPosition();
    void MoveToTop();
    void MoveToBottom();
    // Scrolls that row to the start of the view. While one such motion runs, another that isn't instant is ignored.
    void Focus(int index, float time = 0, bool instant = true, bool reloadData = false);

    void EnterEditMod() { SetEditMode(true); }
    void QuitEditMod() { SetEditMode(false); }
    bool IsEditMode() const { return _editMode; }
    void set_Visible(bool value);
    void SetHandlers(Handlers handlers) { eventHandlers = std::move(handlers); }

    // The live rows, by rising index.
    IListItem* CellForRowAtIndexPath(int index) const;
    Rows ItemList() const { return _rows; }
    const Rows& VisibleItems() const { return _rows; }
    int NumItems() const { return int(_rows.size()); }

    bool IsEmpty() { return RowCount() == 0; }
    int Index() const { return _startIndex; }  // of the first row in view; -1 without rows
    int FocusedItemIndex() const { return _focusedItemIndex; }
    Vector3 Relative() const { return _relative; }  // the last move
    float CellWidth() const { return cellWidth; }
    void set_CellWidth(float value) { cellWidth = value; }
    float RowHeight() const { return cellHeight; }
    void set_RowHeight(float value) { cellHeight = value; }

    std::function<int(KListView*)> numOfRows;
    std::function<float(KListView*, int)> heightForRowAtIndexPath;  // else cellHeight
    std::function<Ref<IListItem>(KListView*, int)> itemForRowAtIndexPath;
    std::function<float()> GetTotalHeight;  // from its creation on, the sum of the rows
    Handlers eventHandlers;                 // kept for the owner

    Event<> onListViewDragBegin, onListViewDragFinished;
    Event<> onFinished;                // of the spring that follows a drag with focusItem
    Event<> onMoveFinished;            // of Focus
    Event<Value, Value> onEndHandler;  // with the list and none, when a list from the top is pulled past its last row

    engine::Movement movement = engine::Movement::Vertical;  // any other lays out columns
    Weak<engine::ScrollView> dragPanel;                      // else one on its object or below, or a new one
    Weak<engine::DragScrollView> content;                    // else its own object gets one
    bool bottomData = false;                                 // row 0 is the lowest
    float cellHeight = 100, cellWidth = 400;

    bool focusItem = false;  // after a drag the nearest row springs to the focus
    float focusOffset = 200, focusScale = 1, focusArea = 400;
    float smoothPara = 9;  // the higher, the sooner a drag leaves the focused row
    float springStrength = 8;

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override { eventHandlers.clear(); }

private:
    // A stretch of the list, measured from where row 0 begins toward the later rows.
    struct Stretch {
        float begin, end;
    };

    void SetUp();  // also for who fills it before it is first shown
    void FindScrollView();
    void DropCopiedRows();
    void FitScrollBar();
    void FitCollider(Vector4 clip);

    bool IsVertical() const { return movement == engine::Movement::Vertical; }
    bool GrowsUp() const { return IsVertical() && bottomData; }
    int RowCount();
    float HeightOf(int index);
    float LengthOf(int index) { return IsVertical() ? HeightOf(index) : cellWidth; }
    float SumOfHeights(int rows);
    float OwnTotalHeight();
    float TotalHeight() const;
    float Scrolled() const;
    Stretch InView() const;
    Stretch StretchOf(const IListItem& row);
    void PlaceAt(IListItem& row, float begin);
    bool FitsOnOnePage();

    void SetContentSize(float width, float height);
    void BeginAtStart();
    void RestrictSpring();
    void FindStartIndex();
    void Rebuild();
    void OnContentMoved(Vector3 by);
    bool AreRowsStale();
    void MoveForward();
    void MoveBackward();
    void AppendRows(int index, float begin);
    Weak<IListItem> Fetch(int index, float begin);
    void Recycle(Rows::iterator row);
    void HideSpareRows();
    void TestForEnd();
    void SetEditMode(bool on);

    void OnDragBegin();
    void OnDragFinished();
    void Recentre();
    float PlaceOf(int index);
    void ScrollTo(float coordinate);
    void MoveAndRestrict(float up);

    Weak<engine::Panel> _panel;
    Rows _rows;
    std::map<std::string, Rows> _spareRows;
    Weak<IListItem> _handedOut;  // the last that the owner has asked for
    int _startIndex = 0;
    float _startsAt = 0;  // where that row begins
    int _focusedItemIndex = 0;
    Vector3 _relative;
    bool _editMode = false;
    bool _focusing = false;
    bool _atEnd = false;
    bool _hasBegun = false;     // at its start, with the first reload or drag
    bool _isCreated = false;    // else its rows wait until it is first shown
    bool _isFilled = false;     // with rows, once
    bool _fillingRows = false;  // the owner's callbacks may be running
    bool _reloadDue = false;    // one of them has asked for it, or somebody before the list was first shown
    bool _rowsAreOwn = false;   // else some may be copies, like the list itself

    BOOST_DESCRIBE_CLASS(KListView, (Component),
                         (DequeueReusableItem, CreateNewItem, ReloadData, InsertRows, DeleteRows, RemoveAll,
                          ResetClipRange, GetClipRange, ResetPosition, MoveToTop, MoveToBottom, Focus, EnterEditMod,
                          QuitEditMod, IsEditMode, set_Visible, SetHandlers, CellForRowAtIndexPath, ItemList,
                          VisibleItems, NumItems, IsEmpty, Index, FocusedItemIndex, Relative, CellWidth, set_CellWidth,
                          RowHeight, set_RowHeight, numOfRows, heightForRowAtIndexPath, itemForRowAtIndexPath,
                          GetTotalHeight, eventHandlers, onListViewDragBegin, onListViewDragFinished, onFinished,
                          onMoveFinished, onEndHandler, movement, dragPanel, content, bottomData, cellHeight, cellWidth,
                          focusItem, focusOffset, focusScale, focusArea, smoothPara, springStrength),
                         (), ())
};

}  // namespace game
