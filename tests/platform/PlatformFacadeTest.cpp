#include "PlatformTest.h"
#include "collections/ILDictionary.h"
#include "config/Language.h"
#include "engine/device/Application.h"
#include "engine/script/Adaptor.h"
#include "engine/time/Timer.h"
#include "net/game/NetFacade.h"
#include "platform/GameMessageManager.h"
#include "support/Scripts.h"

namespace game {
namespace {

using namespace testing;
using PlatformFacadeTest = PlatformTest;

TEST_F(PlatformFacadeTest, HasNoPlatformWithoutAFactoryAndKnowsTheFirstStart) {
    EXPECT_TRUE(Facade().active().isAppFirstStartup());
    Restart();
    EXPECT_FALSE(Facade().active().isAppFirstStartup());

    PlatformFacade::DestroyInstance();
    EXPECT_THROW(Facade().Verify(), std::logic_error);
}

TEST_F(PlatformFacadeTest, TheSdksAccountIsNoBinding) {
    ClientConfig::bindPlatforms = {"11", "11"};
    EXPECT_FALSE(Facade().HasBindedAccount());
    EXPECT_FALSE(Facade().HasBindPlatform("1"));
    ClientConfig::bindPlatforms.push_back("1");
    EXPECT_TRUE(Facade().HasBindedAccount());
    EXPECT_TRUE(Facade().HasBindPlatform("1"));
}

TEST_F(PlatformFacadeTest, AFailureMayBeAKeyOfTheLocalisedTexts) {
    Language::Texts texts;
    texts.Add("pay_failed", "No luck");
    Language::SetTexts(std::move(texts));
    const PlatformFacade::ResponseMessage message(false, Level::Fatal, "pay_failed", true);
    EXPECT_EQ(message.error(), "No luck");
    EXPECT_EQ(message.data(), "");
}

struct TestPayAdaptor : engine::Adaptor<ITestPlatformPay> {
    void Pay(const PlatformFacade::PayData& data) override { Implement("Pay", data); }
    void OnPayComplete(Ref<engine::Map> reply) override { Implement("OnPayComplete", reply); }
};

TEST_F(PlatformFacadeTest, ScriptsLogInPayAndCallTheSdk) {
    engine::Domain domain;
    domain.AddListedTypes();
    domain.AddBase<ITestPlatformPay, TestPayAdaptor>();
    support::CompileScript(domain, R"(
        string told;
        class Till : Base::ITestPlatformPay {
            void Pay(const PlatformFacade::PayData@ data) {
                told += data.productId;
                DevPlatformHelper::SetCallback();
            }
        }
        void OnPaid(const PlatformFacade::ResponseMessage@ message) { told += message.succ ? " paid " : " failed "; }
        void OnLogin(const string&in result) { told = result; }
        string Told() { return told; }
        void Use() {
            PlatformFacade::PayData data;
            data.productId = "gems";
            PlatformFacade::instance().SetTestPlatformPayImp(Till());
            PlatformFacade::instance().Pay(data, OnPaid);
            PlatformFacade::instance().Pay(data, OnPaid);
            Check(told == "gems paid  paid ");

            List tags = {"vip"};
            Check(PlatformFacade::GetConfig(null, null) is null);
            Map@ metadata = PlatformFacade::GetConfig(null, tags)["elva-custom-metadata"];
            Check(metadata.Has("elva-tags"));

            SDKManager::Instance().SDKSubmitRoleInfo("a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k", "l", "m",
                                                     "n", "o", "p", 17, "r", "s", "t");
            SDKManager::Instance().SendData("ShowToast", {"hello"});
            Check(SDKForAndroid().SDKOS() == "Android");

            SdkLogin::SDKToken = "secret";
            PlatformFacade::instance().loginNew(OnLogin);
            told = "";
        })");
    ASSERT_EQ(support::FailureOf([&] { support::CallScript(domain, "Use"); }), "");
    EXPECT_THAT(
        Android().CallsOf("SDKSubmitRoleInfo").at(0).arguments,
        ElementsAre("a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k", "l", "m", "n", "o", "p", 17, "r", "s", "t"));
    EXPECT_THAT(Android().CallsOf("ShowToast").at(0).arguments, ElementsAre("hello"));
    ASSERT_TRUE(Await([&] { return support::CallScript(domain, "Told") != ""; }));
    EXPECT_THAT(support::CallScript(domain, "Told").ToText(), HasSubstr("game|1"));
}

TEST_F(PlatformFacadeTest, TheSocketReportsToAnalyticsAndAPauseEndsThePaymentsTimer) {
    engine::World::Create()->Add<GameMessageManager>();
    GameMessageManager::Instance()->OnInit();
    NetFacade::instance().onSocketErrorEvent("broken");
    NetFacade::instance().onSocketBILogEvent("slow");
    EXPECT_THAT(events, ElementsAre("ErrorLog", "InfoLog"));

    engine::Timer::Schedule(ClientConfig::payHandler(), 60, [] {});
    engine::Application::Focus(false);
    EXPECT_TRUE(ClientConfig::payHandler().Active());
    engine::Application::Pause(true);
    EXPECT_FALSE(ClientConfig::payHandler().Active());
}

}  // namespace
}  // namespace game
