/*
 * Ties the local game, chat, account and content servers together and points the engine at them
 * through its deployment settings. The account server gets a user's game and chat servers from
 * ServersOf.
 */
#include "loopback/LocalServices.h"

#include "engine/device/Deployment.h"

#include <fmt/format.h>
#include <boost/asio/ip/tcp.hpp>

namespace loopback {
namespace {

constexpr const char* nowhere = "http://127.0.0.1:1";

}  // namespace

LocalServices::LocalServices(std::filesystem::path online, ContentServer::Faults faults)
    : account(AccountServer::ServersOf([this](int user) { return ServersOf(user); })),
      content(std::move(online), std::move(faults)) {}

void LocalServices::Deploy(bool offline) const {
    using engine::Deployment;
    if (offline) {
        // Offline replaces even an address that is already set, while the online branch fills only
        // an empty one.
        Deployment::Set(contentSetting, nowhere);
    } else if (Deployment::Get(contentSetting).empty()) {
        Deployment::Set(contentSetting, content.Url());
    }
    if (Deployment::Get(loginSetting).empty()) LogInAt(account.Port());
}

bool LocalServices::Join(int accountPort) {
    // The stream connects as it is constructed and tests false on failure, so the settings stay as
    // they were.
    if (!boost::asio::ip::tcp::iostream("127.0.0.1", std::to_string(accountPort))) return false;
    LogInAt(accountPort);
    return true;
}

void LocalServices::LogInAt(int accountPort) {
    for (const char* setting : {loginSetting, "client.ProxyIp"}) {
        engine::Deployment::Set(setting, fmt::format("127.0.0.1:{}", accountPort));
    }
}

AccountServer::Servers LocalServices::ServersOf(int user) {
    if (!_firstUser) _firstUser = user;
    // The first lookup of a further user's id constructs his server; later ones find the same
    // server.
    const SampleGame& his = user == _firstUser ? game : _furtherGames[user];
    return {fmt::format("127.0.0.1|{}", his.Port()), chat.Port()};
}

}  // namespace loopback
