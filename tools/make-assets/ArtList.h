#pragma once

#include <filesystem>

namespace assets {

// Writes the atlases and textures of a list into `target`, which the asset store knows as `folderInStore`.
void MakeArt(const std::filesystem::path& list, const std::filesystem::path& target,
             const std::filesystem::path& folderInStore);

}  // namespace assets
