#include "platform/account/AccountRequests.h"

#include "../PlatformTest.h"
#include "config/Language.h"
#include "engine/device/Prefs.h"
#include "foundation/io/codecs/EncryptUtility.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/StorageManager.h"
#include "platform/account/ServiceReply.h"
#include "support/LogCapture.h"

namespace game {
namespace {

using namespace testing;
namespace fs = std::filesystem;

constexpr const char* bindParam =
    R"({"id":"me","token":"token-of-sdk","platform":11,"bindId":"g","bindToken":"token-of-store","bindPlatform":"2"})";

class AccountTest : public PlatformTest {
protected:
    AccountTest() {
        LogInAtSdk("sign-of-sdk", "token-of-sdk");
        ClientConfig::uniqueDeviceId = "phone";
        ClientConfig::serverId = 4;
    }

    static void LogInAtSdk(const std::string& sign, const std::string& token) {
        SdkLogin::SDKSign = sign;
        SdkLogin::SDKToken = token;
    }

    PlatformFacade::TextCallback KeepResult() {
        return [this](const std::string& result) { results.push_back(result); };
    }

    std::string NextResult() {
        EXPECT_TRUE(Await([&] { return !results.empty(); }));
        StepFrames(3);
        EXPECT_THAT(results, SizeIs(1));
        return results.empty() ? "" : std::exchange(results, {}).front();
    }

    std::string Login() {
        Facade().loginNew(KeepResult());
        return NextResult();
    }

    static std::vector<Value> FunnelEvents() {
        std::vector<Value> ids;
        for (const auto& call : Android().CallsOf("SDKSendGameEvent")) ids.push_back(call.arguments.at(8));
        return ids;
    }

