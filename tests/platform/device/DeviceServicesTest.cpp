/*
 * Checks how the client describes the device it runs on: its performance grade, its identity, its
 * country and the events it reports. The fixture pretends to be an Android phone with a fixed
 * identifier and wall clock, and records reported events as lines of text. Most of the values live
 * in statics such as ClientConfig, Prefs and engine::device, so a test sets them first, calls the
 * service and reads them back. The services are also used from a script and from a second thread.
 */
#include "config/ClientConfig.h"
#include "config/ConfigTypes.h"
#include "config/device/CountryManager.h"
#include "config/device/DataCountUtils.h"
#include "engine/device/AndroidTable.h"
#include "engine/device/Device.h"
#include "engine/device/Prefs.h"
#include "engine/time/Clock.h"
#include "foundation/FoundationTypes.h"
#include "foundation/device/BiUtil.h"
#include "foundation/device/DeviceLevelManager.h"
#include "foundation/device/PrivacyAgreementUtils.h"
#include "foundation/io/codecs/EncryptUtility.h"
#include "foundation/text/Parse.h"
#include "platform/PlatformFacade.h"
#include "platform/PlatformTypes.h"
#include "platform/android/AndroidStandIn.h"
#include "platform/android/AndroidUtil.h"
#include "platform/device/DeviceIdUtil.h"
#include "support/EngineTest.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

using namespace testing;
using engine::Application;
using engine::Platform;
using engine::Prefs;

class DeviceServicesTest : public support::EngineTest {
protected:
    DeviceServicesTest() {
        Application::platform = Platform::Android;
        engine::device.identifier = "phone";
        // 1,234,999 microseconds are 1234 whole milliseconds, cut off and not rounded. That is
        // where the 1234 in the expected identities comes from.
        engine::Clock::SetWall(engine::SystemTime(std::chrono::microseconds(1'234'999)));
        InstallAndroidStandIn();
    }
    ~DeviceServicesTest() override {
        Singletons::EndAll();
        // The device description is global and would otherwise carry over into later tests.
        engine::device = {};
        Application::platform = Platform::Android;
    }

    static int Grade() {
        // Init works out the grade from the current device description, so it has to run again
        // after each change.
        DeviceLevelManager::Instance().Init();
        return DeviceLevelManager::Instance().GetDeviceLevel();
    }

    // Each as "name key=value key=value".
    std::vector<std::string> events;
    // Declared after the list it fills, so that it stops listening before the list is destroyed.
    Subscription listening = DataCountUtils::onEvent.Add([this](std::string_view name, const engine::Map& parameters) {
        std::string& event = events.emplace_back(name);
        for (const auto& [key, value] : parameters.Entries()) event += " " + key.ToText() + "=" + value.ToText();
    });
};

TEST_F(DeviceServicesTest, GradesByGraphicsProcessorOrModel) {
    // The pairs around a limit show where a grade begins, such as Adreno 614 with 2 and 615 with
    // 3. An Adreno or Mali name without a readable number gets 1, while the PowerVR number that is
    // too large for 32 bits gets 2 and no exception. Vendors are compared with their case, so
    // "arm" is unknown and gets 1.
    const std::map<std::string, std::map<std::string, int>> grades = {
        {"Qualcomm",
         {{"Adreno (TM) 506", 1},
          {"Adreno (TM) 508", 2},
          {"Adreno (TM) 540", 3},
          {"Adreno (TM) 605", 1},
          {"Adreno (TM) 614", 2},
          {"Adreno (TM) 615", 3},
          {"Adreno640", 1},
          {" 640", 1},
          {"Adreno 640 Pro", 1}}},
        {"ARM", {{"Mali-T880", 1}, {"Mali-G72", 2}, {"Mali-G76", 3}, {"Mali-400 MP", 1}, {"Mali-450", 2}, {"Mali", 1}}},
        {"Imagination Technologies",
         {{"PowerVR SGX 544", 1},
          {"PowerVR Rogue G6200", 1},
          {"PowerVR Rogue GE8300", 2},
          {"PowerVR Rogue GE8320 MP2", 3},
          {"PowerVR BXM-8-256", 2},
          {"G99999999999", 2}}},
        {"arm", {{"Mali-G76", 1}}},
    };
    for (const auto& [vendor, processors] : grades) {
        for (const auto& [name, grade] : processors) {
            engine::device.graphics.vendor = vendor;
            engine::device.graphics.name = name;
            EXPECT_EQ(Grade(), grade) << name;
        }
    }

    // Here the model decides: the graphics entry left over from the loop would give 1 throughout.
    Application::platform = Platform::IPhone;
    for (const auto& [model, grade] :
         {std::pair("iPhone7,2", 1), {"iPad4,9", 1}, {"iPhone8,4", 2}, {"iPhone15,2", 2}}) {
        engine::device.model = model;
        EXPECT_EQ(Grade(), grade) << model;
    }
    Application::platform = Platform::Other;
    EXPECT_EQ(Grade(), 3);
}

