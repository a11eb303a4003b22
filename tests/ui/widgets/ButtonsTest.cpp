#include "engine/scene/World.h"
#include "engine/widgets/controls/Button.h"
#include "platform/audio/AudioFacade.h"
#include "ui/root/UIContainer.h"
#include "ui/widgets/ControlTest.h"
#include "ui/widgets/Indicator.h"
#include "ui/widgets/PinchZoomComponent.h"
#include "ui/widgets/buttons/BaseComButton.h"
#include "ui/widgets/buttons/LabelSpriteComponent.h"
#include "ui/widgets/buttons/SmallControls.h"
#include "ui/widgets/buttons/Tabs.h"

namespace game {
namespace {

using engine::Pivot;
using engine::SpriteWidget;
using engine::World;
using testing::ElementsAre;
using testing::IsEmpty;

class LabelledButtonTest : public ControlTest {
protected:
    // It covers 0 to 200 to the right of the middle, and 100 downward.
    LabelledButtonTest() {
        UIContainer::effectLayer = layer->Get<engine::Panel>();
        Show(R"({"name": "button", "components": [
            {"type": "SpriteWidget", "sprite": "own", "width": 200, "pivot": "TopLeft"},
            {"type": "BoxCollider", "centre": [100, -50, 0], "size": [220, 120, 0]},
            {"type": "ScaledLabelSpriteComponent", "bgSprite": "button", "label": "text", "isButton": true,
             "clickAudioId": "knock"}]},
            {"name": "text", "components": [{"type": "Label", "colour": "#FF0000", "effect": "Outline"}]})");
        button = &Part<ScaledLabelSpriteComponent>("button");
    }
    void ExpectAtRest() const {
        EXPECT_EQ(button->transform->LocalScale(), Vector3::One());
        EXPECT_EQ(button->transform->LocalPosition(), Vector3());
        EXPECT_EQ(button->bgSprite->pivot, Pivot::TopLeft);
        EXPECT_EQ(Part<engine::BoxCollider>("button").centre, Vector3(100, -50, 0));
        EXPECT_FALSE(Effect());
    }
    static SceneObject* Effect() { return World::Find("ButtonClickEffect"); }

    Weak<ScaledLabelSpriteComponent> button;
    const Vector2 onIt = Pixel(100, -50);
};

TEST_F(LabelledButtonTest, AQuickTapShowsAnEffectThatIsUsedAgain) {
    player.Tap(onIt);
    const Weak<SceneObject> effect = Effect();
    ASSERT_TRUE(effect);
    EXPECT_TRUE(AudioFacade::IsPlaying("knock"));
    EXPECT_EQ(effect->Get<SpriteWidget>()->SpriteName(), "own");
    EXPECT_EQ(effect->transform->LocalPosition(), Vector3(100, -50, 0));

    player.Down(onIt);
    EXPECT_FALSE(Effect());
    player.Up();
    EXPECT_EQ(Effect(), effect.Get());
    StepSeconds(0.4f);
    EXPECT_EQ(effect->transform->LocalScale(), Vector3(1.75f, 2.5f, 1));
    ExpectAtRest();

    ScaledLabelSpriteComponent::ClearAllCacheObject();
    Step();
    EXPECT_FALSE(effect);
}

TEST_F(LabelledButtonTest, HoweverAPressEndsItComesToRest) {
    const std::function<void()> meanwhile[] = {[] {}, [&] { button->set_interactive(false); },
                                               [&] { button->sceneObject->SetActive(false); }};
    for (const auto& happen : meanwhile) {
        button->set_interactive(true);
        player.Down(onIt);
        StepSeconds(0.25f);
        EXPECT_EQ(button->transform->LocalScale(), button->pressed);
        EXPECT_EQ(button->bgSprite->pivot, Pivot::Center);
        happen();
        player.Up();
        EXPECT_FALSE(Effect());
        StepSeconds(0.25f);
        ExpectAtRest();
    }
}

