#include "engine/scene/World.h"
#include "engine/tween/TransformTween.h"
#include "engine/widgets/layout/Grid.h"
#include "ui/lists/Containers.h"
#include "ui/lists/ListLayouts.h"
#include "ui/lists/ListTest.h"

namespace game {
namespace {

using testing::_, testing::ElementsAre;

class BaseListTest : public ListTest {
protected:
    // Rows of 100 in a view of 400, the first at its top.
    GridListComponent& Column(std::string_view settings = "") {
        ShowView(ListObject(settings));
        return Wired<GridListComponent>("view/list");
    }

    void ShowView(std::string_view children, std::string_view settings = "") {
        Show(RowTemplate(300, 100) +
             R"({"name": "view", "components": [{"type": "ScrollView", "movement": "Vertical")" +
             std::string(settings) +
             R"(}, {"type": "Panel", "clipping": "SoftClip", "clipRegion": [0, 0, 300, 400]}], "children": [)" +
             std::string(children) + "]}");
    }

    static std::string ListObject(std::string_view settings = "") {
        return R"({"name": "list", "position": [0, 150, 0], "components": [{"type": "Grid", "arrangement": "Vertical", "cellHeight": 100},
            {"type": "GridListComponent", "scrollView": "view", "itemTemplate": "row")" +
               std::string(settings) + "}]}";
    }
};

TEST_F(BaseListTest, MakesAsManyRenderersInAFrameAsTheFirstOneLeavesTimeFor) {
    const struct {
        double seconds;
        int limit;
        std::vector<int> counts;
    } cases[] = {
        {0.0105, -1, {3, 6, 9, 10}}, {0.04, -1, {1, 2, 3, 4}}, {0, -1, {10, 10, 10, 10}}, {0.0105, 5, {5, 10, 10, 10}}};
    for (const auto& [seconds, limit, expected] : cases) {
        auto& list = Column();
        list.frameCreateLimit = limit;
        list.set_data(Numbers(10));
        std::vector<int> counts;
        for (secondsPerRow = seconds; counts.size() < 4; secondsPerRow = 0) {
            Step();
            counts.push_back(list.rendererCount());
        }
        EXPECT_EQ(counts, expected) << seconds;
        EXPECT_EQ(list.dataInvalid(), counts.back() < 10);
        EXPECT_EQ(RowAt(list, counts[0] - 1).bindings, counts[0] < 10 ? 2 : 1);
    }
}

TEST_F(BaseListTest, KeepsSpareRowsAndCommitsTheSelectionAFrameLater) {
    auto& list = Column(R"(, "requireSelection": true)");
    const auto after = [&](auto change) {
        change();
        Step();
        return Heard();
    };
    EXPECT_EQ(after([&] { list.set_data(Numbers(10, 100)); }), "-1:->0:100 complete ");
    EXPECT_EQ(after([&] { player.Tap(Pixel(0, -50)); }), "0:100>2:102 ");
    EXPECT_EQ(after([&] { list.set_selectedIndex(12); }), "");
    EXPECT_EQ(list.selectedData(), Value(109));
    EXPECT_EQ(list.FindDataIndex(int64_t{109}), 9);
    EXPECT_TRUE(RowAt(list, 9).selected() && !RowAt(list, 2).selected());

    EXPECT_EQ(after([&] { list.set_data(Numbers(4)); }), "-1:->0:0 complete ");
    EXPECT_EQ(made, 10);
    EXPECT_TRUE(RowAt(list, 4).data().IsNone() && !RowAt(list, 4).viewObject()->ActiveSelf());
    list.Refresh(Value(2));
    list.Refresh(Value("unknown"));
    EXPECT_THAT((std::array{RowAt(list, 1).refreshes, RowAt(list, 2).refreshes}), ElementsAre(1, 2));

    list.set_data(nullptr);
    EXPECT_EQ(Heard(), "-1:->0:- complete ");
    after([&] { list.Dispose(); });
    EXPECT_EQ(list.container->transform->ChildCount(), 0);
}

TEST_F(BaseListTest, OutlivesFactoriesThatFailAndRowsThatChangeIt) {
    const support::LogCapture log;
    auto& list = Column();
    const Ref<IItemRendererFactory> factory = list.itemFactory();
    list.set_itemFactory(nullptr);
    list.set_data(Numbers(3));
    Step();
    EXPECT_THAT(log.Lines(), ElementsAre("Not Set ItemFactory :list"));

    struct Barren : IItemRendererFactory {
        Ref<IItemRenderer> CreateItem(SceneObject*) override { return nullptr; }
        void DestroyItem(IItemRenderer*) override {}
    };
    list.set_itemFactory(MakeRef<Barren>());
    list.set_selectedIndex(1);
    Step();
    list.set_itemFactory(factory);
    const Weak row = std::exchange(list.itemTemplate, nullptr);
    list.set_data(Numbers(6));
    StepFrames(2);
    EXPECT_THAT(log.Lines(), ElementsAre(_, testing::HasSubstr("view/list: the list has no itemTemplate")));
    list.itemTemplate = row;
    Step();
    list.Refresh(-1);
    list.MoveToIndex(1, true, true, true);
    EXPECT_EQ(RowAt(list, 3).data(), Value(3));

    RowAt(list, 4).onBound = [&] {
        RowAt(list, 4).onBound = [&] { list.Dispose(); };
        list.set_data(Numbers(4, 50));
    };
    list.InvalidateData();
    Step();
    EXPECT_TRUE(list.dataInvalid());
    StepFrames(2);
    EXPECT_EQ(list.rendererCount(), 0);
    EXPECT_EQ(log.Lines().size(), 2);
}

TEST_F(BaseListTest, ARowThatThrowsTakesNothingFromTheOthers) {
    const support::LogCapture log;
    auto& list = Column();
    list.set_data(Numbers(6));
    Step();
    for (const int index : {1, 4}) RowAt(list, index).onBound = [] { throw std::runtime_error("a row"); };
    list.set_data(Numbers(4, 10));
    Step();
    for (int i = 0; i < 6; ++i) {
        EXPECT_EQ(RowAt(list, i).data(), i < 4 ? Value(10 + i) : Value());
        EXPECT_EQ(RowAt(list, i).viewObject()->ActiveSelf(), i < 4);
    }
    EXPECT_THAT(log.Lines(), ElementsAre("a row"));
}

TEST_F(BaseListTest, TheFirstRowsPutAViewThatResetsItselfInPlace) {
    auto& list = Column();
    list.transform->SetLocalPosition({0, -90, 0});
    list.scrollView->resetsAtStart = true;
    StepFrames(2);
    list.set_data(Numbers(9));
    for (secondsPerRow = 0.02; list.dataInvalid(); Step()) {
    }
    const auto heightOfFirst = [&] { return PixelOf(*RowAt(list, 0).viewObject()).y - Pixel(0, 0).y; };
    EXPECT_NEAR(heightOfFirst(), 150, 0.01);

    list.scrollView->MoveRelative({0, 200, 0});
    list.set_data(Numbers(8));
    StepFrames(2);
    EXPECT_NEAR(heightOfFirst(), 350, 0.01);
}

TEST_F(BaseListTest, AShortListThatWasPulledDownBeginsAtItsTopOnceItIsLong) {
    auto& list = Column();
    const auto placeWith = [&](int count) {
        list.set_data(Numbers(count));
        Step();
        return PlaceOf("view").y;
    };
    list.transform->SetLocalPosition({0, 130, 0});
    for (const int count : {2, 9}) EXPECT_EQ(placeWith(count), 0) << "its template wants that gap";
    list.transform->SetLocalPosition({0, 150, 0});
    placeWith(2);
    Pull({0, 110}, {0, -150});
    EXPECT_LT(placeWith(3), -90);
    EXPECT_NEAR(placeWith(9), 0, 0.01);

    list.MoveToIndex(5, false, true);
    const float place = PlaceOf("view").y;
    ObjectAt("view").SetActive(false);
    list.set_data(Numbers(10));
    list.ValidateData();
    ObjectAt("view").SetActive(true);
    Step();
    EXPECT_GT(place, 100);
    EXPECT_NEAR(PlaceOf("view").y, place, 0.01) << "what is hidden stays where it is";
    Part<engine::Grid>("view/list").cellHeight = 50;
    list.Reposition(/*asyncMode=*/true);
    StepFrames(2);
    EXPECT_NEAR(PlaceOf("view").y, 150, 0.01) << "only the rows' sizes have changed";

    list.MoveToIndexWithoutRestrict(0, false, true);
    for (const int count : {8, 12}) EXPECT_NEAR(placeWith(count), -150, 0.01) << "a script has chosen that";
    list.MoveToIndexWithoutRestrict(11, false, true);
    EXPECT_NEAR(placeWith(10), 150, 0.01) << "but not that more of the view is empty";
}

TEST_F(BaseListTest, ItsViewIsNoEmptierThanWhereItWasLastPut) {
    ShowView(R"({"name": "other", "components": [{"type": "Widget", "height": 100}]},)" + ListObject());
    auto& list = Wired<GridListComponent>("view/list");
    const auto placeWith = [&](int count, float height = 400) {
        list.set_data(Numbers(count));
        list.scrollView->GetPanel()->SetRect(0, 200 - height / 2, 300, height);
        StepFrames(2);
        return PlaceOf("view").y;
    };
    placeWith(20);
    list.MoveToIndex(19, false, true);
    EXPECT_NEAR(placeWith(20, 600), 1400, 0.01);
    EXPECT_NEAR(placeWith(0), 150, 0.01) << "the other is seen";
    placeWith(20);
    list.MoveToIndexWithoutRestrict(19, false, true);
    for (const int count : {20, 25}) EXPECT_NEAR(placeWith(count), 1750, 0.01);
    EXPECT_NEAR(placeWith(20), 1600, 0.01) << "it was full meanwhile";
    list.sceneObject->SetActive(false);
    Step();
    EXPECT_NEAR(PlaceOf("view").y, 150, 0.01) << "the other is seen";
}

TEST_F(BaseListTest, OpensWhereItsScriptHasMovedItWhileItWasHidden) {
    for (const char* hidden : {"view", "view/page", "view/page/list"}) {
        ShowView(R"({"name": "page", "children": [)" + ListObject() + "]}");
        auto& list = Wired<GridListComponent>("view/page/list");
        list.scrollView->resetsAtStart = true;
        StepFrames(2);
        ObjectAt(hidden).SetActive(false);
        list.set_data(Numbers(17));
        list.ValidateData();
        list.MoveToIndex(7, false, true);
        ObjectAt(hidden).SetActive(true);
        Step();
        EXPECT_NEAR(PlaceOf("view").y, 550, 0.01) << hidden;
    }
}

TEST_F(BaseListTest, PagesOfOneViewLeaveItToThatWhichIsShown) {
    ShowView(R"({"name": "a", "children": [)" + ListObject() + R"(]}, {"name": "b", "children": [)" + ListObject() +
             "]}");
    GridListComponent* lists[] = {&Wired<GridListComponent>("view/a/list"), &Wired<GridListComponent>("view/b/list")};
    const auto turnTo = [&](const char* shown) {
        for (const char* page : {"a", "b"})
            ObjectAt(std::string("view/") + page).SetActive(page == std::string_view(shown));
        StepFrames(2);
        return PlaceOf("view").y;
    };
    StepFrames(2);
    turnTo("a");
    lists[0]->set_data(Numbers(5));
    Step();
    lists[1]->set_data(Numbers(17));
    lists[1]->ValidateData();
    lists[1]->MoveToIndex(7, false, true);
    Step();
    EXPECT_NEAR(PlaceOf("view").y, 0, 0.01);
    EXPECT_NEAR(turnTo("b"), 550, 0.01);
    EXPECT_NEAR(turnTo("a"), 100, 0.01) << "its end";
}

TEST_F(BaseListTest, StaysWhereItsScriptHasMovedItWhenAnotherBeginsBesideIt) {
    ShowView(ListObject() + R"(, {"name": "other", "children": [)" + ListObject() + "]}");
    auto& list = Wired<GridListComponent>("view/list");
    list.set_data(Numbers(9));
    Step();
    list.MoveToIndexWithoutRestrict(0, false, true);
    Wired<GridListComponent>("view/other/list").set_data(Numbers(5));
    StepFrames(2);
    EXPECT_NEAR(PlaceOf("view").y, -150, 0.01);
}

TEST_F(BaseListTest, RowsThatWereDisposedOfLeaveTheirPlacesAtOnce) {
    auto& list = Column();
    list.set_data(Numbers(3));
    Step();
    list.Dispose();
    list.set_data(Numbers(2));
    Step();
    EXPECT_EQ(RowAt(list, 0).viewObject()->transform->LocalPosition().y, 0);
}

TEST_F(BaseListTest, ATappedRowIsCentredAndThenSelected) {
    auto& list = Column(R"(, "center": "view/list"}, {"type": "CenterOnChild")");
    list.set_data(Numbers(10));
    StepSeconds(2);
    EXPECT_NEAR(PlaceOf("view").y, -150, 0.01);
    player.Tap(Pixel(0, -100));
    StepSeconds(2);
    EXPECT_NEAR(PlaceOf("view").y, -50, 0.01);
    EXPECT_EQ(Heard(), "-1:->0:0 complete 0:0>1:1 ");
}

TEST_F(BaseListTest, OnlyContentThatIsShorterThanItsViewSpringsBackToTheTop) {
    auto& list = Column();
    list.scrollView->restrictWithinPanel = false;
    ObjectAt("view").Add<SpringScrollViewToTop>();
    for (const auto& [count, rest] : {std::pair{3, 0}, {9, 100}}) {
        list.set_data(Numbers(count));
        Step();
        Pull({0, 0}, {0, 100});
        StepSeconds(2);
        EXPECT_NEAR(PlaceOf("view").y, rest, 1) << count;
    }
}

TEST_F(BaseListTest, FocusesTheRowInTheMiddle) {
    auto& list = Column(R"(, "focusWhenDragFinish": true)");
    list.set_data(Numbers(10));
    std::vector<int> passed, settled;
    const Subscription listening[] = {list.onFocusedItemChanged.Add([&](int index, Value) { passed.push_back(index); }),
                                      list.onItemFocused.Add([&](int index, Value) { settled.push_back(index); })};
    Step();
    Pull({0, -150}, {0, 270});
    StepSeconds(2);
    EXPECT_THAT(passed, ElementsAre(2, 3, 4));
    EXPECT_NEAR(PlaceOf("view").y, 250, 0.01);
    EXPECT_EQ(list.selectedIndex(), 4);

    list.set_data(Numbers(5));
    Step();
    EXPECT_NEAR(PlaceOf("view").y, 250, 0.01f);
    list.set_data(Numbers(10));
    Step();
    list.MoveToIndex(9, false, true);
    EXPECT_NEAR(PlaceOf("view").y, 600, 0.01);
    list.MoveToIndexWithoutRestrict(0, false, true);
    EXPECT_NEAR(PlaceOf("view").y, -150, 0.01);
    list.ScrollToTail();
    StepSeconds(2);
    EXPECT_NEAR(PlaceOf("view").y, 600, 0.01);

    list.set_data(nullptr);
    Step();
    list.set_data(Numbers(3));
    StepSeconds(2);
    EXPECT_NEAR(PlaceOf("view").y, 50, 0.01);

    Pull({0, 110}, {0, -280});
    StepSeconds(2);
    EXPECT_THAT(settled, ElementsAre(4, 2, 0));

    list.set_data(Numbers(20));
    std::vector<int> rests = settled;
    for (int i = 0; i < 2; ++i) {
        player.Drag(Pixel(0, -138), Pixel(0, 160), 4);
        StepSeconds(2);
        rests.push_back(list.focusedIndex());
    }
    EXPECT_EQ(settled, rests) << "but not what a throw only came by";

    list.MoveToIndexWithoutRestrict(19, true, true);
    Step();
    list.set_data(Numbers(17));
    StepSeconds(2);
    EXPECT_NEAR(PlaceOf("view").y, 1450, 0.01);
    EXPECT_EQ(list.selectedIndex(), 16);

    list.MoveToIndexWithoutRestrict(3, true);
    for (const bool shown : {false, true}) ObjectAt("view").SetActive(shown);
    StepSeconds(2);
    EXPECT_NEAR(PlaceOf("view").y, 150, 0.01);
    EXPECT_EQ(list.selectedIndex(), 3);

    const auto clicking = list.onItemEvent.Add([&](IItemRenderer* row, const std::string& name, Value) {
        if (name == ItemRendererEventNames::CLICK) list.MoveToIndex(row->index(), true);
    });
    player.Drag(Pixel(0, 0), Pixel(0, 120), 4);
    player.Tap(Pixel(0, 100));
    StepSeconds(2);
    EXPECT_EQ(list.selectedIndex(), list.focusedIndex()) << "a tap while it rolls chooses what it then shows";
}

TEST_F(BaseListTest, BetweenTwoEntriesItRestsOnTheNearer) {
    Show(RowTemplate(300, 100) + R"({"name": "view", "components": [{"type": "ScrollView", "movement": "Vertical"},
        {"type": "Panel", "clipping": "SoftClip", "clipRegion": [0, 0, 300, 400]}], "children": [
        {"name": "list", "position": [-150, 200, 0], "components": [{"type": "Table", "columns": 1, "padding": [0, 50]},
            {"type": "TableListComponent", "scrollView": "view", "itemTemplate": "row", "focusWhenDragFinish": true}]}]})");
    auto& list = Wired<TableListComponent>("view/list");
    int settled = -1;
    const auto listening = list.onItemFocused.Add([&](int index, Value) { settled = index; });
    list.set_data(Numbers(9));
    Step();
    Pull({0, -100}, {0, 250});
    EXPECT_NEAR(PlaceOf("view").y, 190, 14);
    StepSeconds(2);
    EXPECT_EQ(settled, 1);
    EXPECT_NEAR(PlaceOf("view").y, 100, 0.01);
}

