#include "foundation/io/LZ4Codec.h"

#include <lz4.h>
#include <lz4hc.h>

#include <algorithm>
#include <stdexcept>

namespace game {

engine::Bytes LZ4Codec::Encode(engine::ByteSpan plain, Effort effort) {
    if (plain.size() > LZ4_MAX_INPUT_SIZE) throw std::length_error("Too many bytes for one LZ4 block.");
    engine::Bytes block(LZ4_compressBound(static_cast<int>(plain.size())));
    block.resize(EncodeTo(block, plain, effort).size());
    return block;
}

engine::Bytes LZ4Codec::Decode(engine::ByteSpan block, int32_t plainLength) {
    const bool isPossible = plainLength >= 0 && static_cast<uint64_t>(plainLength) <= block.size() * bestRatio;
    engine::Bytes plain(isPossible ? plainLength : 0);
    if (!isPossible || !DecodeTo(plain, block)) throw std::invalid_argument("outputLength is not valid");
    return plain;
}

engine::ByteSpan LZ4Codec::EncodeTo(std::span<std::byte> room, engine::ByteSpan plain, Effort effort) {
    if (plain.size() > LZ4_MAX_INPUT_SIZE) return {};
    const char* from = plain.empty() ? "" : engine::AsText(plain).data();
    auto* to = reinterpret_cast<char*>(room.data());
    const int size = static_cast<int>(plain.size());
    const int capacity = static_cast<int>(std::min<size_t>(room.size(), INT32_MAX));
    return room.first(effort == Effort::High ? LZ4_compress_HC(from, to, size, capacity, LZ4HC_CLEVEL_DEFAULT)
                                             : LZ4_compress_default(from, to, size, capacity));
}

bool LZ4Codec::DecodeTo(std::span<std::byte> plain, engine::ByteSpan block) {
    if (std::max(plain.size(), block.size()) > INT32_MAX) return false;
    const int wanted = static_cast<int>(plain.size());
    return LZ4_decompress_safe(engine::AsText(block).data(), reinterpret_cast<char*>(plain.data()),
                               static_cast<int>(block.size()), wanted) == wanted;
}

}  // namespace game
