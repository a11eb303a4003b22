#pragma once

#include <filesystem>
#include <string>

namespace loopback {

// Puts the tables and locales of a packed content folder into a content server's folder as this version, a script
// package that is signed as it, and last the online version file that announces them. What else stands in that file
// stays. Returns the script version that it announced before, if any.
std::string Publish(const std::filesystem::path& content, const std::filesystem::path& scriptPackage, int version,
                    const std::filesystem::path& server);

}  // namespace loopback
