#include "ui/lists/KListView.h"

#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "ui/lists/ListTest.h"

namespace game {
namespace {

class KListViewTest : public ListTest {
protected:
    // It makes its own scroll view, of 800 by 400.
    KListView& Listing(std::string_view settings = "") {
        Show(
            R"({"name": "row", "active": false, "components": [{"type": "ViewListItem"}, {"type": "Widget", "height": 30}]},
            {"name": "list", "position": [-400, 0, 0], "components": [{"type": "KListView", "cellWidth": 100)" +
            std::string(settings) + "}]}");
        return Wired(Part<KListView>("ListView"));
    }

    KListView& Wired(KListView& list) {
        list.numOfRows = [this](KListView*) { return int(heights.size()); };
        list.heightForRowAtIndexPath = [this](KListView*, int index) { return heights.at(index); };
        list.itemForRowAtIndexPath = [this](KListView* view, int index) {
            IListItem* row = view->DequeueReusableItem(ViewListItem::TypeName);
            if (!row) row = view->CreateNewItem(Part<ViewListItem>("row")), ++made;
            row->set_Visible(true);
            row->set_Data(index + version);
            if (slips && engine::Random::Int(0, 9) == 0) throw std::runtime_error("a row");
            return row;
        };
        return list;
    }

    void ExpectEveryEntryInViewLive(KListView& list) const {
        const bool columns = list.movement == engine::Movement::Horizontal;
        const engine::Rect view = list.dragPanel->GetPanel()->LocalRect();
        float begin = list.bottomData ? std::max(400 - list.GetTotalHeight(), 0.0f) : 0;
        for (int i = 0; i < std::ssize(heights); begin += columns ? 100 : heights[i], ++i) {
            const Vector2 place =
                columns ? Vector2{begin, 0} : Vector2{0, list.bottomData ? begin + heights[i] : -begin};
            if (!view.Overlaps({place.x, place.y - heights[i], 100, heights[i]})) continue;
            const IListItem* row = list.CellForRowAtIndexPath(i);
            ASSERT_TRUE(row && row->Visible()) << i;
            ASSERT_EQ(row->Data(), Value(i + version));
            ASSERT_EQ(row->Position().XY(), place) << i;
        }
    }

    std::vector<float> heights = std::vector<float>(100, 50);
    int version = 0;
    bool slips = false;  // the owner's callback throws now and then, when the row is done
};

TEST_F(KListViewTest, EveryEntryInViewHasItsRowWhateverHappens) {
    using engine::Random;
    Random::Seed(18);
    slips = true;
    for (const char* settings : {"", R"(, "bottomData": true)", R"(, "movement": "Horizontal")"}) {
        SCOPED_TRACE(settings);
        auto& list = Listing(settings);
        list.ReloadData();
        made = 0;
        for (int turn = 0; turn < 200 && !HasFailure(); ++turn) {
            const Vector2 middle = Pixel(0, list.bottomData ? 200 : -200);
            switch (Random::Int(0, 8)) {
                case 0:
                    heights.resize(Random::Int(0, 3) == 0 ? Random::Int(0, 5) : Random::Int(0, 200));
                    for (float& height : heights) height = float(Random::Int(1, 5) * 50);
                    version += 1000;
                    list.ReloadData();
                    break;
                case 1: list.Focus(Random::Int(-1, 200), 0.05f, Random::Int(0, 2) == 0); break;
                case 2: Random::Int(0, 2) == 0 ? list.MoveToTop() : list.MoveToBottom(); break;
                case 3: list.dragPanel->Scroll(float(Random::Int(-3, 4)) / 20); break;
                default: player.Drag(middle, middle + Random::InDisc() * 400, 3);
            }
            Step();
            ExpectEveryEntryInViewLive(list);
        }
        EXPECT_LE(made, 12);
        list.sceneObject->SetActive(false);
    }
}

TEST_F(KListViewTest, ReloadsWhereItStandsAndFocusesOnceAtATime) {
    auto& list = Listing();
    list.dragPanel->MoveRelative({0, 500, 0});
    EXPECT_EQ(list.NumItems(), 0);
    list.dragPanel->MoveRelative({0, -500, 0});
    list.ReloadData();
    list.dragPanel->MoveRelative({0, 120, 0});
    list.ReloadData();
    EXPECT_THAT((std::array{list.Index(), list.NumItems()}), testing::ElementsAre(2, 9));

    const auto listening = list.onMoveFinished.Add([&] { heard += "arrived "; });
    list.Focus(40, 1, false);
    list.Focus(10, 0.1f, false);
    StepSeconds(1.1f);
    EXPECT_EQ(Heard(), "arrived ");
    EXPECT_EQ(list.dragPanel->transform->LocalPosition().y, 2000);

    std::vector<int> indices{3, 9, 5};
    list.DeleteRows(indices);
    EXPECT_THAT(indices, testing::ElementsAre(9, 5, 3));
    heights.clear();
    list.RemoveAll();
    EXPECT_THAT((std::array{list.Index(), list.NumItems()}), testing::ElementsAre(-1, 0));

    list.GetTotalHeight = [&] {
        const float before = float(heights.size()) * 50;
        if (heights.empty()) heights.resize(100, 50), list.ReloadData();
        return before;
    };
    list.ReloadData();
    Step();
    EXPECT_EQ(list.dragPanel->ContentBounds().Size().y, 5000) << "its owner has asked for another reload meanwhile";
}

TEST_F(KListViewTest, ACopyHasOnlyRowsOfItsOwnAlsoWhenFilledWhileHidden) {
    for (const bool hidden : {false, true}) {
        auto& list = Listing();
        list.ReloadData();
        list.MoveToBottom();
        list.sceneObject->SetActive(!hidden);
        auto& copy = Wired(*engine::World::Copy(*list.sceneObject, list.transform->Parent())->Get<KListView>());
        list.sceneObject->SetActive(false);
        player.Drag(Pixel(0, -200), Pixel(0, -160), 3);
        copy.CreateNewItem(Part<ViewListItem>("row"));
        copy.ReloadData();
        copy.Focus(50, 0, true);
        if (hidden) version += 1000;  // its rows are asked for once it is shown
        copy.sceneObject->SetActive(true);
        Step();
        EXPECT_EQ(copy.dragPanel->transform->LocalPosition().y, 2500);
        ExpectEveryEntryInViewLive(copy);
        EXPECT_EQ(copy.dragPanel->transform->ChildCount(), copy.NumItems() + 1) << "with the one that was made ahead";
    }
}

TEST_F(KListViewTest, BeginsAtTheTopOfAPanelWhoseAnchorsAreYetToPlaceIt) {
    auto& list = Listing();
    engine::Panel& panel = *list.dragPanel->GetPanel();
    panel.Anchor(nullptr, 0, 300, 0, -200);
    list.ReloadData();
    StepFrames(2);
    EXPECT_NEAR(list.CellForRowAtIndexPath(0)->Position().y, panel.LocalRect().YMax(), 0.01);

    panel.Anchor(nullptr, 0, 100, 0, -250);
    StepFrames(2);
    list.ReloadData();
    list.MoveToTop();
    Step();
    ExpectEveryEntryInViewLive(list);
}

TEST_F(KListViewTest, SpringsBackToTheEndThatIsThereNow) {
    auto& list = Listing();
    list.ReloadData();
    list.MoveToBottom();
    player.Drag(Pixel(0, -300), Pixel(0, -100), 5);
    heights.resize(60);
    list.ReloadData();
    StepSeconds(2);
    EXPECT_NEAR(list.dragPanel->transform->LocalPosition().y, 60 * 50 - 400, 1);

    player.Drag(Pixel(0, -300), Pixel(0, -100), 5);
    list.MoveToTop();
    StepSeconds(2);
    EXPECT_EQ(list.Index(), 0);
}

TEST_F(KListViewTest, ADragOfTheEmptyListLeavesItWhole) {
    for (const bool loads : {false, true}) {
        auto& list = Listing();
        const std::vector<float> all = std::exchange(heights, {});
        if (loads) list.ReloadData();
        player.Down(Pixel(0, -300));
        player.Move(Pixel(0, -100), 5);
        heights = all;
        list.ReloadData();
        ExpectEveryEntryInViewLive(list);
        player.Up();
        StepSeconds(1);
        list.MoveToBottom();
        ExpectEveryEntryInViewLive(list);
        EXPECT_TRUE(list.CellForRowAtIndexPath(99));
        list.sceneObject->SetActive(false);
    }
}

TEST_F(KListViewTest, InsertedRowsAreShownAtOnceOnlyWhileTheListFitsItsView) {
    auto& list = Listing();
    heights.resize(2);
    list.ReloadData();
    std::vector<int> indices{3, 2};
    heights.resize(20, 50);
    list.InsertRows(indices);
    EXPECT_THAT(indices, testing::ElementsAre(2, 3));
    ExpectEveryEntryInViewLive(list);

    version = 1000;
    heights.resize(40, 50);
    list.InsertRows(indices);
    EXPECT_EQ(list.CellForRowAtIndexPath(0)->Data(), Value(0));
    list.MoveToBottom();
    EXPECT_EQ(list.ItemList().back()->Data(), Value(1039));
}

TEST_F(KListViewTest, AShortDragLeavesTheFocusedColumnForTheNext) {
    auto& list = Listing(R"(, "movement": "Horizontal", "focusItem": true, "focusOffset": 50)");
    list.ReloadData();
    for (const auto& [by, focused] : {std::pair{-200.0f, 2}, {-45.0f, 3}}) {
        Pull({0, -200}, {by, 0});
        StepSeconds(2);
        EXPECT_EQ(list.FocusedItemIndex(), focused);
        EXPECT_NEAR(list.dragPanel->transform->LocalPosition().x, -100 * focused, 0.01);
    }
}

TEST_F(KListViewTest, AnEntryIsMeasuredOnceForEachData) {
    Listing();
    auto& row = Part<ViewListItem>("row");
    const auto content = ListContent::Make(&row, 7, false);
    EXPECT_EQ(content->Size().y, 30);
    Part<engine::Widget>("row").height = 80;
    EXPECT_EQ(content->Size().y, 30);
    content->set_Data(8);
    EXPECT_EQ(content->Size().y, 80);
    ListContent::Make(&row, 9, true)->Size();
    EXPECT_EQ(row.Data(), Value(8));
}

}  // namespace
}  // namespace game