TEST_F(BaseListTest, AListInAListTakesTheDragsAlongItself) {
    const auto shelf = [](std::string_view name, int y) {
        return fmt::format(R"({{"name": "{0}", "position": [0, {1}, 0], "components": [
            {{"type": "ScrollView", "restrictWithinPanel": false}}], "children": [
            {{"name": "list", "components": [{{"type": "Grid", "pivot": "Center"}}, {{"type": "GridListComponent", "itemTemplate": "row",
                "container": "outer/{0}/list", "scrollView": "outer/{0}", "dragEventSplitMode": true}}]}}]}})",
                           name, y);
    };
    Show(RowTemplate(200, 400) +
         R"({"name": "outer", "components": [{"type": "GridListComponent", "scrollView": "outer"},
        {"type": "ScrollView", "movement": "Vertical", "restrictWithinPanel": false}], "children": [)" +
         shelf("a", 300) + "," + shelf("b", -300) + "]}");
    for (const char* path : {"outer/a/list", "outer/b/list"}) Wired<GridListComponent>(path).set_data(Numbers(9));
    Step();

    const struct {
        float y;
        Vector2 by;
    } drags[] = {{300, {200, 60}},  {150, {60, 100}}, {300, {-200, 0}},
                 {-200, {0, -100}}, {300, {0, 100}},  {-200, {100, 0}}};
    for (const auto& [y, by] : drags) {
        const char* inner = y > 0 ? "outer/a" : "outer/b";
        const Vector2 before{PlaceOf(inner).x, PlaceOf("outer").y};
        Pull({0, y}, by);
        const Vector2 moved = Vector2{PlaceOf(inner).x, PlaceOf("outer").y} - before;
        const int axis = std::abs(by.x) > std::abs(by.y) ? 0 : 1;
        EXPECT_NEAR(moved[axis], by[axis], 60) << by.x << " " << by.y;  // less the way before it counts as a drag
        EXPECT_NEAR(moved[1 - axis], 0, 0.01);
    }

    const float before = PlaceOf("outer").y;
    player.Down(Pixel(0, 400), 1);
    Pull({0, -200}, {0, 100});
    EXPECT_NEAR(PlaceOf("outer").y - before, 100, 60) << "though a finger rests on the other list";
}

