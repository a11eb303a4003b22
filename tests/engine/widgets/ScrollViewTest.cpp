#include "engine/widgets/scrolling/ScrollView.h"

#include "engine/scene/World.h"
#include "engine/widgets/layout/Grid.h"
#include "engine/widgets/layout/Table.h"
#include "engine/widgets/layout/WrapContent.h"
#include "engine/widgets/scrolling/CenterOnChild.h"
#include "engine/widgets/scrolling/Springs.h"
#include "engine/widgets/tweens/WidgetTweens.h"
#include "support/WidgetTest.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

class ScrollViewTest : public support::WidgetTest {
protected:
    // A view of 400 by 400 in the middle of the screen, over rows of 100 that begin at its top.
    ScrollView& ShowRows(int count,
                         std::string_view containers = R"({"type": "Grid", "maxPerLine": 1, "cellHeight": 100})") {
        const std::vector<std::string> rows(count, R"({"name": "row", "components": [
            {"type": "Widget", "width": 400}, {"type": "DragScrollView"}]})");
        Show(fmt::format(R"(
            {{"name": "bar", "position": [300, 0, 0], "components": [{{"type": "Widget", "height": 400}},
                {{"type": "ScrollBar", "foreground": "bar", "direction": "TopToBottom"}}]}},
            {{"name": "view", "components": [{{"type": "Panel", "clipping": "SoftClip", "clipRegion": [0, 0, 400, 400]}},
                {{"type": "ScrollView", "movement": "Vertical", "verticalBar": "bar"}}],
              "children": [{{"name": "rows", "position": [0, 150, 0], "components": [{}], "children": [{}]}}]}})",
                         containers, fmt::join(rows, ",")));
        return Part<ScrollView>("view");
    }

    float Scrolled() const { return ObjectAt("view").transform->LocalPosition().y; }

    std::vector<Vector2> PositionsIn(std::string_view path) const {
        std::vector<Vector2> positions;
        for (const Transform* child : ObjectAt(path).transform->Children())
            positions.push_back(child->LocalPosition().XY());
        return positions;
    }
};

TEST_F(ScrollViewTest, FollowsTheFingerWhileItsClipAreaStays) {
    ScrollView& view = ShowRows(10);
    player.Down(Pixel(0, -100));
    player.Move(Pixel(80, 50), 5);
    EXPECT_TRUE(view.IsDragging());
    EXPECT_NEAR(Scrolled(), 150, 0.01f);
    EXPECT_EQ(view.GetPanel()->WorldCorners()[0], layer->transform->ToWorld({-200, -200}));
    EXPECT_NEAR(Part<ScrollBar>("bar").GetValue(), 0.25f, 0.001f);
    EXPECT_NEAR(Part<ScrollBar>("bar").BarSize(), 0.4f, 0.001f);

    view.maskNextDrag = true;
    player.Move(Pixel(0, 100));
    player.Move(Pixel(0, 110));
    StepSeconds(0.5f);
    player.Up();
    StepSeconds(1);
    EXPECT_NEAR(Scrolled(), 160, 0.1f);

    player.Tap(Pixel(300, -190));
    EXPECT_NEAR(Scrolled(), 600, 0.01f);
}

TEST_F(ScrollViewTest, SpringsBackFromBeyondItsEnds) {
    ScrollView& view = ShowRows(10);
    int ends = 0;
    std::vector<float> springs;
    view.onDragToEnd.Add([&] { ++ends; }).Keep();
    view.onSpringOver.Add([&](Vector3 by) { springs.push_back(by.y); }).Keep();
    player.Down(Pixel(0, 150));
    player.Move(Pixel(0, 100));
    player.Move(Pixel(0, -100), 10);
    EXPECT_TRUE(springs.empty());
    EXPECT_NEAR(Scrolled(), -150, 0.01f);  // half as far, once it was outside
    player.Up();
    EXPECT_LT(Scrolled(), -100);
    StepSeconds(1.5f);
    EXPECT_NEAR(Scrolled(), 0, 0.001f);
    EXPECT_FALSE(Part<SpringPanel>("view").Enabled());
    EXPECT_EQ(ends, 1);
    EXPECT_THAT(springs, ElementsAre(testing::FloatNear(150, 0.01f)));

    view.dragEffect = DragEffect::Momentum;
    player.Drag(Pixel(0, 150), Pixel(0, -100));
    EXPECT_NEAR(Scrolled(), 0, 0.001f);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(springs.size(), 1u);

    player.Down(Pixel(0, 150));
    for (const float y : {-100, -80, -120}) player.Move(Pixel(0, y), 3);
    player.Up();
    EXPECT_EQ(ends, 3) << "though the finger trembles there";
}

