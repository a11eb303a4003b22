#pragma once

#include "foundation/io/FileStream.h"

#include <optional>
#include <string>

namespace engine {
class WebRequest;
}

namespace game::GameUpdate {

// Makes a web request continue a partial file: asks for the missing range and appends what arrives.
class DownloadHandlerCustom {
public:
    // The request isn't sent yet, and must be over or gone when this goes. The file is opened, or made, when the first
    // data comes; one that can't be refuses it, and so does one that would outgrow its size. A negative size is
    // unknown.
    DownloadHandlerCustom(std::filesystem::path savePath, int64_t fileSize, engine::WebRequest& request);
    DownloadHandlerCustom(const DownloadHandlerCustom&) = delete;

    // Once the request is done. Closes the file, and deletes it when the server says that it can't be continued.
    void Complete();

    // Why data was refused, or what went wrong with the file; empty when nothing did.
    const std::string& errorInfo() const { return _errorInfo; }

private:
    bool Receive(engine::ByteSpan chunk);
    void OpenWhereTheReplyBegins();

    std::filesystem::path _savePath;
    const int64_t _fileSize;
    engine::WebRequest& _request;
    const int64_t _resumePoint;
    std::optional<FileStream> _file;
    std::string _errorInfo;
};

}  // namespace game::GameUpdate
