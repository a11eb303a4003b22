#include "foundation/io/codecs/Base64.h"

#include "engine/core/io/ByteReader.h"

namespace game {
namespace {

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr auto digitValues = [] {
    std::array<int8_t, 256> values{};
    values.fill(-1);
    for (size_t value = 0; value < alphabet.size(); ++value) values[alphabet[value]] = static_cast<int8_t>(value);
    return values;
}();

[[noreturn]] void ThrowInvalid() {
    throw engine::DataError("The text is not valid Base64.");
}

}  // namespace

std::string ToBase64(engine::ByteSpan bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    uint32_t bits = 0;
    int bitCount = 0;
    for (const std::byte byte : bytes) {
        bits = bits << 8 | std::to_integer<uint32_t>(byte);
        for (bitCount += 8; bitCount >= 6; bitCount -= 6) text += alphabet[bits >> (bitCount - 6) & 63];
    }
    if (bitCount > 0) text += alphabet[bits << (6 - bitCount) & 63];
    text.append((4 - text.size() % 4) % 4, '=');
    return text;
}

engine::Bytes FromBase64(std::string_view text) {
    engine::Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    int bitCount = 0;
    int padding = 0;
    for (const unsigned char c : text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        if (c == '=' && ++padding <= 2) continue;
        if (digitValues[c] < 0 || padding > 0) ThrowInvalid();
        bits = bits << 6 | digitValues[c];
        bitCount += 6;
        if (bitCount >= 8) bytes.push_back(static_cast<std::byte>(bits >> (bitCount -= 8)));
    }
    if (bitCount != 2 * padding) ThrowInvalid();  // each "=" stands for two bits left over
    return bytes;
}

}  // namespace game
