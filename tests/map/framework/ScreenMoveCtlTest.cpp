#include "map/framework/input/ScreenMoveCtl.h"

#include "engine/scene/World.h"
#include "foundation/threading/RoutineHosts.h"
#include "support/WidgetTest.h"

namespace game {
namespace {

// At the scale 1 the content rests within 600 either way, and never leaves 720.
class ScreenMoveCtlTest : public support::WidgetTest {
protected:
    ScreenMoveCtlTest() {
        engine::World::Create()->Add<RunTimer>();
        Show(
            R"({ "name": "box", "components": [ { "type": "Widget", "width": 1080, "height": 1000, "resizesCollider": true } ] },
                  { "name": "content" }, { "name": "far" })");
        mover = ScreenMoveCtl::Make(*ObjectAt("content").transform, 1, 2, -500, 500, -500, 500, 1.2f);
        mover->InitTargetObj(&ObjectAt("box"), "");
        mover->SetDepthOfField(nullptr, ObjectAt("far").transform);
        mover->OnOpen();
    }

    Vector3 Shown(std::string_view name = "content") const { return ObjectAt(name).transform->LocalPosition(); }

    Ref<ScreenMoveCtl> mover;
};

TEST_F(ScreenMoveCtlTest, FollowsOnlyADragThatBeganOnItsTarget) {
    player.Drag(Pixel(0, 800), Pixel(100, 0));
    EXPECT_EQ(Shown(), Vector3());

    ScreenMoveCtl::isClickElement = true;  // no glide, once
    player.Drag(Pixel(0, 0), Pixel(100, -50));
    StepSeconds(1);
    EXPECT_EQ(Shown(), (Vector3{100, -50, 0}));
    EXPECT_EQ(Shown("far"), (Vector3{-22, 11, 0}));
    EXPECT_FALSE(ScreenMoveCtl::isClickElement);

    mover->OnClose();
    player.Drag(Pixel(0, 0), Pixel(100, -50));
    EXPECT_EQ(Shown(), (Vector3{100, -50, 0}));
}

TEST_F(ScreenMoveCtlTest, AFlickGlidesToTheEdgeAndSpringsBack) {
    player.Drag(Pixel(0, 0), Pixel(200, 0), 1);
    EXPECT_FLOAT_EQ(Shown().x, 200 + 80 * 0.94f);
    float furthest = 0;
    for (int frame = 0; frame < 120; ++frame, Step()) furthest = std::max(furthest, Shown().x);
    EXPECT_GT(furthest, 600);
    EXPECT_EQ(Shown(), (Vector3{600, 0, 0}));
}

TEST_F(ScreenMoveCtlTest, ADragBeyondTheRangeIsDampedAndLimitedAlsoWithoutAZoom) {
    mover->moveParam->scaleRange = {1, 1};
    player.Down(Pixel(-500, 0));
    player.Move(Pixel(110, 0));
    player.Move(Pixel(210, 0));
    EXPECT_FLOAT_EQ(Shown().x, 640);
    player.Move(Pixel(530, 0));
    EXPECT_FLOAT_EQ(Shown().x, 720);
    player.Up();
    StepSeconds(2);
    EXPECT_FLOAT_EQ(Shown().x, 600);
}

TEST_F(ScreenMoveCtlTest, APinchAnywhereZoomsAndSpringsBack) {
    player.Pinch(Pixel(0, 800), 100, 300);
    EXPECT_NEAR(mover->CurrentScale, 1.3f, 1e-4f);
    player.Pinch(Pixel(0, 800), 100, 1000);
    EXPECT_GT(mover->CurrentScale, 2.05f);
    StepSeconds(1);
    EXPECT_EQ(ObjectAt("content").transform->LocalScale(), Vector3::One() * 2);

    engine::Input::TurnWheel(-0.1f);
    Step();
    EXPECT_FLOAT_EQ(mover->CurrentScale, 1.895f);
}

TEST_F(ScreenMoveCtlTest, TheFingerThatStaysGoesOnWithoutAJump) {
    player.Down(Pixel(-200, 0));
    player.Down(Pixel(200, 0), 1);
    player.Up(0);
    player.Move(Pixel(230, 0), 1, 1);
    EXPECT_EQ(Shown(), (Vector3{30, 0, 0}));
}

TEST_F(ScreenMoveCtlTest, AScriptedMoveCallsBackOnceAndMayEndItsController) {
    int calls = 0;
    mover->SkipMoveTo(
        300, 0, [&] { ++calls, mover = nullptr; }, 6);
    Step();
    EXPECT_FLOAT_EQ(Shown().x, 30);
    StepSeconds(1);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(Shown().x, 300);
}

}  // namespace
}  // namespace game
