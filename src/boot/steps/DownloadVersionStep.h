#pragma once

#include "boot/LaunchRun.h"

namespace game {

// Fetches the online version file into ClientConfig, or else takes the last usable one. Until one of the two is
// there it tries again, without limit.
class DownloadVersionStep : public LaunchStep {
public:
    using LaunchStep::LaunchStep;

    // The last usable file, in the persistent folder.
    static constexpr std::string_view CACHE_ANDROID_CONFIG = "ConfigCache.txt";

    void Enter();

    // One attempt, with `wait` after five seconds.
    void StartDownloadVersion(bool wait);

    // Stores the entry of this build, or the default one. Without a usable entry it throws a std::runtime_error and
    // stores nothing. Returns the entry's versions in words.
    static std::string ParseConfig(const engine::Map& file);

private:
    static engine::Routine Attempt(Ref<DownloadVersionStep> self, bool wait);
    void OnDownloadVersionFinish(WWWResponse& response);

    std::string _url;
};

}  // namespace game
