#include "engine/input/Input.h"

#include "engine/input/Gestures.h"
#include "engine/input/Physics.h"
#include "engine/scene/World.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

class InputTest : public support::OwnContentTest {
protected:
    // One unit is a pixel, and the world's origin the screen's.
    InputTest() {
        SceneObject* eye = World::Create();
        eye->tag = "Main";
        eye->transform->SetPosition({540, 960, -100});
        Camera* camera = eye->Add<Camera>();
        camera->orthographic = true;
        camera->size = 960;

        const std::pair<const char*, Event<const Gesture&>*> events[] = {{"start", &Gestures::touchStart},
                                                                         {"up", &Gestures::touchUp},
                                                                         {"cancel", &Gestures::cancel},
                                                                         {"tap", &Gestures::tap},
                                                                         {"long", &Gestures::longTapStart},
                                                                         {"swipeStart", &Gestures::swipeStart},
                                                                         {"swipe", &Gestures::swipe},
                                                                         {"swipeEnd", &Gestures::swipeEnd},
                                                                         {"dragStart", &Gestures::dragStart},
                                                                         {"drag", &Gestures::drag},
                                                                         {"dragEnd", &Gestures::dragEnd},
                                                                         {"in", &Gestures::pinchIn},
                                                                         {"out", &Gestures::pinchOut},
                                                                         {"pinchEnd", &Gestures::pinchEnd},
                                                                         {"noPinch", &Gestures::cancelTwoFingers}};
        for (const auto& [name, event] : events) {
            event
                ->Add([this, name = std::string(name)](const Gesture& gesture) {
                    _heard += (_heard.empty() ? "" : " ") + name + (gesture.picked ? ":" + gesture.picked->name : "");
                    last[name] = gesture;
                })
                .Keep();
        }
    }

    static BoxCollider* Box(std::string name, Vector3 at, Vector3 size = {100, 100, 10}) {
        auto* box = World::Create(std::move(name))->Add<BoxCollider>();
        box->transform->SetPosition(at);
        box->size = size;
        return box;
    }

    std::string Heard() { return std::exchange(_heard, {}); }

    std::map<std::string, Gesture> last;

private:
    std::string _heard;
};

TEST_F(InputTest, WhatArrivesAtOnceGetsAFrameEach) {
    Input::FingerDown(0, {10, 10});
    Input::FingerMove(0, {15, 10});
    Input::FingerMove(0, {30, 10});
    Input::FingerUp(0);
    Input::FingerDown(0, {70, 70});
    std::vector<std::tuple<TouchPhase, float, float, bool, bool, bool>> frames;
    for (int frame = 0; frame < 5; ++frame) {
        Step();
        ASSERT_EQ(Input::touches.size(), 1u);
        frames.emplace_back(Input::touches[0].phase, Input::mouse.x, Input::touches[0].delta.x, Input::MouseDown(0),
                            Input::MouseHeld(0), Input::MouseUp(0));
    }
    using enum TouchPhase;
    EXPECT_THAT(frames,
                ElementsAre(std::tuple(Began, 10, 0, true, true, false), std::tuple(Moved, 30, 20, false, true, false),
                            std::tuple(Ended, 30, 0, false, false, true), std::tuple(Began, 70, 0, true, true, false),
                            std::tuple(Stationary, 70, 0, false, true, false)));

    Input::Press(Key::Return);
    Input::Release(Key::Return);
    Input::Type("ok");
    Step();
    EXPECT_TRUE(Input::KeyDown(Key::Return) && Input::KeyHeld(Key::Return) && Input::typed.empty());
    Step();
    EXPECT_TRUE(Input::KeyUp(Key::Return) && !Input::KeyHeld(Key::Return) && Input::typed == "ok");
    Step();
    EXPECT_TRUE(!Input::KeyUp(Key::Return) && Input::typed.empty());
}

