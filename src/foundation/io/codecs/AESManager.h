#pragma once

#include "foundation/io/codecs/Padding.h"

namespace game {

// The cipher of protected files: Rijndael with 256-bit blocks (so not AES), ECB, PKCS#7. The key of a pass phrase is
// the 32 hexadecimal digits of its MD5. A wrong key or damaged data is a CipherError. Any thread.
class AESManager {
public:
    static engine::Bytes Encrypt(std::string_view passPhrase, engine::ByteSpan bytes);
    static engine::Bytes Encrypt(engine::ByteSpan key, engine::ByteSpan bytes);

    static engine::Bytes Decrypt(std::string_view passPhrase, engine::ByteSpan bytes);
    static engine::Bytes Decrypt(engine::ByteSpan key, engine::ByteSpan bytes);

    // Offset and length may come from a file: a range outside the bytes is an engine::DataError.
    static engine::Bytes Decrypt(std::string_view passPhrase, engine::ByteSpan bytes, int offset, int length);
    static engine::Bytes Decrypt(engine::ByteSpan key, engine::ByteSpan bytes, int offset, int length);

private:
    using Bytes = engine::Bytes;
    using ByteSpan = engine::ByteSpan;
    using Text = std::string_view;
    BOOST_DESCRIBE_CLASS(AESManager, (),
                         ((Bytes(Text, ByteSpan))Encrypt, (Bytes(ByteSpan, ByteSpan))Encrypt,
                          (Bytes(Text, ByteSpan))Decrypt, (Bytes(ByteSpan, ByteSpan))Decrypt,
                          (Bytes(Text, ByteSpan, int, int))Decrypt, (Bytes(ByteSpan, ByteSpan, int, int))Decrypt),
                         (), ())
};

}  // namespace game
