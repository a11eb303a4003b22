#include "net/link/TcpLink.h"

#include "loopback/GameServer.h"
#include "net/link/Addresses.h"

#include <gtest/gtest.h>

#include <future>

namespace game::net {
namespace {

using namespace std::chrono_literals;

std::unique_ptr<TcpLink> Connected(uint16_t port, const TcpOptions& options = {}) {
    auto link = std::make_unique<TcpLink>("127.0.0.1", port, options);
    const auto outcome = std::make_shared<std::promise<std::error_code>>();
    link->Connect([outcome](std::error_code error) { outcome->set_value(error); });
    EXPECT_FALSE(outcome->get_future().get());
    return link;
}

TEST(TcpLinkThreads, ACallbackMayDestroyItsLink) {
    loopback::GameServer server;
    std::unique_ptr<TcpLink> link = Connected(server.Port());
    const auto destroyed = std::make_shared<std::promise<void>>();
    link->Start({.onBytes =
                     [&link, destroyed](engine::ByteSpan bytes) {
                         link.reset();
                         destroyed->set_value();
                         return bytes.size();
                     },
                 .nextToSend = [request = loopback::GameFrame{}.Encode()](auto& bytes) mutable { bytes.swap(request); },
                 .onSent = {},
                 .onBroken = [](const LinkBreak&) { ADD_FAILURE() << "a closed link doesn't break"; }});
    destroyed->get_future().get();
    while (server.Frames().OpenCount() > 0) std::this_thread::yield();
}

TEST(TcpLinkThreads, NothingFollowsASendThatFailed) {
    std::promise<void> resume;
    loopback::GameServer deaf([waiting = resume.get_future().share()](auto&, auto&) { waiting.wait(); });
    const auto link = Connected(deaf.Port(), {.sendBufferSize = 8192, .sendTimeout = 20ms});

    std::promise<LinkBreak::Cause> broken;
    std::atomic<int> asked = 0;
    link->Start({.onBytes = [](engine::ByteSpan bytes) { return bytes.size(); },
                 .nextToSend =
                     [&](engine::Bytes& bytes) {
                         ++asked;
                         bytes.resize(1 << 20);
                     },
                 .onSent = {},
                 .onBroken = [&](const LinkBreak& reason) { broken.set_value(reason.cause); }});
    EXPECT_EQ(broken.get_future().get(), LinkBreak::Cause::SendFailed);
    EXPECT_FALSE(link->Connected());

    const int askedBefore = asked;
    link->WakeSender();
    link->Close();
    EXPECT_EQ(asked, askedBefore);
    resume.set_value();
}

TEST(Addresses, ArePublicOutsideOfTheNetworksThatTheDeviceIsIn) {
    for (const char* address :
         {"8.8.8.8", "100.63.255.255", "100.128.0.0", "172.15.0.1", "172.32.0.0", "2600::1", "::ffff:8.8.8.8"}) {
        EXPECT_TRUE(IsPublic(address)) << address;
    }
    for (const char* address : {"127.0.0.1", "127.9.9.9", "10.255.0.1", "172.16.0.1", "172.31.255.255", "192.168.1.1",
                                "169.254.169.254", "100.64.0.1", "100.127.0.1", "0.0.0.0", "::", "::1", "fe80::1",
                                "fe80::1%eth0", "fd00::1", "::ffff:10.0.0.1", "::ffff:7f00:1", "", "example.org"}) {
        EXPECT_FALSE(IsPublic(address)) << address;
    }
}

}  // namespace
}  // namespace game::net
