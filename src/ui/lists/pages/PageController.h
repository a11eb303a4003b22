#pragma once

#include "engine/widgets/scrolling/ScrollView.h"
#include "foundation/Engine.h"

namespace game {

class DataListComponent;

// Makes a list's scroll view rest on whole pages, one for each cell. The list tells it of its drags, and each that goes
// far enough turns one page. Page 0 is where the scroll view stands at 0 along its axis.
class PageController : public Component {
public:
    enum class MovementType { None, Horizontal, Vertical };
    BOOST_DESCRIBE_NESTED_ENUM(MovementType, None, Horizontal, Vertical)

    int CurrentPage() const { return _curPage; }
    void set_CurrentPage(int page) { _curPage = page; }  // moves nothing
    void PageTo(int page, bool anim = true);

    virtual void OnPageDragStart();
    void OnPageDragEnd();

    Weak<engine::ScrollView> _scrollView;
    bool _noticeListComponent = false;  // the list is asked to show the new page's entry too
    float _turnPageThreshold = 0;
    MovementType movementType = MovementType::None;  // that of the scroll view, from the start on
    int maxPage = 0;                                 // how many there are
    Event<int, int> onPageChanged;                   // the old page, and the new

protected:
    void Attach(DataListComponent& list, Vector2 cellSize);
    virtual void ShowEntry(int page) = 0;
    virtual void OnArrived() {}  // by the spring, at another page than before

private:
    Vector3 PlaceOf(int page) const;
    void SpringToTarget();
    void WatchArrival();
    void OnStoppedMoving() { PageTo(_curPage); }
    void OnDataValidated();

    int _curPage = 0;
    float _pageSize = 0;
    float _across = 0;  // the scroll view's other coordinate
    Vector3 _startPos, _moveTarget;
    bool _turning = false;
    bool _hasBegun = false;  // its list has shown data

    BOOST_DESCRIBE_CLASS(PageController, (Component),
                         (CurrentPage, set_CurrentPage, PageTo, OnPageDragStart, OnPageDragEnd, _scrollView,
                          _noticeListComponent, _turnPageThreshold, movementType, maxPage, onPageChanged),
                         (), ())
};

}  // namespace game
