#pragma once

#include "engine/core/Describe.h"
#include "engine/core/io/Bytes.h"

#include <string>

namespace game {

BOOST_DEFINE_ENUM_CLASS(TextEncoding, Utf8, Ascii, Utf16, Utf16BigEndian, Utf32, Utf32BigEndian)

// Without a byte-order mark. In ASCII, each 16-bit unit that doesn't fit becomes "?".
engine::Bytes EncodeText(std::string_view text, TextEncoding encoding = TextEncoding::Utf8);

// What is no character becomes U+FFFD, or "?" from ASCII.
std::string DecodeText(engine::ByteSpan bytes, TextEncoding encoding = TextEncoding::Utf8);

// The same with the encoding's byte-order mark in front, where it has one. Bytes without a mark are UTF-8.
engine::Bytes EncodeMarkedText(std::string_view text, TextEncoding encoding);
std::string DecodeMarkedText(engine::ByteSpan bytes);

}  // namespace game
