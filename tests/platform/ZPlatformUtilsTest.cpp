#include "platform/ZPlatformUtils.h"

#include "collections/Singleton.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/time/Clock.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace std::chrono_literals;
using engine::Application;
using engine::Clock;
using engine::device;

class ZPlatformUtilsTest : public support::EngineTest {
protected:
    ~ZPlatformUtilsTest() override {
        Singletons::EndAll();
        device = {};
        engine::screen = {};
        Application::language = engine::Language::English;
    }

    ZPlatformUtils& utils = ZPlatformUtils::Instance();
};

TEST_F(ZPlatformUtilsTest, KnowsLanguagesByTheirExactCode) {
    for (const auto& [system, code] : {std::pair("id", "IN"), {"nl", "DU"}, {"DE", "EN"}, {"", "EN"}}) {
        EXPECT_EQ(ZPlatformUtils::SystemLangToLanguageCode(system), code);
    }
    Application::language = engine::Language::ChineseTraditional;
    EXPECT_EQ(utils.GetSystemLanguage(), "CH");
    Application::language = engine::Language::Spanish;
    EXPECT_EQ(utils.GetSystemLanguage(), "EN");
}

TEST_F(ZPlatformUtilsTest, ItsIdentifierOutlastsARestart) {
    const std::string id = utils.GetUUID();
    EXPECT_THAT(id, testing::MatchesRegex("[a-z]{4}"));
    RestartEngine();
    EXPECT_EQ(utils.GetUUID(), id);
}

TEST_F(ZPlatformUtilsTest, TellsTheZoneInWholeHours) {
    for (const auto& [offset, text] : {std::pair(330min, "UTC+5"), {-210min, "UTC-3"}, {0min, "UTC+0"}}) {
        Clock::SetZone(offset);
        EXPECT_EQ(utils.GetTimeZone(), text);
    }
}

TEST_F(ZPlatformUtilsTest, ReadsTheDevice) {
    device.addresses = {"10.0.0.1", "10.0.0.2", "fe80::1"};
    device.drives = {{"/data", 0, 5}, {"/", 0, 1025}};
    engine::screen.width = 1125;
    engine::screen.height = 2436;
    EXPECT_EQ(utils.GetIpAddress(), "10.0.0.2");
    EXPECT_EQ(utils.GetFileSystemFreeSize(), 2);
    EXPECT_EQ(utils.GetSafeArea(), engine::Rect(0, 100, 1125, 2236));
}

TEST_F(ZPlatformUtilsTest, AMailsTextCannotAddFields) {
    std::string opened;
    const auto listening = Application::onOpenUrl.Add([&](std::string_view url) { opened = url; });
    utils.SendEmail("1 + 1", "a&cc=b", "help@example.org");
    EXPECT_THAT(opened, testing::StrCaseEq("mailto:help@example.org?subject=1%20%2b%201&body=a%26cc%3db"));
}

}  // namespace
}  // namespace game
