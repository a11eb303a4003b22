#include "foundation/FoundationTypes.h"

#include "foundation/MacroDefinition.h"
#include "foundation/events/EventTypes.h"
#include "foundation/geometry/GeometryTypes.h"
#include "foundation/text/TextTypes.h"
#include "foundation/io/IoTypes.h"
#include "foundation/threading/ThreadingTypes.h"

namespace game {

void AddFoundationTypes() {
    AddEventTypes();
    AddGeometryTypes();
    AddTextTypes();
    AddIoTypes();
    AddThreadingTypes();
}

}  // namespace game
