#pragma once

namespace game {

void AddPuzzleTypes();

}  // namespace game
