#pragma once

#include "foundation/Engine.h"
#include "resources/download/DownloadHandlerCustom.h"

namespace engine {
class WebLane;
}

namespace game::GameUpdate {

// Brings one file to its full length with at most one web request, keeping what is there already. Main thread only.
// A failure is also written to the engine's warning log.
class FileDownloader {
public:
    enum class Result { Succeed, Failed, UserCancel, TimeOut };

    // A negative size is unknown. Only a file that is checked later must not outgrow its size.
    FileDownloader(std::string url, std::filesystem::path savePath, int64_t fileSize, bool isChecked);
    FileDownloader(const FileDownloader&) = delete;
    ~FileDownloader();

    // Whether a downloader for that path exists. A second one would write into the same file.
    static bool IsTaken(const std::filesystem::path& savePath);

    // Once. It fails when nothing arrives for longer than `outTime` seconds of real time, once its turn in the lane has
    // come. The time in which the application was paused doesn't count.
    void SendRequest(float outTime, std::shared_ptr<engine::WebLane> lane);

    // Once per frame.
    void Update();
    void Abort();

    // Whether it still waits for its turn.
    bool IsWaiting() const;
    bool IsDone() const { return _result.has_value(); }
    Result GetResult() const { return _result.value_or(Result::Failed); }
    std::string GetLastError() const;

    // Of this request: without what was there before.
    uint64_t DownloadedBytes() const { return _downloadedBytes; }

private:
    bool CheckLocalFile() const;
    void CreateDownload(std::shared_ptr<engine::WebLane> lane);
    void CheckStall();
    void Finish(Result result, std::string error = {});

    std::string _url;
    std::filesystem::path _savePath;
    int64_t _fileSize;
    bool _isChecked;
    float _outTime = 0;

    std::optional<DownloadHandlerCustom> _handler;
    Ref<engine::WebRequest> _request;
    uint64_t _downloadedBytes = 0;
    double _lastGrowth = 0;
    Subscription _resumed;
    std::optional<Result> _result;
    std::string _lastError;
};

}  // namespace game::GameUpdate
