#pragma once

namespace game {

void AddGeometryTypes();

}  // namespace game
