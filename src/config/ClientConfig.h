#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/core/io/Bytes.h"
#include "foundation/text/SharedText.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Map;
class TimerHandle;
}  // namespace engine

namespace game {

namespace ShareLibs {
class IStorage;
}

// What the whole client knows about itself: service identifiers, addresses, versions, the login and the server's clock.
//
// It belongs to the main thread. Only atomic and SharedText fields, and operations that say so, are for any thread.
class ClientConfig {
public:
    enum class PolicyState { Invalid, Canceled, Agreed };
    BOOST_DESCRIBE_NESTED_ENUM(PolicyState, Invalid, Canceled, Agreed)

    static constexpr std::string_view LOCAL_VERSION_PATH = "VersionInfo.bytes";
    static constexpr std::string_view LOCAL_META_PATH = "Common/Meta.bytes";
    static constexpr std::string_view LOCAL_LOCALE_PATH = "Common/Locale_{0}.bytes";
    static constexpr std::string_view LOCAL_ASSET_PATH = "Common/Assets.bytes";
    static constexpr std::string_view COMMON_CONFIG_PATH = "Config/Common";
    static constexpr std::string_view LOCALE_FILE_NAME = "Locale";
    static constexpr std::string_view HOTFIXDLL_FILE_NAME = "HotFixProjectDll";
    static constexpr std::string_view META_PATH = "Config/Common/Meta";
    static constexpr std::string_view LOCALE_PATH = "Config/Common/Locale";
    static constexpr std::string_view PHONE_KEY_PREFIX = "PHONE_LOCAL_INFO_KEY_";
    static constexpr std::string_view ANDROID_TRUNK = "android_trunk";
    static constexpr std::string_view ANDROID_PRE_RELEASE = "android_pre_release";

    // Once at the start, after the deployment settings were loaded: takes identifiers and addresses from them (each
    // under "client." and its name), the device's facts, and the device's clock as the server's.
    static void Init();

    // ---- Identifiers of outside services. Those without a value here are deployment settings; never log them.

    static inline std::string androidBundleID, iosBundleID;
    static inline std::string biAppId = "109", biAppIdDev = "109000";
    static inline std::string chatAppId = "500006", chatAppIdDev = "600006";
    static inline std::string crashReportAndroidAppId, crashReportAndroidAppIdDev;
    static inline std::string crashReportIOSAppId, crashReportIOSAppIdDev;
    static inline std::string attributionKey, attributionAndroidAppId, attributionIOSAppId;
    static inline std::string supportKey, supportAndroidAppId, supportIOSAppId;
    static inline std::string adsAndroidAppId, adsIOSAppId, adSdkKey;
    static inline std::string goooglePlayApplicationId, goooglePlayIosClientId, goooglePlayWebClientId;
    static inline std::string privacyUrl;

    // Empty where the store has no achievements. Android's is the setting androidAchievementId.
    static std::vector<std::string> achievementIds();

    // ---- The login and the session, mostly filled by scripts

    static inline std::string userId = "1010011";
    static inline int64_t roleId = -1;
    static inline int64_t timestamp = -1;
    static inline std::string sign, loginToken;  // secret
    static inline bool roleback = false;
    static inline std::vector<std::string> bindPlatforms;
    static inline std::string uniqueDeviceId, biUniqueDeviceId;
    static inline std::string loginResponseData;
    static inline bool loginResponseContinue = false;
    static inline std::string billboardTitle, billboardContent, otherInfo;
    static inline PolicyState privacyPolicyState = PolicyState::Invalid;

    static inline int serverId = -1;
    static inline std::set<int> existRoleServerIds;
    static inline int mapGroupIndex = 0, mapBlockIndex = 0;
    static inline std::string mapAssetUsedResources = "Map_Asset_Path";
    static inline int playerBaseLv = 0;

    static inline bool isFirstEnterGame = true;
    static inline bool isInGuide = false, isPrintGuideLog = false;
    static inline bool inGaming = false, startNewAccount = false, canShowBindRemind = false;
    static inline bool IsSelectedGMSettingServer = false;
    static inline int enterAppIndex = 1;
    static inline float appPauseTime = 0, sendCgLoginTime = 0;

    // From a JSON array of texts. Anything else throws, and leaves the list empty.
    static void updateBindPlatforms(std::string_view json);

    // ---- The server's clock, in epoch milliseconds

