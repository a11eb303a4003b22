#pragma once

#include "foundation/Engine.h"
#include "resources/download/UpdateFileInfo.h"

#include <deque>
#include <future>

namespace engine {
class WebLane;
}

namespace game::GameUpdate {

class FileDownloader;

// Downloads a list of files, several at a time. Main thread only. Neither the network nor the check of a file waits for
// a frame, or holds one up.
//
// A file grows beside its target, with ".tmp" behind the name, and replaces the target in one rename once its MD5 is
// right. What is left of a failed one is continued by the next download. No folder is made, and nothing is retried.
class FileDownloadMgr {
public:
    FileDownloadMgr();
    ~FileDownloadMgr();

    // File name and reason, once per failed file.
    Event<const std::string&, const std::string&> DownloadedFailedEvent;

    // Both refuse while it is working. `oldFinishSize` bytes count as done from the start.
    bool AddFile(std::string name, std::string md5, int64_t length);
    bool DownLoad(std::filesystem::path localPath, std::string urlPath, int64_t oldFinishSize, int maxDownloaderCount);

    // Once per frame.
    void Update();
    void Cancel() { _isCanceled = true; }

    bool isWorking() const { return _isWorking; }
    bool isSuccess() const { return _successCount == _files.size(); }
    bool isCanceled() const { return _isCanceled; }
    bool isFileMD5Mismatch() const { return _md5Mismatch; }

    // Total and share are 0 when the length of any file is unknown.
    int64_t allFileTotalSize() const { return _totalSize; }
    int64_t allFileFinishSize() const { return _finishSize; }
    float allFilePercent() const { return _percent; }

private:
    struct DownloadFileInfo : UpdateFileInfo {
        std::filesystem::path localTempPath;
        std::filesystem::path localPath;
        std::unique_ptr<FileDownloader> downloader;
        std::future<std::string> md5;  // of what has arrived; only for a file that is to be checked
    };

    std::vector<DownloadFileInfo> TakeFinished();
    static bool IsFinished(DownloadFileInfo& file);
    void UpdatePercent();
    void HandleFinished(DownloadFileInfo& file);
    void Install(DownloadFileInfo& file);
    void StartQueued();
    void AbortAll();
    bool TryStart(const UpdateFileInfo& file);
    void ReportFailure(const std::string& name, const std::string& reason) const;

    std::vector<UpdateFileInfo> _files;
    std::deque<UpdateFileInfo> _queue;
    std::vector<DownloadFileInfo> _active;
    std::filesystem::path _localPath;
    std::string _urlPath;
    std::shared_ptr<engine::WebLane> _lane;  // where the downloaders take turns

    size_t _successCount = 0;
    int64_t _totalSize = 0;
    int64_t _finishSize = 0;
    float _percent = 0;
    bool _isWorking = false;
    bool _isCanceled = false;
    bool _md5Mismatch = false;
};

}  // namespace game::GameUpdate
