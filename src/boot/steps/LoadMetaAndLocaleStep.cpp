#include "boot/steps/LoadMetaAndLocaleStep.h"

#include "boot/AppLaunch.h"
#include "boot/ErrorCode.h"
#include "boot/LaunchReport.h"
#include "boot/PreLoadView.h"
#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/PlatformManager.h"
#include "config/device/DataCountUtils.h"
#include "engine/core/Log.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/Storage.h"
#include "foundation/text/Parse.h"
#include "foundation/threading/timers/GameTimeManager.h"

#include <fmt/format.h>

namespace game {
namespace {

using C = ClientConfig;
// What tells the download of the tables from that of the locale.
struct Road {
    LaunchStage stage;
    std::string_view tipKey, tipFallback;
    std::string_view failureLine;  // {0}: the address, {1}: the reason
    std::string_view downloadError, saveError;
};

constexpr Road tablesRoad{LaunchStage::Tables,
                          "loadingText4",
                          "Downloading Meta…",
                          "download meta failed: url:{0} error:{1}",
                          ErrorCode::error_code_download_meta,
                          ErrorCode::error_code_save_meta};
constexpr Road localeRoad{LaunchStage::Locale,
                          "loadingText3",
                          "Downloading Locale…",
                          "download locale failed:{1}",
                          ErrorCode::error_code_download_locale,
                          ErrorCode::error_code_save_locale};

// Asks every address that has the file at once. The first success is saved; it has failed when all have.
class Download : public LaunchStep {
public:
    Download(LaunchRun& run, const Road& road, ContentFile file, std::function<void(Bytes)> saved,
             std::function<void()> retry)
        : LaunchStep(run), _road(road), _file(std::move(file)), _saved(std::move(saved)), _retry(std::move(retry)) {}

    void Start(const std::string& path) {
        const auto request = [&](const std::string& server) {
            ++_unfailed;
            // The path is that of every release, so a cache on the way would give the file of an older one.
            const std::string url = fmt::format("{}{}?{}", server, path, _file.wantedVersion);
            _run->Request(url, std::bind_front(&Download::OnReply, Ref(this)),
                          std::bind_front(&Download::ShowProgress, Ref(this)));
        };
        request(C::GetCdnPath());
        if (C::IsReleaserServer()) request(C::Release_CDN_Backup3);
    }

private:
    // The slower address goes on while the next file is fetched.
    void ShowProgress(float) const {
        if (!_taken) PreLoadView::SetProgressTipOr(_road.tipKey, _road.tipFallback);
    }

    void OnReply(WWWResponse& response) {
        if (_taken) return;
        Bytes& bytes = response.www->bytes;
        if (!response.isFile || bytes.empty()) {
            OutputLogger::Error(fmt::format(fmt::runtime(_road.failureLine), response.url, response.reason));
            if (--_unfailed == 0) Fail(_road.downloadError, "can't download " + response.url);
            return;
        }
        _taken = true;
        try {
            _file.Save(bytes);
        } catch (const std::exception& failure) {
            return Fail(_road.saveError, failure.what());
        }
        LaunchReport::Done(_road.stage, _file.DownloadedText(bytes.size(), response.url));
        _saved(std::move(bytes));
    }

    void Fail(std::string_view error, std::string reason) const {
        LaunchReport::Trouble(_road.stage, std::move(reason));
        _run->ShowErrorCode(error, _retry);
    }

