#pragma once

#include <filesystem>

namespace loopback {

// Puts the tables and locales of a packed content folder into a content server's folder as this version, a script
// package that is signed as it, and last the online version file that announces them.
void Publish(const std::filesystem::path& content, const std::filesystem::path& scriptPackage, int version,
             const std::filesystem::path& server);

}  // namespace loopback
