#include "engine/canvas/RectTransform.h"
#include "engine/device/Screen.h"
#include "engine/input/Collider.h"
#include "engine/input/Gestures.h"
#include "engine/render/Draw.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/controls/Toggle.h"
#include "engine/widgets/layout/Grid.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "support/LogCapture.h"
#include "support/UiTest.h"
#include "ui/root/UIManager.h"
#include "ui/util/CompentTool.h"
#include "ui/util/ExKitMath.h"
#include "ui/util/FitWidget.h"
#include "ui/util/LayoutComponents.h"
#include "ui/util/TimedComponents.h"
#include "ui/util/UIMask.h"
#include "ui/util/UITools.h"
#include "ui/util/UIUtil.h"
#include "ui/util/UiUtils.h"
#include "ui/util/pictures/Backgrounds.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::Pivot;
using engine::screen;
using engine::Widget;

class UtilitiesTest : public support::UiTest {
protected:
    Vector2 PlaceOf(std::string_view path) const {
        return UITools::roundVec2(UIUtil::GetKitPosition(ObjectAt(path)).XY());
    }
};

TEST_F(UtilitiesTest, TextsAndCounts) {
    const std::pair<std::string, const char*> texts[] = {
        {UITools::SecondsToHMS(3725), "01:02:05"},
        {UITools::SecondsToHMS(90000), "01:00:00"},
        {UiUtils::GetUserNameWithAllianceTagWithK("n", "T", 5), "[K-5][T]n"},
        {UiUtils::GetUserNameWithAllianceTagWithK("n", "", 5), "[K-5]n"},
        {UiUtils::GetKXY(1, 2, 3, true), "[u]K:1 X:2 Y:3[/u]"},
        {UIUtil::GetSpaceCoordinateString(7, 1, 2), "# 7 X 1  Y 2"},
        {UiUtils::GetUrlFromText("[url=a]x[/url] [url=b]y[/url]").value(), "b"},
        {UiUtils::GetUrlFromText("[url=a]x").value_or("none"), "none"},
    };
    for (const auto& [made, expected] : texts) EXPECT_EQ(made, expected);

    const std::pair<float, int> presses[] = {{0.4f, 1}, {0.5f, 2}, {1, 3}, {NAN, 1}, {1e30f, INT_MAX}};
    for (const auto& [seconds, count] : presses) EXPECT_EQ(UiUtils::GetPressCount(seconds), count);
    EXPECT_EQ(UiUtils::GetPressCount(21) - UiUtils::GetPressCount(20), 1000);
}

TEST_F(UtilitiesTest, PixelsUnitsAndScenePointsMeet) {
    screen.width = 540;
    screen.height = 1200;
    MakeRoot();
    EXPECT_EQ(std::pair(UiUtils::screenWidth(), UiUtils::screenHeight()), std::pair(1080, 2400));
    EXPECT_EQ(UIUtil::ScreenPositionToLocalCenterPivotKit({900, 900}), (Vector3{540, 600, 0}));
    EXPECT_EQ(UIUtil::ScreenPositionToLocalKit({540, 120}), (Vector3{1080, 0, 0}));
    EXPECT_EQ(UIUtil::LocalKitToScreenPosition({540, 2400}), (Vector3{270, 1200, 0}));
    const Vector3 inScene = UIContainer::mainCamera()->ToWorld({135, 900, 50});
    EXPECT_EQ(UITools::roundVec2(UIUtil::GetKitPosition(inScene).XY()), (Vector2{-270, 600}));

    MakeRoot(/*notchHeight=*/100);
    EXPECT_EQ(std::pair(UiUtils::screenWidth(), UiUtils::screenHeight()), std::pair(1080, 2200));
    const Vector3 ray = UIContainer::uiCamera->ScreenRay({135, 900}).origin;
    const Vector2 touched = UITools::roundVec2(UIUtil::GetKitPositionWithUIWorldPos(ray).XY());
    EXPECT_EQ(UIUtil::ScreenPositionToLocalCenterPivotKit({135, 900}).XY(), touched);
    EXPECT_EQ(UIUtil::ScreenPositionToLocalKit({135, 900}).XY(), touched + Vector2(540, 960));
}

