#include "boot/BootTypes.h"
#include "boot/UIGameStart.h"
#include "config/ClientConfig.h"
#include "engine/assets/Assets.h"
#include "engine/device/Screen.h"
#include "engine/input/Gestures.h"
#include "engine/input/Physics.h"
#include "engine/time/Clock.h"
#include "map/CameraRig.h"
#include "map/framework/CityFacts.h"
#include "map/framework/camera/CameraComponents.h"
#include "map/framework/camera/CameraStates.h"
#include "map/framework/camera/CameraUtil.h"
#include "map/framework/camera/MainCameraManager.h"
#include "map/framework/camera/MapSceneCameraScroller.h"
#include "map/framework/input/TestCamera.h"
#include "map/framework/input/TouchManager.h"
#include "map/framework/quadtree/DebugViews.h"
#include "support/Scripts.h"
#include "ui/UiTypes.h"

#include <random>

namespace game {
namespace {

using engine::Distance;
using testing::Contains;
using testing::ElementsAre;

constexpr Vector2 screenMiddle{540, 960};

// The sample's levels begin at 1.5, 4, 6.5, 10, 15, 22.5, 34, 50 and 200.
class CameraTest : public CameraRig {
protected:
    CameraTest() {
        manager.OnViewDistanceChanged
            .Add([this](float scale, int from, int to) { reports.push_back(fmt::format("{} {}>{}", scale, from, to)); })
            .Keep();
        StartCamera(20);
        manager.AddGestureHandlers();
        EachFrame([] { CameraManager::instance().Update(); });
    }

    CameraMoveCallback Note(std::string name) {
        return [this, name](bool success, Vector3) { ends.push_back(fmt::format("{} {}", name, success)); };
    }
    Vector3 GroundAt(Vector2 pixel) const { return CameraUtil::GetWorldPos(*camera, pixel, true); }

