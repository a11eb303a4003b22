#pragma once

#include "engine/core/io/Bytes.h"

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

namespace engine {

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

// Gets the address and the server's certificate (DER) once the platform has accepted it. Runs on the web thread.
using CertificateValidator = std::function<bool(std::string_view url, ByteSpan certificate)>;

// Whether a request may go to that address, which is numeric. Runs on the web thread.
using AddressFilter = std::function<bool(const std::string& address)>;

// Requests that share one take turns: only so many run side by side, and the others begin in the order of sending. No
// frame has to come in between. Who takes longer than `turn` seconds lets the next begin, and goes on beside it; 0 is
// no limit.
class WebLane {
public:
    explicit WebLane(int width, float turn = 0) : width(width), turn(turn) {}

    const int width;
    const float turn;
    int running = 0;  // the web thread's own

    // The memory of used chunks serves the next ones, since fresh pages cost more than the copying. Any thread.
    Bytes TakeSpare();
    void GiveSpare(Bytes chunk);

private:
    std::mutex _mutex;
    std::vector<Bytes> _spare;
};

// All that the web thread needs to know of a request.
struct TransferOrder {
    std::string url;
    std::optional<std::filesystem::path> file;  // read in place of the url
    std::optional<Bytes> upload;                // makes it a POST
    WebHeaders headers;
    float timeout = 0;
    float stallTimeout = 0;
    bool streamed = false;
    CertificateValidator validator;
    AddressFilter mayReach;         // null: anything
    std::shared_ptr<WebLane> lane;  // null: it begins at once

    static constexpr size_t longestBody = size_t(256) << 20;
    size_t bodyLimit = longestBody;  // of a body that is not streamed
};

// The queue between the web thread, which fills it, and one WebRequest, which empties it. Any thread.
class Transfer {
public:
    static constexpr size_t chunkLimit = 1 << 20;
    static constexpr size_t queuedChunksLimit = 8;

    struct Status {
        int64_t code = 0;
        std::optional<uint64_t> expected;
        uint64_t received = 0;
        bool begun = false;
        bool over = false;     // nothing more will be put in
        bool drained = false;  // and no chunk waits
        std::string error;     // empty when the reply came whole, whatever its code
    };

    // `announce` is called on the filling thread when there is something to take, once until Announced is called.
    Transfer(TransferOrder order, std::function<void()> announce);

    const TransferOrder order;

    // For the web thread.
    void Begin();
    void PutHead(int64_t code, WebHeaders headers, std::optional<uint64_t> expected);
    void Put(ByteSpan bytes);  // throws past the limit
    bool IsFull() const;
    void End(std::string error);

    // For the request.
    Status GetStatus() const;
    WebHeaders Headers() const;
    ByteSpan Body() const;  // empty until it is over, and from then on never changed
    size_t Announced();     // returns the number of chunks that wait
    std::optional<Bytes> TakeChunk();
    void AwaitChunkOrEnd() const;
    void Cancel(std::string error);  // ends it at once, and drops what waits

private:
    uint64_t StillExpected() const;
    void Queue(ByteSpan bytes);
    void Announce(std::unique_lock<std::mutex>& lock);

    const std::function<void()> _announce;

    mutable std::mutex _mutex;  // guards all below
    mutable std::condition_variable _changed;
    Status _status;
    WebHeaders _headers;
    Bytes _body;
    std::deque<Bytes> _chunks;
    bool _announcing = false;
};

}  // namespace engine
