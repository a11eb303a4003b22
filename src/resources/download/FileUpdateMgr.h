#pragma once

#include "engine/scene/routines/Routine.h"
#include "resources/download/FileDownloadMgr.h"

namespace game::GameUpdate {

// One job that brings a folder up to date with a list of files: those whose MD5 is right already are skipped, the
// others go through a FileDownloadMgr. It runs to its end whether anyone holds it or not. Main thread only.
class FileUpdateMgr : public Object {
public:
    using Progress = std::function<void(float share, int64_t totalBytes, const Value& extData)>;
    using Completion = std::function<void(Result, int64_t totalBytes, const Value& extData)>;

    // File name and reason. A job tells those who listened when it began.
    static inline Event<const std::string&, const std::string&> DownloadedFailedEvent;

    // Without a list, an address or a folder it has completed as Failed when the call returns.
    static Ref<FileUpdateMgr> DownloadFiles(std::optional<std::vector<UpdateFileInfo>> files, std::string urlRoot,
                                            std::string savePath, Progress progressEvent, Completion completeEvent,
                                            Value extData, int maxDownloaderCount);

    // A script's callback that is held already only moves to the end.
    void AddProgressEvent(Progress callback);

    // Ignored before the downloads have begun.
    void StopDownload();

    const Value& extData() const { return _extData; }

private:
    struct Order {
        std::vector<UpdateFileInfo> files;
        std::string urlRoot;
        std::string savePath;
        Completion onComplete;
        int maxDownloaderCount;
    };

    static engine::Routine Run(Ref<FileUpdateMgr> self, Order order);
    void AddOutdatedFiles(const Order& order);
    engine::Routine Download();
    void ReportProgress();
    Result Outcome() const;

    FileDownloadMgr _downloads;
    std::vector<Progress> _progressEvent;
    Value _extData;

    BOOST_DESCRIBE_CLASS(FileUpdateMgr, (),
                         (DownloadedFailedEvent, DownloadFiles, AddProgressEvent, StopDownload, extData), (), ())
};

}  // namespace game::GameUpdate
