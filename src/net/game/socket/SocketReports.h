#pragma once

#include "net/game/codec/Packets.h"
#include "net/game/socket/RequestQueue.h"

#include <exception>
#include <span>

namespace game::net {
class ConnectData;
struct LinkBreak;
}  // namespace game::net

namespace game::Communication {

class SocketClient;

// The way to the server: the only one, or either side of a race.
enum class Route { Only, Direct, Proxy };

// What a SocketClient tells the log, analytics and its two callbacks. Those may close and connect meanwhile.
class SocketReports {
public:
    explicit SocketReports(SocketClient& client);

    void TryingToConnect(bool wasConnected) const;
    void HostHasNoAddress(const std::string& host) const;
    void LookUpFailed(const std::string& host, const std::string& error) const;
    void LookedUp(const std::string& host, const std::string& ip) const;
    static void NoProxy(const std::string& ip);
    static void Racing(const std::string& ip, bool isProxy);
    static void Dialling(const std::string& ip, int port);
    static void AttemptEnded(const net::ConnectData& attempt);

    void ConnectThrew(const std::exception& failure) const;
    void CompletionThrew(const std::exception& failure) const;
    void ConnectFailed(const net::ConnectData& attempt) const;

    void Connected(const net::ConnectData& link, bool earlySocketWasClosed) const;
    void TookEarlySocket(const std::string& ip, const std::string& port, Route route,
                         const std::string& localEndPoint) const;

    void Broken(const net::LinkBreak& reason, int64_t ageSeconds) const;
    void Closing() const;
    void ReceivingStopped(int64_t connectTime) const;
    void Closed(bool hadSocket) const;

    void OutOfOrder(const IRequestPacket& packet, uint16_t lastOrderId, const std::string& lastSignature) const;

    // On the socket's threads. The callbacks hear of them later, on the main thread.
    static void Received(int code);
    void Undecodable(const std::exception& failure) const;
    static void Sending(std::span<const RequestQueue::Entry> requests);
    void Sent(std::span<const RequestQueue::Entry> requests, int64_t sendStart) const;

private:
    void PostError(std::string text) const;

    SocketClient& _client;
    const Weak<SocketClient> _later;  // for what is posted
};

}  // namespace game::Communication
