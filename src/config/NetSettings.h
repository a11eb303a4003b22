#pragma once

#include "engine/core/Describe.h"

#include <atomic>
#include <string>

namespace game {

// The static members of NetFacade, in a header of their own since the parts below the facade use them too.
struct NetSettings {
    // The deployment setting that names the host in front of the game servers.
    static constexpr std::string_view proxyHostSetting = "net.proxyHost";

    // Set by the scripts before they connect.
    static inline std::string SERVER_ADDRESS;
    static inline std::string SERVER_PORT;
    static inline std::string SERVER_ADDRESS2;  // preferred when it resolves
    static inline int serverId = 0;
    static inline bool useProxy = false;       // for the scripts; the transport doesn't read it
    static inline bool forceUseProxy = false;  // race the direct connection against the proxy

    // Of the last connect that succeeded.
    static inline int connectFailed = 0;
    static inline std::string connectedAddress;  // "ip|port"
    static inline std::string connectedIp;
    static inline std::string connectedPort;
    static inline bool connectProxy = false;

    // Logs every message that is sent or received. Any thread.
    static inline std::atomic<bool> NetWorkdLogAll = false;

    BOOST_DESCRIBE_CLASS(NetSettings, (),
                         (SERVER_ADDRESS, SERVER_PORT, SERVER_ADDRESS2, serverId, useProxy, forceUseProxy,
                          connectFailed, connectedAddress, connectedIp, connectedPort, connectProxy, NetWorkdLogAll),
                         (), ())
};

}  // namespace game