TEST_F(BaseListTest, SlidesIntoAViewThatNobodyHasMoved) {
    auto& list = Column();
    list.set_data(Numbers(6));
    list.transform->SetLocalPosition({0, -450, 0});
    engine::TransformTween::MoveLocalAxis(*list.transform, engine::Axis::Y, 150, 0.3f);
    StepSeconds(1);
    EXPECT_NEAR(PlaceOf("view").y, 0, 0.01);
}

TEST_F(BaseListTest, AViewThatShrinksStillShowsItsRow) {
    auto& list = Column();
    list.set_data(Numbers(1));
    StepFrames(3);
    list.scrollView->GetPanel()->SetRect(0, 0, 300, 100);
    StepSeconds(1);
    EXPECT_NEAR(PlaceOf("view").y, -150, 0.1);
}

TEST_F(BaseListTest, AWheelIsFullThoughItWasTurnedBeforeItsNumberOfEntriesChanges) {
    ShowView(R"({"name": "list", "position": [0, 50, 0], "components": [{"type": "WrapContent", "itemSize": 100},
        {"type": "WrapContentListComponent", "scrollView": "view", "itemTemplate": "row"}]})",
             R"(, "resetsAtStart": true)");
    auto& list = Wired<WrapContentListComponent>("view/list");
    const auto isSeen = [&](const Transform* row) {
        return std::abs(row->LocalPosition().y + 50 + PlaceOf("view").y) < 200;
    };
    for (const int turns : {0, 60, -62}) {
        list.set_data(Numbers(31));
        StepFrames(3);
        if (turns == 0) EXPECT_EQ(PlaceOf("view").y, 0) << "it has no start";
        const auto heightOf = [&](int i) { return RowAt(list, i).viewObject()->transform->LocalPosition().y; };
        for (int i = 1; i < 31; ++i) EXPECT_EQ(int(3100 + heightOf(i - 1) - heightOf(i)) % 3100, 100) << i;
        for (int i = 0; i < std::abs(turns); ++i) list.scrollView->MoveRelative({0, turns > 0 ? 90.0f : -90.0f, 0});
        list.set_data(Numbers(28));
        StepFrames(3);
        EXPECT_GE(std::ranges::count_if(list.transform->Children(), isSeen), 4) << turns;
    }
}

