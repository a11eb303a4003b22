#include "net/link/TcpLink.h"

#include "loopback/GameServer.h"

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

}  // namespace
}  // namespace game::net
