#pragma once

namespace game {

// The resource subsystem's types for downloads and packages.
void AddDownloadTypes();

}  // namespace game
