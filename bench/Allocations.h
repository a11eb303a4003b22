#pragma once

// Counts the allocations of each thread. It replaces operator new, so only one source file of a program may include it.

#include <benchmark/benchmark.h>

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

// Measures the step, shows the counter "allocations", and gives that number.
int64_t MeasureAndCount(benchmark::State& state, const auto& step) {
    int64_t made = 0;
    for (auto _ : state) {
        const int64_t before = allocations;
        step();
        made += allocations - before;
    }
    state.counters["allocations"] = static_cast<double>(made);
    return made;
}
