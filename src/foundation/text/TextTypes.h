#pragma once

namespace game {

// Lists what scripts reach by name.
void AddTextTypes();

}  // namespace game
