#pragma once

#include <filesystem>

namespace loopback {

// Puts the scripts, tables and locales of a packed content folder into a content server's folder, all as this version,
// and last the online version file that announces them.
void Publish(const std::filesystem::path& content, int version, const std::filesystem::path& server);

}  // namespace loopback
