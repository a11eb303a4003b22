#include "engine/canvas/CanvasImage.h"
#include "engine/device/Screen.h"
#include "engine/widgets/controls/Toggle.h"
#include "ui/widgets/ControlTest.h"
#include "ui/widgets/canvas/EventTriggerListener.h"
#include "ui/widgets/canvas/GameButton.h"
#include "ui/widgets/canvas/UIButton.h"

namespace game {
namespace {

using Pylon::UGUIEX::UIButton;
using testing::ElementsAre;

class CanvasButtonsTest : public ControlTest {
protected:
    // 200 pixels square in the middle of the screen, in front of a listener.
    template <class Button>
    Button& ShowButton(std::string type) {
        Show(R"({"name": "canvas", "components": [{"type": "RectTransform"}, {"type": "Canvas"}, {"type": "Raycaster"}],
            "children": [
            {"name": "back", "components": [{"type": "RectTransform", "sizeDelta": [900, 900]}, {"type": "CanvasImage"},
                {"type": "Toggle"}, {"type": "EventTriggerListener", "calls": [["Down", ["canvas/back", "OnClick"]]]}]},
            {"name": "button", "components": [{"type": "RectTransform", "sizeDelta": [200, 200]}, {"type": "CanvasImage"},
                {"type": ")" +
             type + R"("}], "children": [
                {"name": "text", "components": [{"type": "CanvasImage", "colour": "#FF0000", "catchesTouches": false}]}]}]})");
        return Part<Button>("canvas/button");
    }
    auto Note(std::string what) {
        return [this, what](auto&&...) { heard.push_back(what); };
    }
    Vector3 ButtonScale() const { return ObjectAt("canvas/button").transform->LocalScale(); }

    std::vector<std::string> heard;
};

TEST_F(CanvasButtonsTest, AClickIsShortAndNear) {
    UIButton& button = ShowButton<UIButton>("Pylon.UGUIEX.UIButton");
    button.onPointerUp = Note("up");
    button.SetClick(Note("click"));
    for (const auto& [pixels, seconds, clicks] :
         {std::tuple(29.f, 0.4f, true), {30.f, 0.f, false}, {0.f, 0.6f, false}}) {
        player.Down(Pixel(0, 0));
        player.Move(Pixel(pixels, 0));
        StepSeconds(seconds);
        player.Up();
        EXPECT_EQ(button.isClick, clicks);
    }
    ObjectAt("canvas").Add<EventTriggerListener>();  // takes the drag
    player.Drag(Pixel(0, 0), Pixel(29, 0));
    EXPECT_THAT(heard, ElementsAre("up", "click", "up", "up"));
}

TEST_F(CanvasButtonsTest, QuickTapsLeaveItNeitherSmallerNorDarker) {
    ShowButton<UIButton>("Pylon.UGUIEX.UIButton");
    const auto& text = Part<engine::Graphic>("canvas/button/text");
    for (int tap = 0; tap < 3; ++tap) {
        player.Down(Pixel(0, 0));
        StepSeconds(0.1f);
        EXPECT_EQ(ButtonScale(), Vector3::One() * 0.95f);
        EXPECT_EQ(text.colour, Colour(0.78431374f, 0, 0));
        player.Up();
    }
    StepSeconds(0.1f);
    EXPECT_EQ(ButtonScale(), Vector3::One());
    EXPECT_EQ(text.colour, Colour::Red());
}

TEST_F(CanvasButtonsTest, PenetrableOnesPassTheirTouchOn) {
    ShowButton<UIButton>("Pylon.UGUIEX.UIButton").penetrable = true;
    Part<EventTriggerListener>("canvas/back").onDown = Note("down");
    Part<EventTriggerListener>("canvas/back").onUp = Note("up");
    player.Tap(Pixel(0, 0));
    EXPECT_TRUE(Part<engine::Toggle>("canvas/back").GetValue());

    ShowButton<EventTriggerListener>("EventTriggerListener").penetrable = true;
    auto& back = Part<EventTriggerListener>("canvas/back");
    back.onBeginDrag = Note("begin");
    back.onDraging = Note("drag");
    back.onEndDrag = Note("end");
    player.Down(Pixel(0, 0));
    player.Move(Pixel(50, 0));
    player.Up();
    EXPECT_THAT(heard, ElementsAre("down", "up", "begin", "drag", "end"));
}

TEST_F(CanvasButtonsTest, AListenersClickFollowsTheScreensDensity) {
    engine::screen.dpi = 480;
    ShowButton<EventTriggerListener>("EventTriggerListener").onClick = Note("click");
    for (const float pixels : {24, 25}) player.Drag(Pixel(0, 0), Pixel(pixels, 0));
    EXPECT_THAT(heard, ElementsAre("click"));
}

TEST_F(CanvasButtonsTest, AGameButtonServesTheGuideOnceAndReportsClicksWhileOff) {
    GameButton& button = ShowButton<GameButton>("GameButton");
    button.onEnableClick.Add(Note("on")).Keep();
    button.onUnEnableClick.Add(Note("off")).Keep();
    button.onGuideClick.Add(Note("guide")).Keep();
    button.AddListener(Note("listener"));
    button.IsBanFunction = true;
    player.Tap(Pixel(0, 0));

    player.Down(Pixel(0, 0));
    StepSeconds(0.1f);
    EXPECT_EQ(ButtonScale(), Vector3::One() * 0.95f);
    player.Up();
    StepSeconds(0.1f);

    button.SetButtonEnable(false);
    player.Down(Pixel(0, 0));
    StepSeconds(0.1f);
    EXPECT_EQ(ButtonScale(), Vector3::One());
    player.Up();
    EXPECT_THAT(heard, ElementsAre("guide", "on", "listener", "off"));
}

TEST_F(CanvasButtonsTest, AScaleButtonShrinksWhileHeld) {
    ShowButton<Component>("ButtonScale1");
    player.Down(Pixel(0, 0));
    StepSeconds(0.25f);
    EXPECT_EQ(ButtonScale(), Vector3::One() * 0.9f);
    player.Up();
    StepSeconds(0.25f);
    EXPECT_EQ(ButtonScale(), Vector3::One());
}

}  // namespace
}  // namespace game
