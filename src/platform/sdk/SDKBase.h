/*
 * Offers scripts one flat set of SDK calls and reduces them to two virtual hooks, one for calls
 * without a result and one for calls that return text. The public methods pass on a method name,
 * those with arguments through Call, which packs them into a span. The base hooks do nothing, and
 * SDKForAndroid overrides them to reach the activity, so most public methods needn't be virtual. A
 * last group gives fixed answers and bypasses the hooks.
 */
#pragma once

#include "foundation/Engine.h"

namespace game {

// All calls of the SDK, for scripts. Each names the activity's method that it stands for; in this class they lead
// nowhere, and texts are empty. None throws. Main thread only.
class SDKBase : public Object {
public:
    using Text = std::string_view;

    // Sends nothing even through the hook, so SDKForAndroid overrides this method as well to make
    // the call.
    virtual void SDKInit() {}
    void SDKLogin() { Call("SDKLogin"); }
    void SDKSubmitRoleInfo(Text balance, Text castleLevel, Text createTime, Text gameVersion, Text partyName,
                           Text userId, Text roleId, Text roleName, Text roleLevel, Text vip, Text zoneId,
                           Text zoneName, Text payAmount, Text payCurrency, Text payGoodsName, Text payTransId,
                           int paramInt, Text totalCost, Text completeSeason, Text fiveStarHero) {
        // The twenty arguments travel by position, not by name. Nearly all are texts, so two
        // swapped ones would still compile and arrive in each other's place; only paramInt, the
        // seventeenth, is a number.
        Call("SDKSubmitRoleInfo", balance, castleLevel, createTime, gameVersion, partyName, userId, roleId, roleName,
             roleLevel, vip, zoneId, zoneName, payAmount, payCurrency, payGoodsName, payTransId, paramInt, totalCost,
             completeSeason, fiveStarHero);
    }
    // The server, the levels and vip are whole numbers here, whereas SDKSubmitRoleInfo takes its
    // levels and vip as texts.
    void SDKSendGameEvent(Text gameVer, Text platformId, Text roleId, int serverId, int roleLevel, int castleLevel,
                          int vip, Text allianceId, Text eventid, Text eventParam, Text gameAccount, Text sessionid,
                          Text logType, Text shortId) {
        Call("SDKSendGameEvent", gameVer, platformId, roleId, serverId, roleLevel, castleLevel, vip, allianceId,
             eventid, eventParam, gameAccount, sessionid, logType, shortId);
    }
    void SDKRequestWebURL() { Call("SDKRequestWebURL"); }
    void ShowToast(Text content) { Call("ShowToast", content); }
    void ExitGame() { Call("ExitGame"); }

    // The store.
    std::string SDKGetAndroidProductInfo() { return AndroidCallRetStr("SDKGetProductInfo"); }
    // The amount is the only number among the eight arguments. The call returns nothing, so its
    // caller learns neither the outcome of the payment nor that the call failed.
    void SDKPay(Text userId, Text productId, Text goodsName, Text markMsg, double amount, Text notifyUrl, Text currency,
                Text uid) {
        Call("SDKPay", userId, productId, goodsName, markMsg, amount, notifyUrl, currency, uid);
    }
    void GoMarket(Text appId) { Call("GoMarket", appId); }

    // The device and the installation.
    std::string SDKAppId() { return AndroidCallRetStr("SDKAppId"); }
    // These getters ask again at each call, as nothing is kept here. An empty text may mean this
    // base class, a failed call or an empty answer, and the caller can't tell which.
    std::string SDKChannelId() { return AndroidCallRetStr("SDKChannelId"); }
    std::string SDKOS() { return AndroidCallRetStr("SDKOS"); }
    std::string SDKOSVersion() { return AndroidCallRetStr("SDKOSVersion"); }
    std::string SDKLanguage() { return AndroidCallRetStr("SDKLanguage"); }
    std::string SDKCountry() { return AndroidCallRetStr("SDKCountry"); }
    std::string SDKDeviceId() { return AndroidCallRetStr("SDKDeviceId"); }
    std::string SDKModel() { return AndroidCallRetStr("SDKModel"); }
    std::string GetGpsAdid() { return AndroidCallRetStr("GetGpsAdid"); }
    std::string GetAndroidId() { return AndroidCallRetStr("GetAndroidId"); }
    std::string GetCpId() { return AndroidCallRetStr("GetCpId"); }
    std::string GetAdjustAdid() { return AndroidCallRetStr("GetAdjustAdid"); }

    // Push messages.
    std::string SDKFCMToken() { return AndroidCallRetStr("SDKFCMToken"); }
    void SDKLocalPush(int id, int type, Text title, Text content, int delaySeconds) {
        Call("SDKLocalPush", id, type, title, content, delaySeconds);
    }
    void SDKCancelLocalPush(int pushId) { Call("SDKCancelLocalPush", pushId); }
    void SDKCancelAllLocalPush() { Call("SDKCancelAllLocalPush"); }
    // The id comes last here but first in SDKLocalPush. Both are plain ints beside other ints, so
    // mind the position when copying a call from one to the other.
    void SDKStartLocalPushEveryDay(int hour, int minutes, int type, Text title, Text content, int msgId) {
        Call("SDKStartLocalPushEveryDay", hour, minutes, type, title, content, msgId);
    }
    void SDKCancelLocalPushEveryDay(int msgId) { Call("SDKCancelLocalPushEveryDay", msgId); }
    // Takes an id and passes it on, unlike SDKCancelAllLocalPush, which sends no argument.
    void SDKCancelAllLocalPushEveryDay(int msgId) { Call("SDKCancelAllLocalPushEveryDay", msgId); }

