#pragma once

namespace game {

void AddMapViewTypes();

}  // namespace game
