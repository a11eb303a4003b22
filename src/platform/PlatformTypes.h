#pragma once

namespace game {

// Lists what scripts and templates reach by name.
void AddPlatformTypes();

}  // namespace game
