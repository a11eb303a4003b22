#include "config/ClientConfig.h"

#include "foundation/threading/RealTimer.h"

namespace game {
namespace {

std::mutex metaErrorsMutex;  // guards metaErrors
std::vector<std::string> metaErrors;

}  // namespace

int64_t ClientConfig::serverTime() {
    return serverBaseTime + RealTimer::elapsedMilliseconds() - lastSyncOffset;
}

void ClientConfig::addMetaError(std::string text) {
    const std::lock_guard lock(metaErrorsMutex);
    metaErrors.push_back(std::move(text));
}

std::vector<std::string> ClientConfig::cacheMetaErrors() {
    const std::lock_guard lock(metaErrorsMutex);
    return metaErrors;
}

std::vector<std::string> ClientConfig::TakeMetaErrors() {
    const std::lock_guard lock(metaErrorsMutex);
    return std::exchange(metaErrors, {});
}

}  // namespace game
