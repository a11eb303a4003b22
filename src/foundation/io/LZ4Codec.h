#pragma once

#include "engine/core/io/Bytes.h"

#include <cstdint>

namespace game {

// Single LZ4 blocks, whose plain length is stored apart from them. Any thread.
class LZ4Codec {
public:
    enum class Effort { Fast, High };

    // No block stands for more than this many times its own length.
    static constexpr uint64_t bestRatio = 255;

    // The block may be longer than the plain bytes.
    static engine::Bytes Encode(engine::ByteSpan plain, Effort effort = Effort::Fast);

    // Throws std::invalid_argument unless the block gives exactly that length, which may come from untrusted input.
    static engine::Bytes Decode(engine::ByteSpan block, int32_t plainLength);

    // The same in the caller's memory. The first gives the part of `room` that it used, empty when that is too small;
    // the second, whether the block gave exactly as many bytes as `plain` has.
    static engine::ByteSpan EncodeTo(std::span<std::byte> room, engine::ByteSpan plain, Effort effort);
    [[nodiscard]] static bool DecodeTo(std::span<std::byte> plain, engine::ByteSpan block);
};

}  // namespace game
