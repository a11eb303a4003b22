#pragma once

namespace game {

// Lists the application's entry and the loading screen, for scenes and scripts.
void AddBootTypes();

}  // namespace game
