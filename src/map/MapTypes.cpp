#include "map/MapTypes.h"

namespace game {

void AddMapTypes() {
    AddMapCoreTypes();
    AddMapServiceTypes();
}

}  // namespace game
