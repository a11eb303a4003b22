// A frame with 500 marches in view at level 3, with their soldiers and lines, allocates nothing and takes under 2 ms up
// to the finished draw list. The outline of a territory of 200 squares is traced in under 5 ms, at a cost that grows no
// faster than its area; and tracing ends for 100,000 random groups, also at the edges of the map.

#include "Allocations.h"
#include "config/PlatformManager.h"
#include "engine/app/Engine.h"
#include "engine/core/io/Files.h"
#include "engine/render/Draw.h"
#include "engine/scene/World.h"
#include "foundation/device/GameMain.h"
#include "foundation/log/OutputLogger.h"
#include "map/MapTypes.h"
#include "map/framework/core/MapManager.h"
#include "map/framework/quadtree/QuadtreeManager.h"
#include "map/marches/MapArmyEntity.h"
#include "map/marches/MapLineEntity.h"
#include "map/territory/MapBoundComponent.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"
#include "resources/ResourcesTypes.h"
#include "resources/bundles/AssetBundleManager.h"
#include "resources/bundles/AssetList.h"

#include <benchmark/benchmark.h>

#include <random>
#include <thread>

namespace {

using namespace game;

int Between(std::mt19937& random, int low, int high) {
    return low + static_cast<int>(random() % static_cast<unsigned>(high - low + 1));
}

// The sample's armies, on their way for a day between the cells that a camera at level 3 sees.
class Battlefield {
public:
    explicit Battlefield(int marches) {
        const auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../content";
        _engine.emplace(content);
        AddResourcesTypes();
        AddMapTypes();
        PlatformManager::Init();
        const Bytes list = engine::ReadFile(content / "Config/Common/AssetList.bytes").value();
        AssetBundleManager::Instance().InitAssetConfig(AssetConfig::Decode(list));

        MapLineVOContent::instance().LoadLineMaterial();
        RunUntil([] { return MapLineVOContent::instance().GetMaterial(0) != nullptr; });
        Look();
        std::mt19937 random(1);
        for (int i = 0; i < marches; ++i) Send(std::to_string(i), random);
        RunUntil([&] { return engine::Draw::Frame().size() >= marches * partsOfMarch; });
        for (int frame = 0; frame < 60; ++frame) {
            Frame();
            Pause();
        }
    }
    ~Battlefield() {
        MapManager::instance().Stop();
        _engine.reset();
        Singletons::EndAll();
    }

    void Frame() {
        TaskScheduler::instance().Update();
        ResourceManager::Instance().Update();
        ResourceFacade::instance().Update();
        GameMain::Update();
        MapManager::instance().Update();
        _engine->Step();
    }

    // Frames come 16 ms apart, which the tree's worker needs in order to pass and be queried as often as it would.
    static void Pause() { std::this_thread::sleep_for(std::chrono::milliseconds(3)); }

private:
    static constexpr size_t partsOfMarch = 5;  // four soldiers and a line

    void RunUntil(const std::function<bool()>& done) {
        for (int frame = 0; !done(); ++frame) {
            if (frame == 2000)
                throw std::runtime_error(fmt::format("only {} things are drawn", engine::Draw::Frame().size()));
            Frame();
            Pause();
        }
    }

    static void Look() {
        auto* camera = engine::World::Create()->Add<engine::Camera>();
        camera->transform->SetPosition({-2.5f, -7, 12});
        camera->transform->SetAngles({-45, 180, 0});
        camera->fieldOfView = 40;
        QuadtreeManager::instance().CreateRoot({-600, -600});
        MapManager& map = MapManager::instance();
        MapContents::instance().AddContents(MapLineVOContent::instance());
        map.AddPool(MapObjectDisplayType::ARYM, *MakeRef<MapArmyEntityPool>());
        map.AddPool(MapObjectDisplayType::ARYM_LINE, *MakeRef<MapLineEntityPoll>());
        map.UpdateViewport({}, {-1, -1, 7, 12}, 12, 3);
    }

