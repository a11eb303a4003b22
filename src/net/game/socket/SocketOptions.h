#pragma once

#include "net/link/TcpLink.h"

namespace game::Communication {

// Of every socket to a game server or its proxy.
constexpr net::TcpOptions socketOptions{
    .receiveBufferSize = 65536, .sendBufferSize = 8192, .sendTimeout = std::chrono::seconds(60)};

}  // namespace game::Communication
