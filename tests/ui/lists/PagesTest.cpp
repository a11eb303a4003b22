#include "ui/lists/ListTest.h"
#include "ui/lists/pages/EasyPage.h"
#include "ui/lists/pages/PageView.h"

namespace game {
namespace {

class PagesTest : public ListTest {
protected:
    // Pages of 500. Touches land on "cover" where it has a collider, else on the rows.
    void ShowPages(std::string_view list, std::string_view pager, std::string_view cover = "") {
        Show(
            RowTemplate(500, 300) +
            fmt::format(
                R"({{"name": "area"}}, {{"name": "view", "position": [0, 20, 0], "components": [{{"type": "ScrollView"}},
            {{"type": "Panel", "clipping": "SoftClip", "clipRegion": [0, 0, 500, 300]}}, {}], "children": [
            {{"name": "list", "components": [{}]}}, {{"name": "cover", "components": [{}]}}]}})",
                pager, list, cover));
    }

    struct Turn {
        float by;
        int page;
    };
    void ExpectTurns(std::initializer_list<Turn> turns, const std::function<int()>& page) {
        for (const auto& [by, expected] : turns) {
            Pull({by < 0 ? 200.0f : -200.0f, 20}, {by, 0});
            StepSeconds(1.5f);
            EXPECT_EQ(page(), expected) << by;
            EXPECT_LT(Distance(PlaceOf("view"), {-500.0f * expected, 20, 0}), 0.01) << by;
        }
    }

    static constexpr auto onGrid = R"({"type": "Grid", "cellWidth": 500},
        {"type": "GridListComponent", "container": "view/list", "scrollView": "view", "itemTemplate": "row"})";
};

TEST_F(PagesTest, APageViewTurnsOnePageForADragBeyondItsThreshold) {
    ShowPages(
        onGrid,
        R"({"type": "PageView", "scrollView": "view", "grid": "view/list", "listComponent": "view/list", "draggableArea": "area"})",
        R"({"type": "Widget", "width": 9000, "depth": 2, "resizesCollider": true}, {"type": "UIDragPageView"})");
    auto& pages = Part<PageView>("view");
    std::vector<int> changes;
    const auto listening = pages.onPageChanged.Add([&](int page) { changes.push_back(page); });
    pages.PageTo(1);
    Wired<GridListComponent>("view/list").set_data(Numbers(5));
    StepSeconds(1.5f);
    Part<GridListComponent>("view/list").set_data(Numbers(4));
    ExpectTurns({{-60, 1}, {-100, 2}, {-300, 3}, {-300, 3}, {100, 2}}, [&] { return pages.curPage(); });
    Part<GridListComponent>("view/list").set_data(Numbers(4));
    Step();
    EXPECT_THAT(changes, testing::ElementsAre(1, 2, 3, 2));

    for (const int next : {0, 99}) {  // there, and where no page is yet
        pages.PageTo(2);
        StepSeconds(1);
        pages.PageTo(0);
        StepFrames(3);
        pages.PageTo(next, /*animated=*/false);
        StepSeconds(next > 0);
        EXPECT_EQ(PlaceOf("view").x, 0);
    }
}

TEST_F(PagesTest, APageViewOnItsOwnAreaHearsEachTouchOnce) {
    ShowPages(onGrid, R"({"type": "UISector"})",
              R"({"type": "Widget", "width": 9000, "depth": 2, "resizesCollider": true}, {"type": "PageView",
                  "scrollView": "view", "grid": "view/list", "listComponent": "view/list", "draggableArea": "view/cover"})");
    auto& pages = Part<PageView>("view/cover");
    Wired<GridListComponent>("view/list").set_data(Numbers(5));
    Step();
    ExpectTurns({{-300, 1}}, [&] { return pages.curPage(); });

    int clicks = 0;
    const auto listening = pages.onClick.Add([&](SceneObject*) { ++clicks; });
    player.Tap(Pixel(0, 20));
    EXPECT_EQ(clicks, 1);
}

TEST_F(PagesTest, AViewRestsOnAPageWhateverStopsIt) {
    const std::tuple<const char*, const char*, const char*> kinds[] = {
        {R"({"type": "PageView", "scrollView": "view", "grid": "view/list", "listComponent": "view/list", "draggableArea": "area"})",
         R"({"type": "Widget", "width": 9000, "depth": 2, "resizesCollider": true}, {"type": "UIDragPageView"})",
         "PageView"},
        {R"({"type": "EasyPage", "_scrollView": "view", "_listComp": "view/list", "_grid": "view/list"})", "",
         "EasyPage"}};
    for (const auto& [pager, cover, name] : kinds) {
        SCOPED_TRACE(name);
        ShowPages(onGrid, pager, cover);
        const auto pageTo = [&](int page) {
            if (auto* pages = ObjectAt("view").Get<PageView>()) return pages->PageTo(page);
            Part<EasyPage>("view").PageTo(page);
        };
        auto& list = Wired<GridListComponent>("view/list");
        list.set_data(Numbers(5));
        StepFrames(2);
        pageTo(3);
        StepFrames(5);
        player.Tap(Pixel(0, 20));
        EXPECT_GT(PlaceOf("view").x, -1490);
        StepSeconds(2);
        EXPECT_NEAR(PlaceOf("view").x, -1500, 0.01f);

        player.Down(Pixel(-200, 20));
        player.Move(Pixel(100, 20), 5);
        ObjectAt("view").SetActive(false);
        player.Up();
        ObjectAt("view").SetActive(true);
        EXPECT_NEAR(std::remainder(PlaceOf("view").x, 500), 0, 0.01f);

        pageTo(4);
        list.set_data(Numbers(2));
        StepSeconds(2);
        EXPECT_NEAR(PlaceOf("view").x, -500, 0.01f);

        // In a wider view, the last page rests beyond the end.
        Part<engine::Panel>("view").clipRegion.z = 800;
        list.set_data(Numbers(5));
        StepFrames(2);
        pageTo(3);
        StepSeconds(2);
        list.set_data(Numbers(4));
        Step();
        EXPECT_NEAR(PlaceOf("view").x, -1500, 0.01f);
        player.Tap(Pixel(0, 20));
        StepSeconds(1);
        EXPECT_NEAR(PlaceOf("view").x, -1500, 0.01f);
    }
}