TEST_F(UtilitiesTest, ATargetIsScrolledToTheEdgeThatThePivotNames) {
    Show(R"({"name": "view", "components": [{"type": "Panel", "clipping": "SoftClip", "clipRegion": [0, 0, 400, 400]},
                                            {"type": "ScrollView"}], "children": [
        {"name": "all", "position": [0, -800, 0], "components": [{"type": "Widget", "width": 2000, "height": 2000}]},
        {"name": "target", "position": [900, -500, 0], "components": [{"type": "Widget"}]}]})");
    auto& view = Part<engine::ScrollView>("view");
    const Transform& target = *ObjectAt("view/target").transform;
    using enum engine::Movement;
    const std::tuple<engine::Movement, Pivot, bool, Vector2> cases[] = {
        {Vertical, Pivot::Top, false, {150, 150}},       {Vertical, Pivot::Bottom, false, {150, -150}},
        {Horizontal, Pivot::Right, false, {-150, -150}}, {Horizontal, Pivot::Left, false, {150, -150}},
        {Horizontal, Pivot::Center, false, {0, -150}},   {Horizontal, Pivot::Center, true, {100, -150}},
        {Vertical, Pivot::Bottom, true, {100, -150}},
    };
    for (const auto& [movement, pivot, withinPanel, place] : cases) {
        view.movement = movement;
        UIUtil::SpringInView(
            view, target, pivot, withinPanel, [] { FAIL(); }, false);
        EXPECT_EQ(PlaceOf("view/target"), place);
    }

    bool arrived = false;
    view.movement = Vertical;
    UIUtil::SpringInView(view, target, Pivot::Top, false, [&] { arrived = true; });
    StepSeconds(2);
    EXPECT_TRUE(arrived);
    EXPECT_EQ(PlaceOf("view/target"), (Vector2{100, 150}));

    view.movement = Unrestricted;
    UIUtil::SpringInView(view, Vector3{500, 500, 0});
    UIUtil::SpringInView(view, target);
    StepSeconds(2);
    EXPECT_EQ(PlaceOf("view/target"), (Vector2{150, 150})) << "just inside";
}

TEST_F(UtilitiesTest, ATogglesCallbacksAndAButtonsStateCanBeForced) {
    Show(
        R"({"name": "a", "components": [{"type": "Widget"}, {"type": "BoxCollider"}, {"type": "Button"}, {"type": "Toggle"}]})");
    auto& toggle = Part<engine::Toggle>("a");
    std::vector<bool> heard;
    const Subscription changes = toggle.onChange.Add([&] { heard.push_back(engine::Toggle::current->GetValue()); });
    for (const bool value : {true, true, false, false}) UIUtil::ForceToggle(toggle, value);
    EXPECT_EQ(heard, (std::vector{true, true, false, false}));

    auto& button = Part<engine::Button>("a");
    const auto& collider = Part<engine::BoxCollider>("a");
    UiUtils::disabledButton(&button, Colour::Red());
    EXPECT_EQ(std::pair(button.disabledColour, collider.Enabled()), std::pair(Colour::Red(), false));
    button.disabledSprite = "off";
    UiUtils::disabledButton(&button, Colour::Red());
    EXPECT_EQ(button.disabledColour, Colour::White());
    UiUtils::enabledButton(&button);
    EXPECT_TRUE(collider.Enabled());
}

TEST_F(UtilitiesTest, ChildrenAreSwitchedOffOrDestroyedAllButOne) {
    Show(R"({"name": "a", "children": [{"name": "b"}, {"name": "c", "children": [{"name": "d"}]}, {"name": "e"}]})");
    Transform& parent = *ObjectAt("a").transform;
    EXPECT_TRUE(UITools::GetHierarchy(&ObjectAt("a/c/d")).ends_with("\\a\\c\\d"));
    UITools::SetAllChildInActive(parent, "c");
    EXPECT_TRUE(!ObjectAt("a/b").ActiveSelf() && ObjectAt("a/c/d").ActiveInHierarchy() &&
                !ObjectAt("a/e").ActiveSelf());
    UITools::ClearAllChild(parent, "c");
    EXPECT_EQ(parent.ChildCount(), 3);
    Step();
    EXPECT_EQ(parent.ChildCount(), 1);
}

