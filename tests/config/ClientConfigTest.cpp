#include "config/ClientConfig.h"

#include "collections/ResetAtEnd.h"
#include "collections/Singleton.h"
#include "config/ConfigTypes.h"
#include "config/NetSettings.h"
#include "config/PlatformManager.h"
#include "config/Platforms.h"
#include "config/URLList.h"
#include "config/constants/PreferenceKeys.h"
#include "engine/core/json/Json.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "engine/device/Prefs.h"
#include "engine/device/Screen.h"
#include "foundation/log/StorageManager.h"
#include "foundation/text/Parse.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

using engine::Application;
using testing::ElementsAre;
using C = ClientConfig;

class Client : public support::OwnContentTest {
protected:
    Client() { PlatformManager::Reset(); }
    ~Client() override { Application::platform = engine::Platform::Android; }
};
using ClientThreads = Client;

TEST_F(Client, ThePlatformIsUnknownUntilAsked) {
    EXPECT_FALSE(PlatformManager::IsAndroid());
    EXPECT_EQ(PlatformManager::persistentDataPath(), "");
    EXPECT_THROW(PlatformManager::streamingAssetsPath(), std::logic_error);

    PlatformManager::Init();
    EXPECT_TRUE(PlatformManager::IsAndroid());
    EXPECT_EQ(PlatformManager::persistentDataPath(), dataFolder.Path());
    EXPECT_EQ(engine::screen.sleepTimeout, -1);
}

TEST_F(Client, AFailedInitCanBeRepeatedAndTheFirstPlatformStays) {
    const support::LogCapture log;
    Application::platform = engine::Platform::Other;
    PlatformManager::Init();
    EXPECT_THAT(log.Lines(), ElementsAre("PlatformManager - Platform Init Failed!"));

    Application::platform = engine::Platform::IPhone;
    PlatformManager::Init();
    EXPECT_EQ(PlatformManager::streamingAssetsWWWPath(), "file:///" + PlatformManager::streamingAssetsPath());
    EXPECT_EQ(C::achievementIds().back(), "timeEra010");

    PlatformManager::EnterAndroidMode();
    PlatformManager::Init();
    EXPECT_EQ(PlatformManager::name(), "ios");
}

TEST_F(Client, OnlyTheLastFolderOfADataPathIsMade) {
    const std::string root = dataFolder.Path().relative_path();
    EXPECT_EQ(AndroidPlatform::GetPersistentDataPath({root, "a", "b"}), std::nullopt);
    EXPECT_EQ(AndroidPlatform::GetPersistentDataPath({root, "a"}), (dataFolder / "a").string());
    EXPECT_TRUE(std::filesystem::is_empty(dataFolder / "a"));
    EXPECT_FALSE(PlatformManager::IsDirectoryWritable("/proc"));
}

TEST_F(Client, AddressesComeFromTheDeployment) {
    engine::Deployment::Set("client.CDN_DomainIP", "https://cdn");
    engine::Deployment::Set("client.ExtranetGetIpsIP", "gate");
    engine::Deployment::Set("client.IntranetGetIpsIP", "lab");
    C::Init();
    C::set_ONLINE_PREFIX("https://elsewhere/");
    EXPECT_EQ(C::ONLINE_PREFIX(), "https://cdn/qrv2/client/res/");
    EXPECT_EQ(C::PRELOGIN_IP(), "http://gate/api/");
    EXPECT_EQ(C::GetStorageHost(), "https://cdn/uploadhead/");

    NetSettings::useProxy = true;
    C::ChangeToIntranetGetIpsIP();
    EXPECT_FALSE(NetSettings::useProxy);
    EXPECT_EQ(C::GetFullGetIpsUrl(), "http://lab/api/getGameServerList");
    EXPECT_EQ(C::GetLoginIP(), "http://lab/api/");

    engine::Deployment::Set("client.ExtranetGetIpsIP", "https://gate");
    C::Init();
    EXPECT_EQ(C::PRELOGIN_IP(), "https://gate/api/");
}

TEST_F(Client, ALanguageNameCannotSteerThePath) {
    StorageManager::Instance().Add(StorageManager::eStorageTypes::Config, "Config", dataFolder.Path());
    EXPECT_EQ(C::LocalePath(C::ONLINE_LOCALE_PATH(), "zh-Hant_1"), "Config/Common/Locale_zh-Hant_1.bytes");
    EXPECT_THROW(C::LocalePath(C::LOCAL_LOCALE_PATH, "x/../../Meta"), std::invalid_argument);
    StorageManager::Instance().Reset();
}