    static std::atomic<int64_t> serverBaseTime;             // as of the last sync; at first the device's
    static inline std::atomic<int64_t> lastSyncOffset = 0;  // what RealTimer read then
    static inline int64_t serverNextZeroClockTime = 0, serverOpenTime = 0;

    static int64_t serverTime();  // any thread

    // ---- The device

    static inline SharedText deivceModel, deviceOs;
    static inline bool supportGPUInstance = false, isOldDevice = false;
    static inline int recordAverageFPS = 0;
    static inline std::string geoIpcCountry;  // by network address
    static inline std::optional<std::map<std::string, std::string>> phoneLocalInfo;

    static std::string systemCountry();
    static std::string TryGetPhoneLocalInfoByKey(std::string_view key, std::string_view fallback);

    // ---- Versions. The texts are decimal integers.

    // From the online version file.
    static inline int minVersionNum = INT32_MIN, mainFrameVer = INT32_MIN;
    static inline std::string assetVersion = "0", metaVersion = "0", localeVersion = "0", hotfixVersion = "0";
    static inline uint32_t HotFixDll_CRC32 = 0;  // 0: not checked
    static inline std::string appURL, loginIp;
    static inline bool redirectLoginIp = false, inAppleStoreAudit = false;
    static inline std::optional<std::set<std::string>> supportLanguages;

    // From the version file in the package.
    static inline int MainFrame_Version = INT32_MIN;
    static inline std::string Asset_Version = "0", Meta_Version = "0", Locale_Version = "0", Hotfix_Version = "0";
    static inline int64_t OBB_BundlesSize = 0;
    static inline SharedText BuildNumber{"0"};
    static inline std::string channel = "unknow";

    // From the version file in the persistent folder.
    static inline std::string Cache_AssetVersion = "0", Cache_MetaVersion = "0";
    static inline std::string Cache_LocaleVersion = "0", Cache_HotfixDllVersion = "0";

    // Of the files in use.
    static inline SharedText Local_AssetVersion{"0"}, Local_MetaVersion{"0"};
    static inline SharedText Local_LocaleVersion{"0"}, Local_HotfixDllVersion{"0"};

    static inline int appVersionNum = 0;  // known once appVersion was asked for
    static std::string appVersion();
    static std::string GetVersionInfo(bool onLoadingScreen);

    // Whether the online version is newer than the local one. FormatError when either is no number.
    static bool IsDownloadMeta();
    static bool IsDownloadLocale();
    static bool IsDownloadHotFixDll();
    static bool IsDownloadAsset();
    static bool IsForceUseLocalConfig() { return false; }

    // The version file in the persistent folder. Any thread.
    static void SaveLocalVersion();
    static void ClearLocalVersion();

    // ---- Stored configuration files

    static inline std::set<std::string> packageSupportLanguages;  // paths of the locale files in the package

    static ShareLibs::IStorage& ConfigStorage();
    static std::string GetConfigSuffixByPreloginIP() { return {}; }
    static std::string ONLINE_VERSION_PATH();
    static std::string ONLINE_META_PATH();
    static std::string ONLINE_LOCALE_PATH();  // {0}: the language
    static std::string ONLINE_ASSET_PATH();   // {0}: the version
    static std::string HOTFIX_SCRIPTS_PATH();

    // Fills one of the two locale patterns. Language names come from outside, so one with anything but letters,
    // digits, '-' and '_' is a std::invalid_argument.
    static std::string LocalePath(std::string_view pattern, std::string_view language);
    static bool IsLanguageName(std::string_view text);

    using PackageReader = std::function<std::optional<engine::Bytes>(std::string_view path)>;
    static std::optional<engine::Bytes> ReadPackageLocaleAsset(const PackageReader& reader, const std::string& path);

    // ---- The launch and the loading of tables

    static inline bool CG_PlayComplete = true, Init_GuideComplete = false;
    static inline bool IsEditorDownloadHotFix = false, biIsReloading = false;
    static inline int TaskScheduleUpdateLimit = 20;
    static inline std::atomic<int> state = 0, subState = 0, step = 0;
    static inline int64_t state_time = 0;

    // Set by the worker once all records exist; whoever reads true may read them.
    static inline std::atomic<bool> metaParseFinished = false;

    // The queue of table errors. Any thread.
    static void addMetaError(std::string text);
    static std::vector<std::string> cacheMetaErrors();  // a copy
    static std::vector<std::string> TakeMetaErrors();   // empties it

