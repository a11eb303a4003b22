#include "foundation/FoundationTypes.h"

#include "foundation/MacroDefinition.h"
#include "foundation/events/EventTypes.h"

namespace game {

void AddFoundationTypes() {
    AddEventTypes();
}

}  // namespace game
