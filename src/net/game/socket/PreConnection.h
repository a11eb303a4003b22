#pragma once

#include "net/link/ConnectData.h"

namespace game::Communication {

// A socket that is opened before it is needed, for a connect to take over. Main thread only.
class PreConnection {
public:
    static constexpr int64_t slowestConnect = 999;  // milliseconds; a slower one is closed
    static constexpr int64_t lifetime = 30000;

    // Replaces an earlier one. `report` hears how it went. Throws for what is no IPv4 address or no port.
    void Open(const std::string& ip, const std::string& port, std::function<void(const std::string&)> report);

    // The socket, if it leads there, is young enough and still connected; else null.
    Ref<net::ConnectData> Take(const std::string& ip, const std::string& port);

    // Returns whether there was a connected one.
    bool Close();

private:
    Ref<net::ConnectData> _preInitSocket;
    std::string _preInitAddress;  // "ip|port"; empty until it has connected
};

}  // namespace game::Communication
