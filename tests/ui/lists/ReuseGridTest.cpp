#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "ui/lists/ListTest.h"
#include "ui/lists/ReuseGridListComponent.h"

namespace game {
namespace {

class ReuseGridTest : public ListTest {
protected:
    // Cells of 200 in a view of 600 by 500, from its top left. The rows' widgets don't fill their cells.
    ReuseGridListComponent& Cells(std::string_view settings, std::string_view movement = "Vertical") {
        Show(RowTemplate(150, 150, "TopLeft") + fmt::format(R"(
            {{"name": "area", "components": [{{"type": "Widget", "width": 600, "height": 500, "resizesCollider": true}}]}},
            {{"name": "view", "components": [{{"type": "ScrollView", "movement": "{}"}},
                {{"type": "Panel", "depth": 9001, "clipping": "SoftClip", "clipRegion": [0, 0, 600, 500]}}], "children": [
                {{"name": "list", "position": [-300, 250, 0], "components": [{{"type": "ReuseGridListComponent",
                    "scrollView": "view", "itemTemplate": "row", "draggableArea": "area", {}}}]}}]}})",
                                                            movement, settings));
        return Wired<ReuseGridListComponent>("view/list");
    }

    static void ExpectEveryCellInViewBound(ReuseGridListComponent& list) {
        const engine::Rect view = list.scrollView->GetPanel()->LocalRect();
        for (int i = 0; i < std::ssize(list.data()->items); ++i) {
            const Vector3 place = list.CalculatePosition(i), corner = list.transform->LocalPosition() + place;
            if (!view.Overlaps({corner.x, corner.y - 200, 200, 200})) continue;
            const IItemRenderer* row = list.GetItemRendererAt(i);
            ASSERT_TRUE(row && row->viewObject()->ActiveSelf()) << i;
            ASSERT_EQ(row->data(), list.GetData(i));
            ASSERT_EQ(row->viewObject()->transform->LocalPosition(), place);
            ASSERT_EQ(row->selected(), i == list.selectedIndex());
        }
        ASSERT_EQ(std::ssize(list.GetChildList()), list.GetActiveRenderCount());
    }
};

TEST_F(ReuseGridTest, SizesItsWidgetAndPlacesItsCells) {
    const struct {
        const char* settings;
        Vector2 size, seventh;
    } cases[] = {{R"("columnLimit": 3)", {600, 800}, {200, -400}},
                 {R"("columnLimit": 3, "arrangement": "Vertical")", {800, 600}, {400, -200}},
                 {R"("columnLimit": 3, "pivot": "Center")", {600, 800}, {-100, 0}},
                 {R"("columnLimit": 0)", {2000, 200}, {1400, 0}}};
    for (const auto& [settings, size, seventh] : cases) {
        auto& list = Cells(settings);
        list.set_data(Numbers(10));
        Step();
        EXPECT_EQ(list.UiWidget()->LocalRect().Size(), size) << settings;
        EXPECT_EQ(list.ForceGetIItemRendererAt(7)->viewObject()->transform->LocalPosition().XY(), seventh) << settings;
        EXPECT_EQ(list.ForceGetIItemRendererAt(10), nullptr);
    }
}

TEST_F(ReuseGridTest, EveryEntryInViewHasItsRowWhateverHappens) {
    using engine::Random;
    Random::Seed(18);
    const std::pair<const char*, const char*> layouts[] = {
        {R"("columnLimit": 1)", "Vertical"},
        {R"("columnLimit": 3)", "Vertical"},
        {R"("columnLimit": 0)", "Horizontal"},
        {R"("columnLimit": 2, "arrangement": "Vertical")", "Horizontal"},
        {R"("columnLimit": 9, "pivot": "Center")", "Unrestricted"}};
    for (const auto& [settings, movement] : layouts) {
        SCOPED_TRACE(settings);
        auto& list = Cells(settings, movement);
        list.set_data(Numbers(200));
        made = 0;
        for (int turn = 0; turn < 120 && !HasFailure(); ++turn) {
            switch (Random::Int(0, 8)) {
                case 0: list.set_data(Numbers(Random::Int(0, 300), turn * 1000)); break;
                case 1: list.MoveToIndex(Random::Int(-1, 300), engine::Pivot::TopLeft, Random::Int(0, 2) == 0); break;
                case 2: list.SelectIndex(Random::Int(-2, 300), true); break;
                case 3: player.Drag(Pixel(0, 0), Pixel(0, 0) + Random::InDisc() * 240, 3); break;
                default: list.scrollView->MoveRelative(ToVector3(Random::InDisc() * 90));
            }
            Step();
            ExpectEveryCellInViewBound(list);
        }
        EXPECT_LE(made, 26);
        list.scrollView->sceneObject->SetActive(false);
    }
}

TEST_F(ReuseGridTest, OpensWhereItsScriptHasMovedItWhileItWasHidden) {
    auto& list = Cells(R"("columnLimit": 1)");
    list.scrollView->resetsAtStart = true;
    StepFrames(2);
    ObjectAt("view").SetActive(false);
    list.set_data(Numbers(20));
    list.MoveToIndex(10, engine::Pivot::Top, /*animationMode=*/false);
    ObjectAt("view").SetActive(true);
    StepFrames(2);
    EXPECT_NEAR(PlaceOf("view").y, 2000, 0.01);
}

TEST_F(ReuseGridTest, FewerEntriesAreSeenWhereMoreHaveBeenScrolledAway) {
    auto& list = Cells(R"("columnLimit": 1)");
    for (const auto& [meanwhile, place] : {std::pair{0, 100}, {1, 0}}) {
        list.set_data(Numbers(20));
        Step();
        list.scrollView->SetDragAmount(0, 1);
        list.set_data(Numbers(meanwhile));
        Step();
        list.set_data(Numbers(3));
        Step();
        EXPECT_NEAR(PlaceOf("view").y, place, 0.01);
        ExpectEveryCellInViewBound(list);
    }
}

TEST_F(ReuseGridTest, ARowThatThrowsTakesNothingFromTheOthers) {
    const support::LogCapture log;
    auto& list = Cells(R"("columnLimit": 3)");
    list.set_data(Numbers(60));
    Step();
    for (int i = 0; i < 9; i += 2) RowAt(list, i).onBound = [] { throw std::runtime_error("a cell"); };
    list.set_data(Numbers(60, 100));
    Step();
    ExpectEveryCellInViewBound(list);
    list.scrollView->MoveRelative({0, 700, 0});
    StepFrames(2);
    ExpectEveryCellInViewBound(list);
    EXPECT_THAT(log.Lines(), testing::Contains("a cell").Times(1));
}

TEST_F(ReuseGridTest, SpreadsItsFirstRenderersOverTime) {
    auto& list = Cells(R"("columnLimit": 3, "createIntervalMs": 100, "createIntervalEffectTimes": 3)");
    list.set_data(Numbers(30));
    std::vector<int> counts;
    for (int frame = 0; frame < 7; ++frame, counts.push_back(made)) Step(0.06f);
    EXPECT_THAT(counts, testing::ElementsAre(1, 1, 2, 2, 3, 3, 12));
}

TEST_F(ReuseGridTest, ReportsItsSelectionAgainForNewData) {
    auto& list = Cells(R"("columnLimit": 3, "requireSelection": true)");
    for (const auto& [count, expected] : {std::pair{5, "-1:->0:50 complete "}, {0, "-1:->0:- complete "}}) {
        list.set_data(Numbers(count, 50));
        Step();
        EXPECT_EQ(Heard(), expected);
    }
    list.set_data(Numbers(5));
    Step();
    Heard();
    player.Tap(Pixel(0, 0));
    list.set_data(Numbers(9, 10));
    Step();
    EXPECT_EQ(Heard(), "0:0>4:4 -1:->4:14 complete ");
    EXPECT_TRUE(list.IsTotallyInView(14) && list.IsInView(17) && !list.IsTotallyInView(17));
}

TEST_F(ReuseGridTest, BeginsAnewAfterDisposalAndHearsEachTouchOnce) {
    auto& list = Cells(R"("columnLimit": 1)");
    list.PreAllocateRenderers(10);
    list.Dispose();
    list.set_data(Numbers(20));
    StepFrames(2);
    EXPECT_EQ(list.container()->ChildCount(), 4);

    int presses = 0;
    const auto listening = list.onScrollViewPress.Add([&](bool) { ++presses; });
    Pull({200, -200}, {0, 300});
    EXPECT_EQ(presses, 2);
    EXPECT_NEAR(PlaceOf("view").y, 300, 1);
    ExpectEveryCellInViewBound(list);
}

TEST_F(ReuseGridTest, ACopyOfOneThatHasBegunShowsRowsOfItsOwn) {
    Cells(R"("columnLimit": 3)").set_data(Numbers(2));
    Step();
    const SceneObject& original = ObjectAt("view/list");
    engine::World::Copy(original, original.transform->Parent())->name = "copy";
    auto& copy = Wired<ReuseGridListComponent>("view/copy");
    copy.set_data(Numbers(3));
    Step();
    ExpectEveryCellInViewBound(copy);
}

TEST_F(ReuseGridTest, TheViewIsLetGoThoughTheRowThatDraggedItIsInThePool) {
    auto& list = Cells(R"("columnLimit": 1)");
    list.PreAllocateRenderers(10);
    list.set_data(Numbers(4));
    Step();
    const SceneObject& held = *RowAt(list, 1).viewObject();
    Pull({-200, 0}, {0, 900});
    ASSERT_FALSE(held.ActiveSelf());
    StepSeconds(2);
    EXPECT_FALSE(list.scrollView->IsPressed());
    EXPECT_NEAR(PlaceOf("view").y, 300, 1);
}

TEST_F(ReuseGridTest, DataThatARowSetsWhileItIsBoundIsShownToo) {
    auto& list = Cells(R"("columnLimit": 1)");
    list.set_data(Numbers(5));
    Step();
    Row& row = RowAt(list, 1);
    row.onBound = [&] {
        row.onBound = nullptr;
        list.set_data(Numbers(20, 100));
    };
    list.InvalidateData();
    StepFrames(2);
    EXPECT_EQ(list.UiWidget()->LocalRect().height, 4000);
    ExpectEveryCellInViewBound(list);
}

TEST_F(ReuseGridTest, AnEndGivesUpARendererOnlyWhenTwoAreOutOfView) {
    auto& list = Cells(R"("columnLimit": 1)");
    list.set_data(Numbers(20));
    Step();
    list.SetEnabled(false);
    const IItemRenderer* head = list.GetHeadRenderer();
    list.scrollView->MoveRelative({0, 200, 0});
    EXPECT_NE(list.AllocateRendererAfterTail(), head);
    list.scrollView->MoveRelative({0, 200, 0});
    EXPECT_EQ(list.AllocateRendererAfterTail(), head);
    EXPECT_EQ(list.AllocateRendererBeforeHead(), head);
    list.ReSetIndex(9, -1);
    EXPECT_EQ(head->index(), 5);
}

}  // namespace
}  // namespace game
