#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <string>

namespace game {

// Converts the game's tables from a file of the first generation into one of the second. It loads them on the way, so
// their troubles show; those are logged and don't stop it.
class MetaExport {
public:
    // False, after logging why, when there is no such file. Any other failure throws, and nothing is written.
    static bool Export(const std::filesystem::path& metaFilePath, const std::filesystem::path& newPath);

    // Takes the two paths from "-metaFilePath" and "-newPath"; a missing one throws std::invalid_argument.
    static bool ExportFromShell(std::span<const std::string> arguments);

    // What follows the first argument of that name.
    static std::optional<std::string> GetArg(std::span<const std::string> arguments, std::string_view name);
};

}  // namespace game
