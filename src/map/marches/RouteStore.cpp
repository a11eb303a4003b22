#include "map/marches/RouteStore.h"

namespace game {

RouteElement::RouteElement(MapObjectDisplayType displayType, int& serial) {
    _display->centerIndex = std::exchange(serial, static_cast<int>(serial + 1U));
    _display->type = ByteOf(displayType);
    _display->set_context(this);
}

void RouteElement::OnReinitialise() {
    _display->set_signature(_uses++ << 32 | static_cast<uint32_t>(_display->signature()));
}

}  // namespace game
