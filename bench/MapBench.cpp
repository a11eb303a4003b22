// The query for display records among 100,000 elements may take at most five times what Boost.Geometry's R-tree takes
// to deliver the same elements into a hash set. A frame of panning over 100,000 elements may cost at most 1.3 times one
// over 1,000 at the same density.
//
// The peer that counts is the R-tree with Boost's flat set, which a VisibleQueue has too. The query does more: it locks
// each element, asks it for its records and keeps these, counted and in order. RTreeIntoQueue does that as well, and so
// compares the two trees alone.

#include "engine/app/Engine.h"
#include "map/framework/core/MapContents.h"
#include "map/framework/core/MapManager.h"
#include "map/framework/quadtree/QuadtreeManager.h"

#include <benchmark/benchmark.h>

#define BOOST_ALLOW_DEPRECATED_HEADERS
#include <boost/geometry/algorithms/intersects.hpp>
#include <boost/geometry/geometries/box.hpp>
#include <boost/geometry/geometries/point.hpp>
#include <boost/geometry/index/rtree.hpp>
#include <boost/geometry/strategies/cartesian.hpp>
#include <boost/iterator/function_output_iterator.hpp>

#include <random>
#include <unordered_set>

namespace {

using namespace game;
namespace geometry = boost::geometry;

constexpr float cellsPerElement = 14.4f;  // 100,000 fill a block

struct Marker : MapElement {
    void GetDisplayData(VisibleQueue& queue) override { queue.Add(*record); }

    const Ref<MapDisplayData> record = MakeRef<MapDisplayData>();
};

struct MarkerPool : MapEntityPool {
    Ref<MapEntity> Create() override { return MakeRef<MapEntity>(); }
};

// Markers of one to three cells, strewn over a square.
struct Field {
    explicit Field(int count) : side(std::sqrt(static_cast<float>(count) * cellsPerElement)) {
        QuadtreeManager::instance().CreateRoot({});
        std::mt19937 random(1);
        for (int i = 0; i < count; ++i) {
            const Ref<Marker> marker = markers.emplace_back(MakeRef<Marker>());
            const auto cell = [&] { return static_cast<float>(random() % static_cast<unsigned>(side)) + 0.5f; };
            marker->set_position({cell(), cell()});
            marker->set_width(static_cast<float>(1 + random() % 3));
            marker->set_height(marker->width());
            marker->set_maximumLevel(8);
            marker->record->centerIndex = i;
            marker->record->set_context(marker);
        }
        while (!QuadtreeManager::instance().IsSettled()) QuadtreeManager::instance().Update();
    }
    ~Field() {
        engine.reset();
        Singletons::EndAll();
    }

    // Goes round a circle in the middle, half a cell a step.
    engine::Rect View(int step, float size, float radius) const {
        const float angle = static_cast<float>(step) * 0.5f / radius;
        return {(side - size) / 2 + radius * std::cos(angle), (side - size) / 2 + radius * std::sin(angle), size, size};
    }

    std::optional<engine::Engine> engine{"."};
    const float side;
    std::vector<Ref<Marker>> markers;
};

// The argument is the view's side in cells.
void Query(benchmark::State& state, const Field& field, const std::function<size_t(engine::Rect)>& query) {
    int step = 0;
    double found = 0;
    for (auto _ : state)
        found += static_cast<double>(query(field.View(step++, static_cast<float>(state.range()), 400)));
    state.counters["found"] = {found, benchmark::Counter::kAvgIterations};
}

void QueryDisplayData(benchmark::State& state) {
    const Field field(100'000);
    const auto queue = MakeRef<VisibleQueue>();
    Query(state, field, [&](engine::Rect view) {
        MapContents::instance().QueryDisplayData(view, 5, *queue);
        return queue->objects().size();
    });
}
BENCHMARK(QueryDisplayData)->Arg(40)->Arg(160);

// Packed at once, which gives its best queries.
class RTree {
public:
    explicit RTree(const Field& field) {
        std::vector<Item> items;
        for (const Ref<Marker>& marker : field.markers) items.emplace_back(BoxOf(marker->bounds()), marker.Get());
        _tree = Tree(items);
    }

    void Visit(engine::Rect view, const auto& visit) const {
        _tree.query(geometry::index::intersects(BoxOf(view)),
                    boost::make_function_output_iterator([&](const Item& item) { visit(*item.second); }));
    }

private:
    using Box = geometry::model::box<geometry::model::point<float, 2, geometry::cs::cartesian>>;
    using Item = std::pair<Box, Marker*>;
    using Tree = geometry::index::rtree<Item, geometry::index::quadratic<16>>;

    static Box BoxOf(engine::Rect rect) { return {{rect.x, rect.y}, {rect.XMax(), rect.YMax()}}; }

    Tree _tree;
};

// An element is known by its record's signature, as in a VisibleQueue.
template <class Set>
void RTreeInto(benchmark::State& state) {
    const Field field(100'000);
    const RTree tree(field);
    Set set;
    Query(state, field, [&](engine::Rect view) {
        set.clear();
        tree.Visit(view, [&](const Marker& marker) { set.insert(marker.record->signature()); });
        return set.size();
    });
}
BENCHMARK(RTreeInto<boost::unordered_flat_set<int64_t>>)->Name("RTreeIntoFlatSet")->Arg(40)->Arg(160);
BENCHMARK(RTreeInto<std::unordered_set<int64_t>>)->Name("RTreeIntoStandardSet")->Arg(40)->Arg(160);

void RTreeIntoQueue(benchmark::State& state) {
    const Field field(100'000);
    const RTree tree(field);
    const auto queue = MakeRef<VisibleQueue>();
    Query(state, field, [&](engine::Rect view) {
        queue->Clear();
        tree.Visit(view, [&](QuadtreeNode& node) { node.CollectDisplayData(*queue); });
        return queue->objects().size();
    });
}
BENCHMARK(RTreeIntoQueue)->Arg(40)->Arg(160);

// The argument is the number of elements on the map.
void PanningFrame(benchmark::State& state) {
    Field field(static_cast<int>(state.range()));
    MapManager& map = MapManager::instance();
    map.AddPool(MapObjectDisplayType::NONE, *MakeRef<MarkerPool>());
    int step = 0;
    double shown = 0;
    for (auto _ : state) {
        map.UpdateViewport({}, field.View(step++, 40, 35), 30, 5);
        map.Update();
        field.engine->Step();
        shown += map.GetCollction(0).Count();
    }
    state.counters["entities"] = {shown, benchmark::Counter::kAvgIterations};
}
BENCHMARK(PanningFrame)->Arg(1'000)->Arg(100'000);

}  // namespace
