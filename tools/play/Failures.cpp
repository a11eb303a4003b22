#include "play/Failures.h"

#include "engine/device/Application.h"
#include "platform/sdk/SdkStandIn.h"

#include <map>

namespace play {
namespace {

using engine::Application;
using Fault = loopback::ContentServer::Fault;

constexpr Failure failures[] = {
    {.step = "sdk",
     .effect = "the SDK can't initialise; the launch stops",
     .spoilDevice = [] { game::InstallSdkStandIn({.initialises = false}); }},
    {"versions", "no version file at first; the next attempt gets it", "android_config", Fault::BadRequest, 4},
    {.step = "update",
     .effect = "the application is too old; the launch stops at the prompt",
     .spoilDevice = [] { Application::version = "0.9.0"; }},
    {"scripts", "error 10004: the download breaks off; the retry succeeds", "HotFixProjectDll", Fault::BreaksOff, 1},
    {"damaged", "error 10004: the scripts come damaged twice; the packaged ones run", "HotFixProjectDll",
     Fault::Damages, 2},
    {"tables", "error 10014: both addresses refuse; the retry succeeds", "Meta", Fault::BadRequest, 1},
    {"bad-tables", "error 10014: the tables come damaged twice; the packaged ones are read", "Meta", Fault::Damages, 2},
    {"locale", "error 10011: the same for the texts", "Locale", Fault::BadRequest, 1},
};

}  // namespace

std::span<const Failure> Failure::All() {
    return failures;
}

loopback::ContentServer::Faults Failure::ServerFaults() const {
    return [this, requests = std::map<std::string, int>()](const std::string& name) mutable {
        return name.find(file) != std::string::npos && ++requests[name] <= times ? fault : Fault::None;
    };
}

}  // namespace play
