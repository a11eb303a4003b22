#pragma once

namespace game {

// What scripts reach of the logger, the storages and the ciphers.
void AddIoTypes();

}  // namespace game