    const Road& _road;
    const ContentFile _file;
    const std::function<void(Bytes)> _saved;
    const std::function<void()> _retry;
    int _unfailed = 0;
    bool _taken = false;
};

// All languages share one version, under which an older file would be taken up again with its language. The server may
// leave a language out for a while, so its list doesn't tell which files there are.
void DeleteOtherLanguages(const std::string& kept) {
    const auto folder = std::filesystem::path(PlatformManager::persistentDataPath()) / C::COMMON_CONFIG_PATH;
    const auto keptName = std::filesystem::path(ContentFile::Locale(kept).name).filename();
    std::error_code missing;  // before the first download
    for (const auto& file : std::filesystem::directory_iterator(folder, missing)) {
        const auto name = file.path().filename();
        if (name == keptName || !name.native().starts_with("Locale_")) continue;
        engine::Guarded([&] { std::filesystem::remove(file); });
    }
}

}  // namespace

void LoadMetaAndLocaleStep::Enter() {
    GameTimeManager::instance().Record("MetaAndLocaleLoadStep Enter");
    updateState(STATE_START);
}

void LoadMetaAndLocaleStep::updateState(int state) {
    SendLaunchEvent(fmt::format("DownLoadDataTable_{}", state));
    C::step = state;
    switch (state) {
        case STATE_START: return Start();
        case STATE_CHECK_META: return updateState(C::IsDownloadMeta() ? STATE_DOWNLOAD_META : STATE_LOAD_LOCAL_META);
        case STATE_DOWNLOAD_META: return DownloadMeta();
        case STATE_LOAD_LOCAL_META: return LoadLocalMeta();
        case STATE_CHECK_LOCALE: return CheckLocale();
        case STATE_DOWNLOAD_LOCALE: return DownloadLocale();
        case STATE_PARSE_LOCALE: return ParseLocale();
        case STATE_PARSE_META: return ParseMeta();
        case STATE_FINISH: return Finish();
    }
}

void LoadMetaAndLocaleStep::Start() {
    _metaBytes.clear();
    _localeBytes.clear();
    _language = ContentFile::ChosenLanguage();
    updateState(STATE_CHECK_META);
}

void LoadMetaAndLocaleStep::DownloadMeta() {
    // Once the game is entered, tables couldn't be read already: it needn't wait for the server's.
    const auto next = _hasGoneOn ? &LoadMetaAndLocaleStep::LoadPackagedMeta : &LoadMetaAndLocaleStep::DownloadMeta;
    MakeRef<Download>(*_run, tablesRoad, ContentFile::Tables(),
                      std::bind_front(&LoadMetaAndLocaleStep::OnMetaSaved, Ref(this)), std::bind_front(next, Ref(this)))
        ->Start(C::ONLINE_META_PATH());
}

void LoadMetaAndLocaleStep::OnMetaSaved(Bytes file) {
    AppLaunch::Instance()->TableParser().Wait();  // a parse of the older file would set the flag again
    C::metaParseFinished = false;
    TakeMeta(std::move(file));
}

void LoadMetaAndLocaleStep::LoadLocalMeta() {
    const ContentFile tables = ContentFile::Tables();
    if (std::optional<Bytes> cached = tables.ReadCached()) {
        LaunchReport::Done(LaunchStage::Tables, tables.CachedText());
        return TakeMeta(std::move(*cached));
    }
    if (C::IsDownloadMeta()) return updateState(STATE_DOWNLOAD_META);  // the copy couldn't be read
    LoadPackagedMeta();
}

void LoadMetaAndLocaleStep::LoadPackagedMeta() {
    const ContentFile tables = ContentFile::Tables();
    tables.ForgetIfLost();
    _run->Get(tables.packagedUrl, std::bind_front(&LoadMetaAndLocaleStep::OnPackagedMeta, Ref(this)));
}

void LoadMetaAndLocaleStep::OnPackagedMeta(WWWResponse& response) {
    if (response.IsSuccess && !response.www->bytes.empty()) {
        LaunchReport::Done(LaunchStage::Tables, ContentFile::Tables().PackagedText());
        return TakeMeta(std::move(response.www->bytes));
    }
    if (response.IsSuccess) OutputLogger::Error("load meta file failed");
    _run->ShowErrorCode(ErrorCode::error_code_load_local_meta);
    LaunchReport::Stopped(LaunchStage::Tables, "can't read " + response.url);
}

void LoadMetaAndLocaleStep::TakeMeta(Bytes file) {
    _metaBytes = std::move(file);
    updateState(_hasGoneOn ? STATE_PARSE_META : STATE_CHECK_LOCALE);
}

void LoadMetaAndLocaleStep::CheckLocale() {
    const ContentFile locale = ContentFile::Locale(_language);
    const bool overtaken = Parse<int64_t>(locale.cacheVersion) < Parse<int64_t>(locale.packageVersion);
    if (overtaken || C::IsDownloadLocale()) DeleteOtherLanguages(_language);
    locale.ForgetIfLost();
    if (C::IsDownloadLocale()) return updateState(STATE_DOWNLOAD_LOCALE);

    const bool cached = C::ConfigStorage().Exists(locale.name);
    LaunchReport::Done(LaunchStage::Locale, cached ? locale.CachedText() : locale.PackagedText());
    updateState(STATE_PARSE_META);
}

void LoadMetaAndLocaleStep::DownloadLocale() {
    MakeRef<Download>(*_run, localeRoad, ContentFile::Locale(_language),
                      std::bind_front(&LoadMetaAndLocaleStep::OnLocaleSaved, Ref(this)),
                      std::bind_front(&LoadMetaAndLocaleStep::DownloadLocale, Ref(this)))
        ->Start(C::LocalePath(C::ONLINE_LOCALE_PATH(), _language));
}

void LoadMetaAndLocaleStep::OnLocaleSaved(Bytes file) {
    _localeBytes = std::move(file);
    updateState(STATE_PARSE_LOCALE);
}

void LoadMetaAndLocaleStep::ParseLocale() {
    try {
        if (!_localeBytes.empty()) Language::RequireLocale(std::exchange(_localeBytes, {}));
    } catch (const std::exception& failure) {
        OutputLogger::Error(std::string("load locale failed:") + failure.what());
        LaunchReport::Trouble(LaunchStage::Locale, failure.what());
        ContentFile::Locale(_language).Discard();  // the next launch downloads it again
    }
    updateState(STATE_PARSE_META);
}

void LoadMetaAndLocaleStep::ParseMeta() {
    if (_run->textReadings > 0) return _run->Start(ParseAfterTexts(this));
    MetaParseWorker& parser = AppLaunch::Instance()->TableParser();
    parser.Wait();  // an earlier run's, with the texts of before, would set the flag again
    if (!MetaManager::HasCurrentTexts()) C::metaParseFinished = false;
    if (!C::metaParseFinished) {
        GameTimeManager::instance().Record("parseMetaRunnable Start");
        parser.Start(std::exchange(_metaBytes, {}), std::bind_front(&LoadMetaAndLocaleStep::OnParseFailed, Ref(this)));
    }
    if (!_hasGoneOn) updateState(STATE_FINISH);
}

engine::Routine LoadMetaAndLocaleStep::ParseAfterTexts(Ref<LoadMetaAndLocaleStep> self) {
    co_await engine::Until([&run = *self->_run] { return run.textReadings == 0; });
    self->ParseMeta();
}

void LoadMetaAndLocaleStep::OnParseFailed(const std::string& message) {
    if (_run->HasEnded()) return;  // the next run reads them itself
    C::addMetaError("Parse meta error:" + message);
    DataCountUtils::SetErrorEvent(DataCountUtils::TAG_LOGIN, message);

    // The next launch downloads the file again.
    ContentFile::Tables().Discard();
    C::Local_MetaVersion = "0";
    engine::Guarded(C::SaveLocalVersion);

    LaunchReport::Trouble(LaunchStage::Tables, message);
    if (!PreLoadView::IsShown()) {  // a reload: the game goes on with the tables that it has
        C::metaParseFinished = true;
    } else if (std::exchange(_retried, !_retried)) {
        LoadPackagedMeta();
    } else {
        _run->ShowErrorCode(ErrorCode::error_code_download_meta,
                            std::bind_front(&LoadMetaAndLocaleStep::DownloadMeta, Ref(this)));
    }
}

void LoadMetaAndLocaleStep::Finish() {
    GameTimeManager::instance().Record("MetaAndLocaleLoadStep Finish");
    SendLaunchEvent("DownLoadDataTableRet", {{"ret", 0}});
    _hasGoneOn = true;
    ContentFile::NoteEntry();
    _run->Settle();  // but from here on the tables go their own way, and may ask the player to retry
    _run->GoOn();
}

}  // namespace game