    static void Send(const std::string& id, std::mt19937& random) {
        constexpr int day = 86'400'000;
        const Vector2Int from{Between(random, 0, 4), Between(random, 1, 3)};
        const Vector2Int to{Between(random, 0, 4), Between(random, 6, 9)};
        Ref<MapArmyVO> march;
        MapArmyVOContent::instance().CreateOrRetrive(id, march);
        march->UpdateFrom("other", from.x, from.y, to.x, to.y, Between(random, day / 2, day), day, day, 1, 1, 1, 0, "");
        Ref<MapLineVO> line;
        MapLineVOContent::instance().CreateOrRetrive(id, line);
        line->UpdateFrom(id, from.x, from.y, to.x, to.y, Between(random, 0, 3));
    }

    std::optional<engine::Engine> _engine;
};

// The argument is the number of marches. The time is that of the frame alone, with its waits. 25 fit into a core's own
// cache, so what 500 take beyond twenty times as much is waiting for memory.
void MarchingFrame(benchmark::State& state) {
    Battlefield field(static_cast<int>(state.range()));
    const int64_t before = allocations;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        field.Frame();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        Battlefield::Pause();
    }
    const auto allocated = static_cast<double>(allocations - before);
    state.counters["allocations"] = {allocated, benchmark::Counter::kAvgIterations};
    state.counters["drawn"] = static_cast<double>(engine::Draw::Frame().size());
}
BENCHMARK(MarchingFrame)->Arg(0)->Arg(25)->Arg(500)->Iterations(600)->UseManualTime()->Unit(benchmark::kMillisecond);

// Each square touches one before it.
std::vector<BoundPoint> GrowTerritory(std::mt19937& random, Vector2Int seat, int squares, int minRadius,
                                      int maxRadius) {
    std::vector<BoundPoint> group{{seat.x, seat.y, 0, maxRadius}};
    while (std::ssize(group) < squares) {
        const BoundPoint from = group[group.size() - 1 - random() % std::min<size_t>(group.size(), 8)];
        const int r = Between(random, minRadius, maxRadius), reach = from.r + r + 1;
        const BoundPoint next{from.x + Between(random, -reach, reach), from.y + Between(random, -reach, reach),
                              static_cast<int>(group.size()), r};
        if (MapBoundComponent::IsIntersection(from, next)) group.push_back(next);
    }
    return group;
}

// The arguments are the number of squares and their half-width.
void TraceOutline(benchmark::State& state) {
    std::mt19937 random(1);
    const auto squares = static_cast<int>(state.range(0)), radius = static_cast<int>(state.range(1));
    const std::vector<BoundPoint> group = GrowTerritory(random, {1800, 1800}, squares, radius, radius);
    for (auto _ : state) benchmark::DoNotOptimize(MapBoundComponent::Calculate(group, {1800, 1800}));
    state.counters["perCell"] = {static_cast<double>(squares * (2 * radius + 1) * (2 * radius + 1)),
                                 benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert};
}
BENCHMARK(TraceOutline)->Args({50, 7})->Args({200, 7})->Args({800, 7})->Args({200, 28})->Unit(benchmark::kMillisecond);

void TraceRandomGroups(benchmark::State& state) {
    constexpr Vector2Int seats[] = {{1000, 1000}, {0, 0}, {3599, 1000}, {1000, 3599}};
    std::mt19937 random(1);
    double open = 0;
    for (auto _ : state) {
        const auto group = GrowTerritory(random, seats[random() % 4], Between(random, 2, 8), 1, 5);
        open += std::ranges::any_of(MapBoundComponent::Calculate(group, {}),
                                    [](const BoundLoop& loop) { return loop.back()->end != loop.front()->start; });
    }
    state.counters["withOpenLoop"] = open;
}
BENCHMARK(TraceRandomGroups)->Iterations(100'000)->Unit(benchmark::kMicrosecond);

}  // namespace
