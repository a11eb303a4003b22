#pragma once

#include "loopback/AccountServer.h"
#include "loopback/ContentServer.h"
#include "loopback/SampleGame.h"
#include "loopback/chat/SampleChat.h"

namespace loopback {

// All that a game needs of the outside world, on this machine.
class LocalServices {
    // The game servers of further players; only the account server touches them.
    std::optional<int> _firstUser;
    std::map<int, SampleGame> _furtherGames;

    AccountServer::Servers ServersOf(int user);
    static void LogInAt(int accountPort);

public:
    static constexpr const char* contentSetting = "client.CDN_DomainIP";
    static constexpr const char* loginSetting = "client.ExtranetGetIpsIP";

    // The content server offers the folder.
    explicit LocalServices(std::filesystem::path online, ContentServer::Faults faults = {});

    // Puts their addresses into the running engine's deployment settings, but for those that name another server
    // already. Offline, the content server's leads nowhere.
    void Deploy(bool offline = false) const;

    // After Deploy: logins go to the account server of another process, which names its game and chat servers. False
    // when nobody listens there.
    [[nodiscard]] static bool Join(int accountPort);

    SampleGame game;  // of the first player who logs in
    SampleChat chat;
    AccountServer account;
    ContentServer content;
};

}  // namespace loopback
