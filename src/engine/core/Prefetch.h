#pragma once

#include <cstddef>

namespace engine {

// Asks for memory that will soon be read. Worth it in a loop over thousands of objects that lie apart, which else waits
// for one after the other. So many steps ahead:
constexpr size_t lookAhead = 4;

inline void Prefetch(const void* memory, size_t bytes = 1) {
    if (!memory) return;
    constexpr size_t cacheLine = 64;
    for (size_t at = 0; at < bytes; at += cacheLine) __builtin_prefetch(static_cast<const char*>(memory) + at);
}

}  // namespace engine
