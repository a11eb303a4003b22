#include "resources/download/FileDownloadMgr.h"

#include "engine/core/Log.h"
#include "engine/web/WebRequest.h"
#include "foundation/io/PathUtil.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/threading/ThreadPool.h"
#include "resources/download/FileDownloader.h"

namespace game::GameUpdate {
namespace {

constexpr float stallSeconds = 30;

// So many downloaders stand ready for each that may run, since new ones come only once a frame.
constexpr int readyForEach = 4;

std::future<std::string> StartMd5(const std::filesystem::path& file) {
    const auto digest =
        std::make_shared<std::packaged_task<std::string()>>([file] { return UpdateUtils::CalcFileMd5(file); });
    std::future<std::string> result = digest->get_future();
    ThreadPool::Queue([digest] { (*digest)(); });
    return result;
}

// Callers may write backslashes for slashes, but the name of a folder that is there can hold them too.
std::filesystem::path FolderMeant(const std::filesystem::path& written) {
    std::error_code unreadable;
    const bool isThere = std::filesystem::is_directory(written, unreadable);
    return (isThere ? written : std::filesystem::path(PathUtil::Replace(written.native()))).lexically_normal();
}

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
    _localPath = FolderMeant(localPath);
    _urlPath = std::move(urlPath);
    if (!_urlPath.ends_with('/') && !_urlPath.ends_with('\\')) _urlPath += '/';
    _lane = std::make_shared<engine::WebLane>(std::max(maxDownloaderCount, 1));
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
    for (DownloadFileInfo& file : TakeFinished()) HandleFinished(file);
    _isCanceled ? AbortAll() : StartQueued();
    UpdatePercent();
    _isWorking = !_active.empty() || !_queue.empty();
}

std::vector<FileDownloadMgr::DownloadFileInfo> FileDownloadMgr::TakeFinished() {
    std::vector<DownloadFileInfo> finished;
    for (size_t i = _active.size(); i-- > 0;) {
        if (!IsFinished(_active[i])) continue;
        finished.push_back(std::move(_active[i]));
        _active.erase(_active.begin() + i);
    }
    return finished;
}

// It has arrived, and its digest is there too.
bool FileDownloadMgr::IsFinished(DownloadFileInfo& file) {
    file.downloader->Update();
    if (!file.downloader->IsDone()) return false;
    if (file.fileMD5.empty() || file.downloader->GetResult() != FileDownloader::Result::Succeed) return true;
    if (!file.md5.valid()) file.md5 = StartMd5(file.localTempPath);
    return file.md5.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void FileDownloadMgr::UpdatePercent() {
    uint64_t done = _finishSize;
    for (const DownloadFileInfo& file : _active) done += file.downloader->DownloadedBytes();
    _percent = _totalSize > 0 ? std::min(float(done) / float(_totalSize), 1.0f) : 0;
}

void FileDownloadMgr::HandleFinished(DownloadFileInfo& file) {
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

void FileDownloadMgr::Install(DownloadFileInfo& file) {
    if (file.md5.valid() && file.md5.get() != file.fileMD5) {
        _md5Mismatch = true;
        std::filesystem::remove(file.localTempPath);
        return ReportFailure(file.fileName, "md5 mismatch");
    }
    std::filesystem::rename(file.localTempPath, file.localPath);
    if (_totalSize > 0) _finishSize += file.fileLength;
    ++_successCount;
}

void FileDownloadMgr::StartQueued() {
    const size_t limit = size_t(readyForEach) * _lane->width;
    while (!_queue.empty() && _active.size() < limit && TryStart(_queue.front())) _queue.pop_front();
}

// Those that haven't had their turn are forgotten like the queue.
void FileDownloadMgr::AbortAll() {
    _queue.clear();
    std::erase_if(_active, [](const DownloadFileInfo& file) { return file.downloader->IsWaiting(); });
    for (const DownloadFileInfo& file : _active) file.downloader->Abort();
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

    auto downloader = std::make_unique<FileDownloader>(PathUtil::Replace(_urlPath + file.fileName), temporary,
                                                       file.fileLength, !file.fileMD5.empty());
    downloader->SendRequest(stallSeconds, _lane);
    _active.push_back({file, temporary, target, std::move(downloader), {}});
    return true;
}

void FileDownloadMgr::ReportFailure(const std::string& name, const std::string& reason) const {
    engine::Guarded([&] { DownloadedFailedEvent.Raise(name, reason); });
}

}  // namespace game::GameUpdate
