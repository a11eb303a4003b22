#pragma once

#include "loopback/HttpServer.h"

#include <filesystem>

namespace loopback {

// Serves the files below a folder, with ranges of the form "bytes=N-". A missing file is a 404 with a body.
class ContentServer : public HttpServer {
public:
    enum class Fault {
        None,
        IgnoresRange,  // the whole file, with status 200
        BreaksOff,     // closes half way through the body
        Stalls,        // falls silent there
        BadRequest,    // 400, with a body
        ClaimsMore,    // a Content-Length of one byte too many
        ClaimsLess,    // of half the body
        Damages,       // one bit of the body is wrong
    };

    // Asked for each request, with the file's name below the folder; on the server's threads, one call at a time.
    using Faults = std::function<Fault(const std::string& name)>;

    explicit ContentServer(std::filesystem::path folder, Faults faults = {}, HttpOptions options = {});
};

}  // namespace loopback
