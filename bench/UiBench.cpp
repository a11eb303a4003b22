// The running game with the page of the UI toolkit open. Neither a frame in which a sheet stands still allocates, nor
// one in which a fixed-buffer label shows another number. The peers: the game without the page, and a plain label.

#include "Allocations.h"
#include "PlayingGame.h"
#include "engine/scene/World.h"
#include "foundation/components/UIStringBuilderNoWrapLabel.h"
#include "foundation/text/NumberText.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

namespace {

using namespace game;

class PlayingPage : PlayingGame {
public:
    // On that sheet of the page; without one the page stays closed.
    explicit PlayingPage(std::string_view sheet)
        : PlayingGame(sheet.empty() ? "" : "widgets", {{"tab", std::string(sheet)}}) {}

    // The frames take no time, so that nothing falls due that has nothing to do with the page.
    void Measure(benchmark::State& state, const std::function<void(int frame)>& change, bool mayAllocate = false) {
        int frame = 0;
        const auto step = [&] {
            change(++frame);
            Step(0);
        };
        for (int warming = 0; warming < 3; ++warming) step();
        const int64_t made = MeasureAndCount(state, step);
        if (made > 0 && !mayAllocate)
            state.SkipWithError(fmt::format("{} allocations in {} frames", made, frame).c_str());
    }
};

template <class Kind>
Kind& AddLabelToPage() {
    SceneObject& object = *engine::World::Create();
    object.transform->SetParent(engine::World::Find("WidgetsPage(Clone)")->transform, engine::Keep::LocalPose);
    return *object.Add<Kind>();
}

void StandingStill(benchmark::State& state, std::string_view sheet) {
    PlayingPage(sheet).Measure(
        state, [](int) {}, sheet.empty());
}
BENCHMARK_CAPTURE(StandingStill, WithoutThePage, "")->Iterations(1000);
BENCHMARK_CAPTURE(StandingStill, Icons, "Icons")->Iterations(1000);
BENCHMARK_CAPTURE(StandingStill, Frames, "Frames")->Iterations(1000);
BENCHMARK_CAPTURE(StandingStill, Buttons, "Buttons")->Iterations(1000);

void CountingInTheBuffer(benchmark::State& state) {
    PlayingPage game("Buttons");
    auto& label = AddLabelToPage<UIStringBuilderNoWrapLabel>();
    game.Measure(state, [&](int frame) { label.SetIntNumber(frame, 18).ApplyTextChange(); });
}
BENCHMARK(CountingInTheBuffer)->Iterations(1000);

void CountingOnAPlainLabel(benchmark::State& state) {
    PlayingPage game("Buttons");
    auto& label = AddLabelToPage<engine::Label>();
    game.Measure(
        state, [&](int frame) { label.SetText(FormatNumber(frame, "D18")); }, true);
}
BENCHMARK(CountingOnAPlainLabel)->Iterations(1000);

}  // namespace
