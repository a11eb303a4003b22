#pragma once

namespace game {

// Lists the described types of the engine and of every subsystem. Calling it again changes nothing.
void AddGameTypes();

}  // namespace game