TEST_F(UtilitiesTest, AWidgetIsFittedBetweenEachPairOfEdges) {
    screen.width = 2436;
    screen.height = 1125;  // 1624 by 750 units, with 145 on each side of the design
    Show(R"({"name": "a", "components": [{"type": "Widget"}, {"type": "FitWidget", "LeftAdd": 20, "RightAdd": 120,
             "BottomTarget": "Center", "TopTarget": "TopScreen", "BottomAdd": 5, "TopAdd": -20}]})");
    auto& fit = Part<FitWidget>("a");
    const auto& widget = Part<Widget>("a");
    using enum WidthTarget;
    const std::map<WidthTarget, float> edges{
        {LeftScreen, -812}, {LeftUIRoot, -667}, {Center, 0}, {RightUIRoot, 667}, {RightScreen, 812}};
    std::vector<std::string> refusals;
    for (const auto& [left, from] : edges) {
        for (const auto& [right, to] : edges) {
            const support::LogCapture log;
            std::tie(fit.LeftTarget, fit.RightTarget) = std::pair(left, right);
            fit.RefreshUI();
            const Vector3 middle = fit.transform->LocalPosition();
            const bool refused = !log.Lines().empty();
            if (refused) refusals.push_back(log.Lines().front());
            EXPECT_EQ(middle, (Vector3{refused ? 0 : (from + to) / 2 + 70, 180, 0}));
            EXPECT_TRUE(refused || widget.width == to - from + 100);
        }
    }
    EXPECT_EQ(widget.height, 350);
    EXPECT_EQ(refusals.size(), 15u);
    EXPECT_EQ(std::ranges::count(refusals, "编辑不合理，不予处理"), 7);

    screen.width = 1024;
    screen.height = 768;
    EXPECT_EQ(std::pair(GameDef::GetRealScreenWidth(), GameDef::GetRealScreenHeight()), std::pair(1334, 1001));
}

TEST_F(UtilitiesTest, BoundsAndConstraints) {
    const Transform* root = Show(R"({"name": "a", "position": [100, 0, 0], "components": [{"type": "Widget"},
        {"type": "BoxCollider", "size": [40, 20, 0]}], "children": [
        {"name": "b", "position": [0, 500, 0], "components": [{"type": "Panel", "clipping": "SoftClip", "clipRegion": [0, 0, 20, 20]}],
         "children": [{"name": "wide", "components": [{"type": "Widget", "width": 900}]}]}]})")
                                .transform;
    const Transform* a = ObjectAt("a").transform;
    EXPECT_EQ(ExKitMath::NewCalculateRelativeWidgetBounds(root, a).Max(), (Vector3{150, 510, 0}));
    EXPECT_EQ(ExKitMath::NewCalculateRelativeWidgetBounds(root, a, false, false).Max(), (Vector3{150, 50, 0}));
    EXPECT_EQ(ExKitMath::NewCalculateRelativeBoxColliderBounds(*root, *a).Max(), (Vector3{20, 10, 0}));
    EXPECT_EQ(ExKitMath::CalculateRelativeWidgetBounds(*root, *a).Max(), (Vector3{101.5f, 500.5f, 0}));
    root->sceneObject->SetActive(false);
    EXPECT_EQ(ExKitMath::NewCalculateRelativeWidgetBounds(root, a), engine::Bounds());

    EXPECT_EQ(ExKitMath::ConstrainRect({10, 10}, {110, 110}, {0, 0}, {200, 200}), (Vector2{-10, 90}));
    EXPECT_EQ(ExKitMath::ConstrainRect({-50, 30}, {250, 330}, {0, 0}, {200, 200}), (Vector2{0, -30}));
    EXPECT_EQ(ExKitMath::ConstrainHeight({0, -30}, {0, 270}, {0, 0}, {0, 200}), (Vector2{70, 30}));
}

