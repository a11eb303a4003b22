#pragma once

#include "foundation/io/codecs/TextEncoding.h"

namespace game {

// Three ways of escaping bytes so that they are printable ASCII. "a b&é" is
//
//     URL    a+b%26%c3%a9
//     Data   a%20b%26%c3%a9
//     QP     a_b=26=C3=A9
//
// Decoding never fails: a bad pair of digits gives "?", an escape too near the end stays as it is.
class DCTranscoder {
public:
    using Bytes = engine::Bytes;
    using ByteSpan = engine::ByteSpan;

    static Bytes Encode(ByteSpan input, std::byte escape, ByteSpan space, ByteSpan forbidden, bool uppercase);
    static Bytes Decode(ByteSpan input, std::byte escape, ByteSpan space);

    static Bytes URLEncode(ByteSpan bytes);
    static Bytes URLDecode(ByteSpan bytes);
    static Bytes DataEncode(ByteSpan bytes);
    static Bytes DataDecode(ByteSpan bytes);
    static Bytes QPEncode(ByteSpan bytes);
    static Bytes QPDecode(ByteSpan bytes);

    // The encoding is that of the plain text's bytes.
    static std::string URLEncode(std::string_view text, TextEncoding encoding = TextEncoding::Utf8);
    static std::string URLDecode(std::string_view text, TextEncoding encoding = TextEncoding::Utf8);
    static std::string DataEncode(std::string_view text, TextEncoding encoding = TextEncoding::Utf8);
    static std::string DataDecode(std::string_view text, TextEncoding encoding = TextEncoding::Utf8);
    static std::string QPEncode(std::string_view text, TextEncoding encoding = TextEncoding::Utf8);
    static std::string QPDecode(std::string_view text, TextEncoding encoding = TextEncoding::Utf8);

    // Whether all bytes are printable ASCII.
    static bool SevenBitClean(ByteSpan bytes);
    static bool SevenBitClean(std::string_view text, TextEncoding encoding = TextEncoding::Utf8);

private:
    using Text = std::string_view;
    BOOST_DESCRIBE_CLASS(DCTranscoder, (),
                         (Encode, Decode, (Bytes(ByteSpan))URLEncode, (std::string(Text, TextEncoding))URLEncode,
                          (Bytes(ByteSpan))URLDecode, (std::string(Text, TextEncoding))URLDecode,
                          (Bytes(ByteSpan))DataEncode, (std::string(Text, TextEncoding))DataEncode,
                          (Bytes(ByteSpan))DataDecode, (std::string(Text, TextEncoding))DataDecode,
                          (Bytes(ByteSpan))QPEncode, (std::string(Text, TextEncoding))QPEncode,
                          (Bytes(ByteSpan))QPDecode, (std::string(Text, TextEncoding))QPDecode,
                          (bool(ByteSpan))SevenBitClean, (bool(Text, TextEncoding))SevenBitClean),
                         (), ())
};

}  // namespace game