    // Customer support and invitations.
    void SDKGetUnReadMsg() { Call("SDKGetUnReadMsg"); }
    // The name sent to Android lacks the prefix of the method's own, so the two have to be kept
    // apart: scripts depend on the one, the activity on the string.
    void SDKShowAllFaqs(Text userId, Text roleId, Text roleLevel, Text roleName, Text castleLevel, Text createTime,
                        Text zoneId, Text totalCost) {
        Call("ShowAllFaqs", userId, roleId, roleLevel, roleName, castleLevel, createTime, zoneId, totalCost);
    }
    // The same eight texts in the same order as for SDKShowAllFaqs. The role's level stands before
    // its name, the reverse of SDKSubmitRoleInfo.
    void SDKShowConversation(Text userId, Text roleId, Text roleLevel, Text roleName, Text castleLevel, Text createTime,
                             Text zoneId, Text totalCost) {
        Call("ShowConversation", userId, roleId, roleLevel, roleName, castleLevel, createTime, zoneId, totalCost);
    }
    // The string differs from the method's name by more than the prefix, so it can't be derived
    // from it.
    void SDKShowSingleSection(Text userId, Text roleId, Text roleLevel, Text roleName, Text castleLevel,
                              Text createTime, Text zoneId, Text totalCost) {
        Call("ShowCSFaqSection", userId, roleId, roleLevel, roleName, castleLevel, createTime, zoneId, totalCost);
    }
    // Here faqId follows the eight shared texts as the ninth.
    void SDKShowSingleFaq(Text userId, Text roleId, Text roleLevel, Text roleName, Text castleLevel, Text createTime,
                          Text zoneId, Text totalCost, Text faqId) {
        Call("ShowSingleFaq", userId, roleId, roleLevel, roleName, castleLevel, createTime, zoneId, totalCost, faqId);
    }
    void SDKGetInviteCode() { Call("SDKGetInviteCode"); }
    void SDKReportInviteInfo(Text code) { Call("SDKReportInviteInfo", code); }

    // These never reach Android.
    void SetGameVersion(Text /*gameVersion*/) {}
    void OnSDKInitSuccess() {}
    void OnSDKInitFail() {}
    // The activity's method of this name is reached through SDKGetAndroidProductInfo, which
    // returns its text.
    void SDKGetProductInfo() {}
    void SDKJumpSetting() {}
    void SDKShowAnnouncement(Text, Text, Text, Text, Text, Text, Text, Text) {}
    // This and the safe area below are constants, not measurements. They aren't virtual, so an
    // SDKForAndroid called through this class gives the same answers.
    int SDKIsiPhoneXSeries() { return 0; }
    std::string SDKSafeArea() { return "110&64"; }
    std::string SDKIdfa() { return {}; }
    std::string SDKIdfv() { return {}; }

protected:
    // The span only views the caller's arguments, which last no longer than the call; an override
    // that needs them later must copy them.
    virtual void AndroidCall(Text /*method*/, std::span<const Value> /*arguments*/) {}
    virtual std::string AndroidCallRetStr(Text /*method*/) { return {}; }

private:
    // Turns each argument into a Value in a temporary list that lives until the end of the
    // statement, and so for as long as AndroidCall runs. ShowToast passes a span of one element,
    // ExitGame an empty one.
    void Call(Text method, const auto&... arguments) {
        AndroidCall(method, std::initializer_list<Value>{arguments...});
    }

    // A new public method has to be added here too, or reflection won't list it. The two hooks are
    // not in the list.
    BOOST_DESCRIBE_CLASS(SDKBase, (),
                         (SDKInit, SDKLogin, SDKSubmitRoleInfo, SDKSendGameEvent, SDKRequestWebURL, ShowToast, ExitGame,
                          SDKGetAndroidProductInfo, SDKPay, GoMarket, SDKAppId, SDKChannelId, SDKOS, SDKOSVersion,
                          SDKLanguage, SDKCountry, SDKDeviceId, SDKModel, GetGpsAdid, GetAndroidId, GetCpId,
                          GetAdjustAdid, SDKFCMToken, SDKLocalPush, SDKCancelLocalPush, SDKCancelAllLocalPush,
                          SDKStartLocalPushEveryDay, SDKCancelLocalPushEveryDay, SDKCancelAllLocalPushEveryDay,
                          SDKGetUnReadMsg, SDKShowAllFaqs, SDKShowConversation, SDKShowSingleSection, SDKShowSingleFaq,
                          SDKGetInviteCode, SDKReportInviteInfo, SetGameVersion, OnSDKInitSuccess, OnSDKInitFail,
                          SDKGetProductInfo, SDKJumpSetting, SDKShowAnnouncement, SDKIsiPhoneXSeries, SDKSafeArea,
                          SDKIdfa, SDKIdfv),
                         (), ())
};

// Makes the calls on the running activity. A failure is logged.
class SDKForAndroid : public SDKBase {
public:
    SDKForAndroid();

    void SDKInit() override;

private:
    void AndroidCall(Text method, std::span<const Value> arguments) override;
    std::string AndroidCallRetStr(Text method) override;

    // No members of its own are listed: the calls are described in SDKBase, and virtual dispatch
    // leads them to the overrides here.
    BOOST_DESCRIBE_CLASS(SDKForAndroid, (SDKBase), (), (), ())
};

}  // namespace game
