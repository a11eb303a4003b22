#pragma once

#include <optional>
#include <string>
#include <vector>

namespace game::net {

// The usual form of an IPv4 or IPv6 address; nothing for any other text.
std::optional<std::string> ParseAddress(const std::string& text);

inline bool IsIPv6(const std::string& address) {
    return address.find(':') != std::string::npos;
}

// Whether a numeric address leads out of the networks that this device is in. False for any other text.
bool IsPublic(const std::string& address);

struct HostAnswer {
    std::vector<std::string> addresses;  // in the resolver's order
    std::string error;                   // of a failed query
};

// Asks the system's resolver, and blocks until it has answered. Any thread.
HostAnswer ResolveHost(const std::string& host);

}  // namespace game::net
