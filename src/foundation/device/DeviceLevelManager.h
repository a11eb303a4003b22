#pragma once

#include "collections/Singleton.h"

#include <string>

namespace game {

// Grades the device from 1 (low) to 3 (high), for scripts to choose the quality by: on Android by its graphics
// processor, on iOS by its model. Main thread only.
class DeviceLevelManager : public Singleton<DeviceLevelManager>, public engine::Object {
public:
    // Once at the start.
    void Init();
    int GetDeviceLevel() const { return deviceLevel; }

    std::string graphicsDeviceName;
    std::string deviceModel;  // in lower case
    int deviceLevel = 0;
    std::string graphicsDeviceVendor;

private:
    int AnalyseDeviceLevel() const;

    BOOST_DESCRIBE_CLASS(DeviceLevelManager, (Singleton<DeviceLevelManager>), (GetDeviceLevel, deviceLevel), (), ())
};

}  // namespace game
