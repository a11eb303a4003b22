// Asking for a loaded resource again, and giving it back, must cost no allocation. The peer is the least that any
// registry pays: a look-up by name in the standard hash map.

#include "Allocations.h"
#include "config/PlatformManager.h"
#include "engine/app/Engine.h"
#include "engine/assets/Material.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "foundation/log/OutputLogger.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"
#include "resources/bundles/AssetBundleManager.h"
#include "resources/bundles/AssetList.h"
#include "resources/caches/RefCacheFacade.h"

#include <benchmark/benchmark.h>

namespace {

using namespace game;

// Too long for a string's inner buffer; its bundle needs three others.
constexpr std::string_view pavement = "Prefabs/City/Pavement";

// The default content, with the pavement held once.
struct Game {
    // The content folder is found from the program's own path, so the working directory does not
    // matter. The engine is made before the platform, the asset list and the pavement are set up.
    Game() {
        const auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../content";
        OutputLogger::Enabled = false;
        engine.emplace(content);
        PlatformManager::Init();
        // value() throws when the list cannot be read, so no benchmark runs without it.
        const Bytes list = engine::ReadFile(content / "Config/Common/AssetList.bytes").value();
        AssetBundleManager::Instance().InitAssetConfig(AssetConfig::Decode(list));
        // Nothing here gives this template back. Thus the load and unload of a measured step never
        // return the last hold on it, and the next step finds it still loaded.
        if (!ResourceFacade::instance().LoadTemplate("City/Pavement", true)) throw std::runtime_error("no pavement");
    }
    ~Game() {
        // Reset by hand, because a member would otherwise be destroyed only after this body, and
        // so after the singletons have ended.
        engine.reset();
        Singletons::EndAll();
    }

    std::optional<engine::Engine> engine;
};

void Measure(benchmark::State& state, const auto& askAndGiveBack) {
    // The first call runs unmeasured, so that what is set up only once does not count.
    askAndGiveBack();
    // The set-up has allocated on this thread by now, in StandardMapLookUp at least the map's
    // node. Zero therefore means that the counting operator new is not in use.
    if (allocations == 0) state.SkipWithError("allocations are not being counted");
    if (MeasureAndCount(state, askAndGiveBack) > 0) state.SkipWithError("it allocates");
}

void ManagerLoad(benchmark::State& state) {
    const Game game;
    ResourceManager& manager = ResourceManager::Instance();
    Measure(state, [&] { manager.Unload(*manager.Load(pavement, ResourceType::Template)); });
}
BENCHMARK(ManagerLoad);

void ManagerLoadWithCallback(benchmark::State& state) {
    const Game game;
    ResourceManager& manager = ResourceManager::Instance();
    const auto giveBack = [&](Resource& resource) { manager.Unload(resource); };
    Measure(state, [&] { manager.LoadAsync(pavement, ResourceType::Template, giveBack, true); });
}
BENCHMARK(ManagerLoadWithCallback);

void FacadeLoad(benchmark::State& state) {
    const Game game;
    ResourceFacade& facade = ResourceFacade::instance();
    Measure(state, [&] { facade.Unload(facade.LoadTemplate("City/Pavement", true)); });
}
BENCHMARK(FacadeLoad);

void CacheRetrieve(benchmark::State& state) {
    const Game game;
    RefCacheFacade& cache = RefCacheFacade::instance();
    // The name is only a key here: what lies under it is the stone material. It is saved before
    // the measuring, so that each step finds it.
    cache.SaveCache(ResourceFacade::instance().LoadMaterial("Materials/Stone"), pavement, 60);
    Measure(state, [&] { cache.ReleaseCache(cache.RetrieveCache(EngineObjectType::Materal, pavement)); });
}
BENCHMARK(CacheRetrieve);

void StandardMapLookUp(benchmark::State& state) {
    std::unordered_map<std::string_view, int> counts{{pavement, 1}};
    Measure(state, [&] {
        // Two look-ups, as for asking and giving back: the count goes from 1 to 2 and back to 1,
        // so every iteration starts alike.
        benchmark::DoNotOptimize(++counts.at(pavement));
        benchmark::DoNotOptimize(--counts.at(pavement));
    });
}
BENCHMARK(StandardMapLookUp);

}  // namespace
