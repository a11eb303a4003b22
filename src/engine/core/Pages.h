#pragma once

#include <cstddef>
#include <span>

// Hints to the system, for those who go through many megabytes at once: getting fresh memory page by page can take
// longer than filling it. They act on the whole pages inside the range, and may do nothing. Any thread.

namespace engine {

inline constexpr size_t largePageSize = 2 * 1024 * 1024;

// All of the memory will be filled, so it may come in large pages. They are supplied many times faster, the more so in
// virtual machines. Those that begin and end inside the range count.
void PreferLargePages(std::span<std::byte> memory);

// The memory is about to be written.
void PreparePages(std::span<std::byte> memory);

// Its contents aren't needed any more, and may be lost. It stays allocated.
void DiscardPages(std::span<std::byte> memory);

}  // namespace engine
