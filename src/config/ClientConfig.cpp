#include "config/ClientConfig.h"

#include "collections/ResetAtEnd.h"
#include "config/NetSettings.h"
#include "config/PlatformManager.h"
#include "config/device/CountryManager.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/core/json/Json.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "engine/device/Device.h"
#include "engine/device/Prefs.h"
#include "engine/time/Timer.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/helpers/CommonUtils.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/StorageManager.h"
#include "foundation/text/Format.h"
#include "foundation/threading/timers/RealTimer.h"

namespace game {
namespace {

using C = ClientConfig;

constexpr std::pair<std::string_view, std::string*> deployedFields[] = {
    {"androidBundleID", &C::androidBundleID},
    {"iosBundleID", &C::iosBundleID},
    {"crashReportAndroidAppId", &C::crashReportAndroidAppId},
    {"crashReportAndroidAppIdDev", &C::crashReportAndroidAppIdDev},
    {"crashReportIOSAppId", &C::crashReportIOSAppId},
    {"crashReportIOSAppIdDev", &C::crashReportIOSAppIdDev},
    {"attributionKey", &C::attributionKey},
    {"androidBundleID", &C::attributionAndroidAppId},
    {"attributionIOSAppId", &C::attributionIOSAppId},
    {"supportKey", &C::supportKey},
    {"supportAndroidAppId", &C::supportAndroidAppId},
    {"supportIOSAppId", &C::supportIOSAppId},
    {"adsAndroidAppId", &C::adsAndroidAppId},
    {"adsIOSAppId", &C::adsIOSAppId},
    {"adSdkKey", &C::adSdkKey},
    {"goooglePlayApplicationId", &C::goooglePlayApplicationId},
    {"goooglePlayIosClientId", &C::goooglePlayIosClientId},
    {"goooglePlayWebClientId", &C::goooglePlayWebClientId},
    {"privacyUrl", &C::privacyUrl},
    {"CDN_IntranetIP", &C::CDN_IntranetIP},
    {"CDN_DomainIP", &C::CDN_DomainIP},
    {"ProxyIp", &C::ProxyIp},
    {"ExtranetGetIpsIP", &C::ExtranetGetIpsIP},
    {"IntranetGetIpsIP", &C::IntranetGetIpsIP},
};

std::string knownAppVersion;
std::string onlinePrefix;
std::string preloginAddress;

std::mutex metaErrorsMutex;  // guards metaErrors
std::vector<std::string> metaErrors;

// Held from reading the versions until they are in the file, so that an older state never replaces a newer one.
std::mutex versionFileMutex;

std::string Deployed(std::string_view name) {
    return engine::Deployment::Get(Format("client.{0}", name));
}

// A gate is a bare host, or says itself how to reach it: "https://login.example".
std::string ApiOf(const std::string& gate) {
    return (gate.find("://") == gate.npos ? "http://" : "") + gate + "/api/";
}

void DeriveAddresses() {
    constexpr const char* resourcesPath = "/qrv2/client/res/";
    C::Intranet_CDN = C::CDN_IntranetIP + resourcesPath;
    C::Release_CDN = C::Release_CDN_Backup3 = C::CDN_DomainIP + resourcesPath;
    C::serverIps = {{"release", {C::ExtranetGetIpsIP, "release"}},
                    {"developTest", {C::IntranetGetIpsIP, "DevelopTest"}}};
    C::defaultTestLoginIp = C::IntranetGetIpsIP;
    C::GetIpsIP = C::ExtranetGetIpsIP;
    C::Release_PreLoginIp = ApiOf(C::ExtranetGetIpsIP);
    C::Release_PreLoginBackupIp = ApiOf(C::ProxyIp);
    onlinePrefix.clear();
    preloginAddress.clear();
}

void ChangeGate(const std::string& address) {
    NetSettings::useProxy = false;
    C::BaseGetIpsIP = C::GetIpsIP = address;
}

std::string Logged(const char* label, std::string address) {
    OutputLogger::Log(label + address);
    return address;
}

bool IsOlder(const std::string& local, const std::string& online) {
    return Parse<int64_t>(local) < Parse<int64_t>(online);
}

std::filesystem::path VersionFile() {
    return std::filesystem::path(PlatformManager::persistentDataPath()) / C::LOCAL_VERSION_PATH;
}

std::string StoredPath(std::string_view name) {
    return C::ConfigStorage().GetRelativePath(name);
}

Ref<engine::Map> DevicePayload() {
    auto payload = MakeRef<engine::Map>();
    payload->Set("deivceModel", C::deivceModel.Get());
    payload->Set("deviceOs", C::deviceOs.Get());
    payload->Set("adid", C::advertisingId.Get());
    payload->Set("TempID", C::sessionId.Get());
    payload->Set("level", -1);
    payload->Set("mainBuildingLevel", C::biMainBuildingLevel.load());
    payload->Set("network", C::network.Get());
    payload->Set("clientVersion", C::BuildNumber.Get());
    return payload;
}

}  // namespace

std::atomic<int64_t> ClientConfig::serverBaseTime = DateTime::UtcNow().EpochMilliseconds();

namespace {

// What the description lacks, and Init doesn't set.
const ResetAtEnd sessionReset{C::bindPlatforms,
                              C::biUniqueDeviceId,
                              C::phoneLocalInfo,
                              C::mapAssetUsedResources,
                              C::isPrintGuideLog,
                              C::canShowBindRemind,
                              C::network,
                              C::advertisingId,
                              C::FrameIndex,
                              C::biPaySdkOrderId,
                              C::testLoginIp,
                              C::BaseGetIpsIP,
                              knownAppVersion,
                              onlinePrefix,
                              preloginAddress,
                              metaErrors,
                              C::IsEditorDownloadHotFix};
const ResetAtEnd versionsReset{C::minVersionNum,
                               C::mainFrameVer,
                               C::metaVersion,
                               C::localeVersion,
                               C::hotfixVersion,
                               C::HotFixDll_CRC32,
                               C::loginIp,
                               C::redirectLoginIp,
                               C::MainFrame_Version,
                               C::Meta_Version,
                               C::Locale_Version,
                               C::Hotfix_Version,
                               C::OBB_BundlesSize,
                               C::BuildNumber,
                               C::channel,
                               C::Cache_MetaVersion,
                               C::Cache_LocaleVersion,
                               C::Cache_HotfixDllVersion,
                               C::Local_MetaVersion,
                               C::Local_LocaleVersion,
                               C::Local_HotfixDllVersion,
                               C::packageSupportLanguages};

}  // namespace

void ClientConfig::Init() {
    for (const auto& [name, field] : deployedFields) *field = Deployed(name);
    DeriveAddresses();
    deivceModel = engine::device.model;
    deviceOs = engine::device.system;
    serverBaseTime = DateTime::UtcNow().EpochMilliseconds();
    knownAppVersion.clear();
}

std::vector<std::string> ClientConfig::achievementIds() {
    const PlatformType type = PlatformManager::platformType();
    if (type == PlatformType::Android && PlatformManager::IsFaceBook()) return {Deployed("androidAchievementId")};

    std::vector<std::string> ids;
    for (int era = 1; era <= 10 && type == PlatformType::IOS; ++era) ids.push_back(Format("timeEra{0:D3}", era));
    return ids;
}

void ClientConfig::updateBindPlatforms(std::string_view json) {
    bindPlatforms.clear();
    if (json.empty()) return;
    const Value list = engine::ValueFromJson(engine::ParseJson(json));
    if (list.IsNone()) list.ThrowIsNot(typeid(engine::List));
    bindPlatforms = engine::FromValue<std::vector<std::string>>(list);
}

int64_t ClientConfig::serverTime() {
    return serverBaseTime + RealTimer::elapsedMilliseconds() - lastSyncOffset;
}

std::string ClientConfig::systemCountry() {
    return CountryManager::systemCountry();
}

std::string ClientConfig::TryGetPhoneLocalInfoByKey(std::string_view key, std::string_view fallback) {
    if (!phoneLocalInfo || key.empty()) return std::string(fallback);
    const std::string prefixed = Format("{0}{1}", PHONE_KEY_PREFIX, key);
    const auto found = phoneLocalInfo->find(prefixed);
    return found != phoneLocalInfo->end() ? found->second : engine::Prefs::GetText(prefixed, fallback);
}

std::string ClientConfig::appVersion() {
    if (knownAppVersion.empty()) {
        knownAppVersion = Logged("Application Version:", engine::Application::version);
        appVersionNum = CommonUtil::GetAppVersionNumber(knownAppVersion);
    }
    return knownAppVersion;
}

std::string ClientConfig::GetVersionInfo(bool onLoadingScreen) {
    std::string text = appVersion();
    if (const std::string build = BuildNumber; !build.empty()) text += "_" + build;

    if (!PlatformManager::IsReleasePackage()) {
        text += "_isDevelop";
    } else if (PlatformManager::IsReleaseTest()) {
        text += "_isRelease";
    } else if (onLoadingScreen) {
        return text;
    }
    const auto shown = [](const std::string& version) { return version.empty() ? "-" : version; };
    return Format("{0}({1}.{2}.{3}.{4})", text, shown(Local_AssetVersion), shown(Local_HotfixDllVersion),
                  shown(Local_MetaVersion), shown(Local_LocaleVersion));
}

bool ClientConfig::IsDownloadMeta() {
    return IsOlder(Local_MetaVersion, metaVersion);
}

bool ClientConfig::IsDownloadLocale() {
    return IsOlder(Local_LocaleVersion, localeVersion);
}

bool ClientConfig::IsDownloadHotFixDll() {
    return IsOlder(Local_HotfixDllVersion, hotfixVersion);
}

bool ClientConfig::IsDownloadAsset() {
    const auto local = Parse<int64_t>(Local_AssetVersion.Get());
    const auto online = Parse<int64_t>(assetVersion);
    OutputLogger::Log(Format("IsDownloadAsset:lastVersion={0},onlineVersion{1}", local, online));
    return local < online;
}

void ClientConfig::SaveLocalVersion() {
    const std::lock_guard lock(versionFileMutex);
    const auto versions = MakeRef<engine::Map>();
    versions->Set("asset_version", Local_AssetVersion.Get());
    versions->Set("meta_version", Local_MetaVersion.Get());
    versions->Set("locale_version", Local_LocaleVersion.Get());
    versions->Set("hotfixDll_version", Local_HotfixDllVersion.Get());
    const std::string json = engine::ToJson(Value(versions), true);
    OutputLogger::Log(Format("SaveLocalVersion:{0}\nLocalVersion:{1}", VersionFile().string(), json));
    engine::WriteFile(VersionFile(), json);
}

void ClientConfig::ClearLocalVersion() {
    const std::lock_guard lock(versionFileMutex);
    std::filesystem::remove(VersionFile());
}

ShareLibs::IStorage& ClientConfig::ConfigStorage() {
    return *StorageManager::Instance().Get(StorageManager::eStorageTypes::Config);
}

std::string ClientConfig::ONLINE_VERSION_PATH() {
    return StoredPath("android_config");
}

std::string ClientConfig::ONLINE_META_PATH() {
    return StoredPath("Common/Meta" + GetConfigSuffixByPreloginIP() + ".bytes");
}

std::string ClientConfig::ONLINE_LOCALE_PATH() {
    return StoredPath("Common/Locale_{0}" + GetConfigSuffixByPreloginIP() + ".bytes");
}

std::string ClientConfig::ONLINE_ASSET_PATH() {
    if (PlatformManager::IsBundleModeEditor()) return StoredPath("Android/Assets.{0}.bytes");
    switch (PlatformManager::platformType()) {
        case PlatformType::Non: return StoredPath(".{0}.bytes");
        case PlatformType::OSXEditor: return StoredPath("osx/Assets.{0}.bytes");
        case PlatformType::IOS: return StoredPath("IOS/Assets.{0}.bytes");
        default: return StoredPath("Android/Assets.{0}.bytes");
    }
}

std::string ClientConfig::HOTFIX_SCRIPTS_PATH() {
    const bool iPhone = PlatformManager::platformType() == PlatformType::IOS;
    return StoredPath(Format("{0}/{1}", iPhone ? "IOS" : "Android", HOTFIXDLL_FILE_NAME));
}

bool ClientConfig::IsLanguageName(std::string_view text) {
    constexpr std::string_view allowed = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    return text.find_first_not_of(allowed) == std::string_view::npos;
}

std::string ClientConfig::LocalePath(std::string_view pattern, std::string_view language) {
    if (!IsLanguageName(language)) throw std::invalid_argument(Format("'{0}' is no name of a language", language));
    return Format(pattern, language);
}

std::optional<Bytes> ClientConfig::ReadPackageLocaleAsset(const PackageReader& reader, const std::string& path) {
    if (PlatformManager::platformType() != PlatformType::Android) return std::nullopt;
    return packageSupportLanguages.contains(path) ? reader(path) : std::nullopt;
}

void ClientConfig::addMetaError(std::string text) {
    const std::lock_guard lock(metaErrorsMutex);
    metaErrors.push_back(std::move(text));
}

std::vector<std::string> ClientConfig::cacheMetaErrors() {
    const std::lock_guard lock(metaErrorsMutex);
    return metaErrors;
}

std::vector<std::string> ClientConfig::TakeMetaErrors() {
    const std::lock_guard lock(metaErrorsMutex);
    return std::exchange(metaErrors, {});
}

engine::TimerHandle& ClientConfig::payHandler() {
    static const auto handle = MakeRef<engine::TimerHandle>();
    return *handle;
}

Ref<engine::Map> ClientConfig::GetPhoneBaseInfo(int ret) {
    auto payload = DevicePayload();
    payload->Set("FI", FrameIndex.load());
    if (ret != noResult) payload->Set("ret", ret);
    return payload;
}

Ref<engine::Map> ClientConfig::GetPayInfo() {
    auto payload = DevicePayload();
    payload->Set("orderId", biPayOrderId);
    payload->Set("priceId", biPayPriceId);
    payload->Set("giftId", biPayGiftId);
    payload->Set("orderid", biPaySdkOrderId);
    return payload;
}

std::string ClientConfig::ServerIP() {
    return Deployed("ServerIP");
}

std::string ClientConfig::ONLINE_PREFIX() {
    if (onlinePrefix.empty()) onlinePrefix = GetOnlinePrefix();
    return onlinePrefix;
}

void ClientConfig::set_ONLINE_PREFIX(std::string prefix) {
    if (PlatformManager::IsReleasePackage() && !PlatformManager::IsShowLoginView()) onlinePrefix = std::move(prefix);
}

std::string ClientConfig::GetOnlinePrefix() {
    engine::Log::Info("GetOnlinePrefix:" + Release_CDN.Get());
    return Release_CDN;
}

std::string ClientConfig::GetCdnPath() {
    return PlatformManager::IsExtrant() ? CDN_DomainIP + "/" : Deployed("secondCdn");
}

std::string ClientConfig::ONLINE_HEAD() {
    return CDN_DomainIP + "/uploadhead/";
}

std::string ClientConfig::GetStorageHost() {
    const std::string gate = PRELOGIN_IP();
    const std::string uploadServer = Deployed("uploadServer");
    if (!uploadServer.empty() && gate.find(uploadServer) != std::string::npos) return Deployed("uploadServerUrl");
    return PlatformManager::IsReleasePackage() ? ONLINE_HEAD() : *CommonUtils::ReplaceStr(gate, "api/", "uploadhead/");
}

std::string ClientConfig::PRELOGIN_IP() {
    if (preloginAddress.empty()) return preloginAddress = Release_PreLoginIp;
    return Logged("", preloginAddress);
}

void ClientConfig::set_PRELOGIN_IP(std::string address) {
    preloginAddress = Logged("-----Client Config Set:PRELOGIN_IP: ", std::move(address));
}

bool ClientConfig::IsReleaserServer() {
    return PRELOGIN_IP() == Release_PreLoginIp;
}

bool ClientConfig::IsExtranetGetIps() {
    return GetIpsIP == ExtranetGetIpsIP;
}

void ClientConfig::ChangeToIntranetGetIpsIP() {
    ChangeGate(IntranetGetIpsIP);
}

void ClientConfig::ChangeToExtranetGetIpsIP() {
    ChangeGate(ExtranetGetIpsIP);
}

void ClientConfig::SetBaseGetIpsIP(std::string address) {
    BaseGetIpsIP = std::move(address);
}

std::string ClientConfig::GetFullGetIpsUrl() {
    return Logged("GetFullGetIpsUrl: ", ApiOf(GetIpsIP) + "getGameServerList");
}

std::string ClientConfig::GetLoginIP() {
    return Logged("GetLoginIP: ", ApiOf(BaseGetIpsIP));
}

std::string ClientConfig::GetDefaultServerPort(std::string_view) {
    return engine::Prefs::GetText("editorServerPort", "8088");
}

}  // namespace game
