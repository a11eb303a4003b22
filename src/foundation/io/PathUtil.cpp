#include "foundation/io/PathUtil.h"

#include "engine/text/Text.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

namespace game {
namespace {

constexpr std::string_view separators = "/\\";
constexpr size_t none = std::string_view::npos;

std::string From(std::string_view path, size_t start) {
    return start == none ? std::string(path) : PathUtil::Replace(path.substr(std::min(start, path.size())));
}

}  // namespace

std::string PathUtil::Replace(std::string_view s) {
    std::string normalised(s);
    std::ranges::replace(normalised, '\\', '/');
    return normalised;
}

std::string PathUtil::GetPathBySubstring(std::string_view fullPath, std::string_view subName) {
    if (fullPath.empty() || subName.empty()) return {};
    return fullPath.find(subName) == none ? std::string(subName) : RemovePath(fullPath, subName);
}

std::string PathUtil::RemoveResourcePath(std::string_view fullPath) {
    return GetPathBySubstring(fullPath, "Resources");
}

std::string PathUtil::RemoveresourcePath(std::string_view fullPath) {
    return GetPathBySubstring(fullPath, "resources");
}

std::string PathUtil::RemovePath(std::string_view fullPath, std::string_view subName) {
    size_t start = fullPath.rfind(subName);
    if (start != none) start += subName.size();
    if (start < fullPath.size()) engine::NextCodePoint(fullPath, start);
    return From(fullPath, start);
}

std::string PathUtil::RemoveWorkAssetsPath(std::string_view fullPath) {
    return RemovePath(fullPath, "workassets");
}

std::string PathUtil::GetAppdataPath(std::string_view fullPath) {
    return From(fullPath, fullPath.rfind("appdata"));
}

std::string PathUtil::GetAssetPath(std::string_view fullPath) {
    return From(fullPath, fullPath.find("Assets"));
}

std::string PathUtil::GetFolderName(std::string_view folderPath) {
    if (folderPath.empty()) throw std::invalid_argument("The folder's path is empty.");
    return GetFileName(folderPath);
}

std::string PathUtil::GetFilesParentFolder(std::string_view filePath) {
    const size_t last = filePath.find_last_of(separators);
    if (last == none) return {};
    return std::string(filePath.substr(0, std::max<size_t>(last, 1)));  // the root is its separator
}

std::string PathUtil::GetFolderParentFolder(std::string_view path) {
    if (path.empty()) return {};
    const auto folder = (std::filesystem::absolute(Replace(path)) / "").lexically_normal().parent_path();
    return folder.parent_path();
}

std::string PathUtil::GetFileName(std::string_view filePath) {
    return std::string(filePath.substr(filePath.find_last_of(separators) + 1));
}

std::string PathUtil::GetFileNameWithoutExtension(std::string_view filePath) {
    return RemoveFileExtension(GetFileName(filePath));
}

std::string PathUtil::GetFileExtension(std::string_view path) {
    const std::string name = GetFileName(path);
    const size_t dot = name.rfind('.');
    return dot == none || dot + 1 == name.size() ? "" : engine::ToLower(name.substr(dot));
}

std::string PathUtil::RemoveFileExtension(std::string_view path) {
    return std::string(path.substr(0, path.rfind('.')));
}

}  // namespace game
