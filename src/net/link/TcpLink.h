#pragma once

#include "engine/core/io/Bytes.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <system_error>

namespace game::net {

// No server sends a longer body: a frame that claims one breaks its link.
constexpr int32_t maxBodyLength = 64 << 20;

struct TcpOptions {
    bool ipv6 = false;                            // an IPv6 socket even for an IPv4 address, which is then mapped
    int receiveBufferSize = 0;                    // 0: the system's
    int sendBufferSize = 0;                       // 0: the system's
    std::chrono::milliseconds receiveTimeout{0};  // 0: none. Running out breaks the link
    std::chrono::milliseconds sendTimeout{0};
};

struct LinkBreak {
    enum class Cause { PeerClosed, ReceiveFailed, SendFailed, BadData };

    Cause cause;
    std::error_code error;  // of a failed receive or send
    std::string text;       // what that error, or a handler's exception, says
    int thread = 0;         // the id of the one that noticed, for reports
};

// One attempt to connect over TCP and, if it succeeds, that one connection, with a thread that receives and one that
// sends. It is never reused, so nothing of an old connection can reach a new one. Any thread.
//
// Callbacks run on the link's threads and may close or destroy it. They must not wait for a lock that another thread
// holds while it closes the link.
class TcpLink {
public:
    struct Handlers {
        // Receive thread, whenever bytes arrive: gets all that are unused so far and returns how many of them it used.
        // An exception breaks the link.
        std::function<size_t(engine::ByteSpan unused)> onBytes;

        // Send thread, after Start and after each WakeSender, again and again until it leaves `bytes` empty: puts in
        // what is to be sent next. An exception breaks the link.
        std::function<void(engine::Bytes& bytes)> nextToSend;

        // Send thread, optional: what nextToSend gave is written.
        std::function<void()> onSent;

        // Either thread, at most once. Nothing is sent afterwards.
        std::function<void(const LinkBreak&)> onBroken;
    };

    // Only makes the socket. Throws for a text that is no IP address, a port outside 0 to 65535, or lack of sockets.
    TcpLink(const std::string& address, int port, const TcpOptions& options = {});
    TcpLink(const TcpLink&) = delete;
    TcpLink& operator=(const TcpLink&) = delete;
    ~TcpLink();  // closes

    // Once. `done` runs on a thread of the link, without error when it is connected.
    void Connect(std::function<void(std::error_code)> done);

    // Once, after it has connected; until then what arrives waits in the system. Does nothing on a closed link.
    void Start(Handlers handlers);

    // There is something for nextToSend.
    void WakeSender();

    // No callback begins afterwards. Waits for those that run, unless it is called from one of them.
    void Close();

    // Connected, and the socket is neither closed nor has failed. The peer's orderly end and bad data are no such
    // failure: what came before them still counts.
    bool Connected() const;

    // Connected, not broken, and the peer hasn't ended the connection either. Asks the system, without waiting.
    bool Alive() const;

    // "127.0.0.1:80" or "[::1]:80"; nothing when the socket can't tell.
    std::optional<std::string> LocalEndPoint() const;
    std::optional<std::string> RemoteEndPoint() const;

private:
    class Socket;
    std::shared_ptr<Socket> _socket;  // shared with the threads, one of which may be destroying this
};

}  // namespace game::net
