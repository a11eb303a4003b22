#include "engine/core/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <system_error>

namespace engine {
namespace {

namespace fs = std::filesystem;

class Descriptor {
public:
    Descriptor(const fs::path& path, int flags) : _number(open(path.c_str(), flags | O_CLOEXEC, 0666)) {}
    Descriptor(const Descriptor&) = delete;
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

// Not made from the target's name, which may be as long as a name can be.
std::string UniqueName() {
    static std::atomic<uint64_t> last = 0;
    return fmt::format(".writing-{}-{}", getpid(), ++last);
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

    const fs::path sibling = folder / UniqueName();
    const Descriptor file(sibling, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW);
    if (!file.IsOpen()) Fail("write", path);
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
