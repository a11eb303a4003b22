// The running game in the sample's city, up to the finished draw list. A full city that stands still allocates nothing
// and takes under 1 ms a frame; no frame of unlocking an area takes more than 5 ms. The peer: the game without a view.

#include "Allocations.h"
#include "PlayingGame.h"
#include "city/model/MapCityVOLocal.h"
#include "engine/core/types/TypeOf.h"

#include <ctime>

namespace {

using namespace game;

Value CallScript(std::string_view space, std::string_view name, std::vector<Value> arguments) {
    return PlayingGame::Domain().FindClass(space)->FindStatic(name, std::ssize(arguments)).Call(nullptr, arguments);
}

// One that may be unlocked, or null.
Ref<UnlockLandVO> NextArea() {
    for (const auto& [id, area] : MapCityVOLocal::selfCityLocal->unlockLands) {
        if (CallScript("CityAreas", "CanUnlock", {area}).As<bool>()) return area;
    }
    return nullptr;
}

// In each area two buildings, two trees and eight tiles of road, where there is room.
void FillCity() {
    while (const Ref<UnlockLandVO> area = NextArea()) CallScript("CityAreas", "Unlock", {area});
    const MapCityVOLocal& city = *MapCityVOLocal::selfCityLocal;
    const auto add = [&](std::string_view what, std::vector<Value> arguments, Vector2Int tile, int size) {
        for (int i = 0; i < size * size; ++i) {
            if (city.GetMapLand(tile.x + i % size, tile.y + i / size)) return;
        }
        arguments.push_back(engine::ToValue(tile));
        CallScript("Lands", what, std::move(arguments));
    };
    for (const auto& [id, area] : city.unlockLands) {
        const Vector2Int corner{area->x(), area->y()};
        for (const int x : {0, 4}) add("AddBuilding", {"1004101"}, corner + Vector2Int{x, 1}, 3);
        for (const int x : {1, 5}) add("AddCover", {"1"}, corner + Vector2Int{x, 6}, 1);
        for (int x = 0; x < 8; ++x) add("AddRoad", {}, corner + Vector2Int{x, 0}, 1);
    }
}

// Where the frames take no time, the city stands still. Else its figures go on, and one that turns to another
// animation allocates; so do heartbeats and chat.
void Frames(benchmark::State& state, const std::string& view, float seconds) {
    PlayingGame game(view);
    if (!view.empty()) FillCity();
    for (int frame = 0; frame < 600; ++frame) game.WaitAFrame(0.1f);  // the first upgrade ends
    for (int warming = 0; warming < 3; ++warming) game.Step(seconds);
    int64_t allocating = 0;
    for (auto _ : state) {
        const int64_t before = allocations;
        game.Step(seconds);
        allocating += allocations > before;
    }
    state.counters["frames that allocate"] = static_cast<double>(allocating);
    if (allocating > 0 && seconds == 0) state.SkipWithError(fmt::format("{} frames allocate", allocating).c_str());
}
BENCHMARK_CAPTURE(Frames, WithoutTheCity, "", 1 / 60.0f)->Iterations(1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Frames, FullCityStill, "city", 0)->Iterations(1000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Frames, FullCityAlive, "city", 1 / 60.0f)->Iterations(1000)->Unit(benchmark::kMillisecond);

double ThreadMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return now.tv_sec * 1e3 + now.tv_nsec / 1e6;
}

// An iteration is the two seconds from the tap on. The counters are the main thread's time in its longest frame.
void Unlocking(benchmark::State& state) {
    PlayingGame game("city");
    std::vector<double> longest;
    for (auto _ : state) {
        const Ref<UnlockLandVO> area = NextArea();
        longest.push_back(0);
        for (int frame = 0; frame < 120; ++frame) {
            const double start = ThreadMilliseconds();
            if (frame == 0) CallScript("CityAreas", "Unlock", {area});
            game.WaitAFrame();
            longest.back() = std::max(longest.back(), ThreadMilliseconds() - start);
        }
    }
    std::ranges::sort(longest);
    state.counters["median ms"] = longest[longest.size() / 2];
    state.counters["worst ms"] = longest.back();
}
BENCHMARK(Unlocking)->Iterations(9)->Unit(benchmark::kMillisecond);

}  // namespace
