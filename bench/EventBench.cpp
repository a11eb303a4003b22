// Raising an event with 8 handlers should be at least 5 times as fast as with Boost.Signals2.

#include "engine/core/Event.h"

#include <benchmark/benchmark.h>
#include <boost/signals2/signal.hpp>

#include <thread>

namespace {

constexpr int handlers = 8;

// The C library skips its atomic instructions until a second thread has run, which the game always has.
void LeaveSingleThreadedMode() {
    std::jthread([] {});
}

void RaiseEvent(benchmark::State& state) {
    LeaveSingleThreadedMode();
    int64_t sum = 0;
    engine::Event<int> event;
    for (int i = 0; i < handlers; ++i) event.Add([&sum](int step) { sum += step; }).Keep();
    for (auto _ : state) event.Raise(1);
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(RaiseEvent);

void RaiseSignals2(benchmark::State& state) {
    LeaveSingleThreadedMode();
    int64_t sum = 0;
    boost::signals2::signal<void(int)> signal;
    for (int i = 0; i < handlers; ++i) signal.connect([&sum](int step) { sum += step; });
    for (auto _ : state) signal(1);
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(RaiseSignals2);

}  // namespace
