#include "boot/steps/DownloadVersionStep.h"

#include "boot/LaunchReport.h"
#include "boot/PreLoadView.h"
#include "boot/steps/VersionJson.h"
#include "config/ClientConfig.h"
#include "config/PlatformManager.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/core/json/Json.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/DateTime.h"
#include "foundation/text/Split.h"

namespace game {
namespace {

using C = ClientConfig;

constexpr float retrySeconds = 5;
constexpr int requestTries = 3;

std::filesystem::path CacheFile() {
    return std::filesystem::path(PlatformManager::persistentDataPath()) / DownloadVersionStep::CACHE_ANDROID_CONFIG;
}

// Both queries only defeat caches. Servers know the second "?".
std::string Address() {
    const std::string minute = DateTime::Now().ToText("yyyyMMddHHmm");
    const std::string path = C::ONLINE_VERSION_PATH() + "?" + minute;
    return PlatformManager::IsBundleMode() ? C::GetCdnPath() + path + "?" + minute.substr(0, 11) : path;
}

Ref<engine::Map> EntryOf(const engine::Map& file) {
    const auto objectIn = [](const engine::Map& members, std::string_view key) {
        return CommonUtil::ReadValue<Ref<engine::Map>>(members, key, nullptr);
    };
    const Ref<engine::Map> store = objectIn(file, "google_play");
    Ref<engine::Map> entry = store ? objectIn(*store, C::BuildNumber.Get()) : nullptr;
    if (store && !entry) entry = objectIn(*store, "default");
    if (!entry) throw std::runtime_error("the version file has no entry for this build");
    return entry;
}

std::string ReadCache() {
    std::optional<std::string> text = engine::ReadTextFile(CacheFile());
    if (!text) throw std::runtime_error("the server gives no version file, and none is cached");
    OutputLogger::Log("DownloadVersionStep is fail , use cache file !");
    return std::move(*text);
}

// The launch doesn't need it, so a failure is only logged. Mostly it is the same, and a write would wait for the disk.
void WriteCache(const std::string& text) {
    try {
        if (engine::ReadTextFile(CacheFile()) != text) engine::WriteFile(CacheFile(), text);
    } catch (const engine::FileError& failure) {
        engine::Log::Exception(failure);
    }
}

}  // namespace

void DownloadVersionStep::Enter() {
    SendLaunchEvent("DownloadVersionStart");
    _url = Address();
    StartDownloadVersion(false);
}

void DownloadVersionStep::StartDownloadVersion(bool wait) {
    LogLoadingStep("StartDownloadVersion");
    _run->Start(Attempt(this, wait));
}

engine::Routine DownloadVersionStep::Attempt(Ref<DownloadVersionStep> self, bool wait) {
    if (wait) co_await engine::Seconds(retrySeconds);
    self->_run->Request(self->_url, std::bind_front(&DownloadVersionStep::OnDownloadVersionFinish, self),
                        PreLoadView::SetProgressPercent, requestTries);
}

void DownloadVersionStep::OnDownloadVersionFinish(WWWResponse& response) {
    const bool downloaded = response.isFile && !response.www->bytes.empty();
    std::string text, versions;
    try {
        text = downloaded ? response.www->text() : ReadCache();
        versions = ParseConfig(*ParseJsonObject(text));
    } catch (const std::runtime_error& failure) {
        OutputLogger::Error("[Loading Step] : DownloadVersionStep is Fail !");
        LaunchReport::Trouble(LaunchStage::OnlineVersions,
                              fmt::format("{}\nnext attempt in {} s", failure.what(), retrySeconds));
        PreLoadView::SetProgressTipOr("LoadingNoServer", "The server doesn't answer. Trying again…");
        return StartDownloadVersion(true);
    }
    PreLoadView::SetProgressTip("Loading0001");
    WriteCache(text);
    LogLoadingStep("DownloadVersionStepFinish");
    LaunchReport::Done(LaunchStage::OnlineVersions, fmt::format("online:  {}\n{}", versions,
                                                                downloaded ? _url.substr(0, _url.find('?'))
                                                                           : "cached, since the server gives none"));
    _run->GoOn();
}

std::string DownloadVersionStep::ParseConfig(const engine::Map& file) {
    const Ref<engine::Map> entry = EntryOf(file);
    const bool byHotfix = PlatformManager::IsHotFix() && entry->Find("minHotfixVer");

    // All is read before anything is stored.
    const ContentVersions versions = ContentVersions::Read(*entry);
    const int mainFrame = AppVersionMember(*entry, "mainFrameVer");
    const int minimum = AppVersionMember(*entry, byHotfix ? "minHotfixVer" : "minVer");
    const auto checksum = CommonUtil::ReadValue<uint32_t>(*entry, "hotfixdll_crc32", 0);
    const bool redirect = CommonUtil::ReadValue<bool>(*entry, "redirectLoginIp", false);
    const std::string prefix = TextMember(*entry, "cdn");
    const std::string storePage = TextMember(*entry, "appurl");
    const std::string loginIp = TextMember(*entry, "loginIp");
    const std::vector<std::string> languages = Split(TextMember(*entry, "langList"), ',');

    C::mainFrameVer = mainFrame;
    versions.StoreIn(C::assetVersion, C::metaVersion, C::localeVersion, C::hotfixVersion);
    C::set_ONLINE_PREFIX(prefix);
    C::appURL = storePage;
    C::HotFixDll_CRC32 = checksum;
    C::loginIp = loginIp;
    C::redirectLoginIp = redirect;
    if (redirect) C::set_PRELOGIN_IP(loginIp.empty() ? C::PRELOGIN_IP() : loginIp);
    C::supportLanguages.emplace(languages.begin(), languages.end());
    C::minVersionNum = minimum;
    OutputLogger::Log("online version info:" + engine::ToJson(Value(entry)));
    return versions.ToText();
}

}  // namespace game
