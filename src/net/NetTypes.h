#pragma once

namespace game {

// Lists what scripts reach by name.
void AddNetTypes();

}  // namespace game
