#pragma once

#include <cstddef>
#include <span>

// Hints to the system, for those who go through many megabytes at once: getting fresh memory page by page can take
// longer than filling it. They act on the whole pages inside the range, and may do nothing. Any thread.

namespace engine {

// The memory is about to be written.
void PreparePages(std::span<std::byte> memory);

// Its contents aren't needed any more, and may be lost. It stays allocated.
void DiscardPages(std::span<std::byte> memory);

}  // namespace engine
