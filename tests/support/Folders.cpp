#include "support/Folders.h"

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <system_error>

namespace support {

namespace fs = std::filesystem;

fs::path ContentFolder() {
    return fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "content";
}

TemporaryFolder::TemporaryFolder() {
    std::string pattern = fs::temp_directory_path() / "game-test-XXXXXX";
    if (!mkdtemp(pattern.data())) throw std::system_error(errno, std::generic_category(), pattern);
    _path = pattern;
}

TemporaryFolder::~TemporaryFolder() {
    std::error_code ignored;
    fs::remove_all(_path, ignored);
}

fs::path TemporaryFolder::Write(const fs::path& name, std::string_view content) const {
    const fs::path path = _path / name;
    fs::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << content;
    return path;
}

std::string TemporaryFolder::Read(const fs::path& name) const {
    std::ifstream file(_path / name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace support
