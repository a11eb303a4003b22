#pragma once

#include <cstddef>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

using Bytes = std::vector<std::byte>;
using ByteSpan = std::span<const std::byte>;

// The same memory, seen the other way.
inline ByteSpan AsBytes(std::string_view text) {
    return std::as_bytes(std::span(text));
}
inline std::string_view AsText(ByteSpan bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

inline Bytes ToBytes(ByteSpan bytes) {
    return {bytes.begin(), bytes.end()};
}
inline Bytes ToBytes(std::string_view text) {
    return ToBytes(AsBytes(text));
}

}  // namespace engine
