#pragma once

namespace game {

void AddSceneHelperTypes();

}  // namespace game
