#pragma once

#include "engine/core/io/Bytes.h"

#include <cstdint>
#include <limits>

// gzip (RFC 1952) and zlib (RFC 1950) streams in memory. Any thread.

namespace game {

enum class DeflateFormat { Gzip, Zlib };

// Level 0 stores, 9 is the smallest.
engine::Bytes Deflate(DeflateFormat format, engine::ByteSpan plain, int level = 6);

// One whole stream; bytes behind it are ignored. Throws engine::DataError when it is damaged or cut, or holds more
// than `limit` bytes. The memory it takes follows the stream's size, not the limit.
engine::Bytes Inflate(DeflateFormat format, engine::ByteSpan packed,
                      size_t limit = std::numeric_limits<int32_t>::max());

}  // namespace game