TEST_F(UtilitiesTest, ABlurredBackgroundRestsTheWorldUntilEachStartHasItsEnd) {
    SceneObject& popup = Show(R"({"name": "a", "components": [{"type": "TextureWidget"},
        {"type": "BlurBgComponent", "uiTex": "a", "material": "UI/Skins/Blur", "downsample": 2, "blurType": "SgxGauss"}]})");
    auto& blur = Part<BlurBgComponent>("a");
    const auto worldRuns = [] {
        return UIContainer::mainCamera()->Enabled() + engine::Gestures::enabled +
               (UIContainer::uiCamera->clear == engine::ClearKind::Depth);
    };
    blur.StartShowBackground();
    Step();
    std::vector<int> passes;
    for (const auto& pass : engine::Draw::Passes()) {
        if (pass.source) passes.push_back(pass.materialPass);
    }
    EXPECT_THAT(passes, testing::ElementsAre(0, 3, 4, 3, 4));
    EXPECT_EQ(blur.material->values.Get<Vector4>(engine::Shader::PropertyId("_Parameter")),
              (Vector4{1.75f, -1.75f, 0, 0}));
    const Weak first = blur.uiTex->texture;
    EXPECT_EQ(std::pair(first->Width(), first->Height()), std::pair(270, 480));

    for (const bool shown : {true, false, true}) {
        popup.SetActive(shown);
        EXPECT_EQ(worldRuns(), shown ? 0 : 3);
    }
    blur.StartShowBackground();
    EXPECT_FALSE(first);
    for (const bool back : {false, true}) {
        blur.EndShowBackground();
        EXPECT_EQ(UIManager::mainUIVisible() && UIContainer::sceneLayer->ActiveAndEnabled(), back);
    }
    EXPECT_TRUE(worldRuns() == 3 && !blur.uiTex->texture);
}

TEST_F(UtilitiesTest, TheCameraComesBackWithTheEndOfTheLastPlainBackground) {
    const auto cover = [](std::string_view name) {
        return fmt::format(
            R"({{"name": "{0}", "active": false, "components": [{{"type": "CommonBgComponent", "uiTex": "{0}/picture"}}],
            "children": [{{"name": "picture", "components": [{{"type": "TextureWidget"}}]}}]}})",
            name);
    };
    Show(cover("a") + "," + cover("b"));
    const auto sceneRuns = [] { return UIContainer::mainCamera()->Enabled() && engine::Gestures::enabled; };
    for (const char* name : {"a", "b"}) {
        Part<engine::TextureWidget>(fmt::format("{}/picture", name)).texture = engine::Texture2D::White();
        ObjectAt(name).SetActive(true);
        EXPECT_FALSE(sceneRuns());
    }
    Part<CommonBgComponent>("b").StartShowBackground();
    Part<CommonBgComponent>("b").EndShowBackground();
    ObjectAt("b").SetActive(false);
    EXPECT_FALSE(sceneRuns());

    Part<engine::TextureWidget>("a/picture").texture = nullptr;  // its loader gives it back first
    engine::World::Destroy(&ObjectAt("a"));
    Step();
    EXPECT_TRUE(sceneRuns());
}

TEST_F(UtilitiesTest, ValueTweensStartWhereTheWidgetIsAndMayOutliveIt) {
    Show(R"({"name": "a", "components": [{"type": "SpriteWidget", "width": 101, "alpha": 0.5}]})");
    auto& sprite = Part<engine::SpriteWidget>("a");
    const support::LogCapture log;
    for (const auto& tween : {UIUtil::DOColor(sprite, engine::Colour32{255, 0, 0}, 1), UIUtil::DOAlpha(sprite, 1, 1),
                              UIUtil::DOWidth(sprite, 200, 1)}) {
        tween->Ease(engine::EaseKind::Linear);
    }
    Step(0.5f);
    EXPECT_EQ(std::tuple(sprite.colour, sprite.alpha, sprite.width), std::tuple(Colour(1, 0.5f, 0.5f), 0.75f, 150));
    engine::World::Destroy(sprite.sceneObject);
    StepSeconds(1);
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(UtilitiesTest, DepthsPlacesAndRectanglesAreChangedTogether) {
    Show(R"({"name": "a", "components": [{"type": "Widget"}, {"type": "EasyWidgetDepthHelper", "baseDepth": 10,
            "allWidgets": [{"widget": "a"}, {"widget": "a/b", "originDepth": 5}, {"originDepth": 1}]}],
            "children": [{"name": "b", "position": [30, 0, 0], "components": [{"type": "Widget"}]}]},
        {"name": "image", "components": [{"type": "CanvasImage"}]})");
    auto &a = Part<Widget>("a"), &b = Part<Widget>("a/b");
    for (const bool recursively : {false, true}) UIUtil::IncreaseDepth(a, 100, recursively);
    EXPECT_EQ(std::pair(a.depth, b.depth), std::pair(110, 115));

    UIUtil::MoveParentTo(*a.transform, UIUtil::GetUIWorldPosWithKitPosition({200, 300, 0}));
    EXPECT_EQ(std::pair(PlaceOf("a"), PlaceOf("a/b")), std::pair(Vector2{200, 300}, Vector2{30, 0}));

    auto& rect = Part<engine::RectTransform>("image");
    UITools::ResetRectTransSize(&rect, 40, 10);
    UITools::ResetRectTransScale(&rect, 2);
    EXPECT_EQ(rect.LocalRect().Size(), (Vector2{80, 20}));
    rect.SetAnchoredPosition({5, 5});
    UITools::ReSetRectTrans(rect);
    EXPECT_EQ(std::pair(rect.SizeDelta(), rect.AnchoredPosition()), std::pair(Vector2(), Vector2()));
}

