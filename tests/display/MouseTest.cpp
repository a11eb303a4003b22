/*
 * Drives a Mouse against a running engine and checks what scroll, pinch and tap handling make of
 * it. The tests move the pointer, turn the wheel or press the button; Wait then alternates an
 * engine step with mouse.FollowFrame, while the fixture's handlers add up what arrives. The list's
 * collider is 100 by 100, so the pointer's place decides whether a wheel turn scrolls the list or
 * pinches the world.
 */
#include "engine/display/Mouse.h"

#include "engine/input/Gestures.h"
#include "engine/render/Gui.h"
#include "engine/widgets/WidgetListener.h"
#include "support/WidgetTest.h"

namespace engine {
namespace {

class MouseTest : public support::WidgetTest {
protected:
    MouseTest() {
        Show(R"({"name": "list", "components": [{"type": "Widget"}, {"type": "BoxCollider", "size": [100, 100, 0]}]})");
        WidgetListener::Get(&ObjectAt("list"))->onScroll.Add([this](SceneObject*, float by) { scrolled += by; }).Keep();
        Gestures::pinchOut.Add([this](const Gesture& gesture) { spread += gesture.deltaPinch; }).Keep();
        Gestures::pinchIn.Add([this](const Gesture& gesture) { spread -= gesture.deltaPinch; }).Keep();
        Gestures::tap.Add([this](const Gesture&) { ++taps; }).Keep();
    }

    void Wait(int frames = 40) {
        while (frames-- > 0) {
            Step();
            mouse.FollowFrame();
        }
    }

    Mouse mouse;
    float scrolled = 0, spread = 0;
    int taps = 0;
};

TEST_F(MouseTest, TheWheelPinchesTheWorldAndScrollsAWidget) {
    mouse.Move(Pixel(0, 300));
    mouse.Turn(1);
    Wait(3);
    mouse.Turn(-3);
    Wait();
    // A wheel step is worth 120 of pinch: 1 and then -3 leave -2, hence -240.
    EXPECT_NEAR(spread, -240, 0.1f);
    EXPECT_TRUE(Input::touches.empty());

    mouse.Move(Pixel(0, 0));
    mouse.Turn(2);
    Wait();
    EXPECT_NEAR(spread, -240, 0.1f);
    EXPECT_FLOAT_EQ(scrolled, 0.2f);
    EXPECT_EQ(taps, 0);
}

TEST_F(MouseTest, AClickWithinOneFrameEndsAPinchAndIsATap) {
    mouse.Move(Pixel(0, 300));
    mouse.Turn(5);
    Wait(3);
    mouse.SetPressed(true);
    mouse.SetPressed(false);
    Wait();
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(Input::touches.empty());
}

TEST_F(MouseTest, ClicksTheOverlayWhichCountsFromTheTop) {
    struct Tool : Component {
        void OnGui() override { clicks += Gui::Button({0, 0, 100, 100}, "Go"); }
        int clicks = 0;
    };
    const Tool& tool = *layer->Add<Tool>();
    // Pointer heights count from the bottom: 1870 is near the top and hits the button, while 50
    // and 60 miss it.
    for (const float y : {50.0f, 1870.0f, 60.0f}) {
        mouse.Move({50, y});
        mouse.SetPressed(true);
        mouse.SetPressed(false);
        Wait(3);
    }
    EXPECT_EQ(tool.clicks, 1);
}

}  // namespace
}  // namespace engine
