// The puzzle's rules against the clock that they simulate, the bot against a frame, two thousand watched games, and
// the board on the screen against a frame.

#include "../tests/puzzle/BotGame.h"
#include "../tests/puzzle/view/StandInDisplay.h"
#include "config/PlatformManager.h"
#include "config/records/loading/TableLoad.h"
#include "engine/app/Engine.h"
#include "engine/core/io/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/Draw.h"
#include "engine/scene/World.h"
#include "foundation/log/OutputLogger.h"
#include "puzzle/PuzzleTypes.h"
#include "puzzle/core/level/LevelSketch.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/level/ZEraseLogic.h"
#include "puzzle/view/pools/ZEraseElementPool.h"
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
        simulated += game.ticks * BotGame::tickSeconds;
    }
    const double thinking = std::accumulate(thoughts.begin(), thoughts.end(), 0.0);
    state.counters["times_real_time"] = simulated / (ThreadSeconds() - start - thinking);
    state.counters["GetMove_mean_ms"] = 1000 * thinking / double(thoughts.size());
    state.counters["GetMove_worst_ms"] = 1000 * std::ranges::max(thoughts);
}
BENCHMARK(PlainLevel)->Iterations(300)->Unit(benchmark::kMillisecond);

// Also tells how hard each level is for the bot.
void WatchedGames(benchmark::State& state) {
    const Puzzle puzzle;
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
    ->ArgsProduct({benchmark::CreateDenseRange(0, BotGame::LevelCount() - 1, 1), {false, true}})
    ->ArgNames({"level", "restless"})
    ->Iterations(60)
    ->Unit(benchmark::kMillisecond);

struct ShownPuzzle : Puzzle {
    ShownPuzzle() {
        auto& camera = *engine::World::Create("UICamera")->Add<engine::Camera>();
        camera.orthographic = true;
        camera.size = 1;
        camera.nearClip = -10;
        camera.layers = 1u << ZEraseDefine::M3_Layer();
        logic.makeScreen = [this](ZEraseRuntimeData&) { return MakeRef<ScreenWithDisplay>(display.Get()); };
    }

    ZEraseLogic& logic = *engine::World::FindFirst<ZEraseLogic>();
    Ref<StandInDisplay> display = MakeRef<StandInDisplay>();
};

// Two colour specials clear nine by nine cells, which fill again: whole frames, from the rules to the draw list. The
// same game is played several times, and each frame counts with its best time, so that the machine's hiccups don't.
void FullBoardErase(benchmark::State& state) {
    ShownPuzzle puzzle;
    std::string sketch = "limit = 9\ngoal NORMAL_A 999\ncreator a b d e f\nboard\n";
    for (int row = 0; row < 9; ++row) sketch += row == 4 ? "? ? ? ? @ @ ? ? ?\n" : "? ? ? ? ? ? ? ? ?\n";
    std::vector<double> frames(360, 1);
    size_t mostItems = 0;
    int created = 0;
    const auto play = [&] {
        ZEraseRandom::Generator().SetSeed(7);
        engine::Random::Seed(7);
        const std::vector pages{ZEraseMapData::FromText(LevelFileFromSketch(sketch), "sketch")};
        ZEventManager::Instance().Send(GameEvents::EraseStartGame::Create(1, pages, {}, {}, nullptr, true, true));
        for (int frame = 0; frame < 120; ++frame) puzzle.engine->Step();
        created = -ZEraseElementPool::Instance().createdCount();
        if (!ZEraseManager::Instance().eraseController->Swap({4, 4}, {5, 4})) state.SkipWithError("no swap");
        for (double& best : frames) {
            const double start = ThreadSeconds();
            puzzle.engine->Step();
            best = std::min(best, ThreadSeconds() - start);
            mostItems = std::max(mostItems, engine::Draw::Frame().size());
        }
        created += ZEraseElementPool::Instance().createdCount();
    };
    play();
    std::ranges::fill(frames, 1);
    for (auto _ : state) play();

    state.counters["worst_frame_ms"] = 1000 * std::ranges::max(frames);
    state.counters["mean_frame_ms"] = 1000 * std::accumulate(frames.begin(), frames.end(), 0.0) / double(frames.size());
    state.counters["most_draw_items"] = double(mostItems);
    state.counters["created"] = created;
    if (std::ranges::max(frames) >= 0.002) state.SkipWithError("the worst frame takes 2 ms or more");
}
BENCHMARK(FullBoardErase)->Iterations(5)->Unit(benchmark::kMillisecond);

// The same game twice: the second may make only what the weeding between them has taken.
void PlainLevelAgain(benchmark::State& state) {
    ShownPuzzle puzzle;
    ZEraseElementPool& pool = ZEraseElementPool::Instance();
    const auto play = [&] {
        const int before = pool.createdCount();
        BotGame game(BotGame::Levels()[0], 1);
        for (; !game.won; puzzle.engine->Step(BotGame::tickSeconds)) {
            if (game.IsPlayersTurn()) game.Make(*game.Think());
        }
        puzzle.logic.EndUnFinishedErase();
        return pool.createdCount() - before;
    };
    for (auto _ : state) {
        state.counters["created_first"] = play();
        const int idle = pool.transform->ChildCount();
        pool.WeedOut();
        puzzle.engine->Step(BotGame::tickSeconds);
        const int trimmed = idle - pool.transform->ChildCount(), again = play();
        state.counters["trimmed"] = trimmed;
        state.counters["created_again"] = again;
        if (again > trimmed) state.SkipWithError("the pool has made more than it had trimmed");
    }
}
BENCHMARK(PlainLevelAgain)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