    static auto Succeeded(const std::string& part) {
        return AllOf(StartsWith(R"({"success":true,"error":"","rawData":"{)"), HasSubstr(part));
    }
    static auto Failed(const std::string& part) {
        return AllOf(StartsWith(R"({"success":false,"error":")"), HasSubstr(part), EndsWith(R"(","rawData":""})"));
    }

    std::vector<std::string> results;
};

using AccountThreads = AccountTest;

TEST_F(AccountThreads, LogsInWithWhatTheSdkAndTheDeviceSay) {
    engine::Deployment::Set(account::refererSetting, "https://game.example/");
    Android().Answer(engine::AndroidTable::activity, "SDKCountry", "FR");
    Facade().active().OnCommitAdId("ad");

    EXPECT_THAT(Login(), Succeeded("game|1"));
    const loopback::HttpRequest request = centre.RequestsFor("login").at(0);
    EXPECT_EQ(request.Header("Referer"), "https://game.example/");
    EXPECT_THAT(
        request.Form(),
        ElementsAre(Pair("id", "sign-of-sdk"), Pair("token", "token-of-sdk"), Pair("platform", "11"),
                    Pair("deviceid", "phone"), Pair("language", Language::currentLanguage()), Pair("country", "FR"),
                    Pair("serverId", "4"), Pair("channel", ""), Pair("gaid", EncryptUtility::EncryptString("ad")),
                    Pair("appversion", ClientConfig::appVersion()), Pair("bundleid", "")));
    EXPECT_THAT(FunnelEvents(), ElementsAre("LoginSuccess"));

    ASSERT_TRUE(Await([&] { return centre.Requests().size() == 2 && backup.Requests().size() == 1; }));
    EXPECT_EQ(backup.Requests()[0].method, "GET");
    EXPECT_THAT(backup.Requests()[0].target, MatchesRegex(R"(/nettest\.txt\?[0-9]+)"));
}

TEST_F(AccountTest, TheReleaseFallsBackOnItsBackupAndThenOnTheStoredReply) {
    Plan("login", Fault::Fails, 2 * sendsPerTry);
    EXPECT_THAT(Login(), Failed("1:500"));
    EXPECT_THAT(backup.RequestsFor("login"), SizeIs(sendsPerTry));

    Plan("login", Fault::Fails, sendsPerTry);
    const std::string online = Login();
    EXPECT_THAT(online, Succeeded("spare|2"));

    for (const Fault fault : {Fault::Garbles, Fault::Refuses}) {  // a network's sign-in page garbles too
        Plan("login", fault);
        EXPECT_NE(Login(), online);
    }

    Restart();
    ClientConfig::uniqueDeviceId = "phone";
    LogInAtSdk("sign-of-sdk", "renewed-token");
    Plan("login", Fault::Fails, 2 * sendsPerTry);
    EXPECT_EQ(Login(), online);
    EXPECT_THAT(FunnelEvents(), ElementsAre("LoginFailed", "LoginFailed"));

    ClientConfig::uniqueDeviceId = "another phone";
    Plan("login", Fault::Fails, 2 * sendsPerTry);
    EXPECT_THAT(Login(), Failed("1:500"));
}

TEST_F(AccountTest, TheStoredReplyIsForItsAccountOnly) {
    const auto loginFails = [&] {
        Plan("login", Fault::Fails, 2 * sendsPerTry);
        return Login();
    };
    EXPECT_THAT(Login(), Succeeded("game|1"));
    for (const auto& [sign, token] :
         {std::pair{"sign-of-another", "token"}, {"sign", "token"}, {"", "token"}, {"sign-of-sdk", ""}, {"", ""}}) {
        LogInAtSdk(sign, token);
        EXPECT_THAT(loginFails(), Failed("1:500")) << sign;
    }
    EXPECT_THAT(Login(), Succeeded("no token")) << "nobody's reply isn't stored either";
    LogInAtSdk("sign-of-sdk", "token");
    EXPECT_THAT(loginFails(), Succeeded("game|1"));

    engine::Prefs::SetSecret("ACCOUNT_LOGIN_phone", R"({"ret":0,"loginToken":"whose?"})");  // as earlier versions did
    EXPECT_THAT(loginFails(), Failed("1:500"));
}

TEST_F(AccountTest, ALoginIsAnsweredThoughTheSdkFallsSilentMeanwhile) {
    Plan("login", Fault::Fails, sendsPerTry);
    Facade().loginNew(KeepResult());
    engine::Android::Use(nullptr);
    EXPECT_THAT(NextResult(), Succeeded("spare|2"));
}

TEST_F(AccountTest, AnotherLoginCentreHasNeitherBackupNorStoredReply) {
    Login();
    ClientConfig::Release_PreLoginIp = "http://127.0.0.1:1/api/";
    ClientConfig::set_PRELOGIN_IP(centre.Api());
    Plan("login", Fault::Fails, 2 * sendsPerTry);
    EXPECT_THAT(Login(), Failed("1:500"));
    EXPECT_THAT(backup.RequestsFor("login"), IsEmpty());
}

TEST_F(AccountTest, ALoginSucceedsThoughItsReplyCannotBeStored) {
    engine::Deployment::Set(engine::Prefs::secretKeySetting, "");
    EXPECT_THAT(Login(), Succeeded("game|1"));
    EXPECT_FALSE(engine::Prefs::Has("ACCOUNT_LOGIN_phone"));
}

TEST_F(AccountTest, ASilentLoginCentreIsGivenUpAfterFifteenSecondsEach) {
    Plan("login", Fault::Stalls, sendsPerTry);
    Facade().loginNew(KeepResult());
    for (size_t sent = 1; sent <= sendsPerTry; ++sent) {
        ASSERT_TRUE(StepUntil([&] { return centre.RequestsFor("login").size() == sent; }));
        Step(14.9f);
        EXPECT_THAT(FunnelEvents(), IsEmpty());
        Step(0.2f);
        if (sent < sendsPerTry) Step(1.1f);
    }
    EXPECT_THAT(FunnelEvents(), ElementsAre("LoginFailed"));
    EXPECT_THAT(NextResult(), Succeeded("spare|2"));
}

TEST_F(AccountTest, BindsFindsAndUnbinds) {
    Login();
    Facade().bindNew(bindParam, KeepResult());
    EXPECT_THAT(NextResult(), Succeeded(R"([\"11\",\"2\"])"));
    EXPECT_EQ(centre.RequestsFor("bind").at(0).body,
              "oid=me&otoken=token-of-sdk&oplatform=11&nid=g&ntoken=token-of-store&nplatform=2&serverId=&name=&head=");

    const char* store = R"({"token":"token-of-store","platform":"2","roleId":"7","deviceId":"d"})";
    Facade().FindUserByPlatform(store, KeepResult());
    EXPECT_THAT(NextResult(), Succeeded("1001"));
    EXPECT_EQ(centre.RequestsFor("findUsersOnLogin").at(0).body, "token=token-of-store&platform=2&nDeviceId=d");

    Facade().unbindNew(store, KeepResult());
    EXPECT_THAT(NextResult(), Succeeded(R"([\"11\"])"));
    EXPECT_EQ(centre.RequestsFor("unbind").at(0).body, "token=token-of-store&platform=2&roleId=7&deviceId=d");
}

TEST_F(AccountTest, OnlyABindIsTriedAgainAndNothingIsSentForABadParameter) {
    const struct {
        const char* name;
        void (PlatformFacade::*send)(std::string_view, PlatformFacade::TextCallback);
        size_t atBackup, errorEvents;
    } cases[] = {{"bind", &PlatformFacade::bindNew, sendsPerTry, 2},
                 {"unbind", &PlatformFacade::unbindNew, 0, 1},
                 {"findUsersOnLogin", &PlatformFacade::FindUserByPlatform, 0, 1}};
    for (const auto& [name, send, atBackup, errorEvents] : cases) {
        SCOPED_TRACE(name);
        events.clear();
        for (const char* bad : {"", "{", "[]", "null"}) EXPECT_THROW((Facade().*send)(bad, {}), std::runtime_error);

        Plan(name, Fault::Fails, 2 * sendsPerTry);
        (Facade().*send)("{}", KeepResult());
        EXPECT_THAT(NextResult(), Failed("1:500"));
        EXPECT_THAT(centre.RequestsFor(name), SizeIs(sendsPerTry));
        EXPECT_THAT(backup.RequestsFor(name), SizeIs(atBackup));
        EXPECT_EQ(events, std::vector<std::string>(errorEvents, "ErrorLog"));
    }
}

TEST_F(AccountTest, NoSecretReachesALogOrThePreferences) {
    OutputLogger::Restart();
    StorageManager::Instance().Add(StorageManager::eStorageTypes::Log, "Log", dataFolder.Path());
    const support::LogCapture engineLog;
    std::string reported;
    const Subscription analytics = DataCountUtils::onEvent.Add([&](std::string_view, const engine::Map& parameters) {
        for (const auto& [name, value] : parameters.Entries()) reported += value.ToText();
    });

    SDKManager::Instance()->SDKLogin([](bool, const std::string& reply) {
        SdkLogin::SDKSign = ServiceReply(reply).Text("sign");
        SdkLogin::SDKToken = ServiceReply(reply).Text("token");
    });
    Step();
    EXPECT_THAT(Login(), Succeeded("login-token-"));
    Plan("bind", Fault::Fails, 2 * sendsPerTry);
    Facade().bindNew(R"({"token":"token-of-sdk","bindToken":"token-of+the/store="})", KeepResult());
    EXPECT_THAT(NextResult(), Failed("token-of")) << "the server repeats the request";
    engine::Prefs::Save();
    OutputLogger::Close();

    std::string written = PrintToString(engineLog.Lines());
    for (const auto& entry : fs::recursive_directory_iterator(dataFolder.Path())) {
        if (entry.is_regular_file()) written += dataFolder.Read(entry);
    }
    EXPECT_THAT(written, AllOf(HasSubstr("bind server ret:"), HasSubstr("ACCOUNT_LOGIN_phone")));
    EXPECT_THAT(written, Not(AnyOf(HasSubstr("token-"), HasSubstr("sign-"), HasSubstr("oplatform=&"))));
    EXPECT_THAT(reported, AllOf(HasSubstr("bind error:HTTP 500"), Not(HasSubstr("oplatform="))));
    OutputLogger::Restart();
    StorageManager::Instance().Reset();
}

TEST_F(AccountTest, AConsentTellsWhetherTheServiceTookIt) {
    const struct {
        bool agreed;
        const char* country;
        Fault fault;
        const char* body;
        bool succ;
    } cases[] = {{false, "DE", Fault::None, "userId=u&open=0", true},
                 {true, "DE", Fault::Refuses, "userId=u&open=1", false},
                 {true, "US", Fault::Garbles, "userId=u&open=2", false},
                 {true, "", Fault::Fails, "userId=u&open=2", false}};
    for (const auto& [agreed, country, fault, body, succ] : cases) {
        answers.clear();
        ClientConfig::geoIpcCountry = country;
        Plan("euopen", fault);
        Facade().SetUserPrivacyPolicyAgreeState("u", agreed, Keep());
        ASSERT_TRUE(Await([&] { return !answers.empty(); }));
        EXPECT_EQ(centre.Requests().back().body, body);
        EXPECT_EQ(answers[0].succ, succ);
        EXPECT_EQ(answers[0].errorLevel, Level::Fatal);
    }
    EXPECT_THAT(centre.Requests(), SizeIs(std::size(cases)));
}

TEST_F(AccountTest, AConsentReplacesTheLastAndWithoutACallbackInsists) {
    Facade().SetUserPrivacyPolicyAgreeState("replaced", true, Keep());
    Facade().SetUserPrivacyPolicyAgreeState("first", true, [&](const auto&) {
        Plan("euopen", Fault::Fails, 3);
        Facade().SetUserPrivacyPolicyAgreeState("insists", false, {});
    });
    const auto isInsisting = Field(&loopback::HttpRequest::body, HasSubstr("insists"));
    ASSERT_TRUE(Await([&] { return std::ranges::count_if(centre.Requests(), Matches(isInsisting)) >= 3; }));
    EXPECT_THAT(answers, IsEmpty());
}

}  // namespace
}  // namespace game
