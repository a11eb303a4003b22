#pragma once

#include "foundation/Engine.h"
#include "net/link/Addresses.h"
#include "net/link/TcpLink.h"

namespace game::net {

// One attempt to reach a server, for any link: looks its name up, dials an address, and holds the connection. Neither
// keeps the main thread waiting, which hears the outcome in a later frame. Whoever drops the attempt gives it up at
// once, and hears nothing more. Main thread only.
class ConnectData : public Object {
public:
    ~ConnectData() override;

    // One at a time.
    void LookUp(const std::string& host, std::function<void(const HostAnswer&)> done);

    // Once. Throws as TcpLink does.
    void Connect(std::string address, int port, const TcpOptions& options, std::function<void(ConnectData&)> done);

    bool Connected() const { return socket && socket->Connected(); }
    void Close() { socket.reset(); }

    // These two stand in when the socket can't tell.
    static constexpr const char* noLocalEndPoint = "LocalEndPointErr";
    static constexpr const char* noRemoteEndPoint = "RemoteEndPointErr";
    std::string GetLocalEndPoint() const;
    std::string GetRemoteEndPoint() const;

    std::string ip;
    int port = 0;
    bool isProxy = false;             // leads to the server's proxy
    std::unique_ptr<TcpLink> socket;  // null before Connect, and once it is closed
    std::error_code error;            // of the connect
    int64_t completionTime = 0;       // RealTimer's milliseconds

private:
    struct Query;

    std::shared_ptr<Query> _query;
    std::function<void(ConnectData&)> _done;
};

}  // namespace game::net
