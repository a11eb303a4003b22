#pragma once

#include "engine/core/io/Bytes.h"

#include <array>
#include <cstdint>

namespace game {

// The Rijndael cipher with blocks of 256 bits. AES is the same cipher with blocks of 128, and all that libraries offer.
// It looks up tables by secret bytes: good for packaged files, not against someone who can time it.
class Rijndael256 {
public:
    static constexpr size_t blockSize = 32;

    // 16, 24 or 32 bytes; anything else is a CipherError.
    explicit Rijndael256(engine::ByteSpan key);

    // Whole blocks in place, each by itself (ECB).
    void Encrypt(std::span<std::byte> blocks) const;
    void Decrypt(std::span<std::byte> blocks) const;

    static constexpr size_t columns = blockSize / 4;
    static constexpr size_t rounds = 14;
    using RoundKeys = std::array<uint32_t, columns*(rounds + 1)>;

private:
    RoundKeys _forward;
    RoundKeys _backward;
};

}  // namespace game