    std::vector<std::string> reports, ends;
};

TEST_F(CameraTest, TheScaleDecidesLevelPlaceAndLens) {
    const struct {
        float asked, scale;
        int level;
        float fov, farClip;
    } cases[] = {{0, 1.5f, 0, 14, 50},
                 {3.99f, 3.99f, 0, 29.936f, 50},
                 {4, 4, 1, 30, 50},
                 {12.5f, 12.5f, 3, 31, 100},
                 {999, 200, 8, 32, 600}};
    for (const auto& [asked, scale, level, fov, farClip] : cases) {
        SCOPED_TRACE(asked);
        manager.ChangeCameraScale(asked);
        EXPECT_EQ(manager.GetCurrentLod(), level);
        EXPECT_EQ(camera->transform->LocalPosition(), (Vector3{0, -scale, scale}));
        for (const engine::Camera* lens : camera->sceneObject->AllBelow<engine::Camera>()) {
            EXPECT_FLOAT_EQ(lens->fieldOfView, fov);
            EXPECT_EQ(lens->farClip, farClip);
        }
    }
}

TEST_F(CameraTest, ReportsWhatIsAskedToThoseWhoListenedFromTheStart) {
    const Subscription late = manager.OnViewDistanceChanged.Add([](float, int, int) { ADD_FAILURE(); });
    for (const float scale : {20, 21, 200, 300}) manager.ChangeCameraScale(scale);
    EXPECT_THAT(reports, ElementsAre("1.5 -1>0", "20 0>4", "21 4>4", "200 4>8", "200 8>8"));
}

TEST_F(CameraTest, CellWorldAndScreenAgree) {
    const Vector3 world = MapUtils::GlobalGridPosToWorldPos(602, 597);
    const Vector2 pixel = camera->ToScreen(world).XY();
    EXPECT_TRUE(pixel.x > screenMiddle.x && pixel.y < screenMiddle.y);  // cells count rightward and upward
    EXPECT_EQ(MapUtils::GetGlobalGridPosFromScreenPos(pixel), (Vector2Int{602, 597}));
    EXPECT_LT(Distance(GroundAt(pixel), world), 1e-3f);
    EXPECT_LT(Distance(ViewportVisualization::CastPosition(*camera, pixel), world), 1e-3f);
    EXPECT_EQ(GroundAt({-50, 5000}), GroundAt({0, 1919}));
    EXPECT_LT(Distance(CameraUtil::GetGroundWorldPos(*camera, {0, -10, 10}, true), Vector3()), 1e-3f);

    float xMin = 0, yMin = 0, xMax = 0, yMax = 99;
    CameraUtil::GetViewPortWorldPos(*camera, 1080, 1920, xMin, yMin, xMax, yMax);
    EXPECT_EQ((Vector4{xMin, yMin, xMax, yMax}),
              (Vector4{GroundAt({1080, 1920}).x - 10, GroundAt({}).y - 10, GroundAt({0, 1920}).x + 10, 109}));
}

TEST_F(CameraTest, AWorldPointHasItsPixelInTheUiAndIsReversedBehindTheCamera) {
    auto* ui = engine::World::Create()->Add<engine::Camera>();
    ui->orthographic = true;
    bool isReverse = true;
    const Vector3 place = CameraUtil::GetScreenPosEx(*camera, *ui, GroundAt({100, 300}), isReverse);
    EXPECT_LT(Distance(ui->ToScreen(place).XY(), Vector2{100, 300}), 0.1f);
    EXPECT_FALSE(isReverse);
    CameraUtil::GetScreenPosEx(*camera, *ui, {0, -30, 30}, isReverse);
    EXPECT_TRUE(isReverse);
}

TEST_F(CameraTest, AShakeWaitsAndEndsWhereItBegan) {
    const Vector3 rest = camera->transform->LocalPosition();
    CameraUtil::ShakeScreen(camera, 1, 2, 2, 0, 0.5f);
    for (const auto& [seconds, shakes] : {std::pair{0.4f, false}, {0.25f, true}, {1.0f, false}}) {
        Step(seconds);
        EXPECT_EQ(camera->transform->LocalPosition() != rest, shakes) << seconds;
    }
}

TEST_F(CameraTest, TheGroundFollowsASwipeAndGlidesOn) {
    player.Down(screenMiddle);
    player.Move({600, 900});
    const Vector3 held = GroundAt({600, 900});
    player.Move({900, 500}, 10);
    EXPECT_EQ(manager.CameraState(), CameraConst::SwipeState);
    EXPECT_LT(Distance(GroundAt({900, 500}), held), 1e-2f);

    player.Up();
    const Vector3 released = manager.GetCameraPosition();
    StepSeconds(0.5f);
    const Vector3 halfWay = manager.GetCameraPosition();
    StepSeconds(0.6f);
    EXPECT_FALSE(manager.CameraContext()->continueScroll);
    EXPECT_GT(engine::Dot((halfWay - released).Normalised(), released.Normalised()), 0.99f);
    EXPECT_NEAR(Distance(halfWay, released) / Distance(manager.GetCameraPosition(), released), 7 / 8.0f, 0.02f);
}

TEST_F(CameraTest, AGlideAfterDaysIsAsEvenAsTheFirst) {
    engine::Clock::fixedStep = 0;  // or the days would have millions of them
    std::vector<Vector3> ways[2];
    for (std::vector<Vector3>& way : ways) {
        manager.MoveCameraQuickToPosition({});
        player.Drag(screenMiddle, {900, 500});
        for (int frame = 0; frame < 30; ++frame) {
            Step();
            way.push_back(manager.GetCameraPosition());
        }
        Step(5 * 86'400);
    }
    for (size_t frame = 0; frame < ways[0].size(); ++frame) {
        EXPECT_LT(Distance(ways[0][frame], ways[1][frame]), 1e-3f) << frame;
    }
}

TEST_F(CameraTest, ATouchStopsTheGlideAndAFingerAtRestStartsNone) {
    player.Drag(screenMiddle, {900, 500});
    player.Down(screenMiddle);
    EXPECT_TRUE(manager.IsMoving);
    player.Move({900, 500}, 5);
    Step();
    player.Up();
    const Vector3 released = manager.GetCameraPosition();
    player.Tap(screenMiddle);
    EXPECT_FALSE(manager.IsMoving);
    EXPECT_EQ(manager.GetCameraPosition(), released);
}

TEST_F(CameraTest, StaysOverThePlayersBlockAndWithinALimit) {
    const auto bring = [&](Vector3 place) {
        manager.MoveCameraQuickToPosition(place);
        Step();
        return manager.GetCameraPosition();
    };
    EXPECT_EQ(bring({5000, 7, 0}), (Vector3{599.5f, 7, 0}));
    EXPECT_EQ(bring({-5000, 5000, 0}), MapUtils::GlobalGridPosToWorldPos(1199, 1199));
    ClientConfig::mapBlockIndex = 5;
    EXPECT_EQ(bring({-5000, 5000, 0}), MapUtils::GlobalGridPosToWorldPos(3599, 2399));
    EXPECT_EQ(bring({}), MapUtils::GlobalGridPosToWorldPos(2400, 1200));
    ClientConfig::mapBlockIndex = 0;

    manager.CameraContext()->SetLimit([](Vector3 place) { return Vector3{engine::Clamp(place.x, -3, 3), place.y}; });
    EXPECT_EQ(bring({-9, 999, 0}), (Vector3{-3, 599.5f, 0}));
    manager.MoveCameraToPosition({9, -2, 0}, 0.4f, Note("to the edge"));
    StepSeconds(1);
    EXPECT_LT(Distance(manager.GetCameraPosition(), Vector3{3, -2, 0}), 0.01f);
    EXPECT_THAT(ends, ElementsAre("to the edge true"));
}

// Whatever takes the finger from it, the camera stands still from then on, and the next drag begins where it begins.
TEST_F(CameraTest, ASwipeEndsWithItsFingerOrItsHandlers) {
    const std::function<void()> losses[] = {
        [] {
            TouchManager::instance().Clear();
            TouchManager::instance().SetTempDisabled(false);
        },
        [&] {
            manager.RemoveGestureHandlers();
            manager.AddGestureHandlers();
        },
        [&] {
            TouchManager::instance().SetTempDisabled(true);
            Step();
            TouchManager::instance().SetTempDisabled(false);
        },
    };
    for (const auto& lose : losses) {
        player.Down(screenMiddle);
        player.Move({900, 500}, 5);
        ASSERT_EQ(manager.CameraState(), CameraConst::SwipeState);
        const Vector3 left = manager.GetCameraPosition();
        lose();
        EXPECT_EQ(manager.CameraState(), CameraConst::IdleState);
        player.Move({100, 100}, 3);
        player.Up();
        StepFrames(5);
        EXPECT_EQ(manager.GetCameraPosition(), left);

        player.Down(screenMiddle);
        player.Move({600, 960});
        const Vector3 held = GroundAt({600, 960});
        player.Move({700, 960}, 4);
        EXPECT_LT(Distance(GroundAt({700, 960}), held), 1e-2f);
        player.Up();
    }
}

TEST_F(CameraTest, APinchNeverCrossesTheCitysBorder) {
    const auto pinch = [&](float from, float to) {
        for (int i = 0; i < 10; ++i) player.Pinch(screenMiddle, from, to, 40);
        EXPECT_EQ(manager.CameraState(), CameraConst::IdleState);
        return manager.GetCurrentLod();
    };
    EXPECT_EQ(pinch(1000, 100), 8);
    EXPECT_EQ(pinch(100, 1000), 3);

    SelfCityState::isInCity = true;
    manager.CameraContext()->ChangeScale(1, /*ignoreLimit=*/true);  // below the pinch's range
    EXPECT_EQ(pinch(1000, 100), 0);
    EXPECT_GT(manager.GetCurrentScale(), 3.5f);
    EXPECT_FALSE(manager.CameraContext()->OnPinchScale(4));
}

TEST_F(CameraTest, ZoomsOutByEvenStepsAndReportsAFrameLater) {
    Vector3 reported;
    manager.MoveCameraScaleTo(40, 0.4f,
                              [&](bool success, Vector3 position) { reported = success ? position : Vector3::One(); });
    for (const float scale : {28, 36, 40, 40}) {
        Step();
        EXPECT_EQ(manager.GetCurrentScale(), scale);
    }
    EXPECT_EQ(reported, Vector3());
    Step();
    EXPECT_EQ(reported, (Vector3{0, -40, 40}));
}

TEST_F(CameraTest, AScriptsMoveEndsIsReplacedOrIsCancelled) {
    engine::Domain domain;
    domain.AddListedTypes();
    domain.AddCallback<void(bool, Vector3)>("Moved");
    support::CompileScript(domain, R"(
        string ends;
        class Trip { string name; void End(bool success, Vector3) { ends += name + (success ? "+ " : "- "); } }
        void Go(const string&in name, int x) {
            Trip trip;
            trip.name = name;
            CameraManager::instance().MoveCameraToPositionAppendScale(Vector3(x, 0, 9), 12, 0.4f, 0.4f, Moved(trip.End));
        }
        string Ends() { return ends; })");
    const auto go = [&](std::string name, int x, int frames) {
        support::CallScript(domain, "Go", {name, x});
        StepFrames(frames);
    };
    go("unstarted", 1, 0);
    go("replaced", 20, 2);
    go("arrived", -30, 60);
    EXPECT_LT(Distance(manager.GetCameraPosition(), Vector3{-30, 0, 0}), 0.01f);
    EXPECT_EQ(manager.GetCurrentScale(), 12);
    go("cancelled", 50, 2);
    manager.CancelMove();
    Step();
    manager.Recycle();
    go("without camera", 0, 0);
    EXPECT_EQ(support::CallScript(domain, "Ends").As<std::string>(),
              "unstarted- replaced- arrived+ cancelled- without camera- ");
    EXPECT_THAT(log.Lines(), Contains("Repeat call CameraMove!!!").Times(1));
}

TEST_F(CameraTest, AZoomEndsWhereANewLimitStopsIt) {
    manager.MoveCameraScaleTo(5, 0.1f, Note("in"));
    Step();
    manager.SetMinScale(10);
    StepSeconds(2);
    EXPECT_EQ(manager.GetCurrentScale(), 10);
    EXPECT_EQ(manager.CameraState(), CameraConst::IdleState);
    EXPECT_THAT(ends, ElementsAre("in true"));
}

TEST_F(CameraTest, ARequestTakesOverFromTheLastWhetherOrNotItWantsAnAnswer) {
    manager.MoveCameraScaleTo(10, 0.1f, Note("in"));
    StepFrames(3);
    const float scale = manager.GetCurrentScale();
    manager.MoveCameraScaleTo(scale + 50, 0.1f);
    Step();
    EXPECT_FLOAT_EQ(manager.GetCurrentScale(), scale + 5);  // no leap
    EXPECT_THAT(ends, ElementsAre("in false"));
    manager.CancelMove();
    Step();
    manager.MoveCameraScaleTo(30, 0.1f, Note("never begun"));
    manager.CancelMove();
    EXPECT_THAT(ends, ElementsAre("in false", "never begun false"));
}

TEST_F(CameraTest, AZoomThatIsPutElsewhereOnItsWayTakesStepsForTheNewWay) {
    manager.MoveCameraScaleTo(manager.GetCurrentScale() + 0.02f, 0.1f, Note("out"));
    Step();
    manager.CameraContext()->ChangeScale(5);
    StepSeconds(1);
    EXPECT_THAT(ends, ElementsAre("out true"));
}

TEST_F(CameraTest, AMoveThatFollowsAFinishedOneAndIsCancelledHasFailed) {
    manager.MoveCameraToPosition({}, 0.4f);
    Step();
    manager.MoveCameraToPosition({50, 0, 0}, 0.1f, Note("second"));
    Step();
    manager.CancelMove();
    Step();
    EXPECT_THAT(ends, ElementsAre("second false"));
}

TEST_F(CameraTest, ComesToRestWhereItMayStandAfterAnythingAndAnswersEachMoveOnce) {
    std::mt19937 random(1);
    const auto any = [&](int low, int high) { return std::uniform_int_distribution(low, high)(random); };
    const auto anywhere = [&] { return Vector2Int{any(0, 1079), any(0, 1919)}.ToFloat(); };
    const auto isDown = [](int finger) {
        return std::ranges::find(engine::Input::touches, finger, &engine::Touch::finger) !=
               engine::Input::touches.end();
    };
    std::vector<int> answers;
    const auto answer = [&] {
        answers.push_back(0);
        return [&answers, index = answers.size() - 1](bool, Vector3) { ++answers[index]; };
    };
    TouchManager& touches = TouchManager::instance();
    const std::function<void()> acts[] = {
        [&] {
            manager.MoveCameraToPosition({any(-900, 900) * 1.0f, any(-900, 900) * 1.0f}, 0.3f, answer());
        },
        [&] { manager.MoveCameraToPositionWithScale({}, any(1, 300) * 1.0f, 0.3f, answer()); },
        [&] {
            manager.MoveCameraToPositionAppendScale({9, 9}, any(1, 300) * 1.0f, 0.3f, 0.3f, answer());
        },
        [&] { manager.MoveCameraScaleTo(any(1, 300) * 1.0f, 0.1f); },
        [&] { manager.CancelMove(); },
        [&] { manager.SetMinScale(any(2, 40) * 1.0f); },
        [&] {
            const int reach = any(1, 99);
            manager.CameraContext()->SetLimit(
                [reach](Vector3 place) { return place * (reach / std::max(reach * 1.0f, place.Length())); });
        },
        [&] { manager.CameraContext()->SetLimit(nullptr); },
        [&] { manager.RemoveGestureHandlers(); },
        [&] { manager.AddGestureHandlers(); },
        [&] { touches.Clear(); },
        [&] { touches.SetTempDisabled(false); },
    };
    for (int round = 0; round < 50; ++round) {
        SCOPED_TRACE(round);
        for (int step = 0; step < 12; ++step) {
            const int finger = any(0, 1);
            if (!isDown(finger))
                player.Down(anywhere(), finger);
            else if (any(0, 3) == 0)
                player.Up(finger);
            else
                player.Move(anywhere(), any(1, 4), finger);
            if (any(0, 1)) acts[any(0, std::size(acts) - 1)]();
        }
        for (const int finger : {0, 1}) {
            if (isDown(finger)) player.Up(finger);
        }
        StepSeconds(2);
        ASSERT_EQ(manager.CameraState(), CameraConst::IdleState);
        ASSERT_EQ(manager.GetCameraPosition(), manager.CameraContext()->ClampPosition(manager.GetCameraPosition()));
        ASSERT_THAT(answers, testing::Each(1));
        const Vector3 rest = manager.GetCameraPosition();
        Step();
        ASSERT_EQ(manager.GetCameraPosition(), rest);
    }
}

TEST_F(CameraTest, MayBeRecycledByACallbackAndThenIgnoresGestures) {
    manager.MoveCameraScaleTo(21, 1, [&](bool, Vector3) { manager.Recycle(); });
    StepFrames(4);
    const size_t lines = log.Lines().size();
    player.Drag(screenMiddle, {900, 500});
    player.Pinch(screenMiddle, 500, 100);
    EXPECT_EQ(manager.CameraState(), -1);
    EXPECT_EQ(log.Lines().size(), lines);
}

TEST_F(CameraTest, FollowsATarget) {
    auto* follower = engine::World::Create()->Add<CameraFollowTarget>();
    follower->transform->SetPosition({8, -3, 5});
    follower->target = follower->sceneObject.Get();
    follower->height = 30;
    follower->enable = true;
    StepSeconds(3);
    EXPECT_LT(Distance(manager.GetCameraPosition(), Vector3{8, -3, 0}), 0.01f);
    EXPECT_EQ(manager.GetCurrentScale(), 30);
}

TEST_F(CameraTest, TheStackHoldsEachCameraOnce) {
    auto* cameras = engine::World::Create()->Add<MainCameraManager>();
    EXPECT_THROW(cameras->Startup(), std::logic_error);
    auto* base = engine::World::Create("CameraManager")->Add<engine::Camera>();
    cameras->Startup();
    cameras->TryToAddCamera(*camera, 5);
    cameras->TryToAddCamera(*cameras->ShadowCamera, 0);
    cameras->TryToAddCamera(*camera, -1);
    EXPECT_TRUE(base->overlays == (std::vector{cameras->ShadowCamera, camera}));

    manager.CameraContext()->SwitchCameraState(false);
    EXPECT_TRUE(engine::Camera::All().empty());
}

TEST_F(CameraTest, TheSmallComponentsDoTheirPart) {
    camera->sceneObject->tag = "Main";
    engine::screen.height = 2340;
    SceneObject& object = *engine::World::Create();
    object.Add<CameraViewpointRectController>();
    EXPECT_NEAR(camera->PixelRect().y, 866.25f, 1e-2f);
    EXPECT_NEAR(camera->PixelRect().height, 607.5f, 1e-2f);

    int pushes = 0;
    CameraAdjust::refreshCityFog = [&](float, float, float) { return ++pushes > 1; };  // no mask at first
    auto* adjust = object.Add<CameraAdjust>();
    Step();
    adjust->fogRange = 1;
    StepFrames(5);
    EXPECT_EQ(pushes, 2);

    auto* rig = object.Add<TestCamera>();
    rig->aimTarget = object.transform.Get();
    rig->mainCamera = engine::World::Create()->Add<engine::Camera>();
    rig->distanceRange = {40, 80};
    Step();
    EXPECT_EQ(rig->mainCamera->transform->Position(), (Vector3{0, 0, -20}));
}

TEST_F(CameraTest, TheSpareStatesGlideOnAndBackOutOfTheCity) {
    manager.IsRunning = false;
    const Ref context = manager.CameraContext();
    const auto machine = MakeRef<FSM::StateMachine>();
    machine->Blackboard->AddData("CameraContext", context);
    machine->AddState(*MakeRef<CameraDampingState>(), /*isDefault=*/true);
    machine->AddState(*MakeRef<CameraOutOfScaleState>());
    context->ChangeScale(1, /*ignoreLimit=*/true);
    context->continueScroll = true;
    context->scrollMoveContext = {{1, 0}, {}, 8, static_cast<float>(engine::Clock::Now())};
    machine->Start();
    Step(0.5f);
    machine->Update();
    EXPECT_FLOAT_EQ(context->position().x, 0.5f * 8 / 4);

    machine->ChangeState(CameraConst::OutOfScaleState);
    EXPECT_TRUE(context->continueScroll);
    for (const float scale : {2.25f, 3.5f, 4.0f}) {
        Step(0.25f);
        machine->Update();
        EXPECT_FLOAT_EQ(context->curScale(), scale);
    }
}

TEST_F(CameraTest, DraggingTheGroundMovesTheDevelopersAimAgainstThePointer) {
    engine::World::Create()->Add<engine::BoxCollider>()->size = {100, 0.01f, 100};
    auto* eye = engine::World::Create()->Add<engine::Camera>();
    eye->transform->SetPosition({0, 30, 0});
    eye->transform->SetAngles({90, 0, 0});
    auto* rig = engine::World::Create()->Add<TestCamera>();
    rig->SetEnabled(false);  // the camera stays where it is
    rig->aimTarget = rig->transform.Get();
    rig->mainCamera = eye;
    rig->rayLayerMask = 1;
    EachFrame([rig] { rig->MouseOperation(); });
    rig->currentOperation = TestCamera::OperationType::None;

    player.Down(screenMiddle);
    player.Move(eye->ToScreen({3, 0, -2}).XY(), 4);
    EXPECT_EQ(rig->currentOperation, TestCamera::OperationType::Move);
    player.Up();
    EXPECT_EQ(rig->currentOperation, TestCamera::OperationType::None);
    EXPECT_LT(Distance(rig->aimTarget->Position(), Vector3{-3, 0, 2}), 0.01f);
}

TEST_F(CameraTest, ARingIsScaledOnlyWhileItIsShown) {
    const auto model = engine::MakeTemplate(R"({ "name": "model",
        "components": [ { "type": "MapScalableObject", "centerModel": "centre", "aroundContainer": "ring",
                          "aroundModels": ["ring/one"] } ],
        "children": [ { "name": "centre" }, { "name": "ring", "children": [ { "name": "one" } ] } ] })");
    auto* scaled = engine::World::Copy(*model)->Get<MapScalableObject>();
    for (const auto& [scale, shown, ofRing] : {std::tuple{2.0f, true, 2.0f}, {3, false, 2}, {3, true, 3}}) {
        scaled->UpdateState(scale, shown);
        EXPECT_EQ(scaled->centerModel->LocalScale().x, scale);
        EXPECT_EQ(scaled->aroundModels[0]->LocalScale().x, ofRing);
        EXPECT_EQ(scaled->aroundContainer->ActiveSelf(), shown);
    }
}

TEST_F(CameraTest, AnObjectKeepsTheCamerasLocalPosition) {
    AddUiTypes();
    engine::World::Copy(*engine::Assets::Load<SceneObject>("UI/UIContainer"));
    const auto* twin = engine::World::Create()->Add<AutoSyncMainCameraPosition>();
    manager.MoveCameraScaleTo(30, 1);
    Step();
    EXPECT_EQ(twin->transform->LocalPosition(), (Vector3{0, -30, 30}));
}

TEST_F(CameraTest, TheStartScreenShowsItsMessageThroughItsOwnCameraUntilItIsClosed) {
    AddBootTypes();
    auto* base = engine::World::Create("CameraManager")->Add<engine::Camera>();
    base->sceneObject->Add<MainCameraManager>()->Startup();
    const auto screen = engine::MakeTemplate(R"({ "name": "start",
        "components": [ { "type": "UIGameStart", "hideNode": "hidden", "slider": "bar", "progress": "percent",
                          "msgText": "message" } ],
        "children": [ { "name": "hidden" },
                      { "name": "bar", "components": [ { "type": "CanvasSlider" } ] },
                      { "name": "percent", "components": [ { "type": "CanvasText" } ] },
                      { "name": "message", "active": false, "components": [ { "type": "CanvasText" } ] },
                      { "name": "UIGameStartCamrea", "components": [ { "type": "Camera" } ] } ] })");
    const Weak<SceneObject> start = engine::World::Copy(*screen);
    Step();
    std::vector<std::string> shown;
    for (const Transform* part : start->transform->Children()) {
        if (part->sceneObject->ActiveSelf()) shown.push_back(part->sceneObject->name);
    }
    EXPECT_THAT(shown, ElementsAre("message", "UIGameStartCamrea"));
    EXPECT_EQ(base->overlays.at(0).Get(), start->FirstBelow<engine::Camera>());

