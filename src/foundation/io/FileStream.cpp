#include "foundation/io/FileStream.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <utility>

namespace game {
namespace {

int FlagsOf(FileAccess access) {
    if (access == FileAccess::Read) return O_RDONLY;
    return access == FileAccess::Write ? O_WRONLY : O_RDWR;
}

int FlagsOf(FileMode mode) {
    switch (mode) {
        case FileMode::CreateNew: return O_CREAT | O_EXCL;
        case FileMode::Create: return O_CREAT | O_TRUNC;
        case FileMode::Open: return 0;
        case FileMode::OpenOrCreate: return O_CREAT;
        case FileMode::Truncate: return O_TRUNC;
        case FileMode::Append: return O_CREAT | O_APPEND;
    }
    throw std::invalid_argument("unknown file mode");
}

}  // namespace

template <class Call>
auto FileStream::Checked(const char* what, Call call) const {
    for (;;) {
        const auto result = call();
        if (result >= 0) return result;
        const std::error_code error(errno, std::generic_category());
        if (error != std::errc::interrupted) throw std::filesystem::filesystem_error(what, _path, error);
    }
}

FileStream::FileStream(std::filesystem::path path, FileAccess access, FileMode mode) : _path(std::move(path)) {
    if (access == FileAccess::Read && mode != FileMode::Open && mode != FileMode::OpenOrCreate) {
        throw std::invalid_argument("the file mode needs write access: " + _path.string());
    }
    const int flags = FlagsOf(access) | FlagsOf(mode) | O_CLOEXEC;
    _descriptor = Checked("cannot open", [&] { return ::open(_path.c_str(), flags, 0666); });
    if (mode == FileMode::Append) ::lseek(_descriptor, 0, SEEK_END);  // only so that Position says so
}

FileStream::~FileStream() {
    if (_descriptor >= 0) ::close(_descriptor);
}

size_t FileStream::Read(std::span<std::byte> target) {
    return Checked("cannot read", [&] { return ::read(_descriptor, target.data(), target.size()); });
}

void FileStream::Write(engine::ByteSpan bytes) {
    while (!bytes.empty()) {
        bytes =
            bytes.subspan(Checked("cannot write", [&] { return ::write(_descriptor, bytes.data(), bytes.size()); }));
    }
}

int64_t FileStream::Length() const {
    struct stat status {};
    Checked("cannot measure", [&] { return ::fstat(_descriptor, &status); });
    return status.st_size;
}

int64_t FileStream::Position() const {
    return Checked("cannot seek", [&] { return ::lseek(_descriptor, 0, SEEK_CUR); });
}

void FileStream::SetPosition(int64_t position) {
    Checked("cannot seek", [&] { return ::lseek(_descriptor, position, SEEK_SET); });
}

void FileStream::Seek(int64_t distance) {
    Checked("cannot seek", [&] { return ::lseek(_descriptor, distance, SEEK_CUR); });
}

void FileStream::SetLength(int64_t length) {
    Checked("cannot resize", [&] { return ::ftruncate(_descriptor, length); });
    if (Position() > length) SetPosition(length);
}

void FileStream::Close() {
    if (_descriptor < 0) return;
    // An interrupted close has closed the file all the same.
    Checked("cannot close", [&] { return ::close(std::exchange(_descriptor, -1)) == 0 || errno == EINTR ? 0 : -1; });
}

void ReadInPieces(const std::filesystem::path& path, const std::function<void(engine::ByteSpan)>& use) {
    FileStream file(path, FileAccess::Read, FileMode::Open);
    engine::Bytes buffer(64 * 1024);
    while (const size_t count = file.Read(buffer)) use(std::span(buffer).first(count));
}

}  // namespace game
