#include "support/OddHosts.h"

#include <dlfcn.h>
#include <netdb.h>

#include <atomic>
#include <chrono>
#include <string_view>
#include <thread>

namespace {

std::atomic<int> asking = 0;

}  // namespace

int support::CountWhoAskForSilentHost() {
    return asking;
}

// Stands in front of the C library's, also for other libraries.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* wanted, addrinfo** found) {
    if (host && host == std::string_view(support::silentHost)) {
        ++asking;
        std::this_thread::sleep_for(std::chrono::seconds(10));
        --asking;
        return EAI_AGAIN;
    }
    static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!host || host != std::string_view(support::doubleHost)) return real(host, service, wanted, found);
    const int error = real("127.0.0.2", service, wanted, found);
    if (error != 0) return error;
    addrinfo* last = *found;
    while (last->ai_next) last = last->ai_next;
    return real("127.0.0.1", service, wanted, &last->ai_next);
}