TEST_F(UtilitiesTest, EachTimedComponentFollowsItsOwnClock) {
    const Transform& shown = *Show(R"({"name": "hide", "components": [{"type": "AutoHide"}]},
        {"name": "release", "components": [{"type": "AutoDestroy"}]}, {"name": "delete", "components": [{"type": "Delete"}]},
        {"name": "late", "components": [{"type": "DelayShow"}]}, {"name": "target"},
        {"name": "switch", "components": [{"type": "DelayShowTargetSceneObject", "go": "target"}]})")
                                  .transform;
    const auto active = [&] {
        std::string names;
        for (const Transform* child : shown.Children())
            names += child->ActiveAndEnabled() ? child->sceneObject->name + " " : "";
        return names;
    };
    engine::Clock::scale = 0;
    StepSeconds(0.8f);
    Part<AutoHide>("hide").Show();
    StepSeconds(0.8f);
    EXPECT_EQ(active(), "hide delete switch ");
    engine::Clock::scale = 1;
    ObjectAt("switch").SetActive(false);
    StepSeconds(1.5f);
    EXPECT_EQ(active(), "delete late ");
    ObjectAt("switch").SetActive(true);
    StepSeconds(1.1f);
    EXPECT_EQ(active(), "late target switch ");
}

TEST_F(UtilitiesTest, AHiddenCellReflowsItsGridAndTheTableAround) {
    Show(R"({"name": "table", "components": [{"type": "Table"}], "children": [
        {"name": "grid", "components": [{"type": "Grid"},
            {"type": "UpdateParentGridOrTable", "selfLayouter": "table/grid", "parentLayouter": "table"}], "children": [
            {"name": "a", "components": [{"type": "Widget"}, {"type": "GridLayoutContent", "grid": "table/grid"}]},
            {"name": "b", "components": [{"type": "UIMask"}]}]},
        {"name": "next", "components": [{"type": "Widget"}]}]})");
    StepFrames(2);
    const float before = PlaceOf("table/next").x;
    EXPECT_EQ(CompentTool::FindCompentBySilingParent<engine::Grid>(*ObjectAt("table/next").transform),
              &Part<engine::Grid>("table/grid"));
    EXPECT_FALSE(CompentTool::FindCompentBySilingParent<UIMask>(*ObjectAt("table/grid/a").transform));
    ObjectAt("table/grid/a").SetActive(false);
    StepFrames(2);
    EXPECT_EQ(before - PlaceOf("table/next").x, 200);

    auto& mask = Part<UIMask>("table/grid/b");
    EXPECT_TRUE(mask.depth == -100 && !mask.IsMask());
    mask.mask = engine::Texture2D::White();
    EXPECT_TRUE(mask.IsMask() && mask.GetMaterial()->shader);
}

TEST_F(UtilitiesTest, ATableClosesAGapByItselfAndFollowsASizeWhenAsked) {
    Show(R"({"name": "table", "components": [{"type": "Table"}], "children": [
        {"name": "a", "components": [{"type": "Widget"}, {"type": "TableLayoutContent", "table": "table"}]},
        {"name": "b", "components": [{"type": "Widget"}]}, {"name": "c", "components": [{"type": "Widget"}]}]})");
    Step();
    const float before = PlaceOf("table/c").x;
    ObjectAt("table/a").SetActive(false);
    Step();
    EXPECT_EQ(PlaceOf("table/c").x, before - 100);

    auto& table = Part<engine::Table>("table");
    table.StartRoutine(UiUtils::Resposition(table));
    Part<Widget>("table/b").SetWidth(140);
    StepFrames(2);
    EXPECT_EQ(PlaceOf("table/c").x, before - 60);
}

}  // namespace
}  // namespace game
