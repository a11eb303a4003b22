#pragma once

namespace game {

void AddMapUnitTypes();
void AddMapRenderTypes();  // a part of that

}  // namespace game
