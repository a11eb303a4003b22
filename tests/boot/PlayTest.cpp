// The program itself, on the default content.

#include "boot/LaunchFixture.h"
#include "engine/assets/Image.h"
#include "engine/core/io/Files.h"
#include "engine/text/Text.h"
#include "loopback/LocalServices.h"
#include "support/Folders.h"
#include "support/Programs.h"
#include "support/Scripts.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <csignal>

namespace {

using testing::HasSubstr;
using testing::Not;
namespace fs = std::filesystem;

class PlayTest : public testing::Test {
protected:
    // Sends Ctrl-C once the output holds the text. Returns the exit code, or -1 after a crash.
    int Play(std::vector<std::string> options, std::string_view interruptAt = "Running") {
        options.insert(options.begin(),
                       {support::ContentFolder().parent_path() / "bin/play", "--no-window", "--data", data.Path()});
        bool interrupted = false;
        const auto interrupt = [&](pid_t game, const std::string& soFar) {
            if (soFar.find(interruptAt) != std::string::npos && !std::exchange(interrupted, true)) kill(game, SIGINT);
        };
        support::Ended ended = support::RunProgram(std::move(options), interrupt);
        output = std::move(ended.output);
        return ended.code;
    }

    support::TemporaryFolder data;
    std::string output;
};

TEST_F(PlayTest, DownloadsOnceAndQuitsInOrderOnCtrlC) {
    EXPECT_EQ(Play({"--language", "French"}), 0) << output;  // which has no texts
    EXPECT_THAT(output, HasSubstr("HotFixProjectDll.2.bytes"));
    EXPECT_THAT(output, Not(HasSubstr("error")));
    EXPECT_THAT(data.Read("Log/Log/runtime.txt"), HasSubstr("Game End"));

    EXPECT_EQ(Play({"--offline"}), 0) << output;
    EXPECT_THAT(output, HasSubstr("waiting for the content server"));
    EXPECT_THAT(output, HasSubstr("version 2, cached"));
    EXPECT_THAT(output, Not(HasSubstr("downloaded")));

    EXPECT_EQ(Play({"--fail", "tables"}), 0) << output;
    EXPECT_THAT(output, HasSubstr("Error 10014"));
}

TEST_F(PlayTest, SaysWhenTheTablesCannotBeRead) {
    EXPECT_EQ(Play({"--fail", "bad-tables"}, "Logged in"), 0) << output;
    EXPECT_THAT(output, testing::AllOf(HasSubstr("Error 10014"), HasSubstr("version 1, packaged")));

    const support::TemporaryFolder content;
    fs::copy(support::ContentFolder(), content.Path(), fs::copy_options::recursive);
    for (const char* folder : {"", "online/", "online/qrv2/client/res/"}) {
        content.Write(std::string(folder) + "Config/Common/Meta.bytes", "damaged");
    }
    EXPECT_EQ(Play({"--content", content.Path()}, "never"), 1) << output;
    EXPECT_THAT(output, HasSubstr("in the trouble above"));
}

TEST_F(PlayTest, JoinsTheServersOfAnotherProcess) {
    const loopback::LocalServices services(support::ContentFolder() / "online");
    const std::string port = std::to_string(services.account.Port());
    for (const std::string player : {"1002", "2001"}) {
        EXPECT_EQ(Play({"--join", port, "--player", player, "--seconds", "100"}, "Mira:"), 0) << output;
        EXPECT_THAT(output, HasSubstr("Player " + player + ":Hello, everybody!"));
    }
    EXPECT_EQ(services.chat.RequestsFor(1700).size(), 2u);
}

TEST_F(PlayTest, AsksTheServersThatItsContentNames) {
    const loopback::LocalServices services(support::ContentFolder() / "online");
    const support::TemporaryFolder content;
    fs::copy(support::ContentFolder(), content.Path(), fs::copy_options::recursive);
    content.Write(
        "deployment.json",
        fmt::format(R"({{"client.CDN_DomainIP": "{}", "client.ExtranetGetIpsIP": "{}", {})", services.content.Url(),
                    services.account.Host(), content.Read("deployment.json").substr(1)));
    EXPECT_EQ(Play({"--content", content.Path()}, "Logged in"), 0) << output;
    EXPECT_THAT(services.content.Requests(), Not(testing::IsEmpty()));
    EXPECT_THAT(services.account.RequestsFor("login"), testing::SizeIs(1));
}

TEST_F(PlayTest, FailsUnlessTheScriptsWereEntered) {
    using Options = std::vector<std::string>;
    for (const auto& [options, text] : {std::pair{Options{"--frames", "1"}, "not entered"},
                                        {{"--fail", "sdk"}, "sdk_init_Failed"},
                                        {{"--fail", "update"}, "too old"}}) {
        EXPECT_EQ(Play(options), 1) << output;
        EXPECT_THAT(output, HasSubstr(text));
    }
}

TEST_F(PlayTest, ScriptsThatStartWhenItIsEndedHaveNotFailed) {
    const support::TemporaryFolder content;
    fs::copy(support::ContentFolder(), content.Path(), fs::copy_options::recursive);
    const auto endless =
        support::ScriptPackage({{"Main.as", "namespace ClientStateManager { void Start() { while (true) {} } }"}});
    content.Write("online/qrv2/client/res/Config/Android/HotFixProjectDll.2.bytes",
                  engine::AsText(LaunchFixture::Signed(endless, 2)));
    content.Write("online/Config/android_config",
                  engine::ReplaceAll(content.Read("online/Config/android_config"), "hotfixdll_crc32", "unread"));
    EXPECT_EQ(Play({"--content", content.Path()}, "Script entry"), 1) << output;
    EXPECT_THAT(output, testing::AllOf(HasSubstr("it was ended"), Not(HasSubstr("failed"))));
}

TEST_F(PlayTest, NothingThatItPrintsSteersTheTerminal) {
    EXPECT_EQ(Play({"--data", data / "\x1b[2J\xc2\x9b", "--frames", "1"}), 1) << output;
    EXPECT_THAT(output, HasSubstr("logs in"));
    for (const char* control : {"\x1b", "\xc2\x9b"}) EXPECT_THAT(output, Not(HasSubstr(control)));
}

TEST_F(PlayTest, SavesAPictureOfAViewWithItsOptions) {
    const auto picture = [&](std::vector<std::string> options) {
        options.insert(options.end(),
                       {"--show", "stage", "--fast", "--size", "90x160", "--picture", data.Path() / "a.png"});
        EXPECT_EQ(Play(options, "never"), 0) << output;
        EXPECT_THAT(output, Not(HasSubstr("error")));
        return engine::Image::Decode(engine::ReadFile(data.Path() / "a.png").value());
    };
    const engine::Image plain = picture({});
    EXPECT_EQ(plain.width, 90);
    EXPECT_EQ(plain.height, 160);
    EXPECT_TRUE(picture({}).pixels == plain.pixels);
    EXPECT_FALSE(picture({"--zoom", "1.5"}).pixels == plain.pixels);
}

TEST_F(PlayTest, EachSheetOfTheToolkitOpensWithoutAnError) {
    using Options = std::vector<std::string>;
    for (Options options : {Options{"--tab", "icons"}, {"--tab", "frames"}, {"--tab", "screens", "--press", "plain"}}) {
        options.insert(options.end(), {"--show", "widgets", "--fast", "--frames", "20"});
        EXPECT_EQ(Play(options, "never"), 0) << output;
        EXPECT_THAT(output, Not(HasSubstr("error")));
    }
}

TEST_F(PlayTest, PopupsAndRewardsRunAndAreCutShortWithoutAnError) {
    const std::pair<std::string, std::string> cases[] = {{"popups", "Castle,Expand,3 × Flying,Two seconds"},
                                                         {"styles", "EmitFlyToPunchUI,ExpandOnCenter,FlowDown"},
                                                         {"rewards", "Collect"}};
    for (const auto& [tab, buttons] : cases) {
        EXPECT_EQ(Play({"--show", "lists", "--tab", tab, "--press", buttons, "--fast", "--frames", "70"}, "never"), 0)
            << output;
        EXPECT_THAT(output, Not(HasSubstr("error")));
    }
}

TEST_F(PlayTest, ShowsAPuzzleLevelWithItsGuideAndLetsTheBotPlayThePreface) {
    EXPECT_EQ(Play({"--show", "puzzle", "--guide", "--fast", "--size", "90x160", "--picture", data.Path() / "a.png"},
                   "never"),
              0)
        << output;
    EXPECT_THAT(output,
                testing::AllOf(testing::HasSubstr("The guide shows a move"), Not(testing::HasSubstr("  error "))));

    EXPECT_EQ(Play({"--show", "story", "--level", "101", "--bot", "--fast", "--no-window"}, "never"), 0) << output;
    EXPECT_THAT(output, testing::HasSubstr("The story is "));
}

TEST_F(PlayTest, ShowsTheMapWithSceneryFromTheContentServer) {
    data.Write("Bundles/Map_465.bytes.bytes.tmp", "what was left of an older release's download");
    for (const std::string level : {"8", "5"}) {
        EXPECT_EQ(
            Play({"--show", "map", "--zoom", level, "--fast", "--size", "90x160", "--picture", data.Path() / "a.png"},
                 "never"),
            0)
            << output;
        EXPECT_THAT(output, Not(testing::ContainsRegex("error|warning")));
        EXPECT_EQ(fs::exists(data.Path() / "Bundles/Map_465.bytes.bytes"), level == "5");  // the block of the city
    }
}

TEST_F(PlayTest, ShowsTheCityUnlocksAreasAndMovesABuildingThere) {
    EXPECT_EQ(Play({"--show", "city", "--unlock", "19,26", "--select", "32,31", "--move", "28,20", "--confirm",
                    "--fast", "--size", "90x160", "--picture", data.Path() / "a.png"},
                   "never"),
              0)
        << output;
    EXPECT_THAT(output, HasSubstr("View city"));  // and when it was complete
    EXPECT_THAT(output, Not(testing::ContainsRegex("error|warning")));
}

TEST_F(PlayTest, OpensAPrivateChatOverTheMap) {
    EXPECT_EQ(
        Play({"--show", "chat", "--page", "talk", "--fast", "--size", "90x160", "--picture", data.Path() / "a.png"},
             "never"),
        0)
        << output;
    EXPECT_THAT(output, Not(testing::ContainsRegex("error|warning")));
}

TEST_F(PlayTest, TheMapsNodesComeAndChangeWithoutAnError) {
    EXPECT_EQ(Play({"--show", "map", "--x", "592", "--y", "630", "--fast", "--frames", "900"}, "never"), 0) << output;
    EXPECT_THAT(output, Not(testing::ContainsRegex("error|warning")));
}

TEST_F(PlayTest, EachViewCanBeQuitWhileItMoves) {
    for (const auto& [view, frames] : {std::pair{"city", "3"},
                                       {"map", "330"},
                                       {"battle", "200"},
                                       {"puzzle", "70"},
                                       {"story", "90"},
                                       {"opening", "90"},
                                       {"chat", "120"}}) {
        EXPECT_EQ(Play({"--show", view, "--fast", "--frames", frames}, "never"), 0) << output;
        EXPECT_THAT(output, Not(HasSubstr("error"))) << view;
    }
}

TEST_F(PlayTest, TellsTheStoryAndFightsTheBattleToItsEnd) {
    EXPECT_EQ(Play({"--show", "battle", "--bot", "--after", "30", "--fast", "--size", "90x160", "--picture",
                    data.Path() / "a.png"},
                   "never"),
              0)
        << output;
    EXPECT_THAT(output, HasSubstr("The battle is won, and 0 raiders are left"));
    EXPECT_THAT(output, Not(testing::ContainsRegex("error|warning")));
}

TEST_F(PlayTest, AnswersAFaultInTheOptionsWithALineAndCode2) {
    using Options = std::vector<std::string>;
    data.Write("file", "");
    for (const auto& [options, text] : {
             std::pair{Options{"--seconds"}, "--seconds needs a value"},
             {{"--picture", "--fast"}, "--picture needs a value"},
             {{"--size", "540"}, "--size needs WxH"},
             {{"--size", "0x960"}, "--size needs WxH"},
             {{"--zoom", "2"}, "there is no option --zoom"},
             {{"--picture", data.Path()}, "can't be written"},
             {{"--picture", data.Path() / "file/a.png", "--frames", "1"}, "file/a.png"},
             {{"--show", "nowhere"}, "there is no view \"nowhere\", only battle, chat, city, "},
             {{"--join", "1", "--player", "1002"}, "no game listens at port 1"},
             {{"--show", "stage", "--level", "3"}, "has no option --level"},
             {{"--show", "stage", "--zoom", "far"}, "--zoom needs a number"},
         }) {
        EXPECT_EQ(Play(options, "never"), 2) << output;
        EXPECT_THAT(output, HasSubstr(text));
    }
}

TEST_F(PlayTest, PrintsWhatScriptsCanUse) {
    EXPECT_EQ(Play({"--api", "erasegamefinish"}, "never"), 0) << output;
    EXPECT_THAT(output, HasSubstr("class GameEvents::EraseGameFinish : ZGameEvent {"));
    EXPECT_THAT(output, Not(HasSubstr("Vector3")));

    EXPECT_EQ(Play({"--api", "RemoveResult"}, "never"), 0) << output;
    EXPECT_THAT(output, HasSubstr("void RemoveResult(int clientId, int index);")) << "an overload is no default";

    EXPECT_EQ(Play({"--api", "appmain::on"}, "never"), 0) << output;
    EXPECT_THAT(output, HasSubstr("namespace AppMain { void OnApplicationQuit(); }"));
}

TEST_F(PlayTest, NamesADamagedFileAndNeverCrashes) {
    const std::pair<const char*, int> exitCodes[] = {
        {"deployment.json", 1},        {"Scenes/Launch.scene", 1},
        {"HotFixProjectDll.bytes", 1}, {"Timeline/PrefaceAnimationPanel.template", 0},
        {"VersionInfo.bytes", 0},      {"Config/Common/Locale_English.bytes", 0},
    };
    for (const auto& [file, exitCode] : exitCodes) {
        const support::TemporaryFolder content;
        fs::copy(support::ContentFolder(), content.Path(), fs::copy_options::recursive);
        content.Write("online/Config/android_config", R"({"google_play": {"default": {}}})");
        content.Write(file, "{ damaged");
        EXPECT_EQ(Play({"--content", content.Path()}), exitCode) << output;
        EXPECT_THAT(output, HasSubstr(file));
        EXPECT_THAT(output, Not(HasSubstr("Sanitizer")));
    }
}

}  // namespace
