#pragma once

// Counts the allocations of each thread. It replaces operator new, so only one source file of a program may include it.

#include <cstdint>
#include <cstdlib>
#include <new>

inline thread_local int64_t allocations = 0;

[[gnu::noinline]] void* operator new(size_t size) {
    ++allocations;
    void* memory = std::malloc(size);
    return memory ? memory : throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}