TEST_F(LabelledButtonTest, ItMayBeDestroyedWhileItsEffectPlays) {
    player.Tap(onIt);
    World::Destroy(button->sceneObject);
    Step();
    EXPECT_FALSE(Effect());
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(LabelledButtonTest, GreyItTakesNoTouchAndGetsItsFirstLookBack) {
    button->set_interactive(false);
    EXPECT_EQ(button->bgUrl(), "Ui_common_button_QRV_005");
    EXPECT_EQ(button->label->effectColour, Colour(0.25f, 0.25f, 0.25f));
    player.Tap(onIt);
    EXPECT_FALSE(AudioFacade::IsPlaying("knock"));

    button->label->colour = Colour::Blue();
    button->set_interactive(true);
    EXPECT_EQ(button->bgUrl(), "own");
    EXPECT_EQ(button->label->colour, Colour::Red());
    EXPECT_TRUE(button->interactive() && button->enableCollider());
}

using ButtonsTest = ControlTest;

TEST_F(ButtonsTest, TheSecondOfADoubleTapIsIgnored) {
    Show(R"({"name": "b", "components": [{"type": "Widget"}, {"type": "UIButtonClick"}, {"type": "ButtonScale"}]})");
    int clicks = 0;
    Part<UIButtonClick>("b").onClick.Add([&] { ++clicks; }).Keep();
    for (const auto& [pause, expected] : {std::pair(0.15f, 1), std::pair(0.1f, 1), std::pair(0.0f, 2)}) {
        player.Tap(Pixel(0, 0));
        EXPECT_EQ(clicks, expected);
        StepSeconds(pause);
    }

    player.Down(Pixel(0, 0));
    StepSeconds(0.25f);
    EXPECT_EQ(ObjectAt("b").transform->LocalScale(), Vector3::One() * 1.05f);
    ObjectAt("b").SetActive(false);
    StepSeconds(0.25f);
    EXPECT_EQ(ObjectAt("b").transform->LocalScale(), Vector3::One());
}

TEST_F(ButtonsTest, AButtonViewLivesAndClicksUntilItIsDisposed) {
    Show(R"({"name": "b", "components": [{"type": "Widget"}]})");
    std::vector<std::string> clicked;
    const Weak<BaseComButton> view = MakeRef<BaseComButton>(ObjectAt("b")).Get();
    view->onClick = [&](SceneObject* object) {
        view->Dispose();
        clicked.push_back(object->name);
    };
    for (int tap = 0; tap < 2; ++tap) player.Tap(Pixel(0, 0));
    EXPECT_THAT(clicked, ElementsAre("b"));
    EXPECT_FALSE(view);
}

TEST_F(ButtonsTest, ToggleTabsColourSoundAndShowTheirPage) {
    Show(R"({"name": "a", "components": [{"type": "Label"}, {"type": "Toggle", "group": 1, "value": true},
                {"type": "TabComponent", "toggle": "a", "label": "a", "redLabel": "badge", "clickAudioId": "first"}]},
            {"name": "b", "position": [200, 0, 0], "components": [{"type": "Label"},
                {"type": "Toggle", "group": 1, "calls": [["b", "OnStateChange"]]},
                {"type": "TabComponent", "toggle": "b", "label": "b", "clickAudioId": "second"},
                {"type": "ToggleVisibilityAssistant", "target": "page", "invert": true}]},
            {"name": "badge", "components": [{"type": "Label"}]}, {"name": "page"})");
    const auto &first = Part<TabComponent>("a"), &second = Part<TabComponent>("b");
    player.Tap(Pixel(200, 0));
    EXPECT_EQ(first.label->colour, first.unselectedColor);
    EXPECT_EQ(second.label->colour, second.selectedColor);
    EXPECT_TRUE(AudioFacade::IsPlaying("second") && !AudioFacade::IsPlaying("first"));
    EXPECT_FALSE(ObjectAt("page").ActiveSelf());

    first.SetNewNum(250);
    EXPECT_EQ(first.redLabel->Text(), "99");
    first.SetNewNum(0);
    EXPECT_FALSE(ObjectAt("badge").ActiveSelf());
}

