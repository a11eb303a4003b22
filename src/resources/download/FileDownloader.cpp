#include "resources/download/FileDownloader.h"

#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "engine/time/Clock.h"
#include "engine/web/WebRequest.h"
#include "foundation/io/FileUtils.h"
#include "foundation/log/OutputLogger.h"

namespace game::GameUpdate {
namespace {

std::vector<const FileDownloader*> living;

}  // namespace

FileDownloader::FileDownloader(std::string url, std::filesystem::path savePath, int64_t fileSize, bool isChecked)
    : _url(std::move(url)), _savePath(std::move(savePath)), _fileSize(fileSize), _isChecked(isChecked) {
    living.push_back(this);
}

FileDownloader::~FileDownloader() {
    std::erase(living, this);
}

bool FileDownloader::IsTaken(const std::filesystem::path& savePath) {
    return std::ranges::find(living, savePath, &FileDownloader::_savePath) != living.end();
}

void FileDownloader::SendRequest(float outTime, std::shared_ptr<engine::WebLane> lane) {
    if (_request || IsDone()) return;
    _outTime = outTime;
    try {
        if (CheckLocalFile()) return Finish(Result::Succeed);
        CreateDownload(std::move(lane));
    } catch (const std::exception& failure) {
        Finish(Result::Failed, FailureText(failure));
    }
}

// True when the file has its full length.
bool FileDownloader::CheckLocalFile() const {
    if (_fileSize < 0) return false;
    const int64_t length = FileUtils::GetFileLength(_savePath);
    if (length > _fileSize) std::filesystem::remove(_savePath);
    return length == _fileSize;
}

void FileDownloader::CreateDownload(std::shared_ptr<engine::WebLane> lane) {
    _lastGrowth = engine::Clock::RealNow();
    _resumed = engine::Application::onPause.Add([this](bool paused) {
        if (!paused) _lastGrowth = engine::Clock::RealNow();
    });
    _request = engine::WebRequest::Get(_url);
    _request->lane = std::move(lane);
    _handler.emplace(_savePath, _isChecked ? _fileSize : -1, *_request);
    _request->Send();
}

void FileDownloader::Update() {
    if (!_request) return;
    if (!_request->Done()) return CheckStall();

    _handler->Complete();
    const std::string& fileError = _handler->errorInfo();
    if (_request->Result() == engine::WebResult::Success && fileError.empty()) return Finish(Result::Succeed);
    Finish(Result::Failed, fileError.empty() ? _request->Error() : fileError);
}

void FileDownloader::CheckStall() {
    const double now = engine::Clock::RealNow();
    const uint64_t received = _request->ReceivedBytes();
    if (std::exchange(_downloadedBytes, received) != received || IsWaiting()) _lastGrowth = now;
    if (now - _lastGrowth <= _outTime) return;

    engine::Log::Warning("Web file request timeout : " + _url);
    _request->Abort();
    Finish(Result::TimeOut, _request->Error());
}

bool FileDownloader::IsWaiting() const {
    return _request && !_request->HasBegun();
}

void FileDownloader::Abort() {
    if (!IsDone()) Finish(Result::UserCancel, "user abort!");
}

std::string FileDownloader::GetLastError() const {
    return "Failed to download : " + _url + " Error : " + _lastError;
}

void FileDownloader::Finish(Result result, std::string error) {
    _request = nullptr;
    _handler.reset();
    _result = result;
    _lastError = std::move(error);
    if (result != Result::Succeed) engine::Log::Warning(GetLastError());
}

}  // namespace game::GameUpdate
