#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace loopback {

using Fields = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    std::string method;
    std::string target;  // as it was sent, with its query
    Fields headers;
    std::string body;

    std::string Path() const;                         // without the query, still escaped
    std::string Header(std::string_view name) const;  // case is ignored; empty when absent
    Fields Query() const;                             // unescaped, in order
    Fields Form() const;                              // the same of the body
};

struct HttpReply {
    int status = 200;
    std::string body;
    Fields headers;

    // The ways of a bad server. After the last four the connection is not used again.
    std::chrono::milliseconds delay{0};     // before anything is sent
    bool held = false;                      // nothing is sent before HttpServer::Release
    bool hangUp = false;                    // closes without a reply
    std::optional<size_t> breakOffAfter;    // closes after so many bytes of the body
    std::optional<size_t> stallAfter;       // falls silent after so many, until the client gives up
    std::optional<uint64_t> claimedLength;  // the Content-Length, whatever the body's is
};

struct HttpOptions {
    uint16_t port = 0;    // 0: any that is free
    bool secure = false;  // HTTPS, with a self-signed certificate made for this server
    bool keepsRequests = true;
};

// A real HTTP/1.1 server on 127.0.0.1 that listens from its construction to its end. Any thread.
//
// The handler runs on the server's threads, one call at a time; its exception becomes status 500.
class HttpServer {
public:
    using Handler = std::function<HttpReply(const HttpRequest&)>;

    explicit HttpServer(Handler handler, HttpOptions options = {});
    ~HttpServer();

    uint16_t Port() const;
    std::string Url(std::string_view target = {}) const;  // the target begins with "/"
    std::string CertificatePem() const;                   // empty unless it is secure

    // Sends the held replies; later ones are not held any more.
    void Release();

    // In the order of arrival, each from the moment its handler has returned.
    std::vector<HttpRequest> Requests() const;
    int ConnectionCount() const;  // accepted so far

private:
    class Implementation;
    std::unique_ptr<Implementation> _implementation;
};

}  // namespace loopback
