#include "map/views/MapViewTypes.h"

#include "engine/core/types/TypeOf.h"
#include "map/views/EntityComponentView.h"

namespace game {

void AddMapViewTypes() {
    engine::Types::Add<EntityComponentView, UIComponentContext>();
}

}  // namespace game
