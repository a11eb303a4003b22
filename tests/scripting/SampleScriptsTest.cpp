#include "boot/GameRun.h"
#include "chat/logic/ChatSocket.h"
#include "engine/device/Prefs.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "loopback/LocalServices.h"
#include "loopback/world/Fields.h"
#include "platform/android/AndroidStandIn.h"
#include "platform/sdk/SdkStandIn.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "support/Folders.h"
#include "support/LogCapture.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <boost/asio/ip/tcp.hpp>

#include <chrono>
#include <thread>

namespace game {
namespace {

using testing::ElementsAre;

// The whole game, with the default content and the local servers.
class SampleScriptsTest : public testing::Test {
protected:
    SampleScriptsTest() {
        services.Deploy();
        InstallAndroidStandIn();
        InstallSdkStandIn();
    }

    // What the scripts have logged, without the call stacks and the chat, which goes at its own pace.
    std::vector<std::string> Said() const {
        std::vector<std::string> said;
        for (const std::string& line : log.Lines()) {
            if (line.starts_with("Chat: ")) continue;
            if (const size_t stack = line.find("\nat "); stack != line.npos) said.push_back(line.substr(0, stack));
        }
        return said;
    }

    // Frames take no time, so that no time-out depends on the machine's speed.
    testing::AssertionResult PlayUntil(std::string_view text, int times = 1) {
        const auto holdsText = [&](const std::string& line) { return line.find(text) != line.npos; };
        const auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (std::ranges::count_if(log.Lines(), holdsText) < times) {
            if (std::chrono::steady_clock::now() > limit)
                return testing::AssertionFailure() << testing::PrintToString(log.Lines());
            run->TheEngine().Step(0);
            std::this_thread::yield();
        }
        return testing::AssertionSuccess();
    }

    support::TemporaryFolder data;
    support::LogCapture log;
    loopback::LocalServices services{support::ContentFolder() / "online"};
    std::optional<GameRun> run{std::in_place, support::ContentFolder(), data.Path()};
};

TEST_F(SampleScriptsTest, LogsInAndShowsTheGiftInThePlayersLanguage) {
    engine::Prefs::Set("Language", "German");
    run->Launch();
    ASSERT_TRUE(PlayUntil("Ein Geschenk"));
    run.reset();
    EXPECT_THAT(Said(), ElementsAre("The scripts have started.", "Logged in as player 1001.", "Entered the game.",
                                    "Asking for a gift.", testing::EndsWith(" Nahrung. Du hast 1 davon."),
                                    "The scripts say goodbye."));
    EXPECT_THAT(log.Lines(), testing::Each(testing::Not(testing::HasSubstr("The scripts lack"))));
}

TEST_F(SampleScriptsTest, LogsInToTheChatAndIsAnswered) {
    run->Launch();
    ASSERT_TRUE(PlayUntil("Chat: [OAK]Player 1001:Hello, everybody!"));
    ASSERT_TRUE(PlayUntil("Chat: [OAK]Mira:Hello, Player 1001!"));
}

TEST_F(SampleScriptsTest, ABreakLosesNothingAndALostSessionLeadsToANewLogin) {
    services.game.CutLinkAtNextRequest();
    run->Launch();
    ASSERT_TRUE(PlayUntil("The session is resumed."));
    ASSERT_TRUE(PlayUntil("A gift has arrived"));
    ASSERT_TRUE(PlayUntil("The content is checked"));
    EXPECT_EQ(services.game.GiftsGiven(), 1);

    services.game.ForgetSession();
    ASSERT_TRUE(PlayUntil("can't be reached")) << "a server that keeps hanging up is left in peace for a while";
    run->TheEngine().Step(3);
    ASSERT_TRUE(PlayUntil("The session is over."));
    run->TheEngine().Step(3);
    ASSERT_TRUE(PlayUntil("You own 2"));
    EXPECT_EQ(services.account.RequestsFor("login").size(), 2u);
    ASSERT_TRUE(PlayUntil("The content is checked", 2));
}

TEST_F(SampleScriptsTest, GivesWayToAnotherDeviceOfThePlayer) {
    run->Launch();
    ASSERT_TRUE(PlayUntil("A gift has arrived"));
    ASSERT_TRUE(PlayUntil("Chat: logged in"));

    constexpr uint16_t enterRequest = 1;
    const engine::Bytes entry =
        loopback::GameFrame{enterRequest, loopback::FieldWriter().Text(1, "another login").Take()}.Encode();
    boost::asio::ip::tcp::iostream device("127.0.0.1", std::to_string(services.game.Port()));
    device << engine::AsText(entry) << std::flush;
    ASSERT_TRUE(PlayUntil("Another device plays this account."));
    run->TheEngine().Step(3);
    run->TheEngine().Step(20);
    EXPECT_EQ(services.account.RequestsFor("login").size(), 1u);
    EXPECT_FALSE(ChatSocket::instance().client);
}

TEST_F(SampleScriptsTest, AServerThatNeverAnswersIsLeftForTheOneThatTheNextLoginNames) {
    std::atomic<bool> asked = false;
    const loopback::GameServer silent([&](auto&, auto&) { asked = true; });
    const loopback::AccountServer account([&](int) {
        return loopback::AccountServer::Servers{
            fmt::format("127.0.0.1|{}", asked ? services.game.Port() : silent.Port()), services.chat.Port()};
    });
    ASSERT_TRUE(loopback::LocalServices::Join(account.Port()));
    run->Launch();
    ASSERT_TRUE(PlayUntil("Logged in"));
    while (!asked) run->TheEngine().Step(0);
    run->TheEngine().Step(15);
    ASSERT_TRUE(PlayUntil("can't be reached"));
    run->TheEngine().Step(2);
    EXPECT_TRUE(PlayUntil("Entered the game."));
}

TEST_F(SampleScriptsTest, ALevelIsDecidedOnItsLastPageOnly) {
    run->Launch();
    ASSERT_TRUE(PlayUntil("A gift has arrived"));
    const auto isDecided = [] { return HotFixUtilHelper::InvokeMethod("Views.puzzle", "IsDecided").As<bool>(); };
    HotFixUtilHelper::SetField("Views.puzzle.Options", "level", 18);
    HotFixUtilHelper::InvokeMethod("Views.puzzle", "Open");
    ZEraseRuntimeData& play = ZEraseManager::Instance().eraseController->eraseRuntime();
    play.goal->DebugFinshGoal();
    EXPECT_FALSE(isDecided());
    play.End();
    play.NextPage();
    EXPECT_FALSE(isDecided());
    play.goal->DebugFinshGoal();
    EXPECT_TRUE(isDecided());
    play.LoadPage(0);
    play.goal->DebugFinshGoal();
    HotFixUtilHelper::InvokeMethod("Views.puzzle", "Close");
    EXPECT_TRUE(PlayUntil("Level 18 is lost"));
}

}  // namespace
}  // namespace game
