#pragma once

namespace game {

void AddVideoTypes();

}  // namespace game
