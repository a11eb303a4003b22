#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

struct SDKManagerEventParam {
    std::string paramKey;
    std::string paramValue;

    BOOST_DESCRIBE_CLASS(SDKManagerEventParam, (), (paramKey, paramValue), (), ())
};

// The bridge to the SDK in the Android side's activity, whose failures reach the caller. It lies in the launch scene,
// and has the SDK initialise when it starts. Main thread only.
class SDKManager : public Component {
public:
    using Text = std::string_view;
    using LoginCallback = std::function<void(bool success, const std::string& reply)>;

    // The last that was created; null without one.
    static SDKManager* Instance() { return _instance; }

    // With whether the SDK could initialise.
    Event<bool> OnSDKInitOver;
    void Dispose() { OnSDKInitOver.Clear(); }

    // A success brings a JSON object with the secret "sign" and "token". The callback stays for later results.
    void SDKLogin(LoginCallback callback);

    void SDKSubmitRoleInfo(Text balance, Text castleLevel, Text createTime, Text gameVersion, Text partyName,
                           Text userId, Text roleId, Text roleName, Text roleLevel, Text vip, Text zoneId,
                           Text zoneName, Text payAmount, Text payCurrency, Text payGoodsName, Text payTransId,
                           int paramInt, Text totalCost, Text completeSeason, Text fiveStarHero) const;

    void SendLoginFunnel(int roleLevel, int castleLevel, int vip, Text allianceId, Text eventid, Text eventParam,
                         Text gameAccount, Text sessionid, Text logType, Text shortId) const;

    // The same for a step before there is a role: the levels are -1, the other texts empty. Does nothing without an
    // instance.
    static void ReportFunnel(Text eventid, Text logType, Text eventParam = {});

    // Any method of the activity.
    void SendData(Text funName, std::span<const Value> args) const;

    // Has the phone's crash reporter, once that is initialised, report errors with the player's country. A failure is
    // only logged.
    void SetUpCrashReporter() const;
    static constexpr std::string_view crashReporterClass = "CrashReporter";

    // These two have no effect.
    void SendEvent(int) const {}
    void SendDefinedEvent(Text /*gameVersion*/, Text /*eventId*/, Text /*eventItemId*/, Text /*eventItemAttr*/,
                          Text /*eventAction*/) const {}

    std::string GetLanguage() const;
    std::string GetCountry() const;
    std::string GetChannelId() const;
    std::string GetSDKOSVersion() const;
    std::string GetSDKOS() const;
    std::string GetSDKVersion() const;
    std::string GetSDKModel() const;
    std::string GetSubDeviceId() const;  // the advertising id
    std::string GetNetWork() const;

    // ---- Called by the Android side, by name

    void OnSDKInitSuccess(const std::string& text);
    void OnSDKInitFail(int code);
    void OnEmailLoginSuccess(const std::string& reply);
    void OnEmailLoginFail(const std::string& reason);
    void OnInit();  // sets up analytics and advertising

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    static inline Weak<SDKManager> _instance;
    LoginCallback _onSDKLoginOver;

    BOOST_DESCRIBE_CLASS(SDKManager, (Component),
                         (Instance, OnSDKInitOver, Dispose, SDKLogin, SDKSubmitRoleInfo, SendLoginFunnel, SendData,
                          SetUpCrashReporter, SendEvent, SendDefinedEvent, GetLanguage, GetCountry, GetChannelId,
                          GetSDKOSVersion, GetSDKOS, GetSDKVersion, GetSDKModel, GetSubDeviceId, GetNetWork,
                          OnSDKInitSuccess, OnSDKInitFail, OnEmailLoginSuccess, OnEmailLoginFail, OnInit),
                         (), ())
};

}  // namespace game
