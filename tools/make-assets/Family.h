#pragma once

#include <filesystem>

namespace assets {

// Writes a file for each row of the family's table. "Trees.template.family" makes ".template" files.
void MakeFamily(const std::filesystem::path& family, const std::filesystem::path& target);

}  // namespace assets
