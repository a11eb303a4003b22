#include "foundation/io/LZ4Codec.h"

#include <lz4.h>
#include <lz4hc.h>

#include <stdexcept>

namespace game {

engine::Bytes LZ4Codec::Encode(engine::ByteSpan plain, Effort effort) {
    if (plain.size() > LZ4_MAX_INPUT_SIZE) throw std::length_error("Too many bytes for one LZ4 block.");
    const int size = static_cast<int>(plain.size());
    const int room = LZ4_compressBound(size);
    engine::Bytes block(room);
    const char* from = plain.empty() ? "" : engine::AsText(plain).data();
    auto* to = reinterpret_cast<char*>(block.data());
    block.resize(effort == Effort::High ? LZ4_compress_HC(from, to, size, room, LZ4HC_CLEVEL_DEFAULT)
                                        : LZ4_compress_default(from, to, size, room));
    return block;
}

engine::Bytes LZ4Codec::Decode(engine::ByteSpan block, int32_t plainLength) {
    const bool isPossible =
        plainLength >= 0 && block.size() <= INT32_MAX && static_cast<uint64_t>(plainLength) <= block.size() * bestRatio;
    engine::Bytes plain(isPossible ? plainLength : 0);
    auto* to = reinterpret_cast<char*>(plain.data());
    const int size = static_cast<int>(block.size());
    if (!isPossible || LZ4_decompress_safe(engine::AsText(block).data(), to, size, plainLength) != plainLength) {
        throw std::invalid_argument("outputLength is not valid");
    }
    return plain;
}

}  // namespace game
