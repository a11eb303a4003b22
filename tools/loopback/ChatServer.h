#pragma once

#include "loopback/FrameServer.h"

namespace loopback {

struct ChatRequest {
    int connection;
    int16_t command;
    engine::Bytes body;
};

// A server of the chat's frames. A request without the magic number, or of a negative size, drops its connection.
class ChatServer {
public:
    // On the server's thread. A reply without bytes leaves the request unanswered.
    using Handler = std::function<Reply(const ChatRequest&)>;

    // A reply or push. `claimedSize` replaces the body's true size in the header.
    static engine::Bytes Frame(int command, engine::ByteSpan body = {}, int status = 0,
                               std::optional<int32_t> claimedSize = {});

    // Success, with the request's own body.
    static Reply Echo(const ChatRequest& request) { return {Frame(request.command, request.body)}; }

    explicit ChatServer(Handler handler = Echo, uint16_t port = 0);

    uint16_t Port() const { return frames.Port(); }

    // For pushes, garbage, drops and refusals.
    FrameServer frames;
};

}  // namespace loopback
