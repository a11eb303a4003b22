#pragma once

namespace game {

// Lists the level's manager, logic and controller, and the bot.
void AddPuzzleLevelTypes();

}  // namespace game
