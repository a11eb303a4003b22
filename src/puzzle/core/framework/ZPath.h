#pragma once

#include "engine/core/Describe.h"

#include <filesystem>
#include <string>
#include <vector>

namespace game {

// Paths with slashes only, and whole folders.
class ZPath {
public:
    using Path = std::filesystem::path;

    static std::string GetRegularPath(std::string_view path);
    static std::string GetCombinePath(const std::vector<std::string>& pieces);
    static std::string GetRemotePath(
        const std::vector<std::string>& pieces);  // an address; "file:///" unless it is one

    // With the empty folders below it. False when something is left, or fails.
    static bool RemoveEmptyDirectory(const Path& folder);

    // Both overwrite, and throw what the file system refuses. Of a folder CopyFile takes the files only.
    static void CopyFolder(const Path& from, const Path& to);
    static void CopyFile(const Path& from, const Path& to);

    BOOST_DESCRIBE_CLASS(ZPath, (),
                         (GetRegularPath, GetCombinePath, GetRemotePath, RemoveEmptyDirectory, CopyFolder, CopyFile),
                         (), ())
};

}  // namespace game
