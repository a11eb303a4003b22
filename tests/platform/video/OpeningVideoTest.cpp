#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "engine/assets/Assets.h"
#include "engine/device/AndroidTable.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Gui.h"
#include "engine/scene/World.h"
#include "engine/widgets/WidgetEvents.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/threading/Scheduler.h"
#include "platform/android/AndroidCall.h"
#include "platform/android/AndroidStandIn.h"
#include "platform/device/NotchFit.h"
#include "platform/video/CNewPlayCG_Util.h"
#include "platform/video/GameCG.h"
#include "platform/video/JovVideoPlayerDemo.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

using namespace testing;
using engine::Orientation;
using engine::World;
using Plugins::JovVideoPlayer::JovVideoPlayer;

// The default content's video lasts 12 seconds.
class OpeningVideoTest : public support::EngineTest {
protected:
    OpeningVideoTest() {
        ClientConfig::Init_GuideComplete = true;
        ApplicationFacade::instance().RegisterObserver("ON_GUIDE_TRIGGER", this,
                                                       [this](auto&) { events.push_back("guide"); });
    }
    ~OpeningVideoTest() override {
        Singletons::EndAll();
        NotchFit::differentResolution = false;
        engine::screen = {};
    }

    void Wait(float seconds) { StepSeconds(seconds, 0.25f); }
    static void Click(std::string_view name) { World::Find(name)->Send("OnClick"); }

    static GameCG& NewScreen() {
        return *World::Copy(*engine::Assets::Load<SceneObject>("Prefabs/GameCG"))->Add<GameCG>();
    }

    // Starts the Android side's player, and gives the object through which that calls back.
    static android::Handle StartNative() {
        engine::Android::Table().Answer(JovVideoPlayer::VIDEO_PLAYER_CLASS_NAME, "playVideoFromAssets");
        CNewPlayCG_Util::NewPlayCG_Start();
        const std::vector<Value> arguments = engine::Android::Table().Calls().back().arguments;
        EXPECT_EQ(arguments.at(1), "openning.mp4");
        return arguments.at(2).As<android::Handle>();
    }

    std::vector<std::string> events;  // of analytics, with resolution and play time; and the tutorial's start
    Subscription listening = DataCountUtils::onEvent.Add([this](std::string_view name, const engine::Map& parameters) {
        events.emplace_back(name);
        for (const char* key : {"ScreenRes", "playseconds"}) {
            if (const Value* value = parameters.Find(key)) events.back() += " " + value->ToText();
        }
    });
    support::LogCapture log;
};

TEST_F(OpeningVideoTest, PlaysToItsEndReportsLastingTurnsAndStartsTheTutorial) {
    NotchFit::differentResolution = true;
    NotchFit::orthographicSize = 0.9f;
    GameCG::StartPlayCG();
    EXPECT_EQ(World::FindFirst<engine::Camera>()->size, 0.9f);
    const Weak<engine::Texture> picture = World::FindFirst<engine::TextureWidget>()->texture;
    for (const auto& [orientation, seconds] : {std::pair(Orientation::LandscapeLeft, 2.0f),
                                               {Orientation::Portrait, 1},
                                               {Orientation::LandscapeRight, 4},
                                               {Orientation::Portrait, 4}}) {
        engine::screen.orientation = orientation;
        Wait(seconds);
    }
    EXPECT_TRUE(picture);
    EXPECT_FALSE(World::Find("Skip2"));
    EXPECT_FALSE(ClientConfig::CG_PlayComplete);
    Wait(3);
    EXPECT_THAT(events, ElementsAre("CGPlayingStart ", "ScreenDirChange 1080x1920 5.75",
                                    "ScreenDirChange 1080x1920 9.75", "CGPlayingEnd 1080x1920", "guide"));
    EXPECT_TRUE(ClientConfig::CG_PlayComplete);
    EXPECT_FALSE(World::FindFirst<GameCG>());
    EXPECT_FALSE(picture);
}

TEST_F(OpeningVideoTest, ATouchOffersTheSkipWhichCountsOnce) {
    ClientConfig::Init_GuideComplete = false;
    GameCG::StartPlayCG();
    Wait(2);
    player.Tap({540, 960});
    EXPECT_TRUE(World::Find("Skip2"));
    World::FindFirst<GameCG>()->UpdateSkipState();
    EXPECT_FALSE(World::Find("Skip2"));
    EXPECT_EQ(engine::WidgetEvents::ObjectAt({980, 1820}), World::Find("Skip1"));
    Click("Skip1");
    Click("Skip1");
    Step();
    EXPECT_THAT(events, ElementsAre("CGPlayingStart ", StartsWith("CGSkip 1080x1920 2")));
    EXPECT_TRUE(ClientConfig::CG_PlayComplete);
    EXPECT_FALSE(World::FindFirst<GameCG>());
}

