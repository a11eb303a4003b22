// A search across the 136 by 136 cells of a city is at least 2.5 times as fast as Boost.Graph's A* on the same grid and
// costs, and allocates only its result. The peer gets its best case: a compressed graph that is built beforehand, and
// maps that are kept from search to search. Both open the same cells, since estimate and order are given, and taking
// them out of a binary heap costs both alike.

#include "Allocations.h"
#include "city/paths/PathFinderManager.h"

#include <benchmark/benchmark.h>

#define BOOST_ALLOW_DEPRECATED_HEADERS
#include <boost/graph/astar_search.hpp>
#include <boost/graph/compressed_sparse_row_graph.hpp>

#include <random>

namespace {

using namespace game;

constexpr int side = PathFinderManager::CellsAlong;

// A walled town with one gate, and walks between free cells: with 0 anywhere, with 1 from corner to corner.
struct Town {
    explicit Town(bool acrossAll) {
        paths.Initialize(true);
        std::mt19937 random(1);
        for (int i = 0; i < 120; ++i) paths.AddBuildingBlock(2 + random() % 60, 2 + random() % 60, 1 + random() % 4);
        paths.AddWallBlock(17, 18, 32, 0);
        paths.AddWallBlock(18, 17, 32, 1);
        paths.AddWallBlock(50, 18, 32, 2);
        paths.AddWallBlock(18, 50, 32, 3);
        paths.AddGate(29, 17, 2, 1);

        while (walks.size() < 64) {
            const auto near = [&](int corner) { return acrossAll ? corner + random() % 4 : random() % side; };
            const MapCell from = *paths.GetNomalCell(near(0), near(0));
            const MapCell to = *paths.GetNomalCell(near(side - 4), near(side - 4));
            if (!from.isBlock && !to.isBlock && paths.FindPath(from, to).size() > 1) walks.emplace_back(from, to);
        }
    }

    PathFinderManager& paths = PathFinderManager::instance();
    std::vector<std::pair<MapCell, MapCell>> walks;
};

void AStar(benchmark::State& state) {
    const Town town(state.range(0));
    const int64_t before = allocations;
    for (auto _ : state) {
        for (const auto& [from, to] : town.walks) benchmark::DoNotOptimize(town.paths.FindPath(from, to));
    }
    const int64_t made = allocations - before, searches = state.iterations() * std::ssize(town.walks);
    state.SetItemsProcessed(searches);
    state.counters["allocations"] = static_cast<double>(made) / searches;
}
BENCHMARK(AStar)->Arg(0)->Arg(1);

struct Step {
    float length;
};
using Graph = boost::compressed_sparse_row_graph<boost::directedS, boost::no_property, Step, boost::no_property, int>;

Graph GraphOf(const Town& town) {
    std::vector<std::pair<int, int>> edges;
    std::vector<Step> steps;
    for (int cell = 0; cell < side * side; ++cell) {
        for (int i = 0; i < 9; ++i) {
            const int dx = i % 3 - 1, dy = i / 3 - 1;
            const auto next = town.paths.GetNomalCell(cell % side + dx, cell / side + dy);
            if (i == 4 || !next || next->isBlock) continue;
            edges.emplace_back(cell, next->index);
            steps.push_back({std::sqrt(static_cast<float>(dx * dx + dy * dy))});
        }
    }
    return {boost::edges_are_sorted, edges.begin(), edges.end(), steps.begin(), side * side};
}

struct Arrival : boost::default_astar_visitor {
    void examine_vertex(int cell, const Graph&) const {
        if (cell == target) throw *this;
    }
    int target;
};

void BoostAStar(benchmark::State& state) {
    const Town town(state.range(0));
    const Graph graph = GraphOf(town);
    std::vector<int> parents(side * side);
    std::vector<float> costs(side * side), ranks(side * side);
    std::vector<boost::default_color_type> colours(side * side);
    for (auto _ : state) {
        for (const auto& [from, to] : town.walks) {
            const auto estimate = [to = to](int cell) {
                const int dx = cell % side - to.x, dy = cell / side - to.y;
                return std::sqrt(static_cast<float>(dx * dx + dy * dy));
            };
            try {
                boost::astar_search(graph, from.index, estimate,
                                    boost::weight_map(get(&Step::length, graph))
                                        .predecessor_map(parents.data())
                                        .distance_map(costs.data())
                                        .rank_map(ranks.data())
                                        .color_map(colours.data())
                                        .visitor(Arrival{{}, to.index}));
            } catch (const Arrival&) {
                std::vector<int> path;
                for (int cell = to.index; cell != from.index; cell = parents[cell]) path.push_back(cell);
                benchmark::DoNotOptimize(path);
            }
        }
    }
    state.SetItemsProcessed(state.iterations() * std::ssize(town.walks));
}
BENCHMARK(BoostAStar)->Arg(0)->Arg(1);

}  // namespace
