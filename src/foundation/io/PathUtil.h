#pragma once

#include "engine/core/Describe.h"

#include <string>
#include <string_view>

namespace game {

// Cuts paths as texts; slash and backslash both separate. What is cut out at a word is normalised: it has slashes only.
// An empty path gives the empty text, and so does a cut behind a word that ends the path.
class PathUtil {
public:
    // Normalises.
    static std::string Replace(std::string_view s);

    // What follows the word's last occurrence and the separator behind it. Where it doesn't occur: the word itself.
    static std::string GetPathBySubstring(std::string_view fullPath, std::string_view subName);
    static std::string RemoveResourcePath(std::string_view fullPath);  // "Resources"
    static std::string RemoveresourcePath(std::string_view fullPath);  // "resources"

    // The same, but where it doesn't occur: the path unchanged.
    static std::string RemovePath(std::string_view fullPath, std::string_view subName);
    static std::string RemoveWorkAssetsPath(std::string_view fullPath);  // "workassets"

    // From the last "appdata", or the first "Assets", on; else the path unchanged.
    static std::string GetAppdataPath(std::string_view fullPath);
    static std::string GetAssetPath(std::string_view fullPath);

    static std::string GetFolderName(std::string_view folderPath);  // throws for an empty path
    static std::string GetFilesParentFolder(std::string_view filePath);
    static std::string GetFolderParentFolder(std::string_view path);  // absolute and normalised

    static std::string GetFileName(std::string_view filePath);
    static std::string GetFileNameWithoutExtension(std::string_view filePath);
    static std::string GetFileExtension(std::string_view path);  // with its dot, in lower case

    // Cuts at the last dot, even when that is in a folder's name.
    static std::string RemoveFileExtension(std::string_view path);

    BOOST_DESCRIBE_CLASS(PathUtil, (),
                         (Replace, GetPathBySubstring, RemoveResourcePath, RemoveresourcePath, RemovePath,
                          RemoveWorkAssetsPath, GetAppdataPath, GetAssetPath, GetFolderName, GetFilesParentFolder,
                          GetFolderParentFolder, GetFileName, GetFileNameWithoutExtension, GetFileExtension,
                          RemoveFileExtension),
                         (), ())
};

}  // namespace game
