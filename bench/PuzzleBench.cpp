// The puzzle's rules against the clock that they simulate, the bot against a frame, and two thousand watched games.

#include "../tests/puzzle/BotGame.h"
#include "config/PlatformManager.h"
#include "config/records/TableLoad.h"
#include "engine/app/Engine.h"
#include "engine/core/Files.h"
#include "engine/scene/World.h"
#include "foundation/log/OutputLogger.h"
#include "puzzle/PuzzleTypes.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/level/ZEraseLogic.h"
#include "resources/bundles/AssetBundleManager.h"
#include "resources/bundles/AssetList.h"

#include <benchmark/benchmark.h>

#include <ctime>
#include <numeric>

namespace {

using namespace game;

struct Puzzle {
    Puzzle() {
        const auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../content";
        OutputLogger::Enabled = engine::Log::toConsole = false;
        engine.emplace(content);
        PlatformManager::Init();
        AddPuzzleTypes();
        const auto file = [&](const char* name) { return engine::ReadFile(content / "Config/Common" / name).value(); };
        AssetBundleManager::Instance().InitAssetConfig(AssetConfig::Decode(file("AssetList.bytes")));
        LoadTableFile(file("Meta.bytes"), TableGeneration::Third, TableRegistry::Game().Tables());
        ZTableManager::Instance().LoadTables("Tables/0");
        engine::World::Create("ZEraseLogic")->Add<ZEraseLogic>();
    }
    ~Puzzle() {
        engine.reset();
        Singletons::EndAll();
    }

    std::optional<engine::Engine> engine;
};

double ThreadSeconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// The plain level, with a move at each first tick of rest. Loading counts as play, the bot's thinking apart.
void PlainLevel(benchmark::State& state) {
    const Puzzle puzzle;
    const double start = ThreadSeconds();
    std::vector<double> thoughts;
    double simulated = 0;
    int seed = 0;
    for (auto _ : state) {
        BotGame game(BotGame::Levels()[0], ++seed);
        for (; !game.won; game.Tick()) {
            if (!game.IsPlayersTurn()) continue;
            const double asked = ThreadSeconds();
            const Ref<ZBotAI::AIMove> move = game.Think();
            thoughts.push_back(ThreadSeconds() - asked);
            game.Make(*move);
        }
        simulated += game.ticks * BotGame::kTick;
    }
    const double thinking = std::accumulate(thoughts.begin(), thoughts.end(), 0.0);
    state.counters["times_real_time"] = simulated / (ThreadSeconds() - start - thinking);
    state.counters["GetMove_mean_ms"] = 1000 * thinking / double(thoughts.size());
    state.counters["GetMove_worst_ms"] = 1000 * std::ranges::max(thoughts);
}
BENCHMARK(PlainLevel)->Iterations(300)->Unit(benchmark::kMillisecond);

constexpr int kLevels = 18;

// Also tells how hard each level is for the bot.
void WatchedGames(benchmark::State& state) {
    const Puzzle puzzle;
    if (BotGame::Levels().size() != kLevels) return state.SkipWithError("kLevels is not the number of levels");
    const std::vector<int> pages = BotGame::Levels().at(state.range(0));
    int seed = 0, won = 0, moves = 0;
    for (auto _ : state) {
        BotGame game(pages, ++seed);
        if (const std::string fault = game.PlayWatched(state.range(1)); !fault.empty()) {
            return state.SkipWithError(fmt::format("level {}, seed {}, {}", pages[0], seed, fault).c_str());
        }
        won += *game.won;
        moves += game.moves;
    }
    if (won == 0) state.SkipWithError(fmt::format("level {} is never won", pages[0]).c_str());
    state.SetLabel(PuzzleMiniLevel_QRVMeta::Get(pages[0])->json);
    state.counters["won_percent"] = 100 * won / seed;
    state.counters["moves"] = double(moves) / seed;
}
BENCHMARK(WatchedGames)
    ->ArgsProduct({benchmark::CreateDenseRange(0, kLevels - 1, 1), {false, true}})
    ->ArgNames({"level", "restless"})
    ->Iterations(60)
    ->Unit(benchmark::kMillisecond);

}  // namespace