    // ---- Analytics and the current purchase

    static inline SharedText sessionId, network;
    static inline SharedText advertisingId;  // kept up to date by the platform facade
    static inline std::atomic<int> biMainBuildingLevel = 0, FrameIndex = 0;
    static inline int biAccountBindSrc = 0;
    static inline std::string biPayOrderId, biPayPriceId, biPayGiftId, biPaySdkOrderId;

    static engine::TimerHandle& payHandler();

    static constexpr int noResult = INT32_MIN;                             // leaves "ret" out
    static engine::Ref<engine::Map> GetPhoneBaseInfo(int ret = noResult);  // any thread
    static engine::Ref<engine::Map> GetPayInfo();

    // ---- Content servers and gates: deployment settings, or made of them by Init
    //
    // Settings without a field: ServerIP, secondCdn (of builds for the intranet), uploadServer (its address) and
    // uploadServerUrl (where it keeps head pictures).

    static inline std::map<std::string, std::vector<std::string>> serverIps;  // name -> address, title
    static inline std::string CDN_IntranetIP, CDN_DomainIP;
    static inline std::string Intranet_CDN, Release_CDN_Backup3;
    static inline SharedText Release_CDN;
    static inline std::string ProxyIp, defaultTestLoginIp, testLoginIp;
    static inline std::string Release_PreLoginIp, Release_PreLoginBackupIp;
    static inline std::string IntranetGetIpsIP, ExtranetGetIpsIP, GetIpsIP, BaseGetIpsIP;

    static std::string ServerIP();
    static std::string ONLINE_PREFIX();
    static void set_ONLINE_PREFIX(std::string prefix);  // heard only by a release package without login view
    static std::string GetOnlinePrefix();
    static std::string GetCdnPath();
    static std::string ONLINE_HEAD();
    static std::string GetStorageHost();

    static std::string PRELOGIN_IP();
    static void set_PRELOGIN_IP(std::string address);
    static bool IsReleaserServer();

    static bool IsExtranetGetIps();
    static void ChangeToIntranetGetIpsIP();
    static void ChangeToExtranetGetIpsIP();
    static void SetBaseGetIpsIP(std::string address);
    static std::string GetFullGetIpsUrl();
    static std::string GetLoginIP();
    static std::string GetDefaultServerPort(std::string_view serverAddress);

private:
    BOOST_DESCRIBE_CLASS(
        ClientConfig, (),
        (userId, uniqueDeviceId, serverBaseTime, mapBlockIndex, mapGroupIndex, serverNextZeroClockTime,
         metaParseFinished, serverId, sessionId, appURL, sendCgLoginTime, serverOpenTime, inGaming, lastSyncOffset,
         sign, timestamp, roleId, roleback, loginToken, IsSelectedGMSettingServer, appVersionNum,
         TaskScheduleUpdateLimit, biMainBuildingLevel, playerBaseLv, isInGuide, CG_PlayComplete, Init_GuideComplete,
         inAppleStoreAudit, Release_CDN, biPayGiftId, biPayOrderId, biPayPriceId, biAccountBindSrc, startNewAccount,
         supportLanguages, existRoleServerIds, state, subState, step, state_time, biIsReloading, Asset_Version,
         Cache_AssetVersion, Local_AssetVersion, assetVersion, isFirstEnterGame, isOldDevice, supportGPUInstance,
         loginResponseData, loginResponseContinue, privacyPolicyState, billboardTitle, billboardContent, otherInfo,
         appPauseTime, enterAppIndex, recordAverageFPS, geoIpcCountry, ConfigStorage, SaveLocalVersion, IsDownloadAsset,
         GetVersionInfo, serverTime, systemCountry, appVersion, updateBindPlatforms, addMetaError, GetPhoneBaseInfo,
         GetStorageHost, achievementIds, TryGetPhoneLocalInfoByKey, ClearLocalVersion, GetConfigSuffixByPreloginIP,
         ONLINE_ASSET_PATH, ONLINE_HEAD, cacheMetaErrors, SetBaseGetIpsIP, GetDefaultServerPort, IsExtranetGetIps,
         ChangeToIntranetGetIpsIP, ChangeToExtranetGetIpsIP, GetFullGetIpsUrl),
        (), ())
};

}  // namespace game
