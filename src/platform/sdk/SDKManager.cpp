#include "platform/sdk/SDKManager.h"

#include "config/ClientConfig.h"
#include "config/PlatformManager.h"
#include "config/device/CountryManager.h"
#include "config/device/DataCountUtils.h"
#include "foundation/device/BiUtil.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"
#include "net/game/NetFacade.h"
#include "platform/android/AndroidCall.h"

namespace game {
namespace {

using android::activity;

void LogStep(std::string_view step, std::string_view detail = {}) {
    OutputLogger::Log(std::string("[Loading Step] : ").append(step).append(detail));
}

// A step that ends in a colon is logged with the answer.
std::string Ask(std::string_view method, std::string_view step) {
    std::string answer = android::Call<std::string>(activity, method);
    LogStep(step, step.ends_with(':') ? answer : "");
    return answer;
}

}  // namespace

void SDKManager::OnCreated() {
    _instance = this;
    PlatformManager::askSdkForLanguage = [] { return _instance ? _instance->GetLanguage() : ""; };
    NetFacade::reportFunnel = [](Text eventId) { ReportFunnel(eventId, "NetWork"); };
}

void SDKManager::OnStarted() {
    LogStep("SDKManagerInit");
    android::Call(activity, "SDKInit");
}

void SDKManager::SDKLogin(LoginCallback callback) {
    LogStep("SDKLogin");
    _onSDKLoginOver = std::move(callback);
    android::Call(activity, "SDKLogin");
}

void SDKManager::SDKSubmitRoleInfo(Text balance, Text castleLevel, Text createTime, Text gameVersion, Text partyName,
                                   Text userId, Text roleId, Text roleName, Text roleLevel, Text vip, Text zoneId,
                                   Text zoneName, Text payAmount, Text payCurrency, Text payGoodsName, Text payTransId,
                                   int paramInt, Text totalCost, Text completeSeason, Text fiveStarHero) const {
    android::Call(activity, "SDKSubmitRoleInfo", balance, castleLevel, createTime, gameVersion, partyName, userId,
                  roleId, roleName, roleLevel, vip, zoneId, zoneName, payAmount, payCurrency, payGoodsName, payTransId,
                  paramInt, totalCost, completeSeason, fiveStarHero);
}

void SDKManager::SendLoginFunnel(int roleLevel, int castleLevel, int vip, Text allianceId, Text eventid,
                                 Text eventParam, Text gameAccount, Text sessionid, Text logType, Text shortId) const {
    android::Call(activity, "SDKSendGameEvent", ClientConfig::appVersion(), ClientConfig::userId,
                  std::to_string(ClientConfig::roleId), ClientConfig::serverId, roleLevel, castleLevel, vip, allianceId,
                  eventid, eventParam, gameAccount, sessionid, logType, shortId);
}

void SDKManager::ReportFunnel(Text eventid, Text logType, Text eventParam) {
    if (_instance) _instance->SendLoginFunnel(-1, -1, -1, "", eventid, eventParam, "", "", logType, "");
}

void SDKManager::SendData(Text funName, std::span<const Value> args) const {
    android::Target(activity).Open()->Invoke(funName, args);
}

void SDKManager::SetUpCrashReporter() const {
    android::OrDefault([] {
        if (!android::Call<bool>(crashReporterClass, "isInitialized")) return;
        android::Call(crashReporterClass, "setDebugMode", false);
        android::Call(crashReporterClass, "setAutoReportLevel", "Error");
        android::Call(crashReporterClass, "enableExceptionHandler");
        android::Call(crashReporterClass, "setScene", 0);
        android::Call(crashReporterClass, "addSceneData", "Country", CountryManager::systemCountry());
    });
}

std::string SDKManager::GetLanguage() const {
    return Ask("SDKLanguage", "GetLanguage");
}

std::string SDKManager::GetCountry() const {
    return Ask("SDKCountry", "GetCountry");
}

std::string SDKManager::GetChannelId() const {
    return Ask("SDKChannelId", "GetChannelId:");
}

std::string SDKManager::GetSDKOSVersion() const {
    return Ask("SDKOSVersion", "GetSDKOSVersion:");
}

std::string SDKManager::GetSDKOS() const {
    return Ask("SDKOS", "GetSDKOS:");
}

std::string SDKManager::GetSDKVersion() const {
    return Ask("SDKVersion", "SDKVersion:");
}

std::string SDKManager::GetSDKModel() const {
    return Ask("SDKModel", "GetSDKModel");
}

std::string SDKManager::GetSubDeviceId() const {
    return Ask("GetGpsAdid", "GetSubDeviceId:");
}

std::string SDKManager::GetNetWork() const {
    return Ask("GetNetWork", "GetNetWork:");
}

void SDKManager::OnSDKInitSuccess(const std::string&) {
    LogStep("OnSDKInitSuccess");
    OnSDKInitOver.Raise(true);
}

void SDKManager::OnSDKInitFail(int code) {
    LogStep("OnSDKInitFail:", std::to_string(code));
    OnSDKInitOver.Raise(false);
}

void SDKManager::OnEmailLoginSuccess(const std::string& reply) {
    LogStep("OnEmailLoginSuccess");
    CallIfSet(_onSDKLoginOver, true, reply);
}

void SDKManager::OnEmailLoginFail(const std::string& reason) {
    LogStep("OnEmailLoginFail:", reason);
    CallIfSet(_onSDKLoginOver, false, reason);
}

void SDKManager::OnInit() {
    BiUtil::Init([](Text actionId, const Ref<engine::Map>& paramMap) { DataCountUtils::SetEvent(actionId, paramMap); },
                 ClientConfig::GetPhoneBaseInfo);
    DataCountUtils::SetEvent("Advertisement_SDK_init_begin", ClientConfig::GetPhoneBaseInfo());
    AdvertisementUtils::InitAdvertisement();
    DataCountUtils::SetEvent("Advertisement_SDK_init_end", ClientConfig::GetPhoneBaseInfo());
}

}  // namespace game
