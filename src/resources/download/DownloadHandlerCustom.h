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
    // The request isn't sent yet, and must be over or gone when this goes. A file that can't be opened refuses all
    // data.
    DownloadHandlerCustom(std::filesystem::path savePath, engine::WebRequest& request);
    DownloadHandlerCustom(const DownloadHandlerCustom&) = delete;

    // Once the request is done. Closes the file, and deletes it when the server says that it can't be continued.
    void Complete();

    // What went wrong with the file; empty when nothing did.
    const std::string& errorInfo() const { return _errorInfo; }

private:
    bool Receive(engine::ByteSpan chunk);
    void AlignWithReply();

    std::filesystem::path _savePath;
    engine::WebRequest& _request;
    std::optional<FileStream> _file;
    int64_t _resumePoint = 0;
    bool _aligned = false;
    std::string _errorInfo;
};

}  // namespace game::GameUpdate
