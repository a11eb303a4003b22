#include "net/link/Addresses.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <algorithm>
#include <memory>

namespace game::net {
namespace {

// IPv4 as IPv6 writes it.
std::optional<in6_addr> AsIPv6(const std::string& text) {
    in6_addr address{};
    const bool isSound = inet_pton(AF_INET6, (IsIPv6(text) ? text : "::ffff:" + text).c_str(), &address) == 1;
    return isSound ? std::optional(address) : std::nullopt;
}

bool HaveSameStart(const in6_addr& a, const in6_addr& b, int bits) {
    for (int i = 0; i < bits; ++i) {
        if ((a.s6_addr[i / 8] ^ b.s6_addr[i / 8]) & 0x80 >> i % 8) return false;
    }
    return true;
}

}  // namespace

std::optional<std::string> ParseAddress(const std::string& text) {
    const int family = IsIPv6(text) ? AF_INET6 : AF_INET;
    in6_addr address{};
    char usual[INET6_ADDRSTRLEN];
    if (inet_pton(family, text.c_str(), &address) != 1) return std::nullopt;
    return inet_ntop(family, &address, usual, sizeof usual);
}

bool IsPublic(const std::string& address) {
    static constexpr std::pair<const char*, int> ownNetworks[] = {
        {"::", 96},                   // unspecified, loopback
        {"fc00::", 7},                // unique local
        {"fe80::", 10},               // link-local
        {"::ffff:0.0.0.0", 104},      // unspecified
        {"::ffff:10.0.0.0", 104},     // private, like the last two
        {"::ffff:100.64.0.0", 106},   // carrier-grade
        {"::ffff:127.0.0.0", 104},    // loopback
        {"::ffff:169.254.0.0", 112},  // link-local
        {"::ffff:172.16.0.0", 108},
        {"::ffff:192.168.0.0", 112},
    };
    const std::optional<in6_addr> asked = AsIPv6(address);
    return asked && std::ranges::none_of(ownNetworks, [&](const auto& network) {
               return HaveSameStart(*asked, *AsIPv6(network.first), network.second);
           });
}

HostAnswer ResolveHost(const std::string& host) {
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* first = nullptr;
    if (const int error = getaddrinfo(host.c_str(), nullptr, &wanted, &first)) return {{}, gai_strerror(error)};
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> answer(first, freeaddrinfo);

    HostAnswer found;
    for (const addrinfo* entry = first; entry; entry = entry->ai_next) {
        char text[NI_MAXHOST];
        if (getnameinfo(entry->ai_addr, entry->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0) {
            found.addresses.emplace_back(text);
        }
    }
    return found;
}

}  // namespace game::net
