#include "foundation/FoundationTypes.h"

#include "foundation/MacroDefinition.h"
#include "foundation/device/DeviceServiceTypes.h"
#include "foundation/events/EventTypes.h"
#include "foundation/geometry/GeometryTypes.h"
#include "foundation/io/IoTypes.h"
#include "foundation/scene/SceneHelperTypes.h"
#include "foundation/text/TextTypes.h"
#include "foundation/threading/ThreadingTypes.h"

namespace game {

void AddFoundationTypes() {
    AddEventTypes();
    AddGeometryTypes();
    AddTextTypes();
    AddIoTypes();
    AddThreadingTypes();
    AddDeviceServiceTypes();
    AddSceneHelperTypes();
}

}  // namespace game