TEST_F(DeviceServicesTest, TheIdentityComesFromThePreferencesTheAndroidSideOrIsMade) {
    // Nothing is stored yet, so an identity is made from the identifier and the milliseconds, and
    // handed to the Android side as well.
    DeviceIdUtil::InitDeviceInfo();
    EXPECT_EQ(ClientConfig::uniqueDeviceId, "phone1234");
    EXPECT_EQ(ClientConfig::biUniqueDeviceId, "phone");
    EXPECT_EQ(AndroidUtil::readUUID(), "phone1234");

    AndroidUtil::SaveUUID("android");
    // The preferences come first: the different identity on the Android side is not taken while
    // they hold one.
    DeviceIdUtil::InitDeviceInfo();
    EXPECT_EQ(ClientConfig::uniqueDeviceId, "phone1234");

    // An empty text counts as no identity, so the next call falls back to the Android side and
    // stores what it finds there.
    Prefs::SetText("deviceUniqueId", "");
    Prefs::SetText("GooglePlayAdIdKey", "ad");
    PlatformFacade::instance().Initialize(MakeRef<PlatformFacadeFactory>());
    DeviceIdUtil::InitDeviceInfo();
    // The advertising identity is held encrypted and has to be decrypted before use.
    EXPECT_EQ(EncryptUtility::DecryptString(ClientConfig::advertisingId.Get()), "ad");
    EXPECT_EQ(ClientConfig::uniqueDeviceId, "android");
    EXPECT_EQ(Prefs::GetText("deviceUniqueId"), "android");

    DeviceIdUtil::updateId("replaced");
    EXPECT_EQ(ClientConfig::uniqueDeviceId, "replaced");
    EXPECT_EQ(AndroidUtil::readUUID(), "replaced");
    // The new identity must already be in the preferences file, not just in memory.
    EXPECT_THAT(dataFolder.Read(Prefs::fileName), HasSubstr("replaced"));
}

TEST_F(DeviceServicesTest, KnowsTheCountryOfTheLanguageAndOfTheAddress) {
    Application::language = engine::Language::ChineseTraditional;
    EXPECT_EQ(ClientConfig::systemCountry(), "HK");

    // A value without an enumerator of its own, as a newer system might report. It leads to the
    // default "US" until a country is added for it.
    const auto newLanguage = static_cast<engine::Language>(77);
    Application::language = newLanguage;
    EXPECT_EQ(CountryManager::GetDefaultCountry(), "US");
    CountryManager::AddCountryflag(newLanguage, "TW");
    EXPECT_EQ(CountryManager::GetDefaultCountry(), "UN");
    EXPECT_EQ(CountryManager::systemCountry(), "HK");
    // German already has a country, and an existing entry may not be overwritten.
    EXPECT_THROW(CountryManager::AddCountryflag(engine::Language::German, "AT"), std::invalid_argument);
    Application::language = engine::Language::English;

    EXPECT_FALSE(CountryManager::IsEurope());
    // IsEurope goes by the country of the address: the language stays English while the answer
    // changes.
    ClientConfig::geoIpcCountry = "FO";
    EXPECT_TRUE(CountryManager::IsEurope());
    EXPECT_FALSE(CountryManager::IsContainsFlag("FO"));
    CountryManager::AddNationFlag("FO");
    EXPECT_TRUE(CountryManager::IsContainsFlag("FO"));
}

TEST(PrivacyAgreementUtilsTest, SplitsRichTextIntoSizedLines) {
    const auto lines = PrivacyAgreementUtils::GetEsrbStringSet;
    // The first size tag of a line gives its size, and complete size tags are removed. Closing
    // tags, the carriage return and tags without a number or an end stay in the text, and a line
    // without a usable tag has size 0.
    EXPECT_THAT(lines("<size=32>Big</size><size=8>!\r\n\n<size=>x<size=1"),
                ElementsAre(FieldsAre(32, "Big</size>!\r"), FieldsAre(0, ""), FieldsAre(0, "<size=>x<size=1")));
    EXPECT_THAT(lines(""), ElementsAre(FieldsAre(0, "")));
    // A different tag before the size tag is not skipped but makes the call throw, and the kind of
    // exception depends on that tag.
    EXPECT_THROW(lines("<b><size=3>"), std::out_of_range);
    EXPECT_THROW(lines("<color=red><size=3>"), FormatError);
    EXPECT_THROW(lines("<size=99999999999>"), std::overflow_error);
}

