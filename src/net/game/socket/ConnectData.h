#pragma once

#include "foundation/Engine.h"
#include "net/link/TcpLink.h"

namespace game::Communication {

// One attempt to reach a game server or its proxy. Dropping it closes its socket, and its outcome is then never told.
// Main thread only.
class ConnectData : public Object {
public:
    static constexpr int DEFAULT_RECEIVE_SIZE = 65536;
    static constexpr int DEFAULT_SEND_SIZE = 8192;

    // Throws as TcpLink does.
    ConnectData(std::string ip, int port, bool isProxy);

    // `done` runs on the main thread, in a later frame.
    void Connect(std::function<void(ConnectData&)> done);

    bool Connected() const { return socket && socket->Connected(); }
    void Close() { socket.reset(); }

    // These two stand in when the socket can't tell.
    static constexpr const char* noLocalEndPoint = "LocalEndPointErr";
    static constexpr const char* noRemoteEndPoint = "RemoteEndPointErr";
    std::string GetLocalEndPoint() const;
    std::string GetRemoteEndPoint() const;

    const std::string ip;
    const int port;
    const int serverId;
    const bool isProxy;
    std::unique_ptr<net::TcpLink> socket;  // null once it is closed
    int64_t completionTime = 0;            // RealTimer's milliseconds

private:
    std::function<void(ConnectData&)> _done;
};

}  // namespace game::Communication
