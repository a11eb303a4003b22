#pragma once

namespace game {

// Lists the puzzle's board, tables and framework for templates and scripts.
void AddPuzzleCoreTypes();

}  // namespace game
