#include "engine/device/DeviceTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/device/Application.h"
#include "engine/device/Prefs.h"
#include "engine/device/Screen.h"

namespace engine {

void AddDeviceTypes() {
    Types::Add<Application, Platform, Language, Reachability, Prefs, Screen, Orientation>();
}

}  // namespace engine
