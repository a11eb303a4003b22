/*
 * Turns texts into Base64 of their DES ciphertext and back. Encrypting pads the bytes, runs them
 * through Transform in place and encodes the result; decrypting takes the steps backwards, but
 * knows only CBC with PKCS#7. The forms without a key look it up in the deployment settings on
 * each call, and no state is kept between calls.
 */
#include "foundation/io/codecs/EncryptUtility.h"

#include "engine/device/Deployment.h"
#include "foundation/io/codecs/Base64.h"
#include "foundation/io/codecs/TextEncoding.h"

// OpenSSL's newer interface has DES only in a module that is loaded at run time and may not be installed.
#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/des.h>

#include <cstring>

namespace game {
namespace {

constexpr size_t blockSize = sizeof(DES_cblock);

// Checks the setting before use, so that a bad one is reported by its name as a DeploymentError,
// not later as a CipherError about the key.
std::string ClassKey() {
    std::string key = engine::Deployment::Require(EncryptUtility::keySetting);
    if (key.size() != blockSize || !std::ranges::all_of(key, [](char c) { return c >= ' ' && c <= '~'; })) {
        throw engine::DeploymentError("The deployment setting " + std::string(EncryptUtility::keySetting) +
                                      " must be 8 printable ASCII characters.");
    }
    return key;
}

void Transform(engine::Bytes& blocks, std::string_view key, CipherMode mode, int direction) {
    const engine::Bytes keyBytes = EncodeText(key, TextEncoding::Ascii);
    if (keyBytes.size() != blockSize) throw CipherError("A DES key has 8 characters.");
    RequireWholeBlocks(blocks, blockSize);

    // One buffer serves twice: the schedule is made from it first, then the chained modes change
    // it from block to block. It must be filled anew for each call, or a second text would start
    // from where the first one ended.
    DES_cblock vector;
    std::memcpy(vector, keyBytes.data(), blockSize);
    DES_key_schedule schedule;
    DES_set_key_unchecked(&vector, &schedule);

    auto* bytes = reinterpret_cast<uint8_t*>(blocks.data());
    int used = 0;  // of the vector
    if (mode == CipherMode::OFB) return DES_ofb64_encrypt(bytes, bytes, blocks.size(), &schedule, &vector, &used);
    if (mode == CipherMode::CFB) return DES_cfb_encrypt(bytes, bytes, 8, blocks.size(), &schedule, &vector, direction);
    for (size_t offset = 0; offset < blocks.size(); offset += blockSize) {
        auto* block = reinterpret_cast<DES_cblock*>(bytes + offset);
        if (mode == CipherMode::ECB) {
            DES_ecb_encrypt(block, block, &schedule, direction);
        } else {
            DES_ncbc_encrypt(*block, *block, blockSize, &schedule, &vector, direction);
        }
    }
}

}  // namespace

std::string EncryptUtility::EncryptString(std::string_view text) {
    return EncryptString(text, ClassKey());
}

std::string EncryptUtility::EncryptString(std::string_view mes, std::string_view key, CipherMode mode,
                                          PaddingMode padding) {
    // A text of 5 bytes gets 3 more under PKCS#7 and leaves as 8 bytes, or 12 Base64 characters.
    engine::Bytes blocks = Pad(engine::AsBytes(mes), blockSize, padding);
    Transform(blocks, key, mode, DES_ENCRYPT);
    return ToBase64(blocks);
}

std::string EncryptUtility::DecryptString(std::string_view text) {
    return DecryptString(text, ClassKey());
}

std::string EncryptUtility::DecryptString(std::string_view mes, std::string_view key) {
    engine::Bytes blocks = FromBase64(mes);
    Transform(blocks, key, CipherMode::CBC, DES_DECRYPT);
    Unpad(blocks, blockSize);
    return DecodeText(blocks);
}

}  // namespace game
