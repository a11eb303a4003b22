#pragma once

#include "loopback/AccountServer.h"
#include "loopback/ContentServer.h"
#include "loopback/SampleGame.h"

namespace loopback {

// All that a game needs of the outside world, on this machine.
struct LocalServices {
    // The content server offers the folder.
    explicit LocalServices(std::filesystem::path online, ContentServer::Faults faults = {});

    // Puts their addresses into the running engine's deployment settings. Offline, the content server's leads nowhere.
    void Deploy(bool offline = false) const;

    SampleGame game;
    AccountServer account;
    ContentServer content;
};

}  // namespace loopback
