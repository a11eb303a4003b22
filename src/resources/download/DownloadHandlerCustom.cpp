#include "resources/download/DownloadHandlerCustom.h"

#include "engine/core/Log.h"
#include "engine/web/WebRequest.h"
#include "foundation/io/FileUtils.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Parse.h"

#include <fmt/format.h>

namespace game::GameUpdate {
namespace {

constexpr int partialContent = 206;
constexpr int notFound = 404;
constexpr int rangeNotSatisfiable = 416;

// 100 for "bytes 100-199/200".
std::optional<int64_t> RangeStart(std::string_view contentRange) {
    constexpr std::string_view unit = "bytes ";
    if (!contentRange.starts_with(unit)) return std::nullopt;
    return TryParse<int64_t>(contentRange.substr(unit.size(), contentRange.find('-') - unit.size()));
}

}  // namespace

DownloadHandlerCustom::DownloadHandlerCustom(std::filesystem::path savePath, int64_t fileSize,
                                             engine::WebRequest& request)
    : _savePath(std::move(savePath)),
      _fileSize(fileSize),
      _request(request),
      _resumePoint(std::max<int64_t>(FileUtils::GetFileLength(_savePath), 0)) {
    _request.SetHeader("Range", fmt::format("bytes={}-", _resumePoint));
    _request.onChunk = [this](engine::ByteSpan chunk) { return Receive(chunk); };
}

void DownloadHandlerCustom::Complete() try {
    const int64_t code = _request.ResponseCode();
    if (_request.Result() == engine::WebResult::Success) {  // an empty body has brought no chunk
        if (!_request.CarriesFile()) throw std::runtime_error(fmt::format("HTTP {} carries no file", code));
        OpenWhereTheReplyBegins();
    }
    if (_file) _file->Close();
    if (code == notFound || code == rangeNotSatisfiable) std::filesystem::remove(_savePath);
} catch (const std::exception& failure) {
    _errorInfo = FailureText(failure);
}

bool DownloadHandlerCustom::Receive(engine::ByteSpan chunk) {
    if (!_request.CarriesFile()) {
        engine::Log::Warning(
            fmt::format("[DownloadHandlerCustom::ReceiveData]return false|data={}|dataLength={}|responseCode={}",
                        "bytes", chunk.size(), _request.ResponseCode()));
        _errorInfo = fmt::format("HTTP {}", _request.ResponseCode());
        return false;
    }
    try {
        OpenWhereTheReplyBegins();
        if (_fileSize >= 0 && _file->Length() + std::ssize(chunk) > _fileSize) {
            throw std::length_error("the file is longer than its list says");
        }
        _file->Write(chunk);
        return true;
    } catch (const std::exception& failure) {
        _errorInfo = FailureText(failure);
        return false;
    }
}

// A server need not start where it was asked to: one that knows no ranges sends the whole file.
void DownloadHandlerCustom::OpenWhereTheReplyBegins() {
    if (_file) return;
    const bool isRange = _request.ResponseCode() == partialContent;
    const int64_t start = isRange ? RangeStart(_request.Header("Content-Range")).value_or(_resumePoint) : 0;
    if (start > _resumePoint) throw std::runtime_error("the reply leaves a gap behind the partial file");
    _file.emplace(_savePath, FileAccess::Write, FileMode::Append);
    if (start < _resumePoint) _file->SetLength(start);
}

}  // namespace game::GameUpdate