TEST_F(BaseListTest, AWheelWithTooFewEntriesToFillItBeginsWithTheFirst) {
    ShowView(R"({"name": "list", "position": [0, 150, 0], "components": [{"type": "WrapContent", "itemSize": 100},
        {"type": "WrapContentListComponent", "scrollView": "view", "itemTemplate": "row"}]})");
    auto& list = Wired<WrapContentListComponent>("view/list");
    list.set_data(Numbers(2));
    StepFrames(3);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(RowAt(list, i).viewObject()->transform->LocalPosition().y, -100 * i);
}

TEST_F(BaseListTest, AWheelThatWasHiddenStartsWithTheFirstEntryUnlessItsScriptChoosesAnother) {
    for (const auto& [entry, instantly] : {std::pair(0, true), std::pair(3, true), std::pair(3, false)}) {
        ShowView(R"({"name": "list", "active": false, "components": [{"type": "WrapContent", "itemSize": 100},
            {"type": "WrapContentListComponent", "scrollView": "view", "itemTemplate": "row"}]})",
                 R"(, "resetsAtStart": true)");
        auto& list = Wired<WrapContentListComponent>("view/list");
        list.sceneObject->SetActive(true);
        list.set_data(Numbers(9));
        list.ValidateData();
        if (entry > 0) list.MoveToIndex(entry, /*selected=*/false, instantly);
        StepSeconds(2);
        EXPECT_NEAR(PlaceOf("view").y + RowAt(list, entry).viewObject()->transform->LocalPosition().y, 0, 1);
    }
}