TEST_F(ButtonsTest, ATabBarBuildsItsTabsAndTellsOnlyItsOwn) {
    std::vector<int> chosen;
    const auto showBar = [&](float x) -> BaseTabNew& {
        Show(R"({"name": "bar", "components": [{"type": "Widget", "height": 600}, {"type": "BaseTitle"},
                {"type": "BaseTabNew", "Title": "bar", "GridTab": "bar/tabs", "GridLine": "bar/lines", "Tab": "tab",
                 "Line": "line", "height_widget": "bar"}], "children": [
                {"name": "tabs", "components": [{"type": "Grid", "arrangement": "Vertical"}]},
                {"name": "lines", "components": [{"type": "Grid"}]}]},
            {"name": "line", "active": false},
            {"name": "tab", "active": false, "components": [{"type": "Widget"},
                {"type": "BaseTabNewItem", "Widget": "tab", "Select": "tab/on"}], "children": [{"name": "on"}]})");
        BaseTabNew& bar = Part<BaseTabNew>("bar");
        bar.transform->SetLocalPosition({x + 200, 0, 0});
        bar.InitTab("", "", {{"a"}, {"b"}, {"c"}}, 1, [&](int tab) { chosen.push_back(tab); }, {}, {});
        return bar;
    };
    const auto isOn = [](BaseTabNew& bar, int tab) {
        return bar.GetTabByIndex(tab)->Find("on")->sceneObject->ActiveSelf();
    };
    BaseTabNew &left = showBar(-300), &right = showBar(300);
    EXPECT_EQ(left.GridLine->transform->ChildCount(), 2);
    EXPECT_EQ(left.GetTabByIndex(2)->sceneObject->Get<engine::Widget>()->width, 200);

    for (int tap = 0; tap < 2; ++tap) player.Tap(Pixel(-300, -400));
    EXPECT_TRUE(isOn(left, 2) && !isOn(left, 1) && isOn(right, 1) && !isOn(right, 2));
    left.sceneObject->SetActive(false);
    left.sceneObject->SetActive(true);
    left.SetTab(2);
    EXPECT_THAT(chosen, ElementsAre(1, 1, 2, 2));
}

TEST_F(ButtonsTest, APinchZoomsAboutTheFirstFingerAndHoldsTheScrollView) {
    Show(
        R"({"name": "back", "components": [{"type": "Widget", "width": 1080, "height": 1920, "resizesCollider": true}]},
            {"name": "map", "components": [{"type": "Widget", "width": 600, "height": 600, "resizesCollider": true},
                {"type": "DragScrollView"},
                {"type": "PinchZoomComponent", "colliderGo": "map", "scaleGo": "map", "dragScrollView": "map"}]})");
    const auto& zoom = Part<PinchZoomComponent>("map");
    player.Pinch(Pixel(0, 700), 100, 300);
    EXPECT_EQ(zoom.transform->LocalScale(), Vector3::One());

    player.Down(Pixel(100, 0), 0);
    player.Down(Pixel(200, 0), 1);
    player.Move(Pixel(300, 0), 1, 1);
    EXPECT_EQ(zoom.transform->LocalScale(), Vector3::One() * 1.5f);
    EXPECT_NEAR(zoom.transform->LocalPosition().x, -50, 0.01);
    player.Move(Pixel(500, 0), 1, 1);
    EXPECT_EQ(zoom.transform->LocalScale(), Vector3::One() * 2);
    EXPECT_FALSE(zoom.dragScrollView->Enabled());
    player.Up(1);
    Step();
    EXPECT_TRUE(zoom.dragScrollView->Enabled());
}

class IndicatorTest : public ControlTest {
protected:
    // A button and list in one, at that place, with an indicator of its own.
    Ref<IndicatorVO> Request(INDICATOR_POS kind, float x = 0) {
        Show(R"({"name": "trigger", "components": [{"type": "Widget", "width": 300}, {"type": "Button"},
                {"type": "IndicatorView", "indicator": "wait"}],
                "children": [{"name": "list", "components": [{"type": "Panel", "depth": 7, "clipRegion": [0, 0, 80.5, 60]}]}]},
            {"name": "wait", "active": false, "components": [{"type": "Panel"}, {"type": "BoxCollider", "size": [9, 9, 0]},
                {"type": "IndicatorCircle", "circle": "wait/circle", "mask": "wait/mask", "indiCollider": "wait"}],
                "children": [{"name": "circle"}, {"name": "mask", "components": [{"type": "SpriteWidget"}]}]})");
        const auto request = MakeRef<IndicatorVO>();
        request->trigger = &ObjectAt("trigger");
        request->trigger->transform->SetLocalPosition({x, 0, 0});
        request->POS = kind;
        return request;
    }
    static IndicatorCircle& PartsOf(const IndicatorVO& request) {
        return *request.trigger->Get<IndicatorView>()->indicator;
    }
    static bool Shows(const IndicatorVO& request) { return PartsOf(request).sceneObject->ActiveSelf(); }

    Indicator& indicators = Indicator::Instance();
};

