#pragma once

#include "engine/core/Describe.h"

#include <string>

namespace game {

// Settles the identity under which the servers know this device. It is kept in the preferences and on the Android
// side, so that it outlasts the loss of either. Main thread only.
class DeviceIdUtil {
public:
    // Once, after PlatformFacade::Initialize: puts it into ClientConfig, and hands the platform a stored advertising
    // id.
    static void InitDeviceInfo();

    // The platform's identifier followed by the time in epoch milliseconds.
    static std::string newId();

    // Replaces the identity everywhere, and saves the preferences.
    static void updateId(const std::string& id);

    BOOST_DESCRIBE_CLASS(DeviceIdUtil, (), (newId, updateId), (), ())
};

}  // namespace game
