#include "boot/ErrorCode.h"
#include "boot/LaunchFixture.h"
#include "boot/PreLoadView.h"
#include "boot/steps/DownloadVersionStep.h"
#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/device/DataCountUtils.h"
#include "config/files/ConfigFormatterV2.h"
#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Prefs.h"
#include "engine/time/Clock.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/JsonObject.h"
#include "scripting/GameTypes.h"

#include <sys/wait.h>

#include <csignal>

namespace game {
namespace {

using testing::HasSubstr;
using testing::Not;
using VersionsTest = LaunchFixture;
namespace fs = std::filesystem;

std::function<void()> Choose(std::string language) {
    return [language] { engine::Prefs::Set("Language", language); };
}

TEST_F(VersionsTest, TheNewestOfPackageCacheAndServerRuns) {
    EXPECT_EQ(Launch(), "2 2 2");
    EXPECT_EQ(ClientConfig::MainFrame_Version, 21003);

    EXPECT_EQ(Launch(), "2 2 2");
    EXPECT_EQ(RequestsFor(".bytes"), 0);

    Install(3);
    EXPECT_EQ(Launch(), "3 3 3");
    EXPECT_EQ(RequestsFor(".bytes"), 0);
    EXPECT_FALSE(fs::exists(data / cachedScripts));

    Publish(4);
    EXPECT_EQ(Launch(), "4 4 4");
    EXPECT_EQ(Claimed(), "4 4 4");
    for (const char* file : {"HotFixProjectDll.4.bytes", "Meta.bytes?4", "Locale_English.bytes?4"}) {
        EXPECT_GT(RequestsFor(file), 0) << "a cache must tell the releases apart by " << file;
    }
}

TEST_F(VersionsTest, WhatIsLostIsFetchedAgainAndNothingElse) {
    Launch();
    for (const fs::path file : {cachedScripts, "Config/Common/Meta.bytes", "Config/Common/Locale_English.bytes"}) {
        End();
        ASSERT_TRUE(fs::remove(data / file));
        EXPECT_EQ(Launch(), "2 2 2") << file;
        EXPECT_EQ(RequestsFor(".bytes"), RequestsFor(file.stem().string())) << file;
    }
}

TEST_F(VersionsTest, ABrokenOrLostVersionFileVouchesForNoDownload) {
    for (const char* text : {"", "[]", R"({"meta_version": "two"})"}) {
        Publish(2);
        ASSERT_EQ(Launch(), "2 2 2");
        data.Write("VersionInfo.bytes", text);
        Publish(1);
        EXPECT_EQ(Launch(), "1 1 1") << text;
    }
    Publish(2);
    ASSERT_EQ(Launch(), "2 2 2");
    fs::remove(data / "VersionInfo.bytes");
    Publish(1);
    EXPECT_EQ(Launch(), "1 1 1");
}

TEST_F(VersionsTest, AnotherLanguageIsFetchedAndOneThatTheServerLacksIsEnglish) {
    Launch();
    EXPECT_EQ(Launch(Choose("German")), "2 2 2");
    EXPECT_EQ(Language::GetContent("language"), "German");

    for (const char* language : {"French", "../../secret"}) {
        EXPECT_EQ(Launch(Choose(language)), "2 2 2");
        EXPECT_EQ(Language::GetContent("language"), "English");
        EXPECT_EQ(RequestsFor("Locale"), 0);
    }

    Publish(3);
    EXPECT_EQ(Launch(), "3 3 3");
    EXPECT_EQ(Launch(Choose("German")), "3 3 3");
}

TEST_F(VersionsTest, TextsThatALanguageHadBeforeNeverCountAsNewer) {
    Launch(Choose("German"));
    Publish(3);
    EditOnlineVersions("English,German", "English");
    EXPECT_EQ(Launch(), "3 3 3");
    EXPECT_EQ(Language::GetContent("language"), "English");
    EditOnlineVersions("English", "English,German");
    EXPECT_EQ(Launch(), "3 3 3");
    EXPECT_EQ(Language::GetContent("language"), "German");

    Launch(Choose("English"));
    Install(4);  // has newer texts, and the next download notes that
    Publish(4);
    EditOnlineVersions(R"("meta_version": "4")", R"("meta_version": "5")");
    EXPECT_EQ(Launch(), "4 4 4");
    EXPECT_EQ(Launch(Choose("German")), "4 4 4");
}

TEST_F(VersionsTest, WithoutTheServerTheCachedRoadIsTaken) {
    Launch();
    SetFault("", Fault::BadRequest);
    Begin();
    StepUntil([&] { return RequestsFor("android_config") > 0; });
    EXPECT_EQ(Settle(0.01f), "2 2 2");
    EXPECT_EQ(RequestsFor(".bytes"), 0);
}

TEST_F(VersionsTest, AnUnusableOnlineFileIsAskedForAgainAndNeverCached) {
    Launch();
    const std::string good = data.Read("ConfigCache.txt");
    int troubles = 0;
    const auto counter =
        LaunchReport::onNote.Add([&](auto& note) { troubles += note.kind == LaunchNote::Kind::Trouble; });

    for (const char* text : {"<html>", "[]", "{}", R"({"google_play": {"76": {}}})", R"({"google_play": 1})",
                             R"({"google_play": {"default": {"meta_version": "99999999999999999999"}}})",
                             R"({"google_play": {"default": {"hotfixDll_version": "2/../x"}}})"}) {
        troubles = 0;
        online.Write("Config/android_config", text);
        Begin();
        StepUntil([&] { return troubles > 0; });
        EXPECT_EQ(data.Read("ConfigCache.txt"), good) << text;
        EXPECT_THAT(PreLoadView::ProgressText(), HasSubstr("Trying again")) << text;
    }
    Publish(3);
    const double failedAt = engine::Clock::Now();
    for (int frame = 0; frame < 49; ++frame) Step(0.1f);
    EXPECT_EQ(RequestsFor("android_config"), 1);
    Step(0.1f);
    EXPECT_EQ(Settle(), "3 3 3");
    EXPECT_NEAR(engine::Clock::Now() - failedAt, 5, 0.001);
}

TEST_F(VersionsTest, TheBuildsOwnEntryCountsBeforeTheDefault) {
    Launch();
    DownloadVersionStep::ParseConfig(*ParseJsonObject(R"({"google_play": {
        "default": {"meta_version": "8"},
        "77": {"meta_version": "9", "minVer": "1.0.0", "minHotfixVer": "1.2.3", "mainFrameVer": "2.10",
               "redirectLoginIp": true, "loginIp": "http://gate/"}}})"));
    EXPECT_EQ(ClientConfig::metaVersion, "9");
    EXPECT_EQ(ClientConfig::hotfixVersion, "0");
    EXPECT_EQ(ClientConfig::minVersionNum, 10203);
    EXPECT_EQ(ClientConfig::mainFrameVer, 0);
    EXPECT_EQ(ClientConfig::HotFixDll_CRC32, 0u);
    EXPECT_EQ(ClientConfig::PRELOGIN_IP(), "http://gate/");
    EXPECT_THAT(ClientConfig::supportLanguages, testing::Optional(testing::IsEmpty()));
}

TEST_F(VersionsTest, ThereIsNoWayPastTheUpdatePromptWhichSpeaksThePhonesLanguage) {
    EditOnlineVersions(R"("minVer": "1.0.0")", R"("minVer": "1.0.1")");
    std::vector<std::string> opened;
    const auto browser = engine::Application::onOpenUrl.Add([&](auto url) { opened.emplace_back(url); });
    EXPECT_EQ(Launch(Choose("German")), "public3309");
    EXPECT_EQ(Language::GetContent("language"), "German");
    EXPECT_EQ(PressOk(), "public3309");
    EXPECT_EQ(PressOk(), "public3309");
    EXPECT_THAT(opened, testing::ElementsAre("https://store.example/game", "https://store.example/game"));
}

TEST_F(VersionsTest, AFailedDownloadShowsItsCodeAndOkTriesAgain) {
    for (const auto& [file, error] :
         {std::pair{"HotFix", "Error 10004"}, {"Meta", "Error 10014"}, {"Locale", "Error 10011"}}) {
        End();
        fs::remove_all(data / "Config");
        SetFault(file, Fault::BreaksOff);
        EXPECT_THAT(Launch(), HasSubstr(error));
        EXPECT_THAT(PressOk(), HasSubstr(error));
        EXPECT_THAT(PressOk(), HasSubstr(error));
        SetFault("", Fault::None);
        EXPECT_EQ(PressOk(), "2 2 2");
    }
}

TEST_F(VersionsTest, OneOfTwoAddressesIsEnough) {
    SetFault("res/Config/Common/Meta", Fault::BadRequest);
    fs::remove(online / "Config/Common/Locale_English.bytes");
    EXPECT_EQ(Launch(), "2 2 2");

    // Only the release's login centre has a second one.
    Publish(3);
    EditOnlineVersions(R"("minVer")", R"("redirectLoginIp": true, "loginIp": "http://127.0.0.1:1/api/", "minVer")");
    SetFault("", Fault::None);
    fs::remove(online / "Config/Common/Meta.bytes");
    EXPECT_THAT(Launch(), HasSubstr("Error 10014"));
    EXPECT_EQ(RequestsFor("client/res/Config/Common"), 0);
}

TEST_F(VersionsTest, AFailedSaveShowsItsCodeAndKeepsTheVersion) {
    struct Case {
        const char *file, *error, *claimed;
    };
    for (const auto& [file, error, claimed] : {Case{cachedScripts, "Error 10005", "1 1 1"},
                                               {"Config/Common/Meta.bytes", "Error 10015", "2 1 1"},
                                               {"Config/Common/Locale_English.bytes", "Error 10012", "2 2 1"}}) {
        End();
        fs::remove_all(data / "Config");
        fs::remove(data / "VersionInfo.bytes");
        data.Write(fs::path(file) / "in the way", "");
        EXPECT_THAT(Launch(), HasSubstr(error));
        EXPECT_EQ(Claimed(), claimed);
        fs::remove_all(data / file);
        EXPECT_EQ(PressOk(), "2 2 2");
    }
}

TEST_F(VersionsTest, ALaunchNeedsNoFolderForItsLogsAndTellsOfOneForItsFiles) {
    for (const char* folder : {"Log", "Config"}) data.Write(folder, "in the way");
    EXPECT_THAT(Launch(), HasSubstr("Error 10005"));
    fs::remove(data / "Config");
    EXPECT_EQ(PressOk(), "2 2 2");
}

TEST_F(VersionsTest, ALaunchNeedsNoKeyForWhatItKeeps) {
    Launch();
    End();
    fs::remove(data / engine::Prefs::keyFileName);
    fs::create_directory(data / engine::Prefs::keyFileName);
    EXPECT_EQ(Launch(), "2 2 2");
}

std::string TextsInFrench() {
    return std::string(engine::AsText(ConfigFormatter::SerializeLocale({{"French", {{"release", "9"}}}})));
}

TEST_F(VersionsTest, UselessCachedTextsAreReplacedAndTheirErrorEndsWithTheLaunch) {
    Launch();
    for (const std::string& useless : {std::string("damaged"), TextsInFrench()}) {
        data.Write("Config/Common/Locale_English.bytes", useless);
        EXPECT_EQ(Launch(), ErrorCode::error_code_load_local_locale);
        StepUntil([&] { return entries == 1; });
        EXPECT_EQ(SettleTables(), "2 2 2");
    }
}

TEST_F(VersionsTest, ADownloadWithoutTablesOrTextsForTheGameCountsAsNeverMade) {
    const Bytes noTables = WriteTableFile({}, TableGeneration::Second);
    for (const fs::path folder : {"Config/Common", "qrv2/client/res/Config/Common"}) {
        online.Write(folder / "Meta.bytes", engine::AsText(noTables));
        online.Write(folder / "Locale_English.bytes", TextsInFrench());
    }
    EXPECT_THAT(Launch(), HasSubstr("Error 10014"));
    PreLoadView::PressOk();
    EXPECT_EQ(SettleTables(), "2 1 1");
    EXPECT_EQ(Claimed(), "2 1 1");
    Publish(2);
    EXPECT_EQ(Launch(), "2 2 2");
}

TEST_F(VersionsTest, DamagedTablesAreFetchedAgainAndThenThePackagedOnesAreTaken) {
    Launch();
    data.Write("Config/Common/Meta.bytes", "damaged");
    EXPECT_THAT(Launch(), HasSubstr("Error 10014"));
    PreLoadView::PressOk();
    EXPECT_EQ(SettleTables(), "2 2 2");

    data.Write("Config/Common/Meta.bytes", "damaged");
    SetFault("Meta.bytes", Fault::BadRequest);
    EXPECT_THAT(Launch(), HasSubstr("Error 10014"));
    PreLoadView::PressOk();
    EXPECT_THAT(SettleTables(), HasSubstr("Error 10014"));
    PreLoadView::PressOk();
    EXPECT_EQ(SettleTables(), "2 1 2");
    SetFault("", Fault::None);

    Publish(3);
    for (const char* address : {"", "qrv2/client/res/"}) {
        online.Write(std::string(address) + "Config/Common/Meta.bytes", "damaged");
    }
    EXPECT_THAT(Launch(), HasSubstr("Error 10014"));
    PreLoadView::PressOk();
    EXPECT_EQ(SettleTables(), "3 1 3");
    EXPECT_EQ(Claimed(), "3 1 3");
    EXPECT_EQ(entries, 1);

    Publish(3);
    EXPECT_EQ(Launch(), "3 3 3");
    EXPECT_THAT(data.Read("Log/Log/runtime.txt"), Not(HasSubstr("Parse meta error:")));
}

// Each run is a process of its own, so that it can really be killed.
class KillTest : public LaunchFixture {
protected:
    KillTest() { AddGameTypes(); }  // once, and not in each child

    // Dies at the nth report of a stage, or just before the nth write of the version file. False: there are fewer.
    bool LaunchAndDieAt(int moment) {
        return InChild([&] {
                   const auto pass = [&] {
                       if (--moment == 0) raise(SIGKILL);
                   };
                   const auto notes = LaunchReport::onNote.Add([&](auto&) { pass(); });
                   Subscription writes;
                   Launch([&] {
                       writes = OutputLogger::NewEntry.Add([&](auto& entry) {
                           if (entry.Message.starts_with("SaveLocalVersion:")) pass();
                       });
                   });
               }) == SIGKILL;
    }

    // What runs, and what the versions claim.
    std::string LaunchAndTell() {
        std::filesystem::remove(data / "told");
        InChild([&] {
            const std::string running = Launch();
            data.Write("told", running + " as " + Claimed());
        });
        return data.Read("told");
    }

    static int InChild(const std::function<void()>& work) {
        const pid_t child = fork();
        if (child == 0) _exit(engine::Guarded(work) ? 0 : 1);
        int status = 0;
        waitpid(child, &status, 0);
        return WIFSIGNALED(status) ? WTERMSIG(status) : 0;
    }
};

TEST_F(KillTest, AfterAKillAtAnyStepTheNextStartHasOneRelease) {
    int moment = 1;
    for (; LaunchAndDieAt(moment); ++moment) {
        EXPECT_EQ(LaunchAndTell(), "2 2 2 as 2 2 2") << moment;
        for (const char* name : {"Config", "VersionInfo.bytes", "ConfigCache.txt"}) fs::remove_all(data / name);
    }
    EXPECT_EQ(moment, 1 + 12 + 6);
}

// The hard case: nothing newer is there to write over what the kill has left.
TEST_F(KillTest, NoFileRunsUnderAnothersVersionWhenTheServerTakesTheReleaseBack) {
    constexpr int firstWrite = 10;
    for (int moment = firstWrite; LaunchAndDieAt(moment); ++moment) {
        Publish(1);
        const std::string told = LaunchAndTell();
        ASSERT_EQ(told.size(), 14u) << told;
        EXPECT_EQ(told.substr(0, 5), told.substr(9)) << moment;
        for (const char* name : {"Config", "VersionInfo.bytes"}) fs::remove_all(data / name);
        Publish(2);
    }
}

}  // namespace
}  // namespace game
