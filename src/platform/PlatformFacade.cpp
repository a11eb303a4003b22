#include "platform/PlatformFacade.h"

#include "config/ClientConfig.h"
#include "config/Language.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "foundation/log/OutputLogger.h"
#include "platform/DevPlatform.h"
#include "platform/android/AndroidUtil.h"

#include <algorithm>

namespace game {

IPlatformFacade* PlatformFacadeFactory::CreatePlatform() {
    SceneObject& host = *engine::World::Create(std::string(objectName));
    engine::World::KeepAcrossScenes(host);
    IPlatformFacade* platform = host.Add<DevPlatform>();
    OutputLogger::Log("Platform DEV");
    return platform;
}

PlatformFacade::ResponseMessage::ResponseMessage(bool succ, ResponseErrorLevel errorLevel, std::string data, bool isKey,
                                                 int responseCode, std::string title)
    : succ(succ),
      errorLevel(errorLevel),
      responseCode(responseCode),
      title(std::move(title)),
      _data(std::move(data)),
      _isKey(isKey) {}

std::string PlatformFacade::ResponseMessage::error() const {
    if (succ) return {};
    return _isKey ? Language::GetContent(_data) : _data;
}

PlatformFacade::PlatformFacade() = default;
PlatformFacade::~PlatformFacade() = default;

void PlatformFacade::Initialize(Ref<PlatformFacadeFactory> factory) {
    _factory = std::move(factory);
    active().Initialize();
    AndroidUtil::GetAndroidSDKVersion();
}

IPlatformFacade& PlatformFacade::active() {
    if (!_innerPlatform && _factory) _innerPlatform = _factory->CreatePlatform();
    if (!_innerPlatform) throw std::logic_error("there is no platform before PlatformFacade::Initialize");
    return *_innerPlatform.Get();
}

bool PlatformFacade::HasBindedAccount() const {
    return std::ranges::any_of(ClientConfig::bindPlatforms, [](const auto& code) { return code != sdkPlatformCode; });
}

bool PlatformFacade::HasBindPlatform(std::string_view platformId) const {
    return std::ranges::count(ClientConfig::bindPlatforms, platformId) > 0;
}

Ref<engine::Map> PlatformFacade::GetConfig(Ref<engine::Map> context, Ref<engine::List> tags) {
    if (!context && !tags) return nullptr;
    if (!context) context = MakeRef<engine::Map>();
    if (tags && !tags->items.empty()) context->Set("elva-tags", tags);

    auto config = MakeRef<engine::Map>();
    config->Set("elva-custom-metadata", context);
    return config;
}

void PlatformFacade::Dispose() {
    active().Dispose();
}

void PlatformFacade::ReloadGameClear() {
    active().ReloadGameClear();
}

std::string PlatformFacade::PackageName() {
    return active().PackageName();
}

void PlatformFacade::loginNew(TextCallback loginCallback) {
    active().loginNew(std::move(loginCallback));
}

void PlatformFacade::bindNew(std::string_view param, TextCallback bindCallback) {
    active().bindNew(param, std::move(bindCallback));
}

void PlatformFacade::unbindNew(std::string_view param, TextCallback unbindCallback) {
    active().unbindNew(param, std::move(unbindCallback));
}

void PlatformFacade::FindUserByPlatform(std::string_view para, TextCallback callback) {
    active().FindUserByPlatform(para, std::move(callback));
}

void PlatformFacade::LoginPlatform(std::string_view platformId, TextCallback callback) {
    active().LoginPlatform(platformId, std::move(callback));
}

void PlatformFacade::LogoutPlatform(std::string_view platformId, TextCallback callback) {
    active().LogoutPlatform(platformId, std::move(callback));
}

void PlatformFacade::Verify() {
    active().Verify();
}

void PlatformFacade::SetUserPrivacyPolicyAgreeState(std::string_view userId, bool agreed,
                                                    PlatformRequestDelegate callback) {
    active().SetUserPrivacyPolicyAgreeState(userId, agreed, std::move(callback));
}

void PlatformFacade::InitPayProducts(const Products& products) {
    active().InitPayProducts(products);
}

void PlatformFacade::InitPayProducts2(std::string_view items, std::string_view subs) {
    active().InitPayProducts2(items, subs);
}

std::string PlatformFacade::GetProductPrice(std::string_view priceId) {
    return active().GetProductPrice(priceId);
}

void PlatformFacade::QueryProductsPrice(bool force) {
    active().QueryProductsPrice(force);
}

bool PlatformFacade::queryProductsPriceDone() {
    return active().queryProductsPriceDone();
}

void PlatformFacade::CheckUnconsumedPurchase() {
    active().CheckUnconsumedPurchase();
}

void PlatformFacade::Pay(const PayData& data, PlatformRequestDelegate callback) {
    active().Pay(data, std::move(callback));
}

void PlatformFacade::SetTestPlatformPayImp(Ref<ITestPlatformPay> impl) {
    active().SetTestPlatformPayImp(std::move(impl));
}

std::string PlatformFacade::serverPushToken() {
    return active().serverPushToken();
}

void PlatformFacade::RegisterPushNotificationService(std::string_view param, ResultCallback callback) {
    active().RegisterPushNotificationService(param, std::move(callback));
}

void PlatformFacade::SendLocalNotification(int id, std::string_view title, std::string_view message,
                                           int64_t delayMillsecs) {
    active().SendLocalNotification(id, title, message, delayMillsecs);
}

void PlatformFacade::ClearLocalNotification() {
    active().ClearLocalNotification();
}

}  // namespace game
