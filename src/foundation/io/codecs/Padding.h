#pragma once

#include "engine/core/Describe.h"
#include "engine/core/io/Bytes.h"

#include <stdexcept>

// What the block ciphers share.

namespace game {

// A key of the wrong length, a wrong key or damaged data. Never shows a key.
class CipherError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

enum class PaddingMode { None = 1, PKCS7, Zeros, ANSIX923, ISO10126 };
BOOST_DESCRIBE_ENUM(PaddingMode, None, PKCS7, Zeros, ANSIX923, ISO10126)

// Whole blocks. Without padding the bytes must already be that.
engine::Bytes Pad(engine::ByteSpan plain, size_t blockSize, PaddingMode mode = PaddingMode::PKCS7);

void RequireWholeBlocks(engine::ByteSpan bytes, size_t blockSize);

// Takes PKCS#7 padding off. This is where a wrong key shows, nearly always.
void Unpad(engine::Bytes& padded, size_t blockSize);

}  // namespace game
