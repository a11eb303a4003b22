#include "foundation/FoundationTypes.h"

#include "foundation/MacroDefinition.h"
#include "foundation/events/EventTypes.h"
#include "foundation/geometry/GeometryTypes.h"
#include "foundation/text/TextTypes.h"

namespace game {

void AddFoundationTypes() {
    AddEventTypes();
    AddGeometryTypes();
    AddTextTypes();
}

}  // namespace game
