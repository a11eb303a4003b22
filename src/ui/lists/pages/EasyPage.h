#pragma once

#include "engine/widgets/layout/Grid.h"
#include "ui/lists/BaseListComponent.h"
#include "ui/lists/ReuseGridListComponent.h"

namespace game {

// Pages for a list on a grid. It needs scroll view, list and grid when it starts.
class EasyPage : public PageController {
public:
    void RefreshMaxPage();  // runs whenever the grid is laid out

    Weak<BaseListComponent> _listComp;
    Weak<engine::Grid> _grid;

protected:
    void OnStarted() override;

private:
    void ShowEntry(int page) override;

    BOOST_DESCRIBE_CLASS(EasyPage, (PageController), (RefreshMaxPage, _listComp, _grid), (), ())
};

// Pages for the reusing grid: as many as it has entries.
class EasyPageForReuseGridList : public PageController {
public:
    void OnPageDragStart() override;

    Weak<ReuseGridListComponent> _listComp;
    Event<int> onPageDragStart;  // with the current page
    std::function<void()> onPageChangedEnd;

protected:
    void OnStarted() override;

private:
    void ShowEntry(int page) override;
    void OnArrived() override;

    BOOST_DESCRIBE_CLASS(EasyPageForReuseGridList, (PageController), (_listComp, onPageDragStart, onPageChangedEnd), (),
                         ())
};

}  // namespace game
