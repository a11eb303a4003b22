#include "foundation/io/codecs/AESManager.h"

#include "foundation/io/BinaryExtension.h"
#include "foundation/io/codecs/Md5.h"
#include "foundation/io/codecs/Rijndael256.h"

namespace game {
namespace {

engine::Bytes KeyOf(std::string_view passPhrase) {
    if (passPhrase.empty()) throw CipherError("The pass phrase is empty.");
    return engine::ToBytes(Md5::HexOf(engine::AsBytes(passPhrase)));
}

}  // namespace

engine::Bytes AESManager::Encrypt(std::string_view passPhrase, engine::ByteSpan bytes) {
    return Encrypt(KeyOf(passPhrase), bytes);
}

engine::Bytes AESManager::Encrypt(engine::ByteSpan key, engine::ByteSpan bytes) {
    engine::Bytes blocks = Pad(bytes, Rijndael256::blockSize);
    Rijndael256(key).Encrypt(blocks);
    return blocks;
}

engine::Bytes AESManager::Decrypt(std::string_view passPhrase, engine::ByteSpan bytes) {
    return Decrypt(KeyOf(passPhrase), bytes);
}

engine::Bytes AESManager::Decrypt(engine::ByteSpan key, engine::ByteSpan bytes) {
    engine::Bytes blocks = engine::ToBytes(bytes);
    Rijndael256(key).Decrypt(blocks);
    Unpad(blocks, Rijndael256::blockSize);
    return blocks;
}

engine::Bytes AESManager::Decrypt(std::string_view passPhrase, engine::ByteSpan bytes, int offset, int length) {
    return Decrypt(passPhrase, CheckedRange(bytes, offset, length));
}

engine::Bytes AESManager::Decrypt(engine::ByteSpan key, engine::ByteSpan bytes, int offset, int length) {
    return Decrypt(key, CheckedRange(bytes, offset, length));
}

}  // namespace game
