#pragma once

#include "engine/core/io/Bytes.h"

#include <cstdint>
#include <filesystem>

namespace game {

// Bytes and files to and from LZ4Stream's format, with its errors. Any thread.
class CompressUtil {
public:
    static engine::Bytes Compress(engine::ByteSpan bytes);
    static engine::Bytes UnCompress(engine::ByteSpan bytes);

    // Replace the file and return its new length, 0 when there is none. A failure leaves it as it was.
    static int64_t CompressFile(const std::filesystem::path& filePath);
    static int64_t UnCompressFile(const std::filesystem::path& filePath);
};

}  // namespace game
