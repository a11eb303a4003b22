// The trees and moves of 100 heroes who idle and patrol may cost the main thread 0.2 ms a frame, without animation and
// drawing. The whole frame is counted, with the asking for paths and their delivery; the one without heroes is beside
// it.

#include "city/heroes/HeroContent.h"
#include "city/heroes/HeroEntity.h"
#include "city/model/MapCityVOLocal.h"
#include "city/paths/PathFinderManager.h"
#include "city/paths/PathFinderProcessor.h"
#include "config/tables/settings/Settings.h"
#include "engine/app/Engine.h"
#include "map/framework/core/MapManager.h"
#include "map/framework/quadtree/QuadtreeManager.h"

#include <benchmark/benchmark.h>

namespace {

using namespace game;

// Without tables the heroes have no models, and stroll to the tiles that the settings name for the first area.
struct City {
    explicit City(int count) {
        static InnermapMeta firstArea{};
        firstArea.order = 1;
        MapCityVOLocal::selfCityLocal = MakeRef<MapCityVOLocal>();
        MapCityVOLocal::selfCityLocal->lastUnlockArea = &firstArea;
        PathFinderManager::instance().Initialize(true);
        std::vector<Vector2Int> tiles;
        for (int i = 0; i < 36; ++i) {
            tiles.push_back({22 + i % 6 * 5, 22 + i / 6 * 5});
            PathFinderManager::instance().AddBuildingBlock(tiles.back().x + 1, tiles.back().y + 1, 3);
        }
        Settings::Current().cityWorkerWalkSpeed = 1.5f;

        QuadtreeManager::instance().CreateRoot({});
        map.AddPool(MapObjectDisplayType::HERO, *MakeRef<HeroEntityPool>());
        map.UpdateViewport({}, {0, 0, 2, 2}, 1, 0);
        HeroContent::instance().Initialize();
        for (int i = 0; i < count; ++i) {
            Settings::Current().heroMovePath.Set(std::to_string(i), tiles);
            HeroContent::instance().Create(std::to_string(i), false, true);
        }
        while (!map.IsSettled()) Frame();
    }
    ~City() {
        engine.reset();
        Singletons::EndAll();
    }

    // Waiting for the worker takes no CPU time here, and lets the heroes walk as much as they do in real time.
    void Frame() {
        engine->Step();
        PathFinderProcessor::instance().Update();
        map.Update();
        if (!PathFinderProcessor::instance().Idle()) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }

    std::optional<engine::Engine> engine{"."};
    MapManager& map = MapManager::instance();
};

void HeroesFrame(benchmark::State& state) {
    City city(static_cast<int>(state.range()));
    for (auto _ : state) city.Frame();

    const auto walks = [](const Ref<HeroElement>& hero) { return hero->entity->animation() == NpcAnimateType::Walk; };
    state.counters["walking"] = static_cast<double>(std::ranges::count_if(HeroContent::instance().heroList, walks));
}
BENCHMARK(HeroesFrame)->Arg(0)->Arg(100)->Iterations(6000)->Unit(benchmark::kMicrosecond);

}  // namespace
