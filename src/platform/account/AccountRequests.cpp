#include "platform/account/AccountRequests.h"

#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/PlatformManager.h"
#include "config/device/CountryManager.h"
#include "config/device/DataCountUtils.h"
#include "engine/core/Log.h"
#include "engine/core/json/Json.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "engine/device/Prefs.h"
#include "engine/text/Text.h"
#include "engine/web/WebRequest.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Format.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/http/WWWRequest.h"
#include "platform/account/ServiceReply.h"
#include "platform/sdk/SDKManager.h"

#include <fmt/format.h>

namespace game::account {
namespace {

using Fields = WWWRequest::Fields;
using TextCallback = PlatformFacade::TextCallback;

constexpr float loginStallSeconds = 15;
constexpr float stallSeconds = 10;
constexpr float consentPauseSeconds = 2;

enum class Try { First, Second };

// A request whose form is made of a script's parameters.
struct Request {
    struct Field {
        std::string_view name;
        std::string_view member;
    };

    std::string_view path;
    std::string_view logName;
    std::vector<Field> fields;
    std::string_view errorEvent;
    std::string_view backupEvent = {};  // only one that tries a second time has it

    bool Repeats() const { return !backupEvent.empty(); }
};

const Request bindRequest = {.path = "bind",
                             .logName = "bind",
                             .fields = {{"oid", "id"},
                                        {"otoken", "token"},
                                        {"oplatform", "platform"},
                                        {"nid", "bindId"},
                                        {"ntoken", "bindToken"},
                                        {"nplatform", "bindPlatform"},
                                        {"serverId", "serverId"},
                                        {"name", "name"},
                                        {"head", "head"}},
                             .errorEvent = "bind error:",
                             .backupEvent = "bind use ip"};

const Request unbindRequest = {
    .path = "unbind",
    .logName = "unbind",
    .fields = {{"token", "token"}, {"platform", "platform"}, {"roleId", "roleId"}, {"deviceId", "deviceId"}},
    .errorEvent = "unbind error:"};

const Request findRequest = {.path = "findUsersOnLogin",
                             .logName = "findUserByPlatform",
                             .fields = {{"token", "token"}, {"platform", "platform"}, {"nDeviceId", "deviceId"}},
                             .errorEvent = "find use error:"};

std::string ResultText(bool success, std::string_view error, std::string_view rawData) {
    const auto result = MakeRef<engine::Map>();
    result->Set("success", success);
    result->Set("error", error);
    result->Set("rawData", rawData);
    return engine::ToJson(Value(result));
}

std::string ResultText(WWWResponse& response) {
    return response.IsSuccess ? ResultText(true, "", response.www->text()) : ResultText(false, response.error, "");
}

std::string AddressOf(std::string_view path, Try attempt, std::string_view backupEvent) {
    if (attempt == Try::First || !ClientConfig::IsReleaserServer()) return ClientConfig::PRELOGIN_IP().append(path);
    DataCountUtils::SetErrorEvent(DataCountUtils::TAG_LOGIN, backupEvent);
    return ClientConfig::Release_PreLoginBackupIp + std::string(path);
}

bool IsToken(std::string_view field) {
    return field.ends_with("token");
}

// A script may log a reply, which repeats a secret as it is or as the form had it.
void MaskInLog(std::string_view secret) {
    OutputLogger::AddFilteredText(engine::Application::EscapeUrl(secret));
    OutputLogger::AddFilteredText(secret);
}

Fields FormOf(const Request& request, std::string_view param) {
    const Ref<engine::Map> members = ParseJsonObject(param);
    Fields form;
    for (const auto& [name, member] : request.fields) {
        form.emplace_back(name, CommonUtil::ReadValue(*members, member, std::string()));
        if (IsToken(name)) MaskInLog(form.back().second);
    }
    return form;
}

void LogForm(const Request& request, const Fields& form) {
    std::string line = fmt::format("{} param:", request.logName);
    for (const auto& [name, value] : form) {
        if (!IsToken(name)) line += fmt::format(" {}={}", name, value);
    }
    OutputLogger::Log(line);
}

void Post(const Request& request, const Fields& form, TextCallback callback, Try attempt = Try::First) {
    const std::string address = AddressOf(request.path, attempt, request.backupEvent);
    LogForm(request, form);
    const auto onReply = [&request, form, callback = std::move(callback), attempt](WWWResponse& response) {
        if (!response.IsSuccess) {
            if (request.Repeats() && attempt == Try::First) return Post(request, form, callback, Try::Second);
            DataCountUtils::SetErrorEvent(DataCountUtils::TAG_ACCOUNT,
                                          fmt::format("{}{}", request.errorEvent, response.reason));
        }
        OutputLogger::Log(
            fmt::format("{} server ret: success={} error={}", request.logName, response.IsSuccess, response.reason));
        CallIfSet(callback, ResultText(response));
    };
    WWWRequest::Post(address, onReply, form, {}, stallSeconds);
}

std::string BundleId(const Origin& origin) {
    constexpr bool isRelease = PlatformManager::IsReleasePackage() && !PlatformManager::IsReleaseTest();
    const bool onGmServer = ClientConfig::IsSelectedGMSettingServer && !isRelease;
    return onGmServer ? ClientConfig::androidBundleID + ".test_GMServer" : origin.packageName;
}

Fields LoginForm(const Origin& origin) {
    MaskInLog(SdkLogin::SDKSign);
    MaskInLog(SdkLogin::SDKToken);
    const SDKManager* sdk = SDKManager::Instance();
    return {{"id", SdkLogin::SDKSign},
            {"token", SdkLogin::SDKToken},
            {"platform", std::string(PlatformFacade::sdkPlatformCode)},
            {"deviceid", ClientConfig::uniqueDeviceId},
            {"language", Language::currentLanguage()},
            {"country", sdk ? sdk->GetCountry() : ""},
            {"serverId", std::to_string(ClientConfig::serverId)},
            {"channel", origin.channelId},
            {"gaid", origin.adId},
            {"appversion", ClientConfig::appVersion()},
            {"bundleid", BundleId(origin)}};
}

// Whom the SDK has logged in, by the id that the login centre knows him by. Empty when that is nobody.
std::string SdkAccount() {
    return SdkLogin::SDKToken.empty() ? "" : SdkLogin::SDKSign;
}

// Where the reply is stored; empty without an account, and for any login centre but the release's.
std::string StoredReplyKey(const std::string& account) {
    return !account.empty() && ClientConfig::IsReleaserServer() ? "ACCOUNT_LOGIN_" + ClientConfig::uniqueDeviceId : "";
}

// A refusal comes as a success too, and so does the sign-in page of a network.
bool IsLogin(const ServiceReply& reply) {
    return reply.Members() && reply.Code().value_or(0) == 0;
}

// The stored reply begins with its account's line, and is for nobody else: another player may use the phone by now.
// Earlier versions stored the reply alone. Nobody knows whose that was, so it waits to be replaced.
std::string LoginResult(WWWResponse& response, const std::string& storeKey, const std::string& account) {
    const std::string owner = account + '\n';
    std::string stored;
    // Trouble with the store must not cost the player the answer.
    engine::Guarded([&] {
        if (storeKey.empty()) return;
        if (!response.IsSuccess) {
            const std::string kept = engine::Prefs::GetSecret(storeKey);
            if (kept.starts_with(owner)) stored = kept.substr(owner.size());
        } else if (IsLogin(ServiceReply(response.www->text()))) {
            engine::Prefs::SetSecret(storeKey, owner + response.www->text());
        }
    });
    return stored.empty() ? ResultText(response) : ResultText(true, "", stored);
}

void PostLogin(const std::string& account, const Fields& form, TextCallback callback, Try attempt = Try::First) {
    const std::string address = AddressOf("login", attempt, "login gamecenter use ip");
    OutputLogger::Log("[Loading Step] : LoginCenter :" + address);

    // The key is settled now: by the time of the reply, the player may have chosen another login centre.
    const auto onReply = [account, form, callback = std::move(callback), attempt,
                          storeKey = StoredReplyKey(account)](WWWResponse& response) {
        OutputLogger::Log(Format("[Loading Step] : LoginCenterResponse :{0}", response.IsSuccess));
        engine::Guarded(
            [&] { SDKManager::ReportFunnel(response.IsSuccess ? "LoginSuccess" : "LoginFailed", "login"); });
        if (!response.IsSuccess && attempt == Try::First) return PostLogin(account, form, callback, Try::Second);
        CallIfSet(callback, LoginResult(response, storeKey, account));
    };
    WWWRequest::Post(address, onReply, form, {{"Referer", engine::Deployment::Get(refererSetting)}}, loginStallSeconds);
}

// Only the servers' logs see these: they tell who could reach which address.
void Probe(const std::string& base) {
    const std::string address =
        fmt::format("{}?{}", engine::ReplaceAll(base, "/api/", "/nettest.txt"), RealTimer::elapsedMilliseconds());
    WWWRequest::Post(address, {}, {}, {}, loginStallSeconds);
}

Ref<engine::WebRequest> StartConsent(const std::string& userId, bool agreed) {
    const char* open = !agreed ? "0" : CountryManager::IsEurope() ? "1" : "2";
    const engine::WebRequest::Fields form = {{"userId", userId}, {"open", open}};
    auto request = engine::WebRequest::Post(ClientConfig::PRELOGIN_IP() + "euopen", form);
    request->Send();
    return request;
}

}  // namespace

void Login(const Origin& origin, TextCallback callback) {
    PostLogin(SdkAccount(), LoginForm(origin), std::move(callback));
    Probe(ClientConfig::PRELOGIN_IP());
    Probe(ClientConfig::Release_PreLoginBackupIp);
}

void Bind(std::string_view param, TextCallback callback) {
    Post(bindRequest, FormOf(bindRequest, param), std::move(callback));
}

void Unbind(std::string_view param, TextCallback callback) {
    Post(unbindRequest, FormOf(unbindRequest, param), std::move(callback));
}

void FindUsers(std::string_view param, TextCallback callback) {
    Post(findRequest, FormOf(findRequest, param), std::move(callback));
}

engine::Routine SendConsent(std::string userId, bool agreed, PlatformFacade::PlatformRequestDelegate callback) {
    while (true) {
        const Ref<engine::WebRequest> request = StartConsent(userId, agreed);
        co_await request;

        const bool arrived = request->Result() == engine::WebResult::Success;
        if (callback) {
            const std::string text = request->Text();
            callback({arrived && ServiceReply(text).Code() == 0, PlatformFacade::ResponseErrorLevel::Fatal, text});
        }
        if (callback || arrived) co_return;
        co_await engine::RealSeconds(consentPauseSeconds);
    }
}

}  // namespace game::account
