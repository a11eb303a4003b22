#include "resources/download/FileUpdateMgr.h"

#include "engine/core/Log.h"
#include "engine/core/types/Shape.h"
#include "foundation/threading/RoutineHosts.h"

namespace game::GameUpdate {
namespace {

constexpr float leastProgressStep = 0.001f;

bool IsUpToDate(const UpdateFileInfo& file, const std::filesystem::path& folder) {
    const auto name = UpdateUtils::SafeFileName(file.fileName);
    return name && !file.fileMD5.empty() && UpdateUtils::CalcFileMd5(folder / *name) == file.fileMD5;
}

}  // namespace

Ref<FileUpdateMgr> FileUpdateMgr::DownloadFiles(std::optional<std::vector<UpdateFileInfo>> files, std::string urlRoot,
                                                std::string savePath, Progress progressEvent, Completion completeEvent,
                                                Value extData, int maxDownloaderCount) {
    const auto job = MakeRef<FileUpdateMgr>();
    job->_extData = std::move(extData);
    if (!files || urlRoot.empty() || savePath.empty()) {
        if (completeEvent) completeEvent(Result::Failed, 0, job->_extData);
        return job;
    }
    job->_downloads.DownloadedFailedEvent = DownloadedFailedEvent;
    job->AddProgressEvent(std::move(progressEvent));
    RoutineProvider::Instance().StartRoutine(Run(job, {std::move(*files), std::move(urlRoot), std::move(savePath),
                                                       std::move(completeEvent), maxDownloaderCount}));
    return job;
}

void FileUpdateMgr::AddProgressEvent(Progress callback) {
    if (!callback) return;
    std::erase_if(_progressEvent, [&](const Progress& held) { return engine::SameCallback(held, callback); });
    _progressEvent.push_back(std::move(callback));
}

void FileUpdateMgr::StopDownload() {
    if (_downloads.isWorking()) _downloads.Cancel();
}

engine::Routine FileUpdateMgr::Run(Ref<FileUpdateMgr> self, Order order) {
    co_await engine::NextFrame();
    self->AddOutdatedFiles(order);
    co_await engine::NextFrame();
    self->_downloads.DownLoad(order.savePath, order.urlRoot, 0, order.maxDownloaderCount);
    co_await self->Download();
    self->_progressEvent.clear();  // their owners may hold the job
    co_await engine::NextFrame();
    if (order.onComplete) order.onComplete(self->Outcome(), self->_downloads.allFileTotalSize(), self->_extData);
}

void FileUpdateMgr::AddOutdatedFiles(const Order& order) {
    for (const UpdateFileInfo& file : order.files) {
        if (!IsUpToDate(file, order.savePath)) _downloads.AddFile(file.fileName, file.fileMD5, file.fileLength);
    }
}

engine::Routine FileUpdateMgr::Download() {
    ReportProgress();
    float reported = 0;
    for (_downloads.Update(); _downloads.isWorking(); _downloads.Update()) {
        if (_downloads.allFilePercent() - reported >= leastProgressStep) {
            reported = _downloads.allFilePercent();
            ReportProgress();
        }
        co_await engine::NextFrame();
    }
    ReportProgress();
}

// Guarded, since a job that ended here would leave its files half written and its caller waiting.
void FileUpdateMgr::ReportProgress() {
    for (const Progress& callback : std::vector(_progressEvent)) {
        engine::Guarded([&] { callback(_downloads.allFilePercent(), _downloads.allFileTotalSize(), _extData); });
    }
}

Result FileUpdateMgr::Outcome() const {
    if (_downloads.isSuccess()) return Result::Succeed;
    if (_downloads.isCanceled()) return Result::UserCanceled;
    return _downloads.isFileMD5Mismatch() ? Result::Md5Mismatch : Result::Failed;
}

}  // namespace game::GameUpdate
