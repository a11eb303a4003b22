/*
 * Both directions run through RunCipher, which drives OpenSSL's EVP interface, while Seal joins
 * nonce, cipher text and tag into one string and Unseal cuts it apart by the same fixed sizes.
 * Nothing is shared between calls. A failure throws in Seal and RandomKey, but gives an empty
 * result in Unseal.
 */
#include "engine/device/Seal.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/sha.h>
#include <memory>
#include <stdexcept>

namespace engine {
namespace {

constexpr size_t nonceSize = 12;
constexpr size_t tagSize = 16;

// The numbers are those that EVP_CipherInit_ex takes for its direction.
enum Direction { Decrypt = 0, Encrypt = 1 };

const unsigned char* Raw(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

unsigned char* Writable(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}

// Turns the text in place. The tag is made when encrypting, and compared when decrypting.
bool RunCipher(Direction direction, std::string_view keyText, std::string_view label, std::string_view nonce,
               std::string& text, std::string& tag) {
    unsigned char key[SHA256_DIGEST_LENGTH];
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> owner(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    EVP_CIPHER_CTX* cipher = owner.get();
    int count = 0;
    // The order is GCM's: label, then text, then the end. When decrypting, the expected tag must
    // be set before EVP_CipherFinal_ex, which compares it; when encrypting, the tag exists only
    // after that call. The first step that fails ends the chain.
    return cipher && SHA256(Raw(keyText), keyText.size(), key) &&
           EVP_CipherInit_ex(cipher, EVP_aes_256_gcm(), nullptr, key, Raw(nonce), direction) == 1 &&
           (label.empty() || EVP_CipherUpdate(cipher, nullptr, &count, Raw(label), label.size()) == 1) &&
           EVP_CipherUpdate(cipher, Writable(text), &count, Raw(text), text.size()) == 1 &&
           (direction == Encrypt || EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_SET_TAG, tagSize, tag.data()) == 1) &&
           EVP_CipherFinal_ex(cipher, Writable(text) + text.size(), &count) == 1 &&
           (direction == Decrypt || EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_GET_TAG, tagSize, tag.data()) == 1);
}

}  // namespace

std::string Seal(std::string_view text, std::string_view keyText, std::string_view label) {
    // A nonce used twice under one key breaks GCM, so each call draws a new one.
    std::string nonce(nonceSize, 0);
    std::string body(text);
    std::string tag(tagSize, 0);
    if (RAND_bytes(Writable(nonce), nonceSize) != 1 || !RunCipher(Encrypt, keyText, label, nonce, body, tag)) {
        throw std::runtime_error("a secret could not be encrypted");
    }
    return nonce + body + tag;
}

std::string RandomKey() {
    std::string key(SHA256_DIGEST_LENGTH, 0);
    if (RAND_bytes(Writable(key), key.size()) != 1) throw std::runtime_error("no random key could be made");
    return key;
}

std::optional<std::string> Unseal(std::string_view sealed, std::string_view keyText, std::string_view label) {
    // An empty text seals to 28 bytes. With fewer, the subtraction below would wrap around.
    if (sealed.size() < nonceSize + tagSize) return std::nullopt;
    std::string body(sealed.substr(nonceSize, sealed.size() - nonceSize - tagSize));
    std::string tag(sealed.substr(sealed.size() - tagSize));
    // Until the tag has matched, the body is unverified, so a failure drops it.
    if (!RunCipher(Decrypt, keyText, label, sealed.substr(0, nonceSize), body, tag)) return std::nullopt;
    return body;
}

}  // namespace engine