TEST_F(ScrollViewTest, ResetsAtItsStartUnlessAScriptHasMovedIt) {
    ShowRows(10);
    for (const auto& [by, expected] : {std::pair{0, 600}, {200, 200}}) {
        const Weak fresh = World::Copy(ObjectAt("view"), layer->transform);
        ScrollView& view = *Weak(fresh->Get<ScrollView>());
        view.verticalBar = nullptr;
        view.resetsAtStart = true;
        view.contentPivot = Pivot::Bottom;
        if (by != 0) view.MoveRelative({0, float(by), 0});
        StepFrames(2);
        EXPECT_NEAR(fresh->transform->LocalPosition().y, expected, 0.01f);

        Widget& row = *fresh->AllBelow<Widget>(false).front();
        row.anchorUpdate = AnchorUpdate::OnStart;
        row.SetAnchor(Side::Left, 0, 0);
        Step();
        row.transform->SetLocalPosition({7, 0});
        view.NoteChange();
        Step();
        EXPECT_EQ(row.transform->LocalPosition().x, 7) << "where a script has moved it since";
    }
}

TEST_F(ScrollViewTest, NeverRestsWhereNothingIsSeen) {
    ScrollView& view = ShowRows(1);
    Step();
    view.GetPanel()->SetRect(0, -150, 400, 100);
    Step();
    EXPECT_NEAR(Scrolled(), -300, 0.01f);
}

TEST_F(ScrollViewTest, FollowsTheLatestFingerWithoutALeap) {
    ShowRows(10);
    player.Down(Pixel(0, 150));
    player.Move(Pixel(0, 130));
    player.Move(Pixel(0, -70), 10);
    const float pulled = Scrolled();
    player.Down(Pixel(100, -150), 1);
    player.Move(Pixel(0, -90));
    EXPECT_EQ(Scrolled(), pulled);
    player.Up(1);
    player.Move(Pixel(0, -110), 2);
    EXPECT_NEAR(Scrolled(), pulled - 10, 0.01f);
    player.Up();
    StepSeconds(1.5f);
    EXPECT_NEAR(Scrolled(), 0, 0.001f);

    player.Down(Pixel(0, -150));
    player.Move(Pixel(0, -50), 5);
    player.Down(Pixel(50, -50), 1);
    player.Up();
    player.Move(Pixel(50, 50), 5, 1);
    EXPECT_NEAR(Scrolled(), 200, 0.01f) << "hand over hand on one row";
}

TEST_F(ScrollViewTest, AThrowCoastsToRestOrBouncesAtTheEnd) {
    ScrollView& view = ShowRows(10);
    int stops = 0;
    view.onStoppedMoving.Add([&] { ++stops; }).Keep();
    player.Drag(Pixel(0, -100), Pixel(0, 50), 10);  // 900 a second, which lasts for another 100
    StepSeconds(2);
    EXPECT_NEAR(Scrolled(), 250, 5);
    EXPECT_EQ(stops, 1);

    player.Drag(Pixel(0, -150), Pixel(0, 150), 3);
    float farthest = 0;
    for (int frame = 0; frame < 120; ++frame, Step()) farthest = std::max(farthest, Scrolled());
    EXPECT_GT(farthest, 620);
    EXPECT_NEAR(Scrolled(), 600, 0.001f);
    EXPECT_EQ(stops, 2);
}

TEST_F(ScrollViewTest, GivenBoundsStayUntilTheyAreInvalidated) {
    ScrollView& view = ShowRows(10);
    view.SetContentBounds(Bounds::FromMinMax({-200, -5000}, {200, 200}));
    view.SetDragAmount(0, 1);
    EXPECT_EQ(Scrolled(), 4800);
    EXPECT_FALSE(view.RestrictWithinBounds(true));
    view.InvalidateBounds();
    EXPECT_TRUE(view.RestrictWithinBounds(true));
    EXPECT_EQ(Scrolled(), 600);
    view.ResetPosition();
    EXPECT_EQ(Scrolled(), 0);
}

TEST_F(ScrollViewTest, ANewSpringTakesOverTargetAndCallback) {
    ShowRows(10);
    std::string finished;
    SpringPanel::Start(ObjectAt("view"), {0, 100}, 13)->onFinished = [&] { finished += "first"; };
    Step();
    SpringPanel::Start(ObjectAt("view"), {0, 300}, 13)->onFinished = [&] { finished += "second"; };
    StepSeconds(1);
    EXPECT_EQ(finished, "second");
    EXPECT_EQ(Scrolled(), 300);
}

