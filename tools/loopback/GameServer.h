#pragma once

#include "loopback/FrameServer.h"

#include <deque>
#include <mutex>

namespace loopback {

// A message of the game protocol, in either direction.
struct GameFrame {
    uint16_t code = 0;
    engine::Bytes body = {};
    uint16_t sequence = 0;  // in a request: its order id
    uint8_t sequenceFlag = 0;
    uint8_t compressionFlag = 0;
    std::optional<int32_t> claimedLength = {};  // the length field, whatever the body's is

    engine::Bytes Encode() const;
};

struct GameOptions {
    uint16_t port = 0;     // 0: any that is free
    bool asProxy = false;  // listens where the proxy of some game server would: see ServerId

    // Requests of these codes, a login for one, carry no order id.
    std::vector<uint16_t> unorderedCodes = {};
};

// A game server for one player, whose session outlives connections: it knows the last request that it got and keeps
// its last messages. A connection that speaks replaces the one before. Any thread.
class GameServer {
public:
    static constexpr size_t keptMessages = 1024;

    // Runs on the server's thread.
    using Handler = std::function<void(GameServer& server, const GameFrame& request)>;
    static void Echo(GameServer& server, const GameFrame& request) { server.Push(request.code, request.body); }

    explicit GameServer(Handler handler = Echo, GameOptions options = {});
    ~GameServer() { _frames->Stop(); }  // first, since a handler that is running still uses _frames

    uint16_t Port() const { return _frames->Port(); }
    int ServerId() const;  // whose proxy listens on that port

    // A message under the session's next sequence, which is kept for ResendAfter.
    void Push(uint16_t code, engine::Bytes body);

    // Anything else: frames without a sequence, late or cut ones, garbage. Before any connection has spoken, to all.
    void Send(Reply reply);

    // For a client that comes back: -1 before the first request, and the messages behind the last that it handled.
    int LastOrderId() const;
    void ResendAfter(uint16_t sequence);

    // For a new login.
    void ResetSession();

    // Dropping connections, refusing them, counting them.
    FrameServer& Frames() { return *_frames; }

private:
    void Listen();
    void Receive(int connection, engine::ByteSpan bytes);
    bool Accept(int connection, const GameFrame& request);

    const Handler _handler;
    const GameOptions _options;

    mutable std::mutex _mutex;  // guards the four below
    int _connection = FrameServer::everyone;
    int _lastOrderId = -1;
    uint16_t _lastSequence = 0;
    std::deque<GameFrame> _kept;

    std::optional<FrameServer> _frames;
};

}  // namespace loopback
