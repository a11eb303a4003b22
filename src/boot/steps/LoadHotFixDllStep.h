#pragma once

#include "boot/ContentFile.h"
#include "boot/LaunchRun.h"

namespace game {

// Gets the script package, checks its signature and compiles it: a newer one from the content server, else the cached
// one, else the packaged one. A reconnect keeps the scripts that run.
//
// A download is saved only once it has compiled, so one that is refused never costs the cached copy. The player may try
// once more; if that one is refused too, the launch goes on with the scripts, tables and locale that the device has. It
// does so at once when the download doesn't compile, and then without fetching it again. A cached copy that is refused
// is deleted and fetched anew; where the server no longer has that release, the packaged one is taken.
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

    void CheckVersion();
    void KeepRunningScripts();

    void Download();
    void OnDownloaded(WWWResponse& response);
    void FailDownload(const std::string& reason);
    void RefuseDownload(const std::string& reason);
    void GoOnWithoutDownload();
    void DiscardDownloads();
    void Save();

    void LoadCached();
    void LoadPackaged();
    void OnPackaged(WWWResponse& response);
    void FailPackaged(const std::string& reason);

    void DownloadFromDevelopmentServer();
    void OnDevelopmentScripts(WWWResponse& response);
    void FailDevelopmentDownload(const std::string& reason);

    void Take(Bytes package, Source source, std::string origin);
    std::optional<int64_t> ClaimedVersion() const;
    void LoadInterpreter();
    void Compile();
    void HandOver();
    void OnWrongText(const std::string& errors);
    void OnUnusable(const std::string& reason);

    ContentFile _file = ContentFile::Scripts();
    Bytes _package;
    Source _source = Source::Package;
    std::string _origin;      // the source in words
    std::string _lastErrors;  // of the compiler
    int _refusedDownloads = 0;
    bool _isNewCode = false;  // and not of an earlier launch
};

}  // namespace game