    UIGameStart::Instance()->OnDestroy();
    Step();
    EXPECT_FALSE(start || UIGameStart::Instance());
    EXPECT_THAT(log.Lines(), ElementsAre(testing::StartsWith("_minScale")));
}

// ---- The other controller

class ScrollerTest : public CameraRig {
protected:
    ScrollerTest() {
        using engine::Gestures;
        using Scroller = MapSceneCameraScroller;
        scroller->InitCameraPos(*camera, {}, CameraRunTime::config()->mapCameraInfo, 5, 100);
        Gestures::touchStart.Add(scroller.Get(), &Scroller::OnTouchStart);
        Gestures::swipeStart.Add(scroller.Get(), &Scroller::OnSwipeStart);
        Gestures::swipe.Add([this](const engine::Gesture& gesture) { scroller->OnSwipe(gesture); }).Keep();
        Gestures::swipeEnd.Add(scroller.Get(), &Scroller::OnSwipeEnd);
        Gestures::pinchIn.Add(scroller.Get(), &Scroller::OnPinchIn);
        Gestures::pinchOut.Add(scroller.Get(), &Scroller::OnPinchOut);
        Gestures::pinchEnd.Add(scroller.Get(), &Scroller::OnPinchEnd);
        EachFrame([this] { scroller->CalculateCameraPos(position); });
    }

