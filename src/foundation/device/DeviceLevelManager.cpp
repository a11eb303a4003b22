#include "foundation/device/DeviceLevelManager.h"

#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/text/Text.h"
#include "foundation/text/Parse.h"

namespace game {
namespace {

constexpr int low = 1, medium = 2, high = 3;
constexpr int noNumber = -1;

// Every other model is of medium grade.
constexpr std::string_view lowIosModels[] = {
    "iphone3,1", "iphone3,2", "iphone3,3", "iphone4,1", "iphone5,1", "iphone5,2", "iphone5,3", "iphone5,4", "iphone6,1",
    "iphone6,2", "iphone7,1", "iphone7,2", "ipad1,1",   "ipad1,2",   "ipad2,1",   "ipad2,2",   "ipad2,3",   "ipad2,4",
    "ipad2,5",   "ipad2,6",   "ipad2,7",   "ipad3,1",   "ipad3,2",   "ipad3,3",   "ipad3,4",   "ipad3,5",   "ipad3,6",
    "ipad4,1",   "ipad4,2",   "ipad4,3",   "ipad4,4",   "ipad4,5",   "ipad4,6",   "ipad4,7",   "ipad4,8",   "ipad4,9",
};

int NumberIn(std::string_view text) {
    return TryParse<int>(text).value_or(noNumber);
}

// The number that is the name's last word.
int GeyGpuType(std::string_view name) {
    const size_t space = name.rfind(' ');
    return space == name.npos || space == 0 ? noNumber : NumberIn(name.substr(space));
}

// "Adreno (TM) 640"
int AdrenoLevel(std::string_view name) {
    const int number = GeyGpuType(name);
    if (number < 508 || number == 605) return low;
    return number == 540 || number > 614 ? high : medium;
}

// "Mali-G76"
int MaliLevel(std::string_view name) {
    constexpr size_t familyAt = 5;
    if (name.size() <= familyAt) return low;
    const int number = NumberIn(name.substr(familyAt + 1));
    if (number == noNumber || name[familyAt] == 'T') return low;
    return name[familyAt] == 'G' && number > 72 ? high : medium;
}

// "PowerVR Rogue GE8320": every series begins with a G.
int PowerVrLevel(std::string_view name) {
    if (name.find("SGX") != name.npos) return low;

    constexpr std::string_view digits = "0123456789";
    const size_t start = name.find_first_of(digits, name.find('G'));
    if (start == name.npos) return medium;
    const int number = NumberIn(name.substr(start, name.find_first_not_of(digits, start) - start));
    if (number == noNumber) return medium;
    return number <= 8000 ? low : number <= 8300 ? medium : high;
}

}  // namespace

void DeviceLevelManager::Init() {
    graphicsDeviceName = engine::device.graphics.name;
    deviceModel = engine::ToLower(engine::device.model);
    graphicsDeviceVendor = engine::device.graphics.vendor;
    deviceLevel = AnalyseDeviceLevel();
}

int DeviceLevelManager::AnalyseDeviceLevel() const {
    const engine::Platform platform = engine::Application::platform;
    if (platform == engine::Platform::IPhone) return std::ranges::count(lowIosModels, deviceModel) ? low : medium;
    if (platform != engine::Platform::Android) return high;

    if (graphicsDeviceVendor == "Qualcomm") return AdrenoLevel(graphicsDeviceName);
    if (graphicsDeviceVendor == "ARM") return MaliLevel(graphicsDeviceName);
    if (graphicsDeviceVendor == "Imagination Technologies") return PowerVrLevel(graphicsDeviceName);
    return low;
}

}  // namespace game
