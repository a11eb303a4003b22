// A tick of 100 behaviour trees like the heroes', all idle, should take well under 0.2 ms.

#include "engine/behaviour/Tree.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine::behaviour;
using engine::MakeRef;
using engine::Ref;

// With `restless` the last branch ends at once, so that every tree tries all its guards again in every tick.
void TickTrees(benchmark::State& state, bool restless) {
    const auto clock = MakeRef<TreeClock>();
    const auto shared = MakeRef<Blackboard>(nullptr, *clock);
    std::vector<Ref<Root>> trees;
    for (int tree = 0; tree < 100; ++tree) {
        std::vector<Ref<Node>> branches;
        for (int heroState = 1; heroState < 25; ++heroState) {
            branches.push_back(MakeRef<Guard>("heroState", heroState, StopRule::Restart, MakeRef<WaitUntilStopped>()));
        }
        const Ref<Node> rest = MakeRef<Action>([] {});
        branches.push_back(restless ? rest : MakeRef<Repeater>(MakeRef<Sequence>(rest, MakeRef<Wait>(2))));

        const auto board = MakeRef<Blackboard>(shared, *clock);
        board->Set("heroState", 0);
        trees.push_back(MakeRef<Root>(board, MakeRef<Service>(
                                                 0.1f, [] {}, MakeRef<Selector>(branches))));
        trees.back()->Start();
    }
    for (auto _ : state) clock->Update(1 / 60.0f);
}
BENCHMARK_CAPTURE(TickTrees, idle, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(TickTrees, restless, true)->Unit(benchmark::kMicrosecond);

}  // namespace