    float Scale() const { return camera->transform->Position().z; }
    Vector3 LookedAt() const { return CameraUtil::GetWorldPos(*camera, screenMiddle, true); }

    const Ref<MapSceneCameraScroller> scroller = MapSceneCameraScroller::Make(*CameraRunTime::config());
    Vector3 position;
};

TEST_F(ScrollerTest, FollowsADragAndGlidesOnlyAfterAFastOne) {
    const float pixelsPerUnit = camera->ToScreen({-1, 0, 0}).x - screenMiddle.x;
    for (const auto& [speed, glide] : {std::pair{30.0f, 6.248f}, {4.0f, 0.0f}}) {
        const Vector2 step{speed / 60 * pixelsPerUnit, 0};
        player.Down({100, 960});
        player.Move({200, 960});
        const float start = position.x;
        player.Move(Vector2{200, 960} + step * 10, 10);
        const float released = position.x;
        EXPECT_NEAR(released - start, speed / 6, 1e-2f);
        player.Up();
        StepSeconds(2.1f);
        EXPECT_NEAR(position.x - released, glide, 2e-2f);
    }
}

TEST_F(ScrollerTest, APinchKeepsWhatIsLookedAtAndTheScaleSpringsBack) {
    player.Pinch(screenMiddle, 900, 200);
    EXPECT_EQ(scroller->currentLevel(), 7);
    EXPECT_LT(LookedAt().Length(), 1e-2f);

    const float pinched = Scale();
    scroller->scaleInterceptor = [](float, float) { return true; };
    player.Pinch(screenMiddle, 200, 900);
    EXPECT_EQ(Scale(), pinched);

    scroller->set_maxScale(30);
    Step();
    EXPECT_FLOAT_EQ(Scale(), pinched + (30 - pinched) * 0.2f);
    StepSeconds(1);
    EXPECT_EQ(Scale(), 30);
    EXPECT_FALSE(scroller->onPinch());
}

TEST_F(ScrollerTest, MovesWithinItsBoundsUntilATouch) {
    std::vector<bool> ends;
    const auto note = [&](bool success, Vector3) { ends.push_back(success); };
    scroller->MoveCameraToPositionAppendScale({10, 20, 0}, 40, 0.4f, 0.4f, note);
    StepSeconds(1);
    EXPECT_LT(Distance(LookedAt(), Vector3{10, 20, 0}), 1e-2f);
    EXPECT_EQ(Scale(), 40);

    scroller->SetSwipeBound(-5, -5, 12, 25);
    scroller->MoveCameraToPositionWithScale({99, 99, 0}, 999, 0.4f, note);
    StepSeconds(1);
    EXPECT_LT(Distance(LookedAt(), Vector3{12, 25, 0}), 1e-2f);
    EXPECT_EQ(Scale(), 100);
    scroller->MoveCameraToPosition({}, 0.4f, note);
    player.Tap(screenMiddle);
    EXPECT_THAT(ends, ElementsAre(true, true, false));

    // One that begins during a swipe isn't disturbed by its end.
    player.Down({100, 960});
    player.Move({700, 960}, 5);
    scroller->MoveCameraToPosition({10, 20, 0}, 0.4f, {});
    player.Up();
    StepSeconds(1);
    EXPECT_LT(Distance(LookedAt(), Vector3{10, 20, 0}), 1e-2f);
}

}  // namespace
}  // namespace game
