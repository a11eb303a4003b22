#pragma once

#include "engine/core/Value.h"

#include <filesystem>

namespace release {

// The online version file of a content server's folder as Publish will leave it.
engine::Ref<engine::Map> Announcement(const std::filesystem::path& content, const std::filesystem::path& scriptPackage,
                                      int version, const std::filesystem::path& server);

// Puts the tables and locales of a packed content folder into a content server's folder as this version, a script
// package that is signed as it, and last the online version file that announces them. What else stands in that file
// stays. Devices fetch only a higher version than they have: returns the one with which they miss some of this release,
// or 0 when there is none.
int64_t Publish(const std::filesystem::path& content, const std::filesystem::path& scriptPackage, int version,
                const std::filesystem::path& server);

}  // namespace release
