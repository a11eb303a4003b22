#pragma once

#include "boot/ContentFile.h"
#include "boot/ErrorCode.h"
#include "boot/LaunchRun.h"

namespace game {

// Gets the script package, checks its signature and compiles it. A reconnect keeps the scripts that run. Else these are
// tried in turn, until one isn't refused:
// 1. the release that the server offers, if it is newer than the device's
// 2. the cached copy
// 3. the release of that copy, from the server, if it is newer than the packaged one
// 4. the packaged copy
// A download is saved only once it has compiled, so one that is refused never costs the cached copy. docs/launch.md has
// the reasons for a refusal, and what becomes of the tables and texts.
class LoadHotFixDllStep : public LaunchStep {
public:
    using LaunchStep::LaunchStep;

    enum State {
        State_CheckVersion = 1,
        State_DownloadScripts = 2,
        State_SaveScriptsAndVersion = 3,
        State_LoadLocalScripts = 4,
        State_LoadPackageScripts = 5,
        State_LoadScriptsComplete = 6,
        State_LoadScriptsPdbComplete = 7,
        State_LoadFinish = 8,
        State_DownloadEditorScripts = 20,
    };

    void Enter();
    void UpdateState(int state);

private:
    enum class Source { Download, Cache, Package, DevelopmentServer };

    struct Scripts {
        Source source = Source::Package;
        std::string origin;  // the source in words
        Bytes package;
        // That it must be signed as. The packaged one is as trustworthy as its version file.
        std::optional<int64_t> version = {};
    };

    void CheckVersion();
    void CheckRunningVersion();
    void KeepRunningScripts();

    void Download();
    void OnDownloaded(WWWResponse& response);
    void FailDownload(const std::string& reason, std::string_view error = ErrorCode::error_code_script_download);
    void RefuseDownload(const std::string& reason);
    void GoOnWithoutDownload();
    void DiscardDownloads();
    void Save();
    void OnDownloadedAgain(WWWResponse& response);

    void LoadCached();
    void RefuseCached(const std::string& reason);
    void GoOnWithoutCached();

    void LoadPackaged();
    void OnPackaged(WWWResponse& response);
    void FailPackaged(const std::string& reason);

    void DownloadFromDevelopmentServer();
    void OnDevelopmentScripts(WWWResponse& response);
    void FailDevelopmentDownload(const std::string& reason);

    void LoadInterpreter();
    void Compile();
    void HandOver();
    void OnWrongText(const std::string& errors);
    void Refuse(const std::string& reason);

    ContentFile _file = ContentFile::Scripts();
    Scripts _scripts;          // that are to run now
    std::string _lastErrors;   // of the compiler
    bool _wasRefused = false;  // a download
    bool _isNewCode = false;   // and not of an earlier launch
};

}  // namespace game
