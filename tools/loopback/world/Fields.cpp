/*
 * Writes and reads message bodies by field number: varints, and texts and records with their
 * length.
 */
#include "loopback/world/Fields.h"

namespace loopback {

FieldWriter& FieldWriter::Number(int field, int64_t number) {
    if (number == 0) return *this;
    // The low three bits are the wire type, 0 for a varint: field 9 gives the tag 72.
    _writer.Write7Bit(field << 3);
    _writer.Write7Bit(number);
    return *this;
}

FieldWriter& FieldWriter::Text(int field, std::string_view text) {
    return text.empty() ? *this : Record(field, engine::AsBytes(text));
}

FieldWriter& FieldWriter::Record(int field, engine::ByteSpan body) {
    _writer.Write7Bit(field << 3 | 2);
    _writer.WriteText(engine::AsText(body));
    return *this;
}

std::map<int, int64_t> ReadNumbers(engine::ByteSpan body) {
    std::map<int, int64_t> numbers;
    try {
        for (engine::ByteReader reader(body); !reader.AtEnd();) {
            const uint32_t tag = reader.Read7Bit();
            // A field of another wire type ends the reading, even if numbers follow it.
            if (tag & 7) break;
            numbers[tag >> 3] = reader.Read7Bit<uint64_t>();
        }
    } catch (const engine::DataError&) {
        // Those before the damage stand.
    }
    return numbers;
}

}  // namespace loopback
