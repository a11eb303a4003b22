#include "platform/AbstractPlatformFacade.h"

#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "engine/device/Prefs.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/io/codecs/EncryptUtility.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Split.h"
#include "platform/account/AccountRequests.h"

namespace game {

void AbstractPlatformFacade::Initialize() {
    constexpr std::string_view startedKey = "IsAppFirstStartup";
    _isAppFirstStartup = !engine::Prefs::Has(startedKey);
    if (_isAppFirstStartup) engine::Prefs::SetInt(startedKey, 1);
    ClearLocalNotification();
}

void AbstractPlatformFacade::Dispose() {
    _isAppFirstStartup = false;
    SetRequestCallback(nullptr);
    _privacyRoutine.Stop();
}

void AbstractPlatformFacade::OnCommitAdId(std::string_view adid) {
    _adId = EncryptUtility::EncryptString(adid);
    ClientConfig::advertisingId = _adId;
    DataCountUtils::SetAdId();
}

void AbstractPlatformFacade::loginNew(TextCallback loginCallback) {
    account::Login({currentChannelId(), adId(), PackageName()}, std::move(loginCallback));
}

void AbstractPlatformFacade::bindNew(std::string_view param, TextCallback bindCallback) {
    account::Bind(param, std::move(bindCallback));
}

void AbstractPlatformFacade::unbindNew(std::string_view param, TextCallback unbindCallback) {
    account::Unbind(param, std::move(unbindCallback));
}

void AbstractPlatformFacade::FindUserByPlatform(std::string_view para, TextCallback callback) {
    account::FindUsers(para, std::move(callback));
}

void AbstractPlatformFacade::SetUserPrivacyPolicyAgreeState(std::string_view userId, bool agreed,
                                                            PlatformRequestDelegate callback) {
    _privacyRoutine.Stop();
    _privacyRoutine = StartRoutine(account::SendConsent(std::string(userId), agreed, std::move(callback)));
}

void AbstractPlatformFacade::InitPayProducts(const PlatformFacade::Products&) {
    OutputLogger::Log("InitPayProducts");
    DoInitPayProducts();
}

void AbstractPlatformFacade::InitPayProducts2(std::string_view items, std::string_view subs) {
    OutputLogger::Log("InitPayProducts2");
    _productItems = SplitAs<std::string>(items, ',');
    _productSubs = SplitAs<std::string>(subs, ',');
    DoInitPayProducts();
}

void AbstractPlatformFacade::DoInitPayProducts() {
    OutputLogger::Log("ERROR call error DoInitPayProducts");
}

void AbstractPlatformFacade::RegisterPushNotificationService(std::string_view, ResultCallback callback) {
    OutputLogger::Log("Start Register Push");
    if (!_pushRegisterCallback && !_serverToken.empty()) return CallIfSet(std::move(callback), true, _serverToken);
    _pushRegisterCallback = std::move(callback);
}

void AbstractPlatformFacade::CopyDictionary(const engine::Map& src, engine::Map& dst) {
    for (const auto& [key, value] : src.Entries()) dst.Set(key, value);
}

}  // namespace game
