#pragma once

#include "engine/core/io/Bytes.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace loopback {

// Bytes for a client, well formed or garbage, and the ways of a bad server to deliver them.
struct Reply {
    engine::Bytes bytes = {};
    std::chrono::milliseconds delay{0};  // before them; later replies wait behind
    std::vector<size_t> cutAt = {};      // ascending offsets; the pieces are sent with a short pause between them
    bool thenDrop = false;               // ends the connection behind them
};

// A TCP server on 127.0.0.1 for any protocol of frames, from its construction to its end. Any thread.
//
// The protocol's functions run on the server's one thread; an exception from them drops that connection. What is
// asked of the server is done in the order of asking.
class FrameServer {
public:
    static constexpr int everyone = 0;  // connections are numbered from 1, in the order of arrival

    struct Protocol {
        // The size of the frame that the bytes begin with; nothing while too few of them are there to tell.
        std::function<std::optional<size_t>(engine::ByteSpan bytes)> frameSize;
        std::function<void(int connection, engine::ByteSpan frame)> onFrame;
    };

    enum class Door {
        Open,
        Refusing,  // connects fail at once
        Silent,    // connects hang; when the door opens they succeed at their next try, about a second later
    };

    // Port 0: any that is free. A port that is taken throws.
    explicit FrameServer(Protocol protocol, uint16_t port = 0);
    ~FrameServer();

    // Waits for the server's thread, from another; nothing is served afterwards. The end stops too.
    void Stop();

    uint16_t Port() const;

    // Both do nothing for a connection that is gone. Drop is at once: what wasn't read or sent by then is lost.
    void Send(int connection, Reply reply);
    void Drop(int connection = everyone);

    // Holds when it returns. Connections that exist stay.
    void SetDoor(Door door);

    int ConnectionCount() const;  // accepted so far
    int OpenCount() const;

private:
    class Implementation;
    std::unique_ptr<Implementation> _implementation;
};

}  // namespace loopback
