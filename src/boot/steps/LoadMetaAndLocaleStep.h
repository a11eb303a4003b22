#pragma once

#include "boot/ContentFile.h"

namespace game {

class WWWResponse;

// Downloads the table file and the locale file where the server has newer ones, and starts the parse of the tables,
// which goes on in the background. Ends with AppLaunch::OnLoadMetaAndLocaleFinish.
class LoadMetaAndLocaleStep : public Object {
public:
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
    void OnPackagedMeta(WWWResponse& response);
    void OnMetaSaved(Bytes file);
    void TakeMeta(Bytes file);
    void CheckLocale();
    void OnLocaleSaved(Bytes file);
    void ParseLocale();
    void ParseMeta();
    void Finish();

    std::string _language;
    Bytes _metaBytes;
    Bytes _localeBytes;
};

}  // namespace game
