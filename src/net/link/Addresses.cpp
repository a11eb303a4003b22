#include "net/link/Addresses.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <memory>
#include <stdexcept>

namespace game::net {

std::optional<std::string> ParseAddress(const std::string& text) {
    const int family = IsIPv6(text) ? AF_INET6 : AF_INET;
    in6_addr address{};
    char usual[INET6_ADDRSTRLEN];
    if (inet_pton(family, text.c_str(), &address) != 1) return std::nullopt;
    return inet_ntop(family, &address, usual, sizeof usual);
}

std::vector<std::string> ResolveHost(const std::string& host) {
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* first = nullptr;
    if (const int error = getaddrinfo(host.c_str(), nullptr, &wanted, &first)) {
        throw std::runtime_error(gai_strerror(error));
    }
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> answer(first, freeaddrinfo);

    std::vector<std::string> addresses;
    for (const addrinfo* entry = first; entry; entry = entry->ai_next) {
        char text[NI_MAXHOST];
        if (getnameinfo(entry->ai_addr, entry->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0) {
            addresses.emplace_back(text);
        }
    }
    return addresses;
}

}  // namespace game::net
