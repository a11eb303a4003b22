#include "../PlatformTest.h"
#include "config/device/CountryManager.h"
#include "foundation/events/ZGameEventComponent.h"
#include "platform/sdk/SDKBase.h"
#include "platform/sdk/SdkEvents.h"
#include "platform/sdk/SdkStandIn.h"
#include "platform/sdk/ZSDKManager.h"
#include "platform/store/GoogleServices.h"
#include "support/LogCapture.h"

namespace game {
namespace {

using namespace testing;
using engine::World;
using SdkBridgesTest = PlatformTest;

TEST_F(SdkBridgesTest, InitialisesAndLogsInByCallbacksInLaterFrames) {
    for (const bool works : {true, false}) {
        Restart();
        InstallSdkStandIn({.initialises = works, .logsIn = works});
        SDKManager& sdk = *SDKManager::Instance();
        std::vector<bool> results;
        // The result comes in the second frame, so there is still time to listen after the manager
        // was created.
        const Subscription listening = sdk.OnSDKInitOver.Add([&](bool success) { results.push_back(success); });
        World::Call("Sdk", "OnEmailLoginFail", "nobody asked");
        Step();
        EXPECT_THAT(results, IsEmpty());
        Step();
        EXPECT_THAT(results, ElementsAre(works));

        sdk.SDKLogin([&](bool success, const std::string& reply) {
            results.push_back(success);
            EXPECT_EQ(reply.find("token") != reply.npos, success);
        });
        Step();
        // The login callback stays in place after its first answer, so a failure that comes later
        // reaches it as well.
        World::Call("Sdk", "OnEmailLoginFail", "later");
        EXPECT_THAT(results, ElementsAre(works, works, false));
    }
}

TEST_F(SdkBridgesTest, AFunnelEventBeginsWithTheClientsIdentity) {
    ClientConfig::userId = "user";
    // Too large for 32 bits. It travels as text, while the server number stays a number.
    ClientConfig::roleId = 5'000'000'000;
    ClientConfig::serverId = 3;
    SDKManager::Instance()->SendLoginFunnel(-1, 2, 4, "alliance", "event", "param", "account", "session", "log", "id");
    EXPECT_THAT(Android().Calls().back().arguments,
                ElementsAre(ClientConfig::appVersion(), "user", "5000000000", 3, -1, 2, 4, "alliance", "event", "param",
                            "account", "session", "log", "id"));
}

TEST_F(SdkBridgesTest, TheCrashReporterIsSetUpOnlyOnceItRuns) {
    for (const bool runs : {false, true}) {
        Android().ClearCalls();
        Android().Answer(SDKManager::crashReporterClass, "isInitialized", runs);
        SDKManager::Instance()->SetUpCrashReporter();
        // The flag converts to 0 or 1: no scene data before the reporter runs, and one entry once
        // it does.
        EXPECT_EQ(Android().CallsOf("addSceneData").size(), runs);
    }
    EXPECT_THAT(Android().Calls().back().arguments, ElementsAre("Country", CountryManager::systemCountry()));
}

TEST_F(SdkBridgesTest, EachBridgeHasItsOwnWayWithFailures) {
    // From here on the Java calls fail, though they are still recorded. The first two bridges pass
    // the failure on as an exception, and the others log it and carry on, SDKAppId with an empty
    // text.
    engine::Android::Use(nullptr);
    const support::LogCapture log;
    EXPECT_THROW(SDKManager::Instance()->GetCountry(), engine::AndroidError);
    EXPECT_THROW(GoogleIAB::ConsumePurchase("{}"), engine::AndroidError);
    GoogleIAB::Pay("gems", "order");
    GoogleAdTrack::Track("id", "label", "1", true);
    EXPECT_EQ(SDKForAndroid().SDKAppId(), "");
    SDKForAndroid().SDKPay("user", "gems", "Gems", "mark", 0.5, "url", "EUR", "uid");
    EXPECT_THAT(Android().Calls().back().arguments,
                ElementsAre("user", "gems", "Gems", "mark", 0.5, "url", "EUR", "uid"));
    for (const char* method : {"GoogleIAB.Pay", "Track", "SDKAppId", "SDKPay"}) {
        EXPECT_THAT(log.Lines(), Contains(HasSubstr(method)));
    }

    Android().ClearCalls();
    // The base class makes no Java call at all, so it has nothing that could fail.
    SDKBase().SDKLogin();
    EXPECT_THAT(Android().Calls(), IsEmpty());
}

TEST_F(SdkBridgesTest, ThePuzzlesCallbacksBecomeBusEvents) {
    using namespace SDKManagerEvents;
    ZSDKManager& sdk = ZSDKManager::Instance();
    // Answers find the manager by the name of its scene object.
    const std::string name = sdk.sceneObject->name;
    std::vector<std::string> heard;
    ZGameEventComponent& bus = ZGameEventComponent::Create(*World::Create());
    // The event's type is written as a number before its text, so "0authorized" and "1denied" also
    // tell the two kinds of answer apart.
    bus.Listen<SDKManagerCB>([&](auto* event) { heard.push_back(std::to_string(int(event->cbType)) + event->cbStr); });
    bus.Listen<SaveVideoToGalleryDone>([&](auto* event) { heard.push_back(event->successful ? "saved" : "lost"); });
    sdk.SetGdprCallbacks([&] { heard.push_back("agreed"); }, {}, {});

    // Before the first step the manager passes nothing on, and this message does not turn up later
    // either.
    World::Call(name, "QelSDK_NativeShareDone", "before the start");
    Step();
    World::Call(name, "QelSDK_RequestIosNotificationAuthorization", "authorized");
    EXPECT_TRUE(sdk.SysNotificationSwitch);
    World::Call(name, "QelSDK_GetNotificationSettings", "denied");
    EXPECT_FALSE(sdk.SysNotificationSwitch);
    // The cancel callback was left empty, so that message must pass without effect.
    for (const char* method : {"QelSDK_SucceedInSavingVideoToGallery", "QelSDK_FailedToSaveVideoToGallery",
                               "QelSDK_GdprCancel", "QelSDK_GdprAgree"}) {
        World::Call(name, method);
    }
    EXPECT_THAT(heard, ElementsAre("0authorized", "1denied", "saved", "lost", "agreed"));
}

TEST_F(SdkBridgesTest, OnlyTheFirstSignOutIsAnsweredAndOnlyOnce) {
    std::string heard;
    auto* receiver = World::Create("Auth")->Add<GoogleAuthMessageReciever>();
    receiver->SignOut([&] { heard += "first"; });
    // A request made while another is waiting is dropped, not queued: the second answer does not
    // run it either.
    receiver->SignOut([&] { heard += "second"; });
    for (int i = 0; i < 2; ++i) World::Call("Auth", "OnRecieveSignOutCallback");
    EXPECT_EQ(heard, "first");
}

}  // namespace
}  // namespace game
