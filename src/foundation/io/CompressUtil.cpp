/*
 * Converts bytes and whole files to and from LZ4Stream's format. The file methods hand the
 * matching byte method to Rewrite, which holds both the old and the new content in memory.
 */
#include "foundation/io/CompressUtil.h"

#include "engine/core/io/Files.h"
#include "foundation/io/LZ4Stream.h"

namespace game {
namespace {

int64_t Rewrite(const std::filesystem::path& file, engine::Bytes (*transform)(engine::ByteSpan)) {
    const auto before = engine::ReadFile(file);
    if (!before) return 0;
    // The transform finishes before the file is written, so an error in it leaves the file
    // untouched.
    const engine::Bytes after = transform(*before);
    engine::WriteFile(file, after);
    return std::ssize(after);
}

}  // namespace

engine::Bytes CompressUtil::Compress(engine::ByteSpan bytes) {
    return LZ4Stream::Compress(bytes);
}

engine::Bytes CompressUtil::UnCompress(engine::ByteSpan bytes) {
    return LZ4Stream::Decompress(bytes);
}

int64_t CompressUtil::CompressFile(const std::filesystem::path& filePath) {
    return Rewrite(filePath, Compress);
}

int64_t CompressUtil::UnCompressFile(const std::filesystem::path& filePath) {
    return Rewrite(filePath, UnCompress);
}

}  // namespace game
