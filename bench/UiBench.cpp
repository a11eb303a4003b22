// The running game with the page of the UI toolkit open. Neither a frame in which a sheet stands still allocates, nor
// one in which a fixed-buffer label shows another number. The peers: the game without the page, and a plain label.

#include "Allocations.h"
#include "boot/GameRun.h"
#include "engine/scene/World.h"
#include "engine/script/Domain.h"
#include "foundation/components/UIStringBuilderNoWrapLabel.h"
#include "foundation/scripting/HotFixFacade.h"
#include "foundation/text/NumberText.h"
#include "loopback/LocalServices.h"
#include "platform/android/AndroidStandIn.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <thread>

namespace {

using namespace game;
namespace fs = std::filesystem;

class PlayingGame {
public:
    // On that sheet of the page; without one the page stays closed.
    explicit PlayingGame(std::string_view sheet) {
        engine::Log::toConsole = false;
        _run.emplace(_content, _data);
        _services.Deploy();
        InstallAndroidStandIn();
        _run->Launch();
        for (int frame = 0; !IsReady(); ++frame) {
            if (frame > 20'000) throw std::runtime_error("the game doesn't get through its launch");
            WaitAFrame();
        }
        if (!sheet.empty()) {
            Scripts("Views.widgets.Options")->FindField("tab").Set(std::string(sheet));
            Scripts("Views.widgets")->FindStatic("Open", 0).Call(nullptr);
        }
        for (int frame = 0; frame < 300; ++frame) WaitAFrame();  // for its pictures, and the servers' greetings
    }
    ~PlayingGame() {
        _run.reset();
        fs::remove_all(_data);
    }

    // The frames take no time, so that nothing falls due that has nothing to do with the page.
    void Measure(benchmark::State& state, const std::function<void(int frame)>& change, bool mayAllocate = false) {
        int frame = 0;
        const auto step = [&] {
            change(++frame);
            _run->TheEngine().Step(0);
        };
        for (int warming = 0; warming < 3; ++warming) step();
        int64_t made = 0;
        for (auto _ : state) {
            const int64_t before = allocations;
            step();
            made += allocations - before;
        }
        state.counters["allocations"] = {static_cast<double>(made), benchmark::Counter::kAvgIterations};
        if (made > 0 && !mayAllocate)
            state.SkipWithError(fmt::format("{} allocations in {} frames", made, frame).c_str());
    }

private:
    static const engine::ScriptClass* Scripts(std::string_view name) {
        return HotFixFacade::Instance().appdomain.FindClass(name);
    }
    static bool IsReady() {
        return Scripts("Show") && Scripts("Show")->FindStatic("IsReady", 0).Call(nullptr).As<bool>();
    }
    void WaitAFrame() {
        _run->TheEngine().Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }

    const fs::path _content = fs::read_symlink("/proc/self/exe").parent_path() / "../content";
    const fs::path _data = fs::temp_directory_path() / fmt::format("ui-bench-{}", getpid());
    loopback::LocalServices _services{_content / "online"};
    std::optional<GameRun> _run;
};

template <class Kind>
Kind& AddLabelToPage() {
    SceneObject& object = *engine::World::Create();
    object.transform->SetParent(engine::World::Find("WidgetsPage(Clone)")->transform, engine::Keep::LocalPose);
    return *object.Add<Kind>();
}

void StandingStill(benchmark::State& state, std::string_view sheet) {
    PlayingGame(sheet).Measure(
        state, [](int) {}, sheet.empty());
}
BENCHMARK_CAPTURE(StandingStill, WithoutThePage, "")->Iterations(1000);
BENCHMARK_CAPTURE(StandingStill, Icons, "Icons")->Iterations(1000);
BENCHMARK_CAPTURE(StandingStill, Frames, "Frames")->Iterations(1000);
BENCHMARK_CAPTURE(StandingStill, Buttons, "Buttons")->Iterations(1000);

void CountingInTheBuffer(benchmark::State& state) {
    PlayingGame game("Buttons");
    auto& label = AddLabelToPage<UIStringBuilderNoWrapLabel>();
    game.Measure(state, [&](int frame) { label.SetIntNumber(frame, 18).ApplyTextChange(); });
}
BENCHMARK(CountingInTheBuffer)->Iterations(1000);

void CountingOnAPlainLabel(benchmark::State& state) {
    PlayingGame game("Buttons");
    auto& label = AddLabelToPage<engine::Label>();
    game.Measure(
        state, [&](int frame) { label.SetText(FormatNumber(frame, "D18")); }, true);
}
BENCHMARK(CountingOnAPlainLabel)->Iterations(1000);

}  // namespace
