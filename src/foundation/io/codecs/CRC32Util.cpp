#include "foundation/io/codecs/CRC32Util.h"

#include "foundation/io/FileStream.h"
#include "foundation/log/OutputLogger.h"

#include <zlib.h>

namespace game {

uint32_t CRC32Util::Compute(engine::ByteSpan bytes, uint32_t before) {
    if (bytes.empty()) return before;  // zlib takes a null pointer as the order to begin anew
    return static_cast<uint32_t>(crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

uint32_t CRC32Util::Compute(const std::filesystem::path& filePath) {
    uint32_t crc = 0;
    try {
        ReadInPieces(filePath, [&](engine::ByteSpan piece) { crc = Compute(piece, crc); });
    } catch (const std::exception& failure) {
        OutputLogger::Error(FailureText(failure));
    }
    return crc;
}

}  // namespace game
