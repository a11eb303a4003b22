/*
 * Converts between UTF-8 text and bytes in other encodings. For the wider ones the text goes
 * through 16-bit or 32-bit units, which are written or read in the byte order asked for. A
 * byte-order mark is encoded like other text, so the marked forms build on the plain ones.
 */
#include "foundation/io/codecs/TextEncoding.h"

#include "engine/core/io/ByteReader.h"
#include "engine/text/Text.h"

namespace game {
namespace {

using enum TextEncoding;

constexpr std::string_view byteOrderMark = "\uFEFF";

template <class Unit>
engine::Bytes BytesOf(const std::basic_string<Unit>& units, bool bigEndian) {
    engine::ByteWriter writer;
    for (const Unit unit : units) bigEndian ? writer.WriteBig<Unit>(unit) : writer.Write<Unit>(unit);
    return writer.Take();
}

template <class Unit>
std::basic_string<Unit> UnitsOf(engine::ByteSpan bytes, bool bigEndian) {
    std::basic_string<Unit> units;
    engine::ByteReader reader(bytes);
    while (reader.Remaining() >= sizeof(Unit)) units += bigEndian ? reader.ReadBig<Unit>() : reader.Read<Unit>();
    // Bytes left over make one U+FFFD: 5 bytes of UTF-16 are two units and that.
    if (!reader.AtEnd()) units += static_cast<Unit>(engine::ReplacementCharacter);
    return units;
}

// The elements are UTF-16 units when encoding and raw bytes when decoding.
template <class Units>
std::string ToAscii(const Units& units) {
    std::string text;
    for (const auto unit : units) text += static_cast<unsigned>(unit) < 0x80 ? static_cast<char>(unit) : '?';
    return text;
}

std::u32string ToUtf32(std::string_view text) {
    std::u32string codePoints;
    // NextCodePoint moves the offset on, so the loop has no step of its own.
    for (size_t offset = 0; offset < text.size();) codePoints += engine::NextCodePoint(text, offset);
    return codePoints;
}

std::string FromUtf32(std::u32string_view codePoints) {
    std::string text;
    for (const char32_t codePoint : codePoints) engine::AppendCodePoint(text, codePoint);
    return text;
}

}  // namespace

engine::Bytes EncodeText(std::string_view text, TextEncoding encoding) {
    switch (encoding) {
        case Ascii: return engine::ToBytes(ToAscii(engine::ToUtf16(text)));
        case Utf16:
        case Utf16BigEndian: return BytesOf(engine::ToUtf16(text), encoding == Utf16BigEndian);
        case Utf32:
        case Utf32BigEndian: return BytesOf(ToUtf32(text), encoding == Utf32BigEndian);
        default: return engine::ToBytes(text);
    }
}

std::string DecodeText(engine::ByteSpan bytes, TextEncoding encoding) {
    switch (encoding) {
        case Ascii: return ToAscii(bytes);
        case Utf16:
        case Utf16BigEndian: return engine::FromUtf16(UnitsOf<char16_t>(bytes, encoding == Utf16BigEndian));
        case Utf32:
        case Utf32BigEndian: return FromUtf32(UnitsOf<char32_t>(bytes, encoding == Utf32BigEndian));
        default: return engine::ToValidUtf8(engine::AsText(bytes));
    }
}

engine::Bytes EncodeMarkedText(std::string_view text, TextEncoding encoding) {
    // ASCII can't hold the mark, which would come out as "?".
    return EncodeText(std::string(encoding == Ascii ? "" : byteOrderMark).append(text), encoding);
}

std::string DecodeMarkedText(engine::ByteSpan bytes) {
    // The mark of UTF-32 begins like that of UTF-16.
    for (const TextEncoding encoding : {Utf8, Utf32, Utf32BigEndian, Utf16, Utf16BigEndian}) {
        const engine::Bytes mark = EncodeText(byteOrderMark, encoding);
        if (engine::AsText(bytes).starts_with(engine::AsText(mark))) {
            // The mark is cut off by its encoded length, 3 bytes in UTF-8, and doesn't show in the
            // text.
            return DecodeText(bytes.subspan(mark.size()), encoding);
        }
    }
    return DecodeText(bytes);
}

}  // namespace game
