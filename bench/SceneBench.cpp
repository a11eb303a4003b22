// A frame with 10,000 components whose OnFrame is empty may take at most three times a plain loop of virtual calls.

#include "engine/app/Engine.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int count = 10'000;

struct Plain {
    virtual ~Plain() = default;
    virtual void OnFrame() = 0;
};

// Two kinds, so that the compiler can't tell where the calls go.
template <int kind>
struct EmptyPlain : Plain {
    void OnFrame() override {}
};

struct EmptyComponent : engine::Component {
    void OnFrame() override {}
};

void PlainVirtualCalls(benchmark::State& state) {
    std::vector<std::unique_ptr<Plain>> objects;
    for (int i = 0; i < count; ++i) objects.push_back(std::make_unique<EmptyPlain<0>>());
    objects.back() = std::make_unique<EmptyPlain<1>>();
    for (auto _ : state) {
        benchmark::DoNotOptimize(objects);
        for (const auto& object : objects) object->OnFrame();
    }
}
BENCHMARK(PlainVirtualCalls);

template <class T>
void WholeFrame(benchmark::State& state) {
    engine::Engine engine(".");
    for (int i = 0; i < count; ++i) engine::World::Create()->Add<T>();
    engine.Step();
    for (auto _ : state) engine.Step();
}
BENCHMARK(WholeFrame<EmptyComponent>)->Name("FrameWithEmptyOnFrame");
BENCHMARK(WholeFrame<engine::Component>)->Name("FrameWithoutOverrides");

}  // namespace
