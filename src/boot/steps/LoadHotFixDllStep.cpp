#include "boot/steps/LoadHotFixDllStep.h"

#include "boot/LaunchReport.h"
#include "boot/PreLoadView.h"
#include "boot/ScriptCode.h"
#include "boot/ScriptPackage.h"
#include "boot/steps/LoadLocalLocaleStep.h"
#include "collections/ResetAtEnd.h"
#include "config/ClientConfig.h"
#include "config/PlatformManager.h"
#include "config/device/DataCountUtils.h"
#include "engine/device/Application.h"
#include "foundation/io/codecs/CRC32Util.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scripting/HotFixFacade.h"
#include "foundation/scripting/ScriptCalls.h"
#include "foundation/text/DateTime.h"
#include "foundation/text/Parse.h"
#include "foundation/threading/timers/GameTimeManager.h"
#include "platform/android/AndroidUtil.h"
#include "scripting/HotFixBinding.h"

#include <fmt/format.h>

namespace game {
namespace {

using C = ClientConfig;
constexpr int developmentServerTries = 3;

// The version that the server offered when the running scripts were chosen. If they are older, it was refused.
std::string offeredScripts;
const ResetAtEnd offerReset{offeredScripts};

engine::Domain& TheDomain() {
    return HotFixFacade::Instance().appdomain;
}

// Also when the scripts forgot to say so: a domain is compiled only once.
bool IsReconnect() {
    return C::biIsReloading || TheDomain().Compiled();
}

LoadHotFixDllStep::State FirstState() {
    if (PlatformManager::IsEditor()) {
        const auto packaged =
            fmt::format("{}/{}.bytes", PlatformManager::streamingAssetsPath(), C::HOTFIXDLL_FILE_NAME);
        return std::filesystem::exists(packaged) ? LoadHotFixDllStep::State_LoadPackageScripts
                                                 : LoadHotFixDllStep::State_DownloadEditorScripts;
    }
    const bool packagedOnly = PlatformManager::IsLoadPackageHotFix() && !PlatformManager::IsReleasePackage();
    return packagedOnly ? LoadHotFixDllStep::State_LoadPackageScripts : LoadHotFixDllStep::State_CheckVersion;
}

void QuitForUpdate() {
    DataCountUtils::OnApplicationQuit();
    engine::Application::Quit();
    AndroidUtil::ForceQuitApp();
}

void ShowProgress(float fraction) {
    PreLoadView::SetProgressPercent(fraction);
    PreLoadView::SetProgressTip("Loading0003");
}

// The server's tables and texts were made for the scripts that were refused.
void WantOnlyWhatIsThere() {
    for (const ContentFile& file : ContentFile::All()) {
        file.ForgetIfLost();
        file.onlineVersion = file.localVersion;
    }
    C::HotFixDll_CRC32 = 0;  // was that of the refused
}

// Plain http is for this machine alone. Only a port may follow its address: "127.0.0.1:1@host" leads to the host.
bool IsProtected(std::string_view url) {
    constexpr std::string_view local = "http://127.0.0.1";
    if (!url.starts_with(local)) return url.starts_with("https://");
    url.remove_prefix(local.size());
    if (url.starts_with(':')) url.remove_prefix(std::min(url.find_first_not_of("0123456789", 1), url.size()));
    return url.starts_with('/');
}

// It tells of damage on the way, the signature of everything else.
bool PassesChecksum(ByteSpan package) {
    const uint32_t checksum = CRC32Util::Compute(package);
    OutputLogger::Log(fmt::format("ClientConfig.HotFixDll_CRC32:{},download crc32:{}", C::HotFixDll_CRC32, checksum));
    if (C::HotFixDll_CRC32 != 0 && C::HotFixDll_CRC32 != checksum) return false;
    OutputLogger::Log("HotFix CRC32 Check Success!");
    return true;
}

void ReportTrouble(const std::string& reason) {
    OutputLogger::Error(reason);
    LaunchReport::Trouble(LaunchStage::Scripts, reason);
}

std::string RequestFailure(const WWWResponse& response) {
    return "Request Script Failed! response.url:" + response.url;
}

}  // namespace

void LoadHotFixDllStep::Enter() {
    GameTimeManager::instance().Record("LoadHotFixDllStep Enter");
    C::IsEditorDownloadHotFix = true;
    if (!IsReconnect()) offeredScripts = C::hotfixVersion;
    UpdateState(FirstState());
}

void LoadHotFixDllStep::UpdateState(int state) {
    SendLaunchEvent(fmt::format("LoadHotFixStep_{}", state));
    switch (state) {
        case State_CheckVersion: return CheckVersion();
        case State_DownloadScripts: return Download();
        case State_SaveScriptsAndVersion: return Save();
        case State_LoadLocalScripts: return LoadCached();
        case State_LoadPackageScripts: return LoadPackaged();
        case State_LoadScriptsComplete:
            return PlatformManager::IsEditor() ? UpdateState(State_LoadScriptsPdbComplete) : LoadInterpreter();
        case State_LoadScriptsPdbComplete: return LoadInterpreter();
        case State_LoadFinish: return _run->GoOn();
        case State_DownloadEditorScripts: return C::IsReleaserServer() ? Download() : DownloadFromDevelopmentServer();
    }
}

void LoadHotFixDllStep::CheckVersion() {
    if (IsReconnect()) return CheckRunningVersion();
    if (!C::IsDownloadHotFixDll()) {
        OutputLogger::Log("LoadHotFixDllStep ClientConfig.biIsReloading:False");
        return UpdateState(State_LoadLocalScripts);
    }
    if (!ScriptCode::IsRefused(C::HotFixDll_CRC32)) return UpdateState(State_DownloadScripts);
    ReportTrouble(fmt::format("version {} doesn't compile here, as an earlier launch has found", C::hotfixVersion));
    GoOnWithoutDownload();
}

void LoadHotFixDllStep::CheckRunningVersion() {
    if (!C::IsDownloadHotFixDll()) return KeepRunningScripts();
    if (C::hotfixVersion == offeredScripts && ContentFile::FitTogether()) {
        WantOnlyWhatIsThere();  // a restart would only refuse it again
        return KeepRunningScripts();
    }
    OutputLogger::Log("Reconnect -- LoadHotFixDllStep : Need Download Dll");
    _run->ShowTip("Need Update Game, Please Reset App", QuitForUpdate, true);
    LaunchReport::Stopped(LaunchStage::Scripts, fmt::format("version {} needs a restart", C::hotfixVersion));
}

void LoadHotFixDllStep::KeepRunningScripts() {
    OutputLogger::Log("Reconnect -- LoadHotFixDllStep : Not Need Download Dll,Dont Load LocalScripts");
    LaunchReport::Done(LaunchStage::Scripts, "kept");
    UpdateState(State_LoadFinish);
}

void LoadHotFixDllStep::Download() {
    _file.wantedVersion = _file.onlineVersion;  // the cached copy's, once the offered one was refused
    const auto url = fmt::format("{}{}.{}.bytes", C::ONLINE_PREFIX(), C::HOTFIX_SCRIPTS_PATH(), _file.wantedVersion);
    if (!IsProtected(url)) return RefuseDownload("scripts are fetched by https only: " + url);
    _run->Request(url, std::bind_front(&LoadHotFixDllStep::OnDownloaded, Ref(this)), ShowProgress);
}

void LoadHotFixDllStep::OnDownloaded(WWWResponse& response) {
    if (TheDomain().Compiled()) return OnDownloadedAgain(response);
    if (!response.IsSuccess) {
        const bool isOffered = _file.wantedVersion == offeredScripts;  // the server may keep no other
        return isOffered ? FailDownload(RequestFailure(response)) : RefuseDownload(RequestFailure(response));
    }
    Bytes& package = response.www->bytes;
    if (!PassesChecksum(package)) return RefuseDownload("HotFix CRC32 Check Failed!");
    const std::string origin = _file.DownloadedText(package.size(), response.url);
    _scripts = {Source::Download, origin, std::move(package), Parse<int64_t>(_file.wantedVersion)};
    LoadInterpreter();
}

void LoadHotFixDllStep::FailDownload(const std::string& reason, std::string_view error) {
    ReportTrouble(reason);
    _run->ShowErrorCode(error, std::bind_front(&LoadHotFixDllStep::Download, Ref(this)));
}

void LoadHotFixDllStep::RefuseDownload(const std::string& reason) {
    if (!std::exchange(_wasRefused, true)) return FailDownload(reason);
    ReportTrouble(reason + "\ngoing on with what the device has");
    GoOnWithoutDownload();
}

void LoadHotFixDllStep::GoOnWithoutDownload() {
    if (!ContentFile::FitTogether()) DiscardDownloads();
    WantOnlyWhatIsThere();
    UpdateState(State_LoadLocalScripts);
}

// The packaged files fit together.
void LoadHotFixDllStep::DiscardDownloads() {
    for (const ContentFile& file : ContentFile::All()) file.Discard();
    MakeRef<LoadLocalLocaleStep>(*_run)->Enter();  // the texts are in use already
}

void LoadHotFixDllStep::Save() {
    try {
        _file.Save(_scripts.package);
    } catch (const std::exception& failure) {
        return FailDownload(failure.what(), ErrorCode::error_code_script_save);
    }
    UpdateState(State_LoadScriptsComplete);
}

// After a failed save. It is too late for any other scripts.
void LoadHotFixDllStep::OnDownloadedAgain(WWWResponse& response) {
    if (!response.IsSuccess) return FailDownload(RequestFailure(response));
    if (response.www->bytes != _scripts.package) return FailDownload("the scripts differ from those fetched before");
    UpdateState(State_SaveScriptsAndVersion);
}

void LoadHotFixDllStep::LoadCached() {
    std::optional<Bytes> cached = _file.ReadCached();
    if (!cached) return GoOnWithoutCached();
    _scripts = {Source::Cache, _file.CachedText(), std::move(*cached), Parse<int64_t>(_file.localVersion.Get())};
    UpdateState(State_LoadScriptsComplete);
}

void LoadHotFixDllStep::RefuseCached(const std::string& reason) {
    ReportTrouble(fmt::format("{}: {}", _file.name, reason));
    // The player is back on an older application, whose release would never replace the newer tables and texts.
    const bool isWithdrawn = Parse<int64_t>(_file.localVersion.Get()) > Parse<int64_t>(_file.onlineVersion);
    isWithdrawn ? DiscardDownloads() : _file.Discard();
    GoOnWithoutCached();
}

// The server may have what the device has lost.
void LoadHotFixDllStep::GoOnWithoutCached() {
    UpdateState(C::IsDownloadHotFixDll() ? State_DownloadScripts : State_LoadPackageScripts);
}

void LoadHotFixDllStep::LoadPackaged() {
    if (IsReconnect()) return UpdateState(State_LoadFinish);
    _run->Get(_file.packagedUrl, std::bind_front(&LoadHotFixDllStep::OnPackaged, Ref(this)));
}

void LoadHotFixDllStep::OnPackaged(WWWResponse& response) {
    OutputLogger::Log(fmt::format("OnLoadPackageScripts success:{}", response.IsSuccess ? "True" : "False"));
    if (!response.IsSuccess) {
        OutputLogger::Error(fmt::format("Request HotFixDll Failed!{} url{}", response.reason, response.url));
        return FailPackaged("can't be read");
    }
    _scripts = {Source::Package, _file.PackagedText(), std::move(response.www->bytes)};
    UpdateState(State_LoadScriptsComplete);
}

void LoadHotFixDllStep::FailPackaged(const std::string& reason) {
    _run->ShowErrorCode(ErrorCode::error_code_script_load_package);
    LaunchReport::Stopped(LaunchStage::Scripts, fmt::format("{}: {}", _file.packagedUrl, reason));
}

void LoadHotFixDllStep::DownloadFromDevelopmentServer() {
    if (IsReconnect()) return KeepRunningScripts();
    _run->Request(
        C::Intranet_CDN + "HotFix/Android/HotFixProjectDll_trunk.bytes?" + DateTime::Now().ToText("yyyyMMddHHmm"),
        std::bind_front(&LoadHotFixDllStep::OnDevelopmentScripts, Ref(this)), nullptr, developmentServerTries);
}

void LoadHotFixDllStep::OnDevelopmentScripts(WWWResponse& response) {
    if (!response.IsSuccess) return FailDevelopmentDownload(RequestFailure(response));
    _scripts = {Source::DevelopmentServer, response.url, std::move(response.www->bytes)};
    UpdateState(State_LoadScriptsPdbComplete);
}

void LoadHotFixDllStep::FailDevelopmentDownload(const std::string& reason) {
    ReportTrouble(reason);
    _run->ShowErrorCode(ErrorCode::error_code_editor_script_download,
                        std::bind_front(&LoadHotFixDllStep::DownloadFromDevelopmentServer, Ref(this)));
}

// The one way into the domain, so that no copy gets past the signature.
void LoadHotFixDllStep::LoadInterpreter() {
    if (TheDomain().Compiled()) return HandOver();  // a download, before it was saved
    try {
        TheDomain().Load(ScriptPackage::Open(_scripts.package, _scripts.version));
    } catch (const std::runtime_error& failure) {
        return Refuse(failure.what());
    }
    LaunchReport::Done(LaunchStage::Scripts, _scripts.origin);
    _run->Queue(std::bind_front(&LoadHotFixDllStep::Compile, Ref(this)));
}

void LoadHotFixDllStep::Compile() {
    try {
        OutputLogger::Log("HotFix Binding Start");
        HotFixBinding::instance().Init();
        OutputLogger::Log("HotFix Binding Success");
        _isNewCode = !TheDomain().Compile(ScriptCode::Find(_scripts.package));
    } catch (const engine::ScriptTextError& failure) {
        if (_scripts.source == Source::Download) ScriptCode::NoteRefused(_scripts.package);
        return OnWrongText(failure.what());
    } catch (const engine::ScriptError& failure) {
        return OnWrongText(failure.what());
    } catch (const std::exception& failure) {
        return Refuse(failure.what());
    }
    LaunchReport::Done(LaunchStage::Compilation, _isNewCode ? "" : "as in an earlier launch");
    if (const std::string missing = ScriptMethod::Missing(TheDomain()); !missing.empty()) {
        engine::Log::Warning("The scripts lack what native code calls:\n" + missing);
    }
    if (_scripts.source == Source::Download) return UpdateState(State_SaveScriptsAndVersion);
    HandOver();
}

// The code is kept after a download is saved, which may need the room.
void LoadHotFixDllStep::HandOver() {
    if (_isNewCode) ScriptCode::Keep(_scripts.package, TheDomain().Code());
    _run->Queue([self = Ref(this)] {
        OutputLogger::Log("HotFix Scripts Start");
        self->UpdateState(State_LoadFinish);
    });
}

void LoadHotFixDllStep::OnWrongText(const std::string& errors) {
    if (engine::Application::IsQuitting()) return;  // they may only have been stopped
    const bool told = std::exchange(_lastErrors, errors) == errors;
    if (!told) {
        OutputLogger::Error(errors);
        LaunchReport::Trouble(LaunchStage::Compilation, errors);
    }
    // It passed its signature, so it came as it was published, and fetching it again would be of no use.
    if (_scripts.source == Source::Download) return GoOnWithoutDownload();
    Refuse(told ? "it has the same errors" : "it doesn't compile");
}

void LoadHotFixDllStep::Refuse(const std::string& reason) {
    switch (_scripts.source) {
        case Source::Download: return RefuseDownload(reason);
        case Source::Cache: return RefuseCached(reason);
        case Source::Package: OutputLogger::Error(reason); return FailPackaged(reason);
        case Source::DevelopmentServer: return FailDevelopmentDownload(reason);
    }
}

}  // namespace game
