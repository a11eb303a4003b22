#include "boot/AppLaunch.h"

#include "boot/ErrorCode.h"
#include "boot/LaunchFixture.h"
#include "boot/LoadingAnimation.h"
#include "boot/PreLoadView.h"
#include "boot/ScreenAdapter.h"
#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/device/DataCountUtils.h"
#include "config/tables/settings/Settings.h"
#include "config/tables/world/NationTables.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/core/io/Zip.h"
#include "engine/device/AndroidTable.h"
#include "engine/device/Application.h"
#include "engine/device/Prefs.h"
#include "engine/scene/World.h"
#include "engine/timeline/Director.h"
#include "foundation/device/GameMain.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "foundation/threading/Scheduler.h"
#include "map/weather/Weather.h"
#include "net/http/WWWRequest.h"
#include "platform/android/AndroidUtil.h"
#include "platform/sdk/SdkStandIn.h"
#include "platform/sdk/ZSDKManager.h"
#include "publish/Release.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "resources/bundles/AssetBundleManager.h"
#include "resources/bundles/AssetList.h"
#include "resources/download/FileUpdateMgr.h"
#include "support/LogCapture.h"
#include "support/Player.h"
#include "support/Scripts.h"

#include <sys/stat.h>

#include <fstream>

namespace game {
namespace {

using engine::Android;
using engine::World;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using AppLaunchTest = LaunchFixture;
using AppLaunchThreads = LaunchFixture;

int ScriptCount(std::string_view name) {
    return HotFixUtilHelper::GetField<int>("ClientStateManager", name);
}

void Reconnect() {
    HotFixUtilHelper::InvokeMethod("ClientStateManager", "Reconnect");
}

TEST_F(AppLaunchTest, AFirstLaunchTakesItsStepsInOrder) {
    std::string events;
    const auto listener = DataCountUtils::onEvent.Add([&](std::string_view name, const engine::Map&) {
        if (name != "InfoLog" && !name.starts_with("ParseMeta")) events.append(name).append(" ");
    });
    ASSERT_EQ(Launch(), "2 2 2");
    EXPECT_THAT(
        events,
        testing::StartsWith(
            "Launch Launch_InitGame Advertisement_SDK_init_begin Advertisement_SDK_init_end LocalVersionLoadStep_1 "
            "LocalVersionLoadStep_2 LocalVersionLoadStep_3 DownloadVersionStart CheckClientUpdateFinish Load_Hotfix "
            "LoadHotFixStep_1 LoadHotFixStep_2 LoadHotFixStep_3 LoadHotFixStep_6 LoadHotFixStep_8 DownLoadDataTable_1 "
            "DownLoadDataTable_2 DownLoadDataTable_3 DownLoadDataTable_6 DownLoadDataTable_7 DownLoadDataTable_9 "
            "DownLoadDataTable_5 DownLoadDataTable_11 DownLoadDataTableRet "));

    std::vector<std::string> funnel;
    for (const auto& call : Android::Table().CallsOf("SDKSendGameEvent")) funnel.push_back(call.arguments[8].ToText());
    EXPECT_THAT(funnel, ElementsAre("sdk_init_Sucess", "game_update_start", "LoadTableStep"));
}

TEST_F(AppLaunchTest, CompiledScriptsServeLaterLaunchesOfTheSamePackage) {
    std::string how;
    const auto notes = LaunchReport::onNote.Add([&](const LaunchNote& note) {
        if (note.stage == LaunchStage::Compilation) how = note.detail;
    });
    constexpr const char* codeFile = "Config/ScriptCode.bytes";
    const auto launch = [&] { return Launch() + " " + how; };
    EXPECT_EQ(launch(), "2 2 2 ");
    EXPECT_EQ(launch(), "2 2 2 as in an earlier launch");
    End();

    std::string code = data.Read(codeFile);
    code[code.size() / 2] ^= 1;
    data.Write(codeFile, code);
    EXPECT_EQ(launch(), "2 2 2 ");
    EXPECT_EQ(launch(), "2 2 2 as in an earlier launch");
    Publish(3);
    EXPECT_EQ(launch(), "3 3 3 ");
}

struct NotedWeather : IWeather {
    explicit NotedWeather(std::vector<std::string>& order) : order(order) {}
    int weatherType() const override { return WeatherType::DayAndNight + 1; }
    void Initialize() override {}
    void Update() override { order.push_back("weather"); }
    void Dispose() override {}