TEST_F(ScrollViewTest, KnowsWhereItIsHeadingThroughATapAndWhileItIsHidden) {
    ShowRows(10);
    int arrivals = 0;
    const auto setOut = [&](float target) {
        SpringPanel::Start(ObjectAt("view"), {0, target}, 13)->onFinished = [&] { ++arrivals; };
        StepFrames(3);
    };
    const auto comesAgainAt = [&] {
        ObjectAt("view").SetActive(false);
        StepFrames(2);
        player.Up();
        ObjectAt("view").SetActive(true);
        return Scrolled();
    };
    setOut(300);
    player.Down(Pixel(0, 0));
    const float held = Scrolled();
    StepFrames(5);
    EXPECT_TRUE(Scrolled() == held && held < 290);
    player.Up();
    StepSeconds(1);
    EXPECT_EQ(Scrolled(), 300);

    setOut(600);
    player.Down(Pixel(0, 0));
    EXPECT_EQ(comesAgainAt(), 600);
    EXPECT_EQ(arrivals, 2);

    setOut(0);
    player.Down(Pixel(0, 150));
    player.Move(Pixel(0, -450), 5);
    EXPECT_LT(Scrolled(), 0);
    EXPECT_NEAR(comesAgainAt(), 0, 0.001f);
    EXPECT_EQ(arrivals, 2);  // the drag has led it elsewhere

    Part<ScrollView>("view").showBars = ShowBars::WhenDragging;
    player.Down(Pixel(0, -120));
    player.Move(Pixel(0, 30), 5);
    EXPECT_EQ(Part<Widget>("bar").alpha, 1);
    EXPECT_NEAR(comesAgainAt(), 150, 0.01f);
    EXPECT_EQ(Part<Widget>("bar").alpha, 0);
}

TEST_F(ScrollViewTest, CentresTheNearestChildAfterADrag) {
    ShowRows(10, R"({"type": "Grid", "maxPerLine": 1, "cellHeight": 100}, {"type": "CenterOnChild"})");
    auto& centring = Part<CenterOnChild>("view/rows");
    centring.CenterOn(centring.transform->Child(0));
    StepSeconds(2);
    EXPECT_NEAR(Scrolled(), -150, 0.001f);

    player.Drag(Pixel(0, -100), Pixel(0, 90), 100);
    StepSeconds(2);
    EXPECT_NEAR(Scrolled(), 50, 0.001f);
    EXPECT_EQ(centring.Centered()->transform->SiblingIndex(), 2);

    player.Down(Pixel(0, -100));
    player.Move(Pixel(0, 20), 5);
    ObjectAt("view").SetActive(false);
    ObjectAt("view").SetActive(true);
    EXPECT_NEAR(Scrolled(), 150, 0.001f);
}

TEST_F(ScrollViewTest, WrappedChildrenCoverTheViewButNotBeyondTheEnds) {
    ScrollView& view = ShowRows(5, R"({"type": "WrapContent", "maxIndex": 20})");
    std::set<int> places;
    Part<WrapContent>("view/rows")
        .onInitializeItem.Add([&](SceneObject*, int, int place) { places.insert(place); })
        .Keep();
    view.MoveRelative({0, 1030});
    EXPECT_THAT(std::exchange(places, {}), ElementsAre(10, 11, 12, 13, 14));
    view.MoveRelative({0, 5000});
    EXPECT_THAT(places, ElementsAre(16, 17, 18, 19, 20));
}

TEST_F(ScrollViewTest, GridsAndTablesLeaveOutInactiveChildren) {
    Show(R"({"name": "box", "components": [
        {"type": "Grid", "maxPerLine": 2, "cellWidth": 10, "cellHeight": 20, "pivot": "Center", "sorting": "Alphabetic"}],
      "children": [{"name": "c", "components": [{"type": "Widget", "width": 20, "height": 20}]},
                   {"name": "0", "active": false},
                   {"name": "b", "scale": [2, 2, 1], "components": [{"type": "Widget", "width": 20, "height": 20}]},
                   {"name": "a", "components": [{"type": "Widget", "width": 60, "height": 10, "pivot": "TopLeft"}]}]})");
    EXPECT_THAT(PositionsIn("box"), ElementsAre(Vector2{-5, -10}, Vector2{}, Vector2{5, 10}, Vector2{-5, 10}));

    Table& table = *ObjectAt("box").Add<Table>();
    table.columns = 2;
    table.padding = {1, 2};
    Step();
    EXPECT_THAT(PositionsIn("box"), ElementsAre(Vector2{11, -12}, Vector2{}, Vector2{83, -22}, Vector2{1, -46}));
}

TEST_F(ScrollViewTest, AWidgetTweenWaitsRunsTurnsAndIsReused) {
    Show(R"({"name": "a", "components": [{"type": "Widget"}]})");
    const float& alpha = Part<Widget>("a").alpha;
    AlphaTween& tween = *AlphaTween::Begin(ObjectAt("a"), 1, 0);
    int finished = 0;
    tween.onFinished.Add([&] { ++finished; }).Keep();
    tween.delay = 0.5f;
    tween.style = TweenStyle::PingPong;
    Step(0.75f);
    EXPECT_EQ(alpha, 0.75f);
    Step(1.25f);
    EXPECT_EQ(alpha, 0.5f);
    Step(0.25f);
    EXPECT_EQ(alpha, 0.75f);

    EXPECT_EQ(AlphaTween::Begin(ObjectAt("a"), 1, 0.25f), &tween);
    StepSeconds(1.5f);
    EXPECT_TRUE(alpha == 0.25f && finished == 1 && !tween.Enabled());
    tween.ResetToBeginning();
    EXPECT_EQ(alpha, 0.75f);
}

}  // namespace
}  // namespace engine
