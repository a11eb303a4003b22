#pragma once

#include "boot/ContentFile.h"
#include "boot/LaunchRun.h"

namespace game {

// Downloads the table file and the locale file where the server has newer ones, and starts the parse of the tables,
// which goes on in the background.
//
// When the parse fails, the game has been entered already, and waits for its tables behind the loading screen. There
// the player may have them downloaded again; if that fails or they can't be read either, the packaged ones are taken.
class LoadMetaAndLocaleStep : public LaunchStep {
public:
    using LaunchStep::LaunchStep;

    enum State {
        STATE_START = 1,
        STATE_CHECK_META = 2,
        STATE_DOWNLOAD_META = 3,
        STATE_LOAD_LOCAL_META = 4,
        STATE_PARSE_META = 5,
        STATE_CHECK_LOCALE = 6,
        STATE_DOWNLOAD_LOCALE = 7,
        STATE_LOAD_LOCAL_LOCALE = 8,
        STATE_PARSE_LOCALE = 9,
        STATE_ERROR = 10,
        STATE_FINISH = 11,
    };

    void Enter();
    void updateState(int state);

    void DownloadMeta();
    void DownloadLocale();

private:
    void Start();
    void LoadLocalMeta();
    void LoadPackagedMeta();
    void OnPackagedMeta(WWWResponse& response);
    void OnMetaSaved(Bytes file);
    void TakeMeta(Bytes file);
    void CheckLocale();
    void OnLocaleSaved(Bytes file);
    void ParseLocale();
    void ParseMeta();
    static engine::Routine ParseAfterTexts(Ref<LoadMetaAndLocaleStep> self);
    void OnParseFailed(const std::string& message);
    void Finish();

    std::string _language;
    Bytes _metaBytes;
    Bytes _localeBytes;
    bool _hasGoneOn = false;
    bool _retried = false;  // the tables, after a parse that failed
};

}  // namespace game
