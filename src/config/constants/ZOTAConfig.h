#pragma once

#include "engine/core/Describe.h"

#include <fmt/format.h>

#include <string>

namespace game {

// Where over-the-air updates come from. Main thread only.
struct ZOTAConfig {
    static constexpr int OTAVersion = 1;

    static inline bool useOTA = false;
    static inline std::string OTAServer = "ASSETS_URL";
    static inline std::string OTAServerUrlRoot = "ASSETS_URL_ROOT";
    static inline std::string OTAServerUrlPlatform = "ASSETS_URL_PLATFORM";
    static inline int CurrentOTAVersion = 1;

    static void ApplyOTAVersion(int version) {
        OTAServer = fmt::format("{}/{}/{}", OTAServerUrlRoot, version, OTAServerUrlPlatform);
        CurrentOTAVersion = version;
    }

private:
    BOOST_DESCRIBE_CLASS(ZOTAConfig, (),
                         (OTAVersion, useOTA, OTAServer, OTAServerUrlRoot, OTAServerUrlPlatform, CurrentOTAVersion,
                          ApplyOTAVersion),
                         (), ())
};

}  // namespace game
