#pragma once

namespace game {

// The part of AddNetTypes for the game connection and for message bodies.
void AddGameNetTypes();

}  // namespace game
