/*
 * Plays a one-clip timeline through a director and reads the map camera back through the manager,
 * then checks how a story's own camera takes over from the map's. The first test puts the camera
 * back to known values before each stretch of time, so any other value read afterwards was written
 * by the clip.
 */
#include "map/units/story/StoryCamera.h"

#include "engine/timeline/Director.h"
#include "map/CameraRig.h"

namespace game {
namespace {

using StoryCamera = CameraRig;

TEST_F(StoryCamera, AClipMovesTheMapsCameraAtOnceOrOverItsTime) {
    using enum CameraMoveSettings::CameraOperaType;
    using enum CameraMoveSettings::CameraUpdateWay;
    // The clip below runs from x 4 to 8 and from scale 20 to 40. After 0.5 s of 2 that gives 4 + 4
    // * 0.25 = 5 and 20 + 20 * 0.25 = 25. With no time the end values hold at once. Start writes 4
    // and 20 a single time, so the later reset to 1 and 10 stands.
    struct {
        CameraMoveSettings::CameraOperaType what;
        CameraMoveSettings::CameraUpdateWay way;
        float seconds;
        Vector2 early, late;  // x and scale after 0.5 s; and after 3 s, when it was put back to 1 and 10 meanwhile
    } const cases[] = {
        {Height, Duration, 2, {1, 25}, {1, 40}},          {Position, Duration, 2, {5, 10}, {8, 10}},
        {PosAndHeight, Duration, 0, {8, 40}, {8, 40}},    {PosAndHeight, Start, 2, {4, 20}, {1, 10}},
        {FollowSceneNode, Duration, 2, {1, 10}, {1, 10}},
    };
    StartCamera(10);
    const auto after = [&](float seconds) {
        manager.MoveCameraQuickToPosition({1, 0, 0});
        manager.ChangeCameraScale(10);
        StepSeconds(seconds, 0.25f);
        EXPECT_EQ(manager.GetCameraPosition().z, 0);
        return Vector2{manager.GetCameraPosition().x, manager.GetCurrentScale()};
    };
    for (const auto& [what, way, seconds, early, late] : cases) {
        const auto clip = MakeRef<CameraClip>();
        static_cast<CameraMoveSettings&>(*clip) = {what, way, {4, 0, 9}, {8, 0, 9}, 20, 40};
        clip->clipDuration = seconds;
        const auto timeline = MakeRef<engine::TimelineAsset>();
        timeline->tracks = {MakeRef<CameraTrack>()};
        timeline->tracks[0]->clips = {{0, 5, "", clip}};
        auto& director = *engine::World::Create()->Add<engine::Director>();
        director.timeline = timeline;
        director.Play();
        EXPECT_EQ(after(0.5f), early);
        EXPECT_EQ(after(2.5f), late);
        director.Stop();
    }
}

TEST_F(StoryCamera, OneOfItsOwnGetsTheUiAndSwitchesTheMapsOffWhileItLives) {
    SceneObject& ui = *engine::World::Copy(*engine::MakeTemplate(R"({ "name": "", "children": [ { "name": "UIRoot",
        "children": [ { "name": "UICamera", "components": [ { "type": "Camera" } ] } ] } ] })"));
    ui.name = "UIContainer";
    SceneObject& story = *engine::World::Create();
    auto* own = story.Add<engine::Camera>();
    story.Add<TimeLineCamera>()->timeLineCamera = own;
    Step();
    EXPECT_THAT(own->overlays, testing::ElementsAre(ui.FirstBelow<engine::Camera>()));
    EXPECT_FALSE(camera->ActiveAndEnabled());
    // DestroyNow needs no frame, so the map's camera must be on again by the next line.
    engine::World::DestroyNow(&story);
    EXPECT_TRUE(camera->ActiveAndEnabled());
}

}  // namespace
}  // namespace game
