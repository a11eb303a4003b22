#include "resources/download/FileDownloadMgr.h"

#include "engine/core/Log.h"
#include "foundation/io/PathUtil.h"
#include "foundation/log/OutputLogger.h"
#include "resources/download/FileDownloader.h"

namespace game::GameUpdate {
namespace {

constexpr float stallSeconds = 30;

// 0 when it can't be told.
int64_t TotalLength(const std::vector<UpdateFileInfo>& files, int64_t before) {
    int64_t total = before;
    for (const UpdateFileInfo& file : files) {
        if (file.fileLength < 0 || __builtin_add_overflow(total, file.fileLength, &total)) return 0;
    }
    return total > before ? total : 0;
}

}  // namespace

FileDownloadMgr::FileDownloadMgr() = default;
FileDownloadMgr::~FileDownloadMgr() = default;

bool FileDownloadMgr::AddFile(std::string name, std::string md5, int64_t length) {
    if (_isWorking) return false;
    _files.emplace_back(std::move(name), std::move(md5), length);
    return true;
}

bool FileDownloadMgr::DownLoad(std::filesystem::path localPath, std::string urlPath, int64_t oldFinishSize,
                               int maxDownloaderCount) {
    if (_isWorking) return false;
    _localPath = std::filesystem::path(PathUtil::Replace(localPath.native())).lexically_normal();
    _urlPath = std::move(urlPath);
    if (!_urlPath.ends_with('/') && !_urlPath.ends_with('\\')) _urlPath += '/';
    _maxDownloaderCount = std::max(maxDownloaderCount, 1);
    _queue.assign(_files.begin(), _files.end());

    _totalSize = TotalLength(_files, std::max<int64_t>(oldFinishSize, 0));
    _finishSize = std::clamp<int64_t>(oldFinishSize, 0, _totalSize);
    _percent = 0;
    _successCount = 0;
    _isCanceled = _md5Mismatch = false;
    return _isWorking = true;
}

void FileDownloadMgr::Update() {
    if (!_isWorking) return;
    const std::vector<DownloadFileInfo> finished = TakeFinished();
    if (!_isCanceled) StartQueued();  // first, so that the network is busy while digests are computed
    for (const DownloadFileInfo& file : finished) HandleFinished(file);
    UpdatePercent();
    if (_isCanceled) {
        _queue.clear();
        for (const DownloadFileInfo& file : _active) file.downloader->Abort();
    }
    _isWorking = !_active.empty() || !_queue.empty();
}

std::vector<FileDownloadMgr::DownloadFileInfo> FileDownloadMgr::TakeFinished() {
    std::vector<DownloadFileInfo> finished;
    for (size_t i = _active.size(); i-- > 0;) {
        _active[i].downloader->Update();
        if (!_active[i].downloader->IsDone()) continue;
        finished.push_back(std::move(_active[i]));
        _active.erase(_active.begin() + i);
    }
    return finished;
}

void FileDownloadMgr::UpdatePercent() {
    uint64_t done = _finishSize;
    for (const DownloadFileInfo& file : _active) done += file.downloader->DownloadedBytes();
    _percent = _totalSize > 0 ? std::min(float(done) / float(_totalSize), 1.0f) : 0;
}

void FileDownloadMgr::HandleFinished(const DownloadFileInfo& file) {
    using enum FileDownloader::Result;
    try {
        switch (file.downloader->GetResult()) {
            case Succeed: return Install(file);
            case Failed: return ReportFailure(file.fileName, file.downloader->GetLastError());
            case UserCancel: return ReportFailure(file.fileName, "user cancel");
            case TimeOut: return ReportFailure(file.fileName, "time out");
        }
    } catch (const std::exception& failure) {
        ReportFailure(file.fileName, FailureText(failure));
    }
}

void FileDownloadMgr::Install(const DownloadFileInfo& file) {
    if (!file.fileMD5.empty() && UpdateUtils::CalcFileMd5(file.localTempPath) != file.fileMD5) {
        _md5Mismatch = true;
        std::filesystem::remove(file.localTempPath);
        return ReportFailure(file.fileName, "md5 mismatch");
    }
    std::filesystem::rename(file.localTempPath, file.localPath);
    if (_totalSize > 0) _finishSize += file.fileLength;
    ++_successCount;
}

void FileDownloadMgr::StartQueued() {
    while (!_queue.empty() && _active.size() < _maxDownloaderCount && TryStart(_queue.front())) _queue.pop_front();
}

// False when it has to wait, since this or another list is fetching the same file.
bool FileDownloadMgr::TryStart(const UpdateFileInfo& file) {
    const auto name = UpdateUtils::SafeFileName(file.fileName);
    if (!name) {
        ReportFailure(file.fileName, "the name is no file inside the local folder");
        return true;
    }
    const std::filesystem::path target = _localPath / *name;
    const std::filesystem::path temporary = target.native() + ".tmp";
    if (FileDownloader::IsTaken(temporary)) return false;

    auto downloader =
        std::make_unique<FileDownloader>(PathUtil::Replace(_urlPath + file.fileName), temporary, file.fileLength);
    downloader->SendRequest(stallSeconds);
    _active.push_back({file, temporary, target, std::move(downloader)});
    return true;
}

void FileDownloadMgr::ReportFailure(const std::string& name, const std::string& reason) const {
    engine::Guarded([&] { DownloadedFailedEvent.Raise(name, reason); });
}

}  // namespace game::GameUpdate
