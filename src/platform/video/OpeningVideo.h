#pragma once

// What both players of the opening video tell the rest of the game: the tutorial waits for its end.
namespace game::openingVideo {

void Begin();
void End();

}  // namespace game::openingVideo
