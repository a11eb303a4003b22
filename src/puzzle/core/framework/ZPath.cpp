#include "puzzle/core/framework/ZPath.h"

#include "engine/core/io/Files.h"
#include "foundation/io/PathUtil.h"

namespace game {

std::string ZPath::GetRegularPath(std::string_view path) {
    return PathUtil::Replace(path);
}

std::string ZPath::GetCombinePath(const std::vector<std::string>& pieces) {
    Path whole;
    for (const std::string& piece : pieces) {
        if (!piece.empty()) whole /= piece;
    }
    return GetRegularPath(whole.string());
}

std::string ZPath::GetRemotePath(const std::vector<std::string>& pieces) {
    const std::string path = GetCombinePath(pieces);
    if (path.find("://") != std::string::npos) return path;
    return (path.starts_with('/') ? "file://" : "file:///") + path;
}

bool ZPath::RemoveEmptyDirectory(const Path& folder) {
    namespace fs = std::filesystem;
    if (folder.empty()) throw std::invalid_argument("Directory name is invalid.");
    try {
        if (!fs::is_directory(fs::symlink_status(folder))) return false;
        for (const Path& entry : std::vector<Path>(fs::directory_iterator(folder), {})) RemoveEmptyDirectory(entry);
        return fs::is_empty(folder) && fs::remove(folder);
    } catch (const fs::filesystem_error&) {
        return false;
    }
}

void ZPath::CopyFolder(const Path& from, const Path& to) {
    namespace fs = std::filesystem;
    fs::create_directories(from);
    const Path inside = fs::weakly_canonical(fs::absolute(to)).lexically_relative(fs::canonical(from));
    if (*inside.begin() != "..") throw engine::FileError(to.string() + " lies in the folder that is to be copied");
    fs::create_directories(to);
    fs::copy(from, to, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
}

void ZPath::CopyFile(const Path& from, const Path& to) {
    namespace fs = std::filesystem;
    if (!fs::is_directory(from)) return void(fs::copy_file(from, to, fs::copy_options::overwrite_existing));
    for (const fs::directory_entry& entry : fs::directory_iterator(from)) {
        if (entry.is_regular_file()) CopyFile(entry, to / entry.path().filename());
    }
}

}  // namespace game