TEST_F(OpeningVideoTest, ItsPartsStandInWhatTheScreenAndItsNotchLeave) {
    const std::pair<int, float> screens[] = {
        {2400, 1}, {1620, 1}, {1440, 1}, {1440, 0.9f}};  // height, without the notch
    for (const auto& [height, share] : screens) {
        engine::screen.height = height;
        NotchFit::differentResolution = share < 1;
        NotchFit::cameraViewRect = {0, 0, 1, share};
        NotchFit::orthographicSize = share;
        GameCG& screen = NewScreen();
        screen.PlayCG("Cg", {});
        for (const char* name : {"Subtitle", "Skip1", "Skip2", "Skip3"}) {
            SceneObject& part = *screen.transform->Find(std::string("Canvas/") + name)->sceneObject;
            part.SetActive(true);
            Step();
            for (const Vector3& corner : part.Get<engine::Label>()->WorldCorners()) {
                const float y = World::FindFirst<engine::Camera>()->ToViewport(corner).y;
                EXPECT_TRUE(y > 0 && y < 1) << name << " of " << height << " at " << y;
            }
        }
        World::DestroyNow(screen.sceneObject);
    }
}

TEST_F(OpeningVideoTest, AVideoThatIsNeverReadyEndsTooWhateverItsCallbackDoes) {
    const std::function<void(GameCG&)> callbacks[] = {
        [](GameCG&) { throw std::runtime_error("broken"); },
        [](GameCG& screen) { screen.PlayOver(); },
        [](GameCG& screen) { World::DestroyNow(screen.sceneObject); },
    };
    for (const auto& callback : callbacks) {
        int calls = 0;
        GameCG& screen = NewScreen();
        screen.PlayCG("absent", [&] {
            ++calls;
            callback(screen);
        });
        Wait(9.5f);
        EXPECT_EQ(calls, 0);
        Wait(1);
        EXPECT_EQ(calls, 1);
        EXPECT_FALSE(World::FindFirst<GameCG>());
    }
    EXPECT_THAT(events, IsEmpty());
}

TEST_F(OpeningVideoTest, SubtitlesFadeInAndOutInTheirTurn) {
    GameCG& screen = NewScreen();
    for (int showing = 0; showing < 2; ++showing) {
        screen.PlayCG("Cg", {});
        screen.mSubtitleCfg = "Cg";
        screen.PlaySubtitle();
        const auto* label = World::Find("Subtitle")->Get<engine::Label>();
        Wait(3);
        EXPECT_EQ(label->Text(), "cg_dawn");
        EXPECT_GT(label->alpha, 0.99f);
        Wait(2.5f);
        EXPECT_EQ(label->alpha, 0);
        Wait(1);
        EXPECT_EQ(label->Text(), "cg_city");
    }
    World::DestroyNow(screen.sceneObject);
    Wait(1);
}

TEST_F(OpeningVideoTest, TheAndroidSideReachesOnlyWhatIsExported) {
    EXPECT_THROW(CNewPlayCG_Util::NewPlayCG_Start(), engine::AndroidError);
    const android::Handle proxy = StartNative();
    proxy->Call("callVoidFun", "onPlayVideoFinish");
    EXPECT_TRUE(proxy->Call("callStringFun", "Release", "1").IsNone());
    EXPECT_THROW(proxy->Call("onPlayVideoFinish", "1"), engine::AndroidError);
    EXPECT_THROW(proxy->Call("callVoidFun"), engine::AndroidError);
    EXPECT_THAT(log.Lines(), IsSupersetOf({EndsWith(" callVoidFun not found function:onPlayVideoFinish"),
                                           EndsWith(" callStringFun not found method:Release")}));
    EXPECT_FALSE(ClientConfig::CG_PlayComplete);

    Step(2.5f);
    proxy->Call("callVoidFun", "onPlayVideoFinish", "1");
    EXPECT_THAT(events, ElementsAre("CGPlayingStart ", "guide", StartsWith("CGSkip 1080x1920 2.")));
}

TEST_F(OpeningVideoTest, TheStandInPlaysTheDemosVideo) {
    InstallAndroidStandIn();
    World::Create("Demo")->Add<Plugins::JovVideoPlayer::JovVideoPlayerDemo>();
    engine::Gui::Click({150, 150});
    StepFrames(4);
    EXPECT_THAT(log.Lines(), Contains("JovVidePlayerAPIDemo onPlayVideoFinish skip: 0").Times(1));
    EXPECT_THAT(engine::Android::Table().CallsOf("copyToClipboard"), IsEmpty());
}

using OpeningVideoThreads = OpeningVideoTest;

TEST_F(OpeningVideoThreads, AnEndFromTheAndroidSidesThreadWaitsForTheMainOne) {
    const android::Handle proxy = StartNative();
    std::jthread([&] { proxy->Call("callVoidFun", "onPlayVideoFinish", "0"); }).join();
    EXPECT_FALSE(ClientConfig::CG_PlayComplete);
    TaskScheduler::instance().Update();
    EXPECT_THAT(events, ElementsAre("CGPlayingStart ", "guide", "CGPlayingEnd 1080x1920"));
}

}  // namespace
}  // namespace game
