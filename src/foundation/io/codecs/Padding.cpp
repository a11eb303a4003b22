/*
 * Fills data up to whole cipher blocks and takes PKCS#7 padding off again, throwing CipherError
 * where sizes or padding bytes don't fit.
 */
#include "foundation/io/codecs/Padding.h"

#include <openssl/rand.h>

#include <algorithm>

namespace game {

engine::Bytes Pad(engine::ByteSpan plain, size_t blockSize, PaddingMode mode) {
    if (mode == PaddingMode::None) RequireWholeBlocks(plain, blockSize);

    // Padding that tells its own length is always there, if need be as a block of its own.
    const bool counted = mode != PaddingMode::None && mode != PaddingMode::Zeros;
    // With blocks of 8, 13 bytes miss 3. 16 bytes miss 8, which PKCS#7 adds as a whole block,
    // while Zeros adds 8 % 8 = 0.
    const size_t missing = blockSize - plain.size() % blockSize;
    const size_t count = counted ? missing : missing % blockSize;

    engine::Bytes padded(plain.size() + count, static_cast<std::byte>(mode == PaddingMode::PKCS7 ? count : 0));
    std::ranges::copy(plain, padded.begin());
    if (mode == PaddingMode::ISO10126 && RAND_bytes(reinterpret_cast<uint8_t*>(&padded[plain.size()]), int(count)) != 1)
        throw CipherError("no random padding could be made");
    // Must come after the random fill, which covers this byte too.
    if (counted) padded.back() = static_cast<std::byte>(count);
    return padded;
}

void RequireWholeBlocks(engine::ByteSpan bytes, size_t blockSize) {
    if (bytes.size() % blockSize != 0) throw CipherError("The data is not a whole number of cipher blocks.");
}

void Unpad(engine::Bytes& padded, size_t blockSize) {
    // Empty data gives 0 here and is refused, like a count beyond the block. On a throw the data
    // stays as it was.
    const size_t count = padded.empty() ? 0 : std::to_integer<size_t>(padded.back());
    const bool fits = count > 0 && count <= std::min(blockSize, padded.size());
    if (!fits || !std::all_of(padded.end() - count, padded.end(), [&](std::byte b) { return b == padded.back(); })) {
        throw CipherError("Padding is invalid: the key is wrong or the data is damaged.");
    }
    padded.resize(padded.size() - count);
}

}  // namespace game