TEST_F(IndicatorTest, BlocksAtOnceAndAppearsAfterItsDelayEachTime) {
    const auto request = Request(INDICATOR_POS::BUTTON);
    int clicks = 0;
    Part<engine::Button>("trigger").onClick.Add([&] { ++clicks; }).Keep();
    for (int round = 0; round < 2; ++round) {
        indicators.Show(7, request.Get());
        player.Tap(Pixel(100, 0));
        EXPECT_FALSE(PartsOf(*request).circle->ActiveSelf());
        StepSeconds(0.6f);
        EXPECT_TRUE(PartsOf(*request).circle->ActiveSelf() && ObjectAt("wait/mask").ActiveSelf());
        EXPECT_GT(PartsOf(*request).circle->transform->LocalAngles().z, 4);
        indicators.Hide("7");
        player.Tap(Pixel(100, 0));
    }
    EXPECT_EQ(clicks, 2);
}

TEST_F(IndicatorTest, CoversWhatItsKindSays) {
    const std::tuple<INDICATOR_POS, Vector3, Vector3, int> cases[] = {
        {INDICATOR_POS::BUTTON, {10, 0, 0}, {9, 9, 0}, 1},
        {INDICATOR_POS::CUSTOM, {160, -50, 0}, {300, 100, 0}, 99},
        {INDICATOR_POS::LIST, {50, -30, 0}, {80, 60, 0}, 8},
        {INDICATOR_POS::DIALOG, {10, 0, 0}, {9, 9, 0}, 99},
        {INDICATOR_POS::SCREEN, {160, -50, 0}, {2000, 2000, 0}, 99}};
    for (const auto& [kind, position, size, depth] : cases) {
        SCOPED_TRACE(engine::EnumName(kind));
        const auto request = Request(kind, 10);
        indicators.Show("key", request.Get());
        EXPECT_EQ(PartsOf(*request).transform->LocalPosition(), position);
        EXPECT_EQ(PartsOf(*request).indiCollider->size, size);
        EXPECT_EQ(PartsOf(*request).mask->Enabled(), size != Vector3(9, 9, 0));
        EXPECT_EQ(Part<engine::Panel>("wait").depth, depth);
    }
}

TEST_F(IndicatorTest, ARequestThatFailsBlocksNeitherTouchesNorTheNext) {
    const auto request = Request(INDICATOR_POS::LIST);
    World::DestroyNow(&ObjectAt("trigger/list"));
    EXPECT_ANY_THROW(indicators.Show("key", request.Get()));
    EXPECT_FALSE(Shows(*request));
    request->POS = INDICATOR_POS::CUSTOM;
    indicators.Show("key", request.Get());
    EXPECT_EQ(PartsOf(*request).indiCollider->size, Vector3(300, 100, 0));
}

TEST_F(IndicatorTest, AKeyMovesAndOutlivesTheViewThatItLeft) {
    const auto first = Request(INDICATOR_POS::LIST), second = Request(INDICATOR_POS::LIST);
    indicators.Show(99999, first.Get());
    indicators.Show(99999, second.Get());
    EXPECT_TRUE(!Shows(*first) && Shows(*second));

    const Weak<IndicatorCircle> left = &PartsOf(*first);
    World::Destroy(first->trigger);
    StepFrames(2);
    EXPECT_FALSE(left);
    indicators.Clear();
    EXPECT_FALSE(Shows(*second));
    EXPECT_EQ(indicators.GetIndicator("99999"), second->trigger->Get<IndicatorView>());
}

TEST_F(IndicatorTest, CustomOnesAreCounted) {
    const auto request = Request(INDICATOR_POS::CUSTOM);
    SceneObject* owner = World::Create();
    request->trigger->transform->SetParent(owner->transform);
    request->trigger->SetActive(false);  // as an earlier use has left it
    for (int i = 0; i < 2; ++i) indicators.ShowCustom("key", owner, request->trigger);
    indicators.HideCustom("key", owner);
    EXPECT_TRUE(Shows(*request));
    for (int i = 0; i < 2; ++i) indicators.HideCustom("key", owner);
    EXPECT_FALSE(Shows(*request));
    indicators.ShowCustom("key", owner, request->trigger);
    indicators.HideCustom("key", owner);
    EXPECT_FALSE(Shows(*request)) << "the count never fell below 0";
}

}  // namespace
}  // namespace game
