#pragma once

#include "engine/core/io/Bytes.h"

#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

// Whole files, and names from outside that become paths. Any thread.

namespace engine {

class FileError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The path of `name` below `root`. A backslash counts as a slash; an empty name is the root itself. Refuses a name
// that is absolute, leaves the root by "..", or holds a zero byte. Only the text is judged, not links on the disk.
std::filesystem::path SafeJoin(const std::filesystem::path& root, std::string_view name);  // throws FileError
std::optional<std::filesystem::path> TrySafeJoin(const std::filesystem::path& root, std::string_view name);

// Nothing when there is no such file, or it is a folder. One that is there and can't be read throws FileError, so
// nobody takes it for absent and writes over it.
std::optional<Bytes> ReadFile(const std::filesystem::path& path);
std::optional<std::string> ReadTextFile(const std::filesystem::path& path);

// Makes the folders on the way, writes beside the file and renames: whenever the process or the power ends, the old
// or the new content is there whole. Throws FileError and leaves the old content.
void WriteFile(const std::filesystem::path& path, ByteSpan bytes);
void WriteFile(const std::filesystem::path& path, std::string_view text);

}  // namespace engine
