// ILDictionary against boost::unordered_flat_map: a walk by position should be at least as fast as the map's by
// iterator, a look-up within 1.5 of the map's.
#include "collections/ILDictionary.h"

#include <benchmark/benchmark.h>
#include <boost/unordered/unordered_flat_map.hpp>

#include <random>

namespace {

using Ours = game::ILDictionary<int, int>;
using Peer = boost::unordered_flat_map<int, int>;

// Ids as tables have them: rising, with gaps.
std::vector<int> Ids(int64_t count) {
    std::mt19937 random(1);
    std::vector<int> ids(count);
    int id = 100000;
    // The fixed seed gives both maps the same ids. Each step is 1 to 20, so no id comes twice and
    // Filled keeps them all; a million of them end at 20,100,000 at most, which fits an int.
    for (int& next : ids) next = id += 1 + static_cast<int>(random() % 20);
    return ids;
}

template <class Map>
Map Filled(const std::vector<int>& ids) {
    Map map;
    for (const int id : ids) map.insert_or_assign(id, id / 2);
    return map;
}

// Takes the positions from 0 to Count() - 1, also after removals. Both overloads add up the same
// keys and values, so that the two walks do equal work.
int64_t Sum(const Ours& map) {
    int64_t sum = 0;
    for (int i = 0; i < map.Count(); ++i) sum += map.Key(i) + map.At(i);
    return sum;
}

int64_t Sum(const Peer& map) {
    int64_t sum = 0;
    for (const auto& [key, value] : map) sum += key + value;
    return sum;
}

int Read(const Ours& map, int key) {
    return map[key];
}

int Read(const Peer& map, int key) {
    const auto found = map.find(key);
    return found == map.end() ? 0 : found->second;
}

void Remove(Ours& map, int key) {
    map.Remove(key);
}

void Remove(Peer& map, int key) {
    map.erase(key);
}

template <class Map, bool afterRemovals>
void Walk(benchmark::State& state) {
    const std::vector<int> ids = Ids(state.range());
    Map map = Filled<Map>(ids);
    // Without afterRemovals the loop ends at once. With it every tenth id goes: of 100 ids those
    // at 0, 10 and so on to 90, which leaves 90 entries.
    for (size_t i = 0; afterRemovals && i < ids.size(); i += 10) Remove(map, ids[i]);
    for (auto _ : state) {
        // The compiler must assume that the map has changed, and so can't take the sum out of the
        // loop.
        benchmark::DoNotOptimize(map);
        benchmark::DoNotOptimize(Sum(map));
    }
    // Counts the entries left after the removals, not the argument.
    state.SetItemsProcessed(state.iterations() * static_cast<int64_t>(map.size()));
}

template <class Map>
void LookUp(benchmark::State& state) {
    std::vector<int> ids = Ids(state.range());
    Map map = Filled<Map>(ids);
    // Otherwise the look-ups would follow the order of insertion. The seed is fixed, so both maps
    // are asked in the same order.
    std::ranges::shuffle(ids, std::mt19937(2));
    for (auto _ : state) {
        benchmark::DoNotOptimize(map);
        int64_t sum = 0;
        for (const int id : ids) sum += Read(map, id);
        benchmark::DoNotOptimize(sum);
    }
    state.SetItemsProcessed(state.iterations() * state.range());
}

void Sizes(benchmark::internal::Benchmark* run) {
    run->Arg(100)->Arg(10'000)->Arg(1'000'000);
}

BENCHMARK(Walk<Ours, false>)->Apply(Sizes);
BENCHMARK(Walk<Peer, false>)->Apply(Sizes);
BENCHMARK(Walk<Ours, true>)->Apply(Sizes);
BENCHMARK(Walk<Peer, true>)->Apply(Sizes);
BENCHMARK(LookUp<Ours>)->Apply(Sizes);
BENCHMARK(LookUp<Peer>)->Apply(Sizes);

}  // namespace
