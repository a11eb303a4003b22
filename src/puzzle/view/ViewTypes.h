#pragma once

namespace game {

// The board, its views, their effects and their pools.
void AddPuzzleViewTypes();

}  // namespace game
