#pragma once

#include "loopback/ContentServer.h"

#include <span>
#include <string_view>

namespace play {

// A way for the launch to go wrong, to be looked at. The game knows nothing of it: its surroundings misbehave.
struct Failure {
    static std::span<const Failure> All();

    loopback::ContentServer::Faults ServerFaults() const;

    std::string_view step;
    std::string_view effect;

    // The content server has this fault with files whose name holds the text, so many times at each address.
    std::string_view file = {};
    loopback::ContentServer::Fault fault = loopback::ContentServer::Fault::None;
    int times = 0;

    // Called once the engine and the Android side are there, before the launch.
    void (*spoilDevice)() = nullptr;
};

}  // namespace play
