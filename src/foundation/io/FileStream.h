#pragma once

#include "foundation/io/Stream.h"

#include <filesystem>
#include <functional>

namespace game {

enum class FileAccess { Read = 1, Write = 2, ReadWrite = 3 };
BOOST_DESCRIBE_ENUM(FileAccess, Read, Write, ReadWrite)

enum class FileMode { CreateNew = 1, Create, Open, OpenOrCreate, Truncate, Append };
BOOST_DESCRIBE_ENUM(FileMode, CreateNew, Create, Open, OpenOrCreate, Truncate, Append)

// An open file, without a buffer of its own. Failures are filesystem_errors that name the file.
//
// For logs and for downloads that can be resumed. A file that must be whole is written by engine::WriteFile.
class FileStream final : public Stream {
public:
    FileStream(std::filesystem::path path, FileAccess access, FileMode mode);
    static engine::Ref<FileStream> Make(std::filesystem::path path, FileAccess access, FileMode mode) {
        return engine::MakeRef<FileStream>(std::move(path), access, mode);
    }
    ~FileStream() override;

    size_t Read(std::span<std::byte> target) override;
    void Write(engine::ByteSpan bytes) override;

    int64_t Length() const override;
    int64_t Position() const override;
    void SetPosition(int64_t position) override;
    void Seek(int64_t distance) override;
    void SetLength(int64_t length) override;

    // Reports a failure that the destructor has to keep to itself.
    void Close() override;

private:
    template <class Call>
    auto Checked(const char* what, Call call) const;

    std::filesystem::path _path;
    int _descriptor = -1;

    BOOST_DESCRIBE_CLASS(FileStream, (Stream), (Make), (), ())
};

// Hands over the whole content without holding it all in memory.
void ReadInPieces(const std::filesystem::path& path, const std::function<void(engine::ByteSpan)>& use);

}  // namespace game
