/*
 * Writes and reads lists of texts and of 64-bit numbers; reading appends, so entries spread over
 * several tags add up in the order of their arrival.
 */
#include "net/chat/MessageField.h"

namespace game::Chat {

void WriteField(ProtoWriter& output, int number, const std::vector<std::string>& texts) {
    for (const std::string& text : texts) output.WriteField(number, text);
}

bool ReadField(ProtoReader& input, WireType type, std::vector<std::string>& texts) {
    if (type != WireType::LengthDelimited) return false;
    texts.emplace_back(input.ReadString());
    return true;
}

void WriteField(ProtoWriter& output, int number, const std::vector<int64_t>& values) {
    output.WriteTag(number, WireType::LengthDelimited);
    output.WriteBlock([&] {
        for (const int64_t value : values) output.WriteInt64(value);
    });
}

bool ReadField(ProtoReader& input, WireType type, std::vector<int64_t>& values) {
    // A number outside a block has its own tag and adds one entry.
    if (type == WireType::Varint) {
        values.push_back(input.ReadInt64());
        return true;
    }
    if (type != WireType::LengthDelimited) return false;
    // An empty block, as written for an empty list, adds nothing.
    input.ReadBlock([&] {
        while (!input.IsAtEnd()) values.push_back(input.ReadInt64());
    });
    return true;
}

}  // namespace game::Chat
