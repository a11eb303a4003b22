#include "engine/core/io/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <system_error>
#include <utility>

namespace engine {
namespace {

namespace fs = std::filesystem;

class Descriptor {
public:
    Descriptor(const fs::path& path, int flags) : _number(open(path.c_str(), flags | O_CLOEXEC, 0666)) {}
    Descriptor(Descriptor&& other) noexcept : _number(std::exchange(other._number, -1)) {}
    ~Descriptor() {
        if (IsOpen()) close(_number);
    }

    bool IsOpen() const { return _number >= 0; }
    int Number() const { return _number; }

private:
    int _number;
};

[[noreturn]] void Fail(std::string_view verb, const fs::path& path, int error = errno) {
    throw FileError(fmt::format("can't {} {}: {}", verb, path.string(), std::generic_category().message(error)));
}

template <class Buffer>
std::optional<Buffer> ReadWhole(const fs::path& path) {
    const Descriptor file(path, O_RDONLY);
    if (!file.IsOpen() && (errno == ENOENT || errno == ENOTDIR || errno == ENAMETOOLONG)) return std::nullopt;
    struct stat facts {};
    if (!file.IsOpen() || fstat(file.Number(), &facts) != 0) Fail("read", path);
    if (S_ISDIR(facts.st_mode)) return std::nullopt;

    // The size is only a hint: the file may grow meanwhile, and the system's own files state none.
    Buffer content(facts.st_size + 1, typename Buffer::value_type{});
    size_t filled = 0;
    while (const ssize_t count = read(file.Number(), content.data() + filled, content.size() - filled)) {
        if (count < 0 && errno != EINTR) Fail("read", path);
        if (count > 0) filled += count;
        if (filled == content.size()) content.resize(2 * filled + 4096);
    }
    content.resize(filled);
    return content;
}

// False leaves the reason in errno.
bool WriteDurably(const Descriptor& file, ByteSpan bytes) {
    while (!bytes.empty()) {
        const ssize_t count = write(file.Number(), bytes.data(), bytes.size());
        if (count < 0 && errno != EINTR) return false;
        if (count > 0) bytes = bytes.subspan(count);
    }
    return fsync(file.Number()) == 0;
}

bool IsStillCalled(const Descriptor& file, const fs::path& path) {
    struct stat opened {};
    struct stat named {};
    return fstat(file.Number(), &opened) == 0 && lstat(path.c_str(), &named) == 0 && opened.st_ino == named.st_ino;
}

// A writer keeps its sibling locked, and the lock ends with its process: one that can be locked was left by a kill.
void RemoveIfAbandoned(const fs::path& sibling) {
    const Descriptor file(sibling, O_RDONLY | O_NOFOLLOW | O_NONBLOCK);
    const bool locked = file.IsOpen() && flock(file.Number(), LOCK_EX | LOCK_NB) == 0;
    if (locked && IsStillCalled(file, sibling)) unlink(sibling.c_str());
}

struct Sibling {
    fs::path path;
    Descriptor file;
};

// Takes the first of a row of names that no living writer has, so that what kills leave can't pile up. The names
// aren't made from the target's, which may be as long as a name can be.
Sibling MakeSibling(const fs::path& folder, const fs::path& target) {
    for (int number = 0;; ++number) {
        const fs::path path = folder / fmt::format(".writing-{}", number);
        RemoveIfAbandoned(path);
        Descriptor file(path, O_WRONLY | O_CREAT | O_EXCL);
        if (!file.IsOpen() && errno == EEXIST) continue;
        if (!file.IsOpen()) Fail("write", target);

        // Until it is locked, another writer may take it for abandoned. Where there are no locks, none does.
        const bool taken = flock(file.Number(), LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
        if (!taken && IsStillCalled(file, path)) return {path, std::move(file)};
    }
}

}  // namespace

std::optional<fs::path> TrySafeJoin(const fs::path& root, std::string_view name) {
    std::string text(name);
    std::ranges::replace(text, '\\', '/');
    if (text.starts_with('/') || text.find('\0') != std::string::npos) return std::nullopt;

    const fs::path below = fs::path(text).lexically_normal();
    if (below.empty() || below == ".") return root;
    if (*below.begin() == "..") return std::nullopt;
    return root / below;
}

fs::path SafeJoin(const fs::path& root, std::string_view name) {
    if (auto path = TrySafeJoin(root, name)) return *std::move(path);
    throw FileError(fmt::format("the name \"{}\" leads out of {}", name, root.string()));
}

std::optional<Bytes> ReadFile(const fs::path& path) {
    return ReadWhole<Bytes>(path);
}

std::optional<std::string> ReadTextFile(const fs::path& path) {
    return ReadWhole<std::string>(path);
}

void WriteFile(const fs::path& path, ByteSpan bytes) {
    const fs::path folder = path.has_parent_path() ? path.parent_path() : ".";
    std::error_code error;
    fs::create_directories(folder, error);
    if (error) Fail("write", path, error.value());
    if (fs::is_other(path, error)) Fail("write", path, EINVAL);  // a device like /dev/null, which a file would replace

    const auto [sibling, file] = MakeSibling(folder, path);
    if (struct stat old{}; stat(path.c_str(), &old) == 0) fchmod(file.Number(), old.st_mode & 0777);
    if (!WriteDurably(file, bytes) || rename(sibling.c_str(), path.c_str()) != 0) {
        const int reason = errno;
        unlink(sibling.c_str());
        Fail("write", path, reason);
    }

    // Makes the new name last too. Some file systems can't, and the content is whole either way.
    if (const Descriptor directory(folder, O_RDONLY | O_DIRECTORY); directory.IsOpen()) fsync(directory.Number());
}

void WriteFile(const fs::path& path, std::string_view text) {
    WriteFile(path, AsBytes(text));
}

}  // namespace engine