TEST_F(BaseListTest, ACopyThatIsHiddenShowsRowsOfItsOwnAlsoWhenFilledAhead) {
    for (const bool ahead : {false, true}) {
        auto& list = Column(R"(, "initItemInInactive": true)");
        list.set_data(Numbers(4));
        Step();
        list.sceneObject->SetActive(false);
        engine::World::Copy(*list.sceneObject, list.transform->Parent())->name = "copy";
        auto& copy = Wired<GridListComponent>("view/copy");
        copy.set_data(Numbers(3));
        if (ahead) copy.ValidateData();
        copy.sceneObject->SetActive(true);
        Step();
        EXPECT_EQ(copy.transform->ChildCount(), 3) << ahead;
    }
}

TEST_F(BaseListTest, ContainersPlaceTheirChildren) {
    const struct {
        const char* container;
        std::vector<Vector2> places;
    } cases[] = {
        {R"("UIPercentGrid", "direction": "Bottom", "maxLength": 200, "percentList": [0, 0.5, 1])",
         {{0, 0}, {0, -100}, {0, -200}, {7, 7}}},
        {R"("UICircle")", {{200, 0}, {0, 200}, {-200, 0}, {0, -200}}},
        {R"("UICircle", "arrangement": "Forward", "startPosition": "Top")", {{0, 200}, {200, 0}, {0, -200}, {-200, 0}}},
        {R"("UICircle", "sorting": "Custom", "startPosCorrection": true, "radius": 1.41421)",
         {{-1, 1}, {1, 1}, {-1, -1}, {1, -1}}},
    };
    for (const auto& [container, places] : cases) {
        Show(fmt::format(R"({{"name": "it", "components": [{{"type": {}}}], "children": [{{"name": "b"}},
            {{"name": "hidden", "active": false}}, {{"name": "a"}}, {{"name": "c"}}, {{"name": "d", "position": [7, 7, 0]}}]}})",
                         container));
        for (int i = 0; const char* child : {"it/b", "it/a", "it/c", "it/d"}) {
            EXPECT_LT(Distance(PlaceOf(child).XY(), places[i++]), 0.01) << container << child;
        }
    }
}

}  // namespace
}  // namespace game
