#pragma once

#include "engine/core/io/ByteReader.h"

#include <map>

namespace loopback {

// Writes a Protocol Buffers body, leaving out zeros and empty texts.
class FieldWriter {
public:
    static constexpr int firstList = 32;  // the scripts take the fields from this one on for records

    FieldWriter& Number(int field, int64_t number);
    FieldWriter& Text(int field, std::string_view text);
    FieldWriter& Record(int field, engine::ByteSpan body);  // one more in that list

    engine::Bytes Take() { return _writer.Take(); }

private:
    engine::ByteWriter _writer;
};

// The numbers of a request by their fields; an absent one reads as 0. Reading ends at what is no number.
std::map<int, int64_t> ReadNumbers(engine::ByteSpan body);

}  // namespace loopback
