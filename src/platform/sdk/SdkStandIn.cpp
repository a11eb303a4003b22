#include "platform/sdk/SdkStandIn.h"

#include "config/device/CountryManager.h"
#include "config/device/DataCountUtils.h"
#include "engine/core/MainThread.h"
#include "engine/core/json/Json.h"
#include "engine/device/AndroidTable.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Prefs.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "foundation/text/Split.h"
#include "platform/PlatformFacade.h"
#include "platform/sdk/SDKManager.h"
#include "platform/store/GoogleServices.h"

namespace game {
namespace {

using engine::AndroidTable;
using engine::Application;
using engine::device;
using engine::Prefs;
using Arguments = std::span<const Value>;

constexpr std::string_view purchasesKey = "StandIn.UnconsumedPurchases";  // one per line

void OnCall(AndroidTable& table, std::string_view className, std::string_view method,
            std::function<void(Arguments)> action) {
    table.Handle(className, method, [action = std::move(action)](Arguments arguments) {
        action(arguments);
        return Value();
    });
}

void TellSdkManager(const char* method, std::string text) {
    engine::MainThread::Post([method, text = std::move(text)] {
        if (const SDKManager* sdk = SDKManager::Instance()) engine::World::Call(sdk->sceneObject->name, method, text);
    });
}

void TellPlatform(const char* method, std::string text) {
    engine::MainThread::Post(
        [method, text = std::move(text)] { engine::World::Call(PlatformFacadeFactory::objectName, method, text); });
}

std::string JsonObject(std::initializer_list<engine::Map::Entry> members) {
    const auto object = MakeRef<engine::Map>();
    for (const auto& [name, value] : members) object->Set(name, value);
    return engine::ToJson(Value(object));
}

void AnswerLogin(AndroidTable& table, SdkManners manners) {
    OnCall(table, AndroidTable::activity, "SDKInit", [manners](Arguments) {
        if (!manners.initialises) return TellSdkManager("OnSDKInitFail", "-1");
        TellSdkManager("OnSDKInitSuccess", "");
    });
    OnCall(table, AndroidTable::activity, "SDKLogin", [manners](Arguments) {
        if (!manners.logsIn) return TellSdkManager("OnEmailLoginFail", JsonObject({{"msg", "refused"}}));
        TellSdkManager("OnEmailLoginSuccess",
                       JsonObject({{"sign", "sign-" + device.identifier}, {"token", "token-" + device.identifier}}));
    });
}

void AnswerFacts(AndroidTable& table) {
    const std::pair<const char*, std::string> facts[] = {
        {"SDKLanguage", std::string(engine::EnumName(Application::language))},
        {"SDKCountry", CountryManager::GetDefaultCountry()},
        {"SDKOS", "Android"},
        {"SDKOSVersion", device.system},
        {"SDKModel", device.model},
        {"SDKDeviceId", device.identifier},
        {"SDKAppId", Application::identifier},
        {"SDKVersion", Application::version},
        {"GetNetWork", DataCountUtils::GetNetWorkState()}};
    for (const auto& [method, fact] : facts) table.Answer(AndroidTable::activity, method, fact);

    for (const char* unknown : {"SDKChannelId", "GetGpsAdid", "GetAndroidId", "GetCpId", "GetAdjustAdid", "SDKFCMToken",
                                "SDKGetProductInfo"}) {
        table.Answer(AndroidTable::activity, unknown, "");
    }
}

void AcceptCommands(AndroidTable& table) {
    table.Answer(SDKManager::crashReporterClass, "isInitialized", true);
    for (const char* command :
         {"setDebugMode", "setAutoReportLevel", "enableExceptionHandler", "setScene", "addSceneData"}) {
        table.Answer(SDKManager::crashReporterClass, command);
    }
    for (const char* command :
         {"SDKSubmitRoleInfo", "SDKSendGameEvent", "SDKRequestWebURL", "SDKPay", "GoMarket", "SDKLocalPush",
          "SDKCancelLocalPush", "SDKCancelAllLocalPush", "SDKStartLocalPushEveryDay", "SDKCancelLocalPushEveryDay",
          "SDKCancelAllLocalPushEveryDay", "SDKGetUnReadMsg", "ShowAllFaqs", "ShowConversation", "ShowCSFaqSection",
          "ShowSingleFaq", "SDKGetInviteCode", "SDKReportInviteInfo", "ShowToast"}) {
        table.Answer(AndroidTable::activity, command);
    }
    OnCall(table, AndroidTable::activity, "ExitGame", [](Arguments) { Application::Quit(); });
    table.Answer(GoogleAdTrack::javaClassName(), "Track");
}

std::string TextAt(Arguments arguments, size_t index) {
    if (index >= arguments.size()) throw engine::AndroidError("an argument is missing");
    return arguments[index].As<std::string>();
}

void KeepPurchases(std::string_view lines) {
    Prefs::SetText(purchasesKey, lines);
    Prefs::Save();
}

void Buy(SdkManners::Purchase outcome, Arguments arguments) {
    if (outcome == SdkManners::Purchase::Fails) return TellPlatform("OnPayFailed", "declined");
    if (outcome == SdkManners::Purchase::IsCancelled) return TellPlatform("OnPayCancel", "cancelled");

    const std::string purchase = JsonObject({{"productId", TextAt(arguments, 0)}, {"orderId", TextAt(arguments, 1)}});
    KeepPurchases(Prefs::GetText(purchasesKey) + purchase + "\n");
    TellPlatform("OnPaySuccess", purchase);
}

void TellUnconsumed(Arguments) {
    for (std::string& purchase : SplitAs<std::string>(Prefs::GetText(purchasesKey), '\n')) {
        if (!purchase.empty()) TellPlatform("OnPaySuccess", std::move(purchase));
    }
}

void Consume(Arguments arguments) {
    const std::string consumed = TextAt(arguments, 0);
    std::string rest;
    for (const std::string& purchase : SplitAs<std::string>(Prefs::GetText(purchasesKey), '\n')) {
        if (!purchase.empty() && purchase != consumed) rest += purchase + "\n";
    }
    KeepPurchases(rest);
}

void AnswerStore(AndroidTable& table, SdkManners::Purchase outcome) {
    const std::string store = GoogleIAB::javaClassName();
    for (const char* method : {"StartPayService", "StopPayService", "QueryProductsPrice"}) table.Answer(store, method);
    for (const char* method : {"Pay", "PaySubscription"}) OnCall(table, store, method, std::bind_front(Buy, outcome));
    OnCall(table, store, "checkUnconsumedPurchase", TellUnconsumed);
    OnCall(table, store, "consumePurchase", Consume);

    table.Answer(store, "GetProductPrice", "$0.99");
    table.Answer(store, "GetProductPriceCurrencyCode", "USD");
    table.Answer(store, "GetPriceAmountMicros", int64_t{990'000});
}

}  // namespace

void InstallSdkStandIn(SdkManners manners) {
    AndroidTable& table = engine::Android::Table();
    AnswerLogin(table, manners);
    AnswerFacts(table);
    AcceptCommands(table);
    AnswerStore(table, manners.purchase);
}

}  // namespace game