TEST_F(Client, VersionsCompareAsNumbers) {
    Application::version = "1.2.3";
    C::Init();
    C::Local_MetaVersion = "9";
    C::metaVersion = "10";
    EXPECT_TRUE(C::IsDownloadMeta());
    C::Local_MetaVersion = "10";
    EXPECT_FALSE(C::IsDownloadMeta());

    C::Local_MetaVersion = "";
    EXPECT_THROW(C::IsDownloadMeta(), FormatError);
    EXPECT_EQ(C::GetVersionInfo(false), "1.2.3_0(0.0.-.0)");
    EXPECT_EQ(C::GetVersionInfo(true), "1.2.3_0");
    EXPECT_EQ(C::appVersionNum, 10203);
}

TEST_F(Client, ARunBeginsWithoutTheLoginOfTheLast) {
    AddConfigTypes();
    ResetAtEnd::AddDescribed();
    C::loginToken = "secret";
    C::serverId = 7;
    C::bindPlatforms = {"store"};
    C::Cache_MetaVersion = "9";
    Singletons::EndAll();
    EXPECT_EQ(C::loginToken + C::Cache_MetaVersion, "0");
    EXPECT_EQ(C::serverId, -1);
    EXPECT_TRUE(C::bindPlatforms.empty());
}

TEST_F(Client, BoundPlatformsAreAnArrayOfTexts) {
    C::updateBindPlatforms(R"(["a", "b"])");
    EXPECT_THAT(C::bindPlatforms, ElementsAre("a", "b"));
    for (const char* json : {"[", "{}", "null", R"(["a", {}])"}) {
        EXPECT_THROW(C::updateBindPlatforms(json), std::runtime_error) << json;
        EXPECT_TRUE(C::bindPlatforms.empty());
    }
}

TEST_F(Client, PayloadHasAResultOnlyWhenGivenOne) {
    C::deivceModel = "m";
    C::deviceOs = "o";
    C::sessionId = "s";
    EXPECT_EQ(engine::ToJson(engine::Value(C::GetPhoneBaseInfo(0))),
              R"({"deivceModel":"m","deviceOs":"o","adid":"","TempID":"s","level":-1,"mainBuildingLevel":0,)"
              R"("network":"","clientVersion":"0","FI":0,"ret":0})");
    EXPECT_EQ(C::GetPhoneBaseInfo(INT32_MIN)->Find("ret"), nullptr);
}

TEST_F(Client, SharedFieldsAreReachedByNameLikePlainOnes) {
    AddConfigTypes();
    const engine::TypeInfo& type = *engine::Types::Find("ClientConfig");
    type.Set(nullptr, "sessionId", "s7");
    type.Set(nullptr, "serverBaseTime", int64_t{5});
    EXPECT_EQ(C::sessionId, "s7");
    EXPECT_EQ(type.Get(nullptr, "serverBaseTime").As<int64_t>(), 5);
}

TEST_F(ClientThreads, AWorkerAndTheMainThreadLoseNothingOfEachOther) {
    PlatformManager::Init();
    const auto work = [](SharedText& version) {
        for (int round = 1; round <= 10; ++round) {
            version = std::to_string(round);
            C::network = std::string(round * 10, 'n');
            C::GetPhoneBaseInfo();
            C::addMetaError("error");
            C::SaveLocalVersion();
        }
    };
    std::jthread worker(work, std::ref(C::Local_MetaVersion));
    work(C::Local_LocaleVersion);
    worker.join();

    EXPECT_EQ(C::TakeMetaErrors().size(), 20u);
    EXPECT_TRUE(C::cacheMetaErrors().empty());
    EXPECT_EQ(engine::ToJson(engine::ValueFromJson(engine::ParseJson(dataFolder.Read("VersionInfo.bytes")))),
              R"({"asset_version":"0","meta_version":"10","locale_version":"10","hotfixDll_version":"0"})");
    C::ClearLocalVersion();
    EXPECT_FALSE(std::filesystem::exists(dataFolder / "VersionInfo.bytes"));
}

TEST_F(Client, PreferenceKeysFollowTheUser) {
    EXPECT_EQ(PlayerPrefIdConst::showMyCity(), "_showMyCity");
    PlayerPrefIdConst::ResetUserId("42");
    EXPECT_EQ(PlayerPrefIdConst::showMyCity(), "42_showMyCity");
}

TEST_F(Client, UrlListGoesRoundAndRemembersItsChoice) {
    std::vector<std::string> heard;
    URLList list("url", {"a", "b", "c"}, [&](const std::string& url) { heard.push_back(url); });
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(list.Next());
    EXPECT_THAT(heard, ElementsAre("b", "c", "a", "b"));
    list.Save();

    const auto loaded = [](std::vector<std::string> urls) {
        URLList next("url", std::move(urls));
        next.Load();
        return next.Url();
    };
    EXPECT_EQ(loaded({"a", "b"}), "b");
    EXPECT_EQ(loaded({"x", "y"}), "x");
    EXPECT_EQ(loaded({}), "b");
    EXPECT_FALSE(URLList("url", {"a"}).Next());
}

}  // namespace
}  // namespace game