TEST_F(InputTest, RaysMeetTheTurnedAndScaledBoxes) {
    const auto at = [](float x, float y, float length = Physics::endless, uint32_t layers = ~0u) {
        const auto hit = Physics::Cast({{x, y, -50}, Vector3::Forward()}, length, layers);
        return hit ? hit->object->name : "";
    };
    Box("far", {0, 0, 30}, {400, 400, 0})->sceneObject->layer = 8;
    BoxCollider* near = Box("near", {});
    near->transform->SetAngles({0, 0, 45});
    EXPECT_EQ(at(65, 0), "near");
    EXPECT_EQ(at(45, 45), "far");
    EXPECT_EQ(at(0, 0, 100, 1 << 8), "far");
    EXPECT_EQ(at(0, 0, 44), "");
    EXPECT_EQ(Physics::Cast({{0, 0, -50}, Vector3::Forward()})->normal, Vector3::Back());
    EXPECT_EQ(Physics::Cast({{}, Vector3::Forward()})->object->name, "far");
    EXPECT_NEAR(near->WorldBounds().extents.x, 70.71, 0.01);

    near->transform->SetLocalScale({0.001f, 0.001f, 0});
    EXPECT_EQ(at(0.06f, 0), "near");
    near->transform->SetLocalScale({});
    EXPECT_EQ(at(0, 0), "far");
    near->transform->SetLocalScale(Vector3::One());
    near->SetEnabled(false);
    EXPECT_EQ(at(0, 0), "far");

    auto* board = World::Create("board")->Add<BoxCollider2D>();
    board->transform->SetPosition({0, 0, -7});
    board->offset = {64, 0};
    board->size = {128, 128};
    EXPECT_EQ(Physics::At({128, 64})->collider, board);
    EXPECT_FALSE(Physics::At({-1, 0}));
    EXPECT_EQ(at(5, 5), "far");
    EXPECT_EQ(Physics::CastAll({{5, 5, -50}, Vector3::Forward()}).size(), 2u);
}

TEST_F(InputTest, OneFingerTapsHoldsDragsOrSwipes) {
    Box("behind", {200, 200, 50});
    Box("tower", {200, 200, 0});
    player.Drag({200, 200}, {230, 200});
    EXPECT_EQ(Heard(), "start:tower tap:tower up:tower");

    player.Down({200, 200});
    StepSeconds(0.9f);
    player.Up();
    EXPECT_EQ(Heard(), "start:tower long:tower up:tower");

    player.Drag({200, 200}, {600, 200}, 2);
    EXPECT_EQ(Heard(), "start:tower dragStart:tower drag:tower drag:tower dragEnd:tower up:tower");
    EXPECT_EQ(last["dragStart"].position, (Vector2{200, 200}));
    EXPECT_EQ(last["drag"].deltaPosition, (Vector2{200, 0}));

    player.Drag({600, 200}, {200, 200}, 1);
    EXPECT_EQ(Heard(), "start swipeStart swipe swipeEnd up");

    player.Down({600, 200});
    Input::FingerCancel(0);
    Step();
    EXPECT_EQ(Heard(), "start cancel");
}

TEST_F(InputTest, TwoFingersPinchAndNeverTap) {
    player.Pinch({500, 500}, 100, 300, 2);
    EXPECT_EQ(Heard(), "start start out out pinchEnd up up");
    EXPECT_EQ(last["out"].deltaPinch, 100);
    EXPECT_EQ(last["out"].position, (Vector2{500, 500}));

    player.Down({100, 100});
    player.Move({300, 100});
    player.Down({900, 100}, 1);
    player.Move({700, 100}, 1, 1);
    player.Up(1);
    player.Move({0, 0});
    player.Up();
    EXPECT_EQ(Heard(), "start swipeStart swipe start swipeEnd in pinchEnd up up");
    EXPECT_EQ(last["in"].deltaPinch, 200);

    Gestures::pinchEnabled = false;
    player.Pinch({500, 500}, 100, 300);
    EXPECT_EQ(Heard(), "start start noPinch up up");
}

TEST_F(InputTest, WhatIsSwitchedOffIsSilentAndEndsAfterwards) {
    player.Down({100, 100});
    player.Move({300, 100});
    Heard();
    Gestures::suspended = true;
    player.Up();
    player.Tap({5, 5});
    EXPECT_EQ(Heard(), "");
    Gestures::suspended = false;
    Step();
    EXPECT_EQ(Heard(), "swipeEnd cancel");

    SceneObject* root = World::Create()->Add<GestureRoot>()->sceneObject;
    root->SetActive(false);
    player.Tap({5, 5});
    EXPECT_EQ(Heard(), "");
    root->SetActive(true);
    player.Tap({5, 5});
    EXPECT_EQ(Heard(), "start tap up");
}

}  // namespace
}  // namespace engine
