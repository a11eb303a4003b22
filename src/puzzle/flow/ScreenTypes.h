#pragma once

namespace game {

// Lists the mode's entry, its dialogs and the story.
void AddPuzzleScreenTypes();

}  // namespace game