TEST_F(DeviceServicesTest, ActivationGoesOnWithTheSessionOfARestartOnce) {
    AndroidUtil::RestartApp("earlier");
    Application::reachability = engine::Reachability::NotReachable;
    // RestartApp left "earlier" behind for the next start, and activation takes it up as the
    // current session.
    DataCountUtils::OnDeviceActive(AndroidUtil::GetLastSessionId(true), DeviceIdUtil::newId());
    EXPECT_EQ(std::string(ClientConfig::sessionId), "earlier");
    EXPECT_EQ(std::string(ClientConfig::network), "no");

    Application::reachability = engine::Reachability::LocalNetwork;
    DataCountUtils::OnDeviceActive(AndroidUtil::GetLastSessionId(true), DeviceIdUtil::newId());
    DataCountUtils::SetErrorEvent(DataCountUtils::TAG_LOGIN, "refused");
    // Activation itself adds no event here, so the error is the only entry. It carries the network
    // of the second activation, not the "no" of the first.
    EXPECT_THAT(events, ElementsAre(AllOf(StartsWith("ErrorLog "), HasSubstr(" TempID=phone1234 "),
                                          HasSubstr(" network=wifi "), EndsWith(" tag=login error=refused"))));
}

TEST_F(DeviceServicesTest, NumberedParametersSkipWhatIsNone) {
    // Nothing is wired yet, so this message is dropped and not kept for later.
    BiUtil::SendMsg("Early");
    BiUtil::Init([](auto name, const auto& parameters) { DataCountUtils::SetEvent(name, parameters); },
                 ClientConfig::GetPhoneBaseInfo);
    // Parameters are numbered by position: the empty value leaves out param2 without moving "x"
    // forward, while an empty text is still sent as param4.
    BiUtil::SendMsg("Connect", {7, {}, "x", ""});
    // The wiring is static and would outlast the test.
    BiUtil::Init({}, {});
    EXPECT_THAT(events, ElementsAre(AllOf(StartsWith("Connect "), Not(HasSubstr(" ret=")),
                                          EndsWith(" param1=7 param3=x param4="))));
}

TEST_F(DeviceServicesTest, ScriptsReportEventsAndReadTheGrade) {
    AddFoundationTypes();
    AddConfigTypes();
    AddPlatformTypes();
    ClientConfig::biPayOrderId = "order";
    DeviceLevelManager::Instance().Init();
    engine::Domain domain;
    domain.AddListedTypes();
    // SetParam overwrites "a" in its place, while AddParam refuses a name that exists. The chained
    // calls work on the context itself, so the last line finds "c" there and fails, after both
    // events have gone out.
    support::CompileScript(domain, R"(
        void Report() {
            DataCountUtils::DataCountContext context;
            context.CopyDictionary(Map = {{"a", 1}, {"b", 2}});
            DataCountUtils::SetEvent("Chained", context.SetParam("a", 3).AddParam("c", "x"));
            DataCountUtils::SetPayCancelEvent(2, "", "why");
            Check(DeviceLevelManager::Instance().GetDeviceLevel() == 1);
            context.AddParam("c", 0);
        })");
    EXPECT_THAT(support::FailureOf([&] { support::CallScript(domain, "Report"); }), HasSubstr("\"c\" already"));
    EXPECT_THAT(events,
                ElementsAre("Chained a=3 b=2 c=x", EndsWith(" step=2 p1= p2=why orderId=order priceId= giftId=")));
}

TEST(BiUtilThreads, ReportsWhileItIsWiredAgain) {
    std::atomic<int> sent = 0;
    const auto wire = [&sent] { BiUtil::Init([&sent](auto, const auto&) { ++sent; }, ClientConfig::GetPhoneBaseInfo); };
    // Must come before the thread starts, since a message sent while nothing is wired would be
    // lost.
    wire();
    std::jthread network([] {
        for (int i = 0; i < 500; ++i) BiUtil::SendMsg("Connect", {i});
    });
    for (int i = 0; i < 500; ++i) wire();
    // All messages must be through before the wiring is taken away, which in turn must happen
    // before the counter it refers to is gone.
    network.join();
    BiUtil::Init({}, {});
    // Each rewiring has to swap both functions as one step: a gap in between would lose messages
    // and leave the count below 500.
    EXPECT_EQ(sent, 500);
}

}  // namespace
}  // namespace game
