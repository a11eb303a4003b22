#include "platform/android/AndroidUtil.h"

#include "collections/Singleton.h"
#include "engine/device/AndroidTable.h"
#include "engine/device/Application.h"
#include "engine/scene/World.h"
#include "platform/PlatformTypes.h"
#include "platform/android/AndroidStandIn.h"
#include "platform/android/NativeCaller.h"
#include "platform/android/NativeCenter.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using engine::AndroidError;
using engine::AndroidTable;

class AndroidUtilTest : public support::EngineTest {
protected:
    ~AndroidUtilTest() override { Singletons::EndAll(); }

    static constexpr std::string_view util = AndroidUtil::utilClass;
    AndroidTable& table = engine::Android::Table();
    support::LogCapture log;
};

TEST_F(AndroidUtilTest, AFailedUtilityCallIsLoggedAndGivesTheDefault) {
    table.Answer(util, "GetScreenWidth", "wide");
    EXPECT_EQ(AndroidUtil::GetScreenWidth(), 0);
    EXPECT_EQ(AndroidUtil::readUUID(), "");
    EXPECT_FALSE(AndroidUtil::PlayServiceCheck2());
    EXPECT_EQ(AndroidUtil::ReadStreamingAsset("a", true), std::nullopt);
    EXPECT_EQ(AndroidUtil::ListPackageFiles("a"), std::nullopt);
    EXPECT_EQ(AndroidUtil::GetStatic(util, "assetManager"), nullptr);
    AndroidUtil::ForceQuitApp();
    EXPECT_THAT(log.Lines(), SizeIs(7));
}

TEST_F(AndroidUtilTest, PassesArgumentsInOrderAndTakesNoneForEmpty) {
    table.Answer(util, "tryRequestPermission");
    AndroidUtil::TryRequestPermission("camera", 3, "title", "content", "ok");
    EXPECT_THAT(table.Calls().back().arguments, ElementsAre("camera", 3, "title", "content", "ok"));

    table.Answer(util, "GetSimISOCountryCode");
    EXPECT_EQ(AndroidUtil::GetSimISOCountry(), "");
    table.Answer(util, "GetSimISOCountryCode", "de");
    EXPECT_EQ(AndroidUtil::GetSimISOCountry(), "DE");

    table.SetField(util, "assetManager", table.Class("Assets"));
    table.Answer("Assets", "list", MakeRef<engine::List>(std::vector<Value>{"a", "b"}));
    EXPECT_THAT(AndroidUtil::ListPackageFiles("Config"), Optional(ElementsAre("a", "b")));
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(AndroidUtilTest, FailuresOfTheActivityReachTheCaller) {
    EXPECT_THROW(AndroidUtil::GetPackageName(), AndroidError);
    EXPECT_THROW(AndroidUtil::SupportGooglePlayGame(), AndroidError);
    table.Answer(AndroidTable::activity, "getPackageManager", table.Class("Packages"));
    EXPECT_FALSE(AndroidUtil::SupportGooglePlayGame());
    table.Answer("Packages", "getLaunchIntentForPackage", table.Class("Intent"));
    EXPECT_TRUE(AndroidUtil::SupportGooglePlayGame());

    table.Answer(AndroidTable::activity, "getPreferences", table.Class("Preferences"));
    table.Answer("Preferences", "edit");
    EXPECT_THROW(AndroidUtil::SetSharedPreference("key", "value"), AndroidError);
    table.Answer("Preferences", "edit", table.Class("Editor"));
    table.Answer("Editor", "putString");
    table.Answer("Editor", "commit", false);
    AndroidUtil::SetSharedPreference("key", "value");
    EXPECT_THAT(table.CallsOf("putString").at(0).arguments, ElementsAre("key", "value"));
    EXPECT_EQ(table.Calls().back().method, "commit");
}

TEST_F(AndroidUtilTest, NativeCenterAsksForItsObjectUntilItHasOne) {
    auto* center = engine::World::Create()->Add<NativeCenter>();
    EXPECT_THROW(center->GetScreenTopMargin(), AndroidError);

    InstallAndroidStandIn();
    table.ClearCalls();
    table.Answer("android.graphics.Rect", "height", 1200);
    AddPlatformTypes();
    engine::Domain domain;
    domain.AddListedTypes();
    support::CompileScript(domain, R"(
        void Use() {
            NativeCaller::CopyTextToClipboard("copied");
            Check(NativeCenter::Instance().AndroidPasteContentFormClipBoard() == "copied");
            Check(NativeCenter::Instance().GetScreenTopMargin() == 0);
            Check(NativeCaller::GetKeyboardHeight() == 720);
        })");
    EXPECT_EQ(support::FailureOf([&] { support::CallScript(domain, "Use"); }), "");
    EXPECT_THAT(table.CallsOf("GetInstance"),
                ElementsAre(Field(&AndroidTable::Record::arguments, ElementsAre("Native"))));
}

TEST_F(AndroidUtilTest, TheMainActivityIsCalledOnAndroidOnly) {
    table.Answer("com.veyra.QRV.gp.MainActivity", "channel", "store");
    EXPECT_EQ(CallMainActivityMethod::CallString("channel", {1}), "store");
    engine::Application::platform = engine::Platform::Other;
    EXPECT_EQ(CallMainActivityMethod::CallString("channel"), "");
    engine::Application::platform = engine::Platform::Android;
    EXPECT_THAT(table.Calls(), SizeIs(1));
}

}  // namespace
}  // namespace game
