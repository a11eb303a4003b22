#pragma once

#include "engine/core/Value.h"
#include "engine/scene/routines/WaitCondition.h"
#include "engine/web/Transfer.h"

namespace engine {

class Texture2D;

// HttpError: the code is 300 or above, and the body is still there. Refused: by onChunk.
BOOST_DEFINE_ENUM_CLASS(WebResult, Running, Success, NetworkError, HttpError, Refused)

// One request over http or https, or for a file: "file://…", or a plain path, which starts at the packaged folder
// unless it is absolute. A missing file has the code 404. Redirections are followed, and nothing is cached.
//
// Main thread, while the transfer runs on the web thread: it needs no frames. A routine may `co_await` a sent request.
// Another thread may make one too, if it only waits for it.
// Whoever asked holds the Ref; nothing follows the last one, or an Abort.
class WebRequest : public WaitCondition {
public:
    using Fields = std::vector<std::pair<std::string, Value>>;

    static Ref<WebRequest> Get(std::string_view url);
    static Ref<WebRequest> Post(std::string_view url, const Fields& fields);  // as a form, in this order
    static Ref<WebRequest> Post(std::string_view url, Bytes body);
    ~WebRequest() override;

    // Headers go out in the order of setting; one that is set again keeps its place. Throws std::invalid_argument
    // for a name or value that could end the line.
    void SetHeader(std::string_view name, std::string_view value);

    // Seconds for the whole request, and for a silence of the server; 0 is no limit. Unlike all other time they pass
    // by themselves also when frames are stepped by hand, as the server's does. Read by Send.
    float timeout = 0;
    float stallTimeout = 0;

    // A longer Body() ends the request as a NetworkError. Read by Send.
    size_t bodyLimit = TransferOrder::longestBody;

    // Set before Send, it gets the body in place of Body(): at most 1 MiB at a time, early in a frame or inside Wait.
    // The response code is known by then. False, or an exception, ends the request as Refused.
    std::function<bool(ByteSpan)> onChunk;

    // Certificates are always checked by the platform's rules; this may only refuse more. Read by Send.
    static inline CertificateValidator validator;

    // Asked for each address, also behind a redirection, before a connection there is opened or used. Such a request
    // takes no proxy, which would look names up itself. Read by Send.
    AddressFilter mayReach;

    // Where the request waits for its turn; without one it begins at once. Read by Send.
    std::shared_ptr<WebLane> lane;
    bool HasBegun() const;

    // `done` is called once, early in a later frame. Sending twice throws std::logic_error.
    void Send(std::function<void(WebRequest&)> done = {});
    void Abort();  // an unfinished request becomes a NetworkError
    void Wait();   // blocks until Done; sends first if that wasn't done

    // With onChunk, not before the last chunk was handed over.
    bool Done() const { return Result() != WebResult::Running; }
    bool KeepWaiting() override { return !Done(); }
    WebResult Result() const;
    std::string Error() const;     // empty unless it has failed
    int64_t ResponseCode() const;  // 0 while there is none
    bool CarriesFile() const;      // by the code, the body is the file asked for or a range of it
    uint64_t ReceivedBytes() const;
    float Progress() const;  // 0 to 1; 0 until the end when the server tells no length
    const std::string& Url() const { return _url; }

    std::string Header(std::string_view name) const;  // case is ignored; empty when absent
    WebHeaders Headers() const;                       // in order

    // Empty until it is done; then valid while the request lives.
    ByteSpan Body() const;
    std::string Text() const;

    // The body as a texture of the asset store, which the caller unloads; null when it is no picture.
    Texture2D* Picture() const;

private:
    explicit WebRequest(std::string_view url);

    void Begin(std::function<void()> announce);
    Transfer::Status Status() const;
    static void OnAnnounced(const Weak<WebRequest>& self);
    void HandOverChunk();
    void Cancel(std::string error);

    std::string _url;
    std::optional<Bytes> _upload;
    WebHeaders _headers;
    std::shared_ptr<Transfer> _transfer;
    std::function<void(WebRequest&)> _done;
    bool _refused = false;
    bool _inChunk = false;
    mutable Weak<Texture2D> _picture;

    // clang-format off
    BOOST_DESCRIBE_CLASS(WebRequest, (WaitCondition),
                         (Get, (Ref<WebRequest> (std::string_view, const Fields&)) Post,
                          (Ref<WebRequest> (std::string_view, Bytes)) Post, SetHeader, timeout, stallTimeout, Send,
                          Abort, Done, Result, Error, ResponseCode, ReceivedBytes, Progress, Url, Header, Body, Text,
                          Picture),
                         (), ())
    // clang-format on
};

}  // namespace engine
