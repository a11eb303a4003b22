#include "net/game/socket/PreConnection.h"

#include "foundation/text/Parse.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/game/socket/SocketOptions.h"

namespace game::Communication {

void PreConnection::Open(const std::string& ip, const std::string& port,
                         std::function<void(const std::string&)> report) {
    Close();
    if (net::IsIPv6(ip)) throw std::invalid_argument('"' + ip + "\" is no IPv4 address");

    const int64_t start = RealTimer::elapsedMilliseconds();
    _preInitSocket = MakeRef<net::ConnectData>();
    _preInitSocket->Connect(
        ip, Parse<int>(port), socketOptions,
        [this, start, address = ip + '|' + port, report = std::move(report)](net::ConnectData& done) {
            if (!done.Connected()) {
                Close();
            } else if (done.completionTime - start > slowestConnect) {
                Close();
                report("pre connect close");
            } else {
                _preInitAddress = address;
                report("pre connect success");
            }
        });
}

Ref<net::ConnectData> PreConnection::Take(const std::string& ip, const std::string& port) {
    if (ip + '|' + port != _preInitAddress || !_preInitSocket->socket->Alive()) return nullptr;
    if (RealTimer::elapsedMilliseconds() - _preInitSocket->completionTime >= lifetime) return nullptr;
    _preInitAddress.clear();
    return std::move(_preInitSocket);
}

bool PreConnection::Close() {
    _preInitSocket = nullptr;
    return !std::exchange(_preInitAddress, {}).empty();
}

}  // namespace game::Communication
