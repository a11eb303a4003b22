#include "engine/core/Pages.h"

#include <sys/mman.h>
#include <unistd.h>

#include <memory>

namespace engine {
namespace {

constexpr size_t leastWorthACall = 64 * 1024;

void Advise(std::span<std::byte> memory, int advice) {
    if (memory.size() < leastWorthACall) return;
    const auto page = static_cast<size_t>(sysconf(_SC_PAGESIZE));
    void* start = memory.data();
    size_t size = memory.size();
    if (std::align(page, page, start, size)) madvise(start, size - size % page, advice);
}

}  // namespace

void PreferLargePages(std::span<std::byte> memory) {
    if (memory.size() >= largePageSize) Advise(memory, MADV_HUGEPAGE);
}

void PreparePages(std::span<std::byte> memory) {
    Advise(memory, MADV_POPULATE_WRITE);
}

void DiscardPages(std::span<std::byte> memory) {
    Advise(memory, MADV_DONTNEED);
}

}  // namespace engine
