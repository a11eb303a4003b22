#include "engine/core/io/ByteReader.h"

#include <fmt/format.h>

namespace engine {

void ByteReader::FailToSeek(size_t position, size_t size) {
    throw DataError(fmt::format("position {} lies outside the {} bytes of data", static_cast<int64_t>(position), size));
}

void ByteReader::FailToRead(size_t count, size_t position, size_t size) {
    throw DataError(
        fmt::format("end of data: {} bytes wanted at {} of {}", static_cast<int64_t>(count), position, size));
}

void ByteReader::FailOnNumber(size_t position) {
    throw DataError(fmt::format("the 7-bit number before position {} is too large", position));
}

void ByteReader::FailOnCount(int64_t count, size_t position, size_t size) {
    throw DataError(fmt::format("a count of {} doesn't fit the data at {} of {}", count, position, size));
}

}  // namespace engine
