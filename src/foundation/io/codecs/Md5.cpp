/*
 * Wraps OpenSSL's digest context: the constructor starts it, Add feeds it piece by piece and
 * Finish closes it, each throwing when OpenSSL reports a failure.
 */
#include "foundation/io/codecs/Md5.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <stdexcept>

namespace game {
namespace {

void Check(bool succeeded) {
    if (!succeeded) throw std::runtime_error("The MD5 digest is not available.");
}

}  // namespace

Md5::Digest Md5::Of(engine::ByteSpan bytes) {
    Md5 md5;
    md5.Add(bytes);
    return md5.Finish();
}

std::string Md5::ToHex(const Digest& digest) {
    // Two digits a byte, with a leading zero where needed: 0x0A gives "0a", so the length stays at
    // 32.
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

Md5::Md5() : _context(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
    Check(_context && EVP_DigestInit_ex(_context.get(), EVP_md5(), nullptr));
}

void Md5::Add(engine::ByteSpan bytes) {
    Check(EVP_DigestUpdate(_context.get(), bytes.data(), bytes.size()));
}

Md5::Digest Md5::Finish() {
    Digest digest;
    Check(EVP_DigestFinal_ex(_context.get(), reinterpret_cast<unsigned char*>(digest.data()), nullptr));
    return digest;
}

}  // namespace game
