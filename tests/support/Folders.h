#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace support {

// The default content, as the build packed it. Tests only read there.
std::filesystem::path ContentFolder();

// An empty folder that goes with this object.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::filesystem::path& Path() const { return _path; }
    std::filesystem::path operator/(const std::filesystem::path& name) const { return _path / name; }

    // Makes the folders on the way, and returns the file's path.
    std::filesystem::path Write(const std::filesystem::path& name, std::string_view content) const;

    // Empty when there is no such file.
    std::string Read(const std::filesystem::path& name) const;

private:
    std::filesystem::path _path;
};

}  // namespace support