    std::vector<std::string>& order;
};

TEST_F(AppLaunchTest, AFrameOutlivesAFailingTaskAndLogsOneTableError) {
    Launch();
    Step();
    std::vector<std::string> order;
    const auto note = [&](std::string text) { return [&order, text] { order.push_back(text); }; };
    const auto errors = engine::Log::onMainThread.Add([&](auto& line) { order.push_back(line.condition); });
    const auto late = AppLaunch::Instance()->OnLateUpdate.Add(note("late"));
    const auto update = GameMain::OnUpdateEvent.Add(note("update"));
    TaskScheduler::instance().Schedule(note("task"));
    TaskScheduler::instance().Schedule([] { throw std::runtime_error("no luck"); });
    for (const char* error : {"first", "second", "third"}) ClientConfig::addMetaError(error);
    WeatherManager::Instance().AddWeather(*MakeRef<NotedWeather>(order));

    Step();
    Step();
    EXPECT_THAT(order,
                ElementsAre("weather", "task", "no luck", "update", "first", "late", "weather", "update", "late"));
    End();
    EXPECT_THAT(data.Read("Log/Log/runtime.txt"), HasSubstr("Update Exception:no luck"));
}

TEST_F(AppLaunchTest, TheLogKeepsErrorsButNoSecretAndEndsWithTheGame) {
    Launch();
    const std::string token = AppLaunch::SDKToken;
    ASSERT_NE(token, "");
    engine::Log::Warning("only a warning");
    engine::Log::Error("refused " + token);
    End();

    const std::string log = data.Read("Log/Log/runtime.txt");
    EXPECT_THAT(log, HasSubstr("Condition : refused *"));
    EXPECT_THAT(log, Not(HasSubstr(token)));
    EXPECT_THAT(log, Not(HasSubstr("only a warning")));
    EXPECT_THAT(log, testing::ContainsRegex("the scripts quit.*Game End[^\n]*\n$"));
}

TEST_F(AppLaunchTest, TroubleIsReportedOnceAlsoInASecondRun) {
    Launch();
    Launch();
    std::vector<std::string> timeOuts;
    const auto listener = DataCountUtils::onEvent.Add([&](std::string_view name, const engine::Map& parameters) {
        if (name == "HttpRequest_TimeOut") timeOuts.push_back(parameters.Find("url")->ToText());
    });
    Android::Table().ClearCalls();
    WWWRequest::TimeOutCallback.Raise("slow");
    GameUpdate::FileUpdateMgr::DownloadedFailedEvent.Raise("a.bundle", "said \"no\"");
    engine::Log::Unhandled(std::runtime_error("uncaught"));

    EXPECT_THAT(timeOuts, ElementsAre("slow"));
    const auto funnel = Android::Table().CallsOf("SDKSendGameEvent");
    ASSERT_EQ(funnel.size(), 1u);
    std::vector<std::string> arguments;
    for (const Value& argument : funnel[0].arguments) arguments.push_back(argument.ToText());
    EXPECT_THAT(arguments, testing::IsSupersetOf({"down failed", "resDownLoad",
                                                  R"({"paramKey":"a.bundle","paramValue":"said \"no\""})"}));
    End();
    EXPECT_THAT(data.Read("Log/Log/runtime.txt"), HasSubstr("Message : uncaught"));
}

TEST_F(AppLaunchTest, ThePrefaceWaitsForATapAfterEachDialogue) {
    Launch();
    PreLoadView::UnLoad();
    const support::Player player([this] { Step(0.1f); });
    const Weak panel = LoadingAnimation::loadingPanelAnimation;
    const auto shownAfter = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) Step(0.1f);
        if (!panel->dialogueText->ActiveAndEnabled()) return std::string();
        return fmt::format("{} {:d}{:d}", panel->dialogueText->Text(), panel->bubble[0]->ActiveAndEnabled(),
                           panel->bubble[1]->ActiveAndEnabled());
    };
    panel->OnLoginFinishAndPlayGuide();
    Step(0.1f);
    for (const auto& [frames, shown] :
         {std::pair{30, "loading_dec_1 10"}, {30, "loading_dec_2 01"}, {0, ""}, {10, ""}}) {
        player.Tap({540, 960});  // the first and the last while it plays
        EXPECT_EQ(shownAfter(frames), shown);
        EXPECT_EQ(HotFixUtilHelper::GetField<int>("LoginState", "prefaces"), 0);
    }
    shownAfter(50);
    EXPECT_EQ(HotFixUtilHelper::GetField<int>("LoginState", "prefaces"), 1);
}

TEST_F(AppLaunchTest, TheBarMovesAtItsPaceAndAReloadBringsTheScreenBack) {
    Launch();
    PreLoadView::Init();
    PreLoadView::TweenProgressTo(0.3f);
    for (int frame = 0; frame < 19; ++frame) Step(0.1f);
    EXPECT_LT(PreLoadView::Progress(), 0.3f);
    for (int frame = 0; frame < 2; ++frame) Step(0.1f);
    EXPECT_FLOAT_EQ(PreLoadView::Progress(), 0.3f);
    PreLoadView::TweenProgressTo(0.1f);  // backwards takes no time
    Step(0.01f);
    EXPECT_FLOAT_EQ(PreLoadView::Progress(), 0.1f);

    const Weak preface = World::FindFirst<engine::Director>();
    ASSERT_TRUE(preface);
    LoadingAnimation::Stop();
    LoadingAnimation::UnLoad();
    LoadingAnimation::UnLoad();
    LoadingAnimation::Stop();
    PreLoadView::UnLoad();
    Step();
    EXPECT_FALSE(preface);

    Reconnect();
    EXPECT_TRUE(PreLoadView::IsShown());
    EXPECT_EQ(PreLoadView::Progress(), 0);
    EXPECT_TRUE(World::FindFirst<engine::Director>());
}

TEST_F(AppLaunchTest, AFailedLoginGoesOnAndAFailedSdkDoesNot) {
    EXPECT_EQ(Launch([] { InstallSdkStandIn({.logsIn = false}); }), "2 2 2");
    EXPECT_EQ(AppLaunch::SDKToken, "");

    const support::LogCapture log;
    Begin([] { InstallSdkStandIn({.initialises = false}); });
    for (int frame = 0; frame < 10; ++frame) Step();
    EXPECT_THAT(log.Lines(), testing::Contains("!!! sdk_init_Failed"));
    EXPECT_TRUE(Android::Table().CallsOf("SDKLogin").empty());
}

TEST_F(AppLaunchTest, AnSdkThatKeepsAnsweringLaunchesOnceWithItsNewestLogin) {
    Begin([] { InstallSdkStandIn({.logsIn = false}); });
    int answers = 0;
    while (entries == 0 && !PreLoadView::Tip()) {
        World::Call("SDKManager", "OnEmailLoginSuccess", fmt::format(R"({{"token": "{}"}})", ++answers));
        World::Call("SDKManager", "OnEmailLoginFail", R"({"msg": "wrong password"})");
        Step();
    }
    EXPECT_EQ(SettleTables(), "2 2 2");
    EXPECT_EQ(ScriptCount("starts"), 1);
    EXPECT_EQ(AppLaunch::SDKToken, std::to_string(answers));

    World::Call("SDKManager", "QelSDK_GetNotificationSettings", "authorized");
    EXPECT_TRUE(ZSDKManager::Instance().SysNotificationSwitch) << "the puzzle's callbacks go to the same object";
}

TEST_F(AppLaunchTest, TheTablesWaitForTheTextsAndFollowTheirLanguage) {
    const auto nation = [] { return NationSelectMeta::Get(1)->nationName; };
    EditOnlineVersions(R"("locale_version": "2")", R"("locale_version": "1")");
    EXPECT_EQ(Launch(), "2 2 1");
    EXPECT_EQ(nation(), "English");
    End();

    // The player changes to German late, whose texts can't be read before somebody writes them.
    const std::filesystem::path texts = package / "Config/Common/Locale_German.bytes";
    const std::string german = package.Read("Config/Common/Locale_German.bytes");
    std::filesystem::remove(texts);
    ASSERT_EQ(mkfifo(texts.c_str(), 0600), 0);
    bool reachesTables = false;
    const auto notes = LaunchReport::onNote.Add([&](const LaunchNote& note) {
        reachesTables |= note.stage == LaunchStage::Locale;
        if (reachesTables || note.stage != LaunchStage::OnlineVersions) return;
        engine::Prefs::Set("Language", "German");
        Language::Init();
    });
    Begin();
    StepUntil([&] { return reachesTables; });
    for (int frame = 0; frame < 10; ++frame) Step();
    std::ofstream(texts) << german;
    EXPECT_EQ(Settle(), "2 2 1");
    EXPECT_EQ(nation(), "German");

    engine::Prefs::Set("Language", "English");
    Language::Init();
    Reconnect();
    EXPECT_EQ(Settle(), "2 2 1");
    EXPECT_EQ(nation(), "English");
}

TEST_F(AppLaunchTest, TheExpansionFileIsAskedForUntilTheGrantAndNeverAfter) {
    std::filesystem::remove(package / "readobbtest.bytes");
    EXPECT_EQ(Launch(), ErrorCode::error_code_load_obb_fail);

    Begin([] { Android::Table().Answer(AndroidUtil::utilClass, "hasPermission", false); });
    const auto asked = [] { return Android::Table().CallsOf("tryRequestPermission").size(); };
    StepUntil([&] { return asked() == 1; });
    World::Call("PlatformFacade", "OnRequestPermissionsFailed", "111");
    World::Call("PlatformFacade", "OnRequestPermissionsFailed", "111");
    EXPECT_EQ(asked(), 3u);

    package.Write("readobbtest.bytes", "readable");
    World::Call("PlatformFacade", "OnRequestPermissionsSuccess", "111");
    EXPECT_EQ(Settle(), "2 2 2");

    std::vector<std::string> lines;
    const auto log = OutputLogger::NewEntry.Add([&](auto& entry) { lines.push_back(entry.Message); });
    World::Call("PlatformFacade", "OnRequestPermissionsSuccess", "111");
    EXPECT_THAT(lines, Not(testing::Contains(HasSubstr("readobbtest"))));
}

TEST_F(AppLaunchThreads, AReconnectRunsTheChainAgainWhileTheGameGoesOn) {
    Begin();
    for (int release = 3; release <= 6; ++release) {
        StepUntil([&] { return entries == release - 2; });  // the parse may still be under way
        Publish(release);
        EditOnlineVersions(fmt::format(R"("hotfixDll_version": "{}")", release), R"("hotfixDll_version": "2")");
        Reconnect();
    }
    const int frames = ScriptCount("frames");
    EXPECT_EQ(Settle(), "2 6 6");
    EXPECT_EQ(ScriptCount("starts"), 5);
    EXPECT_GT(ScriptCount("frames"), frames);
    EXPECT_EQ(Android::Table().CallsOf("SDKLogin").size(), 1u);

    AppLaunch::Instance()->Reload();
    EXPECT_EQ(Settle(), "2 6 6");

    // Each new one ends the one before, wherever that is.
    const int starts = ScriptCount("starts");
    for (const int frames : {0, 1, 2, 3, 0}) {
        Reconnect();
        for (int frame = 0; frame < frames; ++frame) Step();
    }
    EXPECT_EQ(Settle(), "2 6 6");
    for (int frame = 0; frame < 50; ++frame) Step(0.1f);
    EXPECT_EQ(ScriptCount("starts"), starts + 1);

    Publish(7);
    Reconnect();
    EXPECT_EQ(Settle(), "Need Update Game, Please Reset App");
    PreLoadView::PressOk();
    EXPECT_TRUE(engine::Application::IsQuitting());
    EXPECT_EQ(Launch(), "7 7 7");
}

// The sample's scripts outside of its folders: the way into the game, without the views.
Bytes ScriptsWithoutViews() {
    const engine::ZipReader zip(*engine::ReadFile(support::ContentFolder() / "scripts.zip"));
    std::map<std::string, std::string> files;
    for (size_t i = 0; i < zip.Names().size(); ++i) {
        const std::string& name = zip.Names()[i];
        if (name.find('/') == name.npos) files[name] = engine::AsText(zip.Read(i, 1 << 20));
    }
    return support::ScriptPackage(files);
}

constexpr const char* assetListFile = "Config/Common/AssetList.bytes";

// The map's scenery is nine tenths of the list.
Bytes AssetListWithoutDownloads() {
    AssetConfig config = AssetConfig::Decode(*engine::ReadFile(support::ContentFolder() / assetListFile));
    std::vector<AssetNode>& nodes = config.assetList.nodes;
    for (AssetNode& node : nodes) {
        for (int& position : node.dependIndexes) {
            position = std::ranges::count(std::span(nodes).first(position), true, &AssetNode::extractFromPackage);
        }
    }
    std::erase_if(nodes, [](const AssetNode& node) { return !node.extractFromPackage; });
    return config.Encode();
}

// On the default content, up to the game server's answer. The leak checker has the last word. Every tenth run is quit
// in the middle of a launch that downloads.
TEST_F(AppLaunchTest, StartsAndQuitsAHundredTimes) {
    const auto count = [](const char* folder) {
        return std::distance(std::filesystem::directory_iterator(folder), {});
    };
    const auto overwrite = std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing;
    std::filesystem::copy(support::ContentFolder(), package.Path(), overwrite);
    std::filesystem::copy(support::ContentFolder() / "online", online.Path(), overwrite);
    package.Write(assetListFile, engine::AsText(AssetListWithoutDownloads()));
    const Bytes scripts = ScriptsWithoutViews();
    package.Write("HotFixProjectDll.bytes", engine::AsText(Signed(scripts, 1)));
    package.Write("Online.bytes", engine::AsText(Signed(scripts, 2)));
    release::Publish(package.Path(), package / "Online.bytes", 2, online.Path());
    const auto play = [&] {
        bool answered = false;
        Begin();
        const auto listener = engine::Log::onMainThread.Add([&](auto& line) {
            const bool missesViews = line.condition.starts_with("The scripts lack");
            EXPECT_EQ(line.kind, missesViews ? engine::LogKind::Warning : engine::LogKind::Log) << line.condition;
            answered |= line.condition.starts_with("A gift has arrived");
        });
        StepUntil([&] { return answered; });
        EXPECT_TRUE(ZTableManager::Instance().GetAudioByID(1));
        EXPECT_TRUE(AssetBundleManager::Instance().GetAssetBundleInfo("Pavement.template"));
        EXPECT_EQ(std::exchange(Settings::Current().chatInputLimit, 3), 200);  // what a script may write ends here
    };
    play();
    End();
    const auto files = count("/proc/self/fd");

    for (int run = 1; run <= 100 && !HasFailure(); ++run) {
        if (run % 10 == 5) {
            std::filesystem::remove_all(data / "Config");
            Begin();
            for (int frame = 0; frame < run / 5; ++frame) Step();
        } else {
            play();
        }
        End();
    }
    EXPECT_EQ(count("/proc/self/fd"), files);
}

TEST_F(AppLaunchTest, TheOverlayPaintsTheFirstLayoutThatIsOn) {
    using engine::Rect;
    struct Case {
        bool left, right, portrait;
        std::vector<Rect> boxes;
    };
    const Case cases[] = {
        {true, false, true, {{378, 0, 324, 60}, {378, 1870, 324, 50}}},
        {true, true, false, {{0, 798, 60, 324}, {1030, 798, 50, 324}}},
        {false, true, false, {{0, 798, 50, 324}, {1020, 798, 60, 324}}},
        {false, false, false, {}},
    };
    Begin();
    AppLaunch::Instance()->AdapterPortrait = true;
    Step();
    for (const Case& one : cases) {
        World::FindFirst<ScreenAdapter>()->SetData(one.left, one.right, one.portrait);
        Step();
        std::vector<Rect> boxes;
        for (const engine::GuiItem& item : engine::Gui::Items()) {
            boxes.push_back(item.area);
            EXPECT_EQ(item.style.background->Pixel(4, 4), Colour(1, 1, 0, 1));
        }
        EXPECT_EQ(boxes, one.boxes);
    }
}

}  // namespace
}  // namespace game
