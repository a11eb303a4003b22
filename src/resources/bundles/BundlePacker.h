#pragma once

#include <filesystem>

namespace game {

// Packs a folder of assets into bundles, with the asset list and the resource list that name them; docs/bundles.md
// tells the layout of both folders. The same sources give the same bytes. Throws, naming the source, on a fault.
void PackBundles(const std::filesystem::path& sources, const std::filesystem::path& content);

}  // namespace game
