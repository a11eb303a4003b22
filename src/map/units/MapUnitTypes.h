#pragma once

namespace game {

void AddMapUnitTypes();

// Parts of that.
void AddMapRenderTypes();
void AddTutorialTypes();
void AddStoryTypes();

}  // namespace game