TEST_F(PagesTest, PagesOfVaryingSizeKeepOffTheirSpacers) {
    ShowPages(
        R"({"type": "Table"}, {"type": "TableListComponent", "container": "view/list", "itemTemplate": "row"})",
        R"({"type": "VariationSizePageView", "scrollView": "view", "table": "view/list", "listComponent": "view/list",
                  "draggableArea": "view/cover", "cellSize": 500, "hidescaleRate": 0.5})",
        R"({"type": "Widget", "width": 9000, "depth": 2, "resizesCollider": true})");
    auto& pages = Part<VariationSizePageView>("view");
    auto& list = Wired<TableListComponent>("view/list");
    list.set_data(Numbers(5));
    Step();
    pages.PageTo(1, false, true);
    ExpectTurns({{400, 1}, {-100, 1}, {-400, 2}, {-700, 3}, {-400, 3}}, [&] { return pages.curPage(); });
    EXPECT_EQ(RowAt(list, 3).viewObject()->transform->LocalScale().x, 1);
    EXPECT_EQ(RowAt(list, 2).viewObject()->transform->LocalScale().x, 0.5f);

    player.Down(Pixel(-200, 20));
    player.Move(Pixel(100, 20), 5);
    ObjectAt("view").SetActive(false);
    player.Up();
    ObjectAt("view").SetActive(true);
    EXPECT_NEAR(PlaceOf("view").x, -1000, 0.01f);
    pages.PageTo(3, false);

    // A drag below the threshold chooses no page, so only this brings it back. Then it rests.
    pages.bFixPreFrame = true;
    ExpectTurns({{-60, 3}}, [&] { return pages.curPage(); });
    const int refreshes = RowAt(list, 3).refreshes;
    Step();
    EXPECT_EQ(RowAt(list, 3).refreshes, refreshes);
}

TEST_F(PagesTest, NewDataLeaveAnEasyPageWhereItsListWasMoved) {
    ShowPages(onGrid, R"({"type": "EasyPage", "_scrollView": "view", "_listComp": "view/list", "_grid": "view/list"})");
    auto& list = Wired<GridListComponent>("view/list");
    list.set_data(Numbers(5));
    StepFrames(3);
    list.MoveToIndex(3);
    StepSeconds(2);
    list.set_data(Numbers(5));
    StepSeconds(1);
    EXPECT_NEAR(PlaceOf("view").x, -1500, 0.1);
}

TEST_F(PagesTest, AnyDragOfItsListTurnsAnEasyPage) {
    ShowPages(
        onGrid,
        R"({"type": "EasyPage", "_scrollView": "view", "_listComp": "view/list", "_grid": "view/list", "_noticeListComponent": true})");
    auto& list = Wired<GridListComponent>("view/list");
    list.set_data(Numbers(3));
    Step();
    ExpectTurns({{90, 0}, {-90, 1}, {-400, 2}, {-90, 2}}, [&] { return list.EasyPage->CurrentPage(); });
    EXPECT_EQ(list.selectedIndex(), 2);
}

TEST_F(PagesTest, TheReusingGridsPagesTellWhenTheyHaveArrived) {
    ShowPages(R"({"type": "ReuseGridListComponent", "scrollView": "view", "itemTemplate": "row", "cellWidth": 500})",
              R"({"type": "EasyPageForReuseGridList", "_scrollView": "view", "_listComp": "view/list"})");
    auto& pages = Part<EasyPageForReuseGridList>("view");
    Wired<ReuseGridListComponent>("view/list").set_data(Numbers(50));
    Step();
    Heard();
    pages.onPageChangedEnd = [&] { heard += "arrived "; };
    const auto listening = pages.onPageChanged.Add([&](int from, int to) { heard += fmt::format("{}>{} ", from, to); });
    ExpectTurns({{-90, 1}}, [&] { return pages.CurrentPage(); });
    pages.PageTo(9);
    pages.PageTo(40, false);
    StepSeconds(1);
    EXPECT_EQ(PlaceOf("view").x, -20000);
    EXPECT_EQ(Heard(), "0>1 arrived 1>9 9>40 ");
}

TEST_F(PagesTest, AViewWiderThanItsPagesRestsOnThemThoughItsGridIsToldToo) {
    ShowPages(
        R"({"type": "ReuseGridListComponent", "scrollView": "view", "itemTemplate": "row", "cellWidth": 500})",
        R"({"type": "EasyPageForReuseGridList", "_scrollView": "view", "_listComp": "view/list", "_noticeListComponent": true})");
    Part<engine::Panel>("view").SetRect(0, 0, 700, 300);
    Wired<ReuseGridListComponent>("view/list").set_data(Numbers(50));
    Step();
    Part<EasyPageForReuseGridList>("view").PageTo(9);
    StepSeconds(2);
    EXPECT_NEAR(PlaceOf("view").x, -4500, 0.1);
}

}  // namespace
}  // namespace game
