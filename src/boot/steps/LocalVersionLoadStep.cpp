#include "boot/steps/LocalVersionLoadStep.h"

#include "boot/ContentFile.h"
#include "boot/LaunchReport.h"
#include "boot/PreLoadView.h"
#include "boot/steps/VersionJson.h"
#include "config/ClientConfig.h"
#include "config/PlatformManager.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Parse.h"

namespace game {
namespace {

using C = ClientConfig;

void StorePackageVersion(const engine::Map& members) {
    C::OBB_BundlesSize = CommonUtil::ReadValue<int64_t>(members, "bundles_size", 0);
    if (!PlatformManager::IsReleasePackage()) return;

    ContentVersions::Read(members).StoreIn(C::Asset_Version, C::Meta_Version, C::Locale_Version, C::Hotfix_Version);
    if (const std::string address = TextMember(members, "preloginIp"); !address.empty()) C::set_PRELOGIN_IP(address);
    C::MainFrame_Version = AppVersionMember(members, "mainFrameVer");
    C::BuildNumber = TextMember(members, "buildNumber");
    C::channel = CommonUtil::ReadValue<std::string>(members, "channel", "unknow");
    OutputLogger::Log(
        fmt::format("[Package_AssetVersion]:{}\n[Package_MetaVersion]:{}\n[Package_LocaleVersion]:{}\n"
                    "[Package_HotfixDllVersion]:{}\n[Package_PreloginIp]:{}\n[Package_BuildNumber]:{}",
                    C::Asset_Version, C::Meta_Version, C::Locale_Version, C::Hotfix_Version, C::PRELOGIN_IP(),
                    C::BuildNumber.Get()));
}

ContentVersions PackageVersions() {
    return {Parse<int64_t>(C::Asset_Version), Parse<int64_t>(C::Meta_Version), Parse<int64_t>(C::Locale_Version),
            Parse<int64_t>(C::Hotfix_Version)};
}

// Nothing without the file. A broken one has versions that are all 0.
std::optional<ContentVersions> ReadCachedVersions() {
    const auto path = std::filesystem::path(PlatformManager::persistentDataPath()) / C::LOCAL_VERSION_PATH;
    try {
        const std::optional<std::string> text = engine::ReadTextFile(path);
        return text ? std::optional(ContentVersions::Read(*ParseJsonObject(*text))) : std::nullopt;
    } catch (const std::runtime_error& failure) {
        engine::Log::Error(fmt::format("{}: {}", path.string(), failure.what()));
        return ContentVersions();
    }
}

void DeleteOvertaken(const ContentVersions& cached, const ContentVersions& package) {
    if (cached.tables < package.tables) ContentFile::Tables().Discard();
    if (cached.scripts < package.scripts) ContentFile::Scripts().Discard();
    if (cached.locale < package.locale) {
        ContentFile::Locale(ContentFile::ChosenLanguage()).Discard();
        ContentFile::Locale("English").Discard();
    }
}

void LoadLocalVersion() {
    const ContentVersions package = PackageVersions();
    const std::optional<ContentVersions> file = ReadCachedVersions();
    const ContentVersions cached = file.value_or(ContentVersions());  // without one, nothing vouches for a download
    DeleteOvertaken(cached, package);

    cached.StoreIn(C::Cache_AssetVersion, C::Cache_MetaVersion, C::Cache_LocaleVersion, C::Cache_HotfixDllVersion);
    C::Local_AssetVersion = std::to_string(std::max(cached.assets, package.assets));
    C::Local_MetaVersion = std::to_string(std::max(cached.tables, package.tables));
    C::Local_LocaleVersion = std::to_string(std::max(cached.locale, package.locale));
    C::Local_HotfixDllVersion = std::to_string(std::max(cached.scripts, package.scripts));

    // The locale's turn comes later: its language is not known before the online version file is.
    if (cached.tables >= package.tables) ContentFile::Tables().ForgetIfLost();
    if (cached.scripts >= package.scripts) ContentFile::Scripts().ForgetIfLost();

    OutputLogger::Log(fmt::format(
        "[Local_AssetVersion]:{}\n[Local_MetaVersion]:{}\n[Local_LocaleVersion]:{}\n[Local_HotfixDllVersion]:{}\n"
        "[Cache_AssetVersion]:{}\n[Cache_MetaVersion]:{}\n[Cache_LocaleVersion]:{}\n[Cache_HotfixDllVersion]:{}",
        C::Local_AssetVersion.Get(), C::Local_MetaVersion.Get(), C::Local_LocaleVersion.Get(),
        C::Local_HotfixDllVersion.Get(), C::Cache_AssetVersion, C::Cache_MetaVersion, C::Cache_LocaleVersion,
        C::Cache_HotfixDllVersion));
    LaunchReport::Done(LaunchStage::LocalVersions,
                       fmt::format("package: {}\ncache:   {}", package.ToText(), file ? cached.ToText() : "empty"));
}

}  // namespace

void LocalVersionLoadStep::Enter() {
    PreLoadView::SetProgressTip("Loading0001");
    updateState(State_LoadPackageVersion);
}

void LocalVersionLoadStep::updateState(int state) {
    LogLoadingStep(fmt::format("UpdateState {}", state));
    SendLaunchEvent(fmt::format("LocalVersionLoadStep_{}", state));
    switch (state) {
        case State_LoadPackageVersion:
            return _run->Get(fmt::format("{}/{}", PlatformManager::streamingAssetsWWWPath(), C::LOCAL_VERSION_PATH),
                             std::bind_front(&LocalVersionLoadStep::OnPackageVersion, Ref(this)));
        case State_LoadLocalVersion: LoadLocalVersion(); return updateState(State_Finish);
        case State_Finish: return _run->GoOn();
    }
}

void LocalVersionLoadStep::OnPackageVersion(WWWResponse& response) {
    try {
        if (!response.IsSuccess) throw std::runtime_error(response.reason);
        StorePackageVersion(*ParseJsonObject(response.www->text()));
    } catch (const std::runtime_error& failure) {
        SendLaunchEvent("LoadLocalVersionError", {{"error", failure.what()}, {"url", response.url}});
        LaunchReport::Trouble(
            LaunchStage::LocalVersions,
            fmt::format("{}: {}", response.url, response.IsSuccess ? failure.what() : "can't be read"));
    }
    updateState(State_LoadLocalVersion);
}

}  // namespace game
