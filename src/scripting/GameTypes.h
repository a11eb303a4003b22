#pragma once

namespace game {

// Lists the described types of the engine and of every subsystem below the launch, which adds its own.
// Calling it again changes nothing.
void AddGameTypes();

}  // namespace game
