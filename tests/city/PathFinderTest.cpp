#include "city/paths/PathFinderManager.h"
#include "city/paths/PathFinderProcessor.h"
#include "engine/core/NodeQueue.h"
#include "foundation/log/OutputLogger.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

#include <queue>
#include <random>

namespace game {
namespace {

using testing::ElementsAre;

class PathFinderTest : public support::OwnContentTest {
protected:
    PathFinderTest() { paths.Initialize(true); }
    ~PathFinderTest() override { Singletons::EndAll(); }

    IPathFinder& Finder() { return *paths.GetFinder(); }

    PathFinderManager& paths = PathFinderManager::instance();
};

// What entering a cell costs beside the step's length; nothing where it is closed.
std::optional<double> Toll(MapCell cell, MapCell target, bool crossesWalls) {
    if (crossesWalls && cell.isWall) return 10;
    return !cell.isBlock || cell == target ? std::optional(0.0) : std::nullopt;
}

std::optional<double> LeastCost(const IPathFinder& grid, MapCell from, MapCell to, bool crossesWalls) {
    using Entry = std::tuple<double, int, int>;
    std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
    std::set<std::pair<int, int>> done;
    for (open.emplace(0, from.x, from.y); !open.empty();) {
        const auto [cost, x, y] = open.top();
        open.pop();
        if (x == to.x && y == to.y) return cost;
        if (!done.emplace(x, y).second) continue;
        for (int i = 0; i < 9; ++i) {
            const auto next = grid.GetCellAt(x + i % 3 - 1, y + i / 3 - 1);
            const auto toll = next ? Toll(*next, to, crossesWalls) : std::nullopt;
            if (toll) open.emplace(cost + *toll + std::hypot(next->x - x, next->y - y), next->x, next->y);
        }
    }
    return std::nullopt;
}

TEST_F(PathFinderTest, FindsAWalkableWayOfTheLeastCostOrJustTheTarget) {
    std::mt19937 random(5);
    const auto anyCell = [&] { return *Finder().GetCellAt(random() % 17, random() % 23); };
    int reached = 0, missed = 0;
    for (int round = 0; round < 400; ++round) {
        if (round % 8 == 0) {
            Finder().Initialize(17, 23);
            for (int i = random() % 500; i > 0; --i) {
                const MapCell cell = anyCell();
                i % 3 ? Finder().AddBlock(cell.x, cell.y, 0) : Finder().AddBlock(cell.x, cell.y);
            }
        }
        const bool crosses = round % 2;
        const MapCell from = anyCell(), to = anyCell();
        const CellPath path = crosses ? paths.FindPathCrossWall(from, to) : paths.FindPath(from, to);
        const std::optional<double> least = LeastCost(Finder(), from, to, crosses);
        ++(least ? reached : missed);
        if (!least) {
            ASSERT_EQ(path, CellPath{to});
            continue;
        }
        double cost = 0;
        MapCell here = from;
        for (auto next = path.rbegin(); next != path.rend(); here = *next++) {
            ASSERT_EQ(std::max(std::abs(next->x - here.x), std::abs(next->y - here.y)), 1);
            cost += Toll(*next, to, crosses).value() + std::hypot(next->x - here.x, next->y - here.y);
        }
        ASSERT_EQ(here, to);
        ASSERT_NEAR(cost, *least, 1e-3);
    }
    EXPECT_GT(std::min(reached, missed), 30);
}

// The search as it is described, on the queue whose order decides between equal ways.
CellPath PlainSearch(const IPathFinder& grid, MapCell from, MapCell to, bool crossesWalls) {
    struct Node : engine::QueueNode {
        MapCell cell;
        float cost = 0;
        Node* parent = nullptr;
        bool closed = false;
    };
    const auto length = [](MapCell a, MapCell b) {
        return std::sqrt(static_cast<float>((a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y)));
    };
    std::map<int, Node> nodes;
    engine::NodeQueue open;
    nodes[from.index].cell = from;
    for (open.Add(nodes[from.index], 0); open.Count() > 0;) {
        Node& here = static_cast<Node&>(*open.Take());
        here.closed = true;
        if (here.cell == to) {
            CellPath path;
            for (const Node* node = &here; node->parent; node = node->parent) path.push_back(node->cell);
            return path;
        }
        for (const auto [dx, dy] :
             std::initializer_list<Vector2Int>{{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}}) {
            const auto cell = grid.GetCellAt(here.cell.x + dx, here.cell.y + dy);
            const auto toll = cell ? Toll(*cell, to, crossesWalls) : std::nullopt;
            if (!toll || nodes[cell->index].closed) continue;
            Node& next = nodes[cell->index];
            const float cost = here.cost + (length(here.cell, *cell) + static_cast<float>(*toll));
            const bool known = open.Contains(next);
            if (known && cost >= next.cost) continue;
            next.cell = *cell, next.cost = cost, next.parent = &here;
            known ? open.Update(next, cost + length(*cell, to)) : open.Add(next, cost + length(*cell, to));
        }
    }
    return {to};
}

TEST_F(PathFinderTest, TheQueuesOrderDecidesBetweenEqualWays) {
    std::mt19937 random(3);
    const auto anyCell = [&] { return *Finder().GetCellAt(random() % 70, random() % 60); };
    for (int round = 0; round < 60; ++round) {
        if (round % 6 == 0) {
            Finder().Initialize(70, 60);
            for (int i = random() % 1500; i > 0; --i) {
                const MapCell cell = anyCell();
                i % 3 ? Finder().AddBlock(cell.x, cell.y, 0) : Finder().AddBlock(cell.x, cell.y);
            }
        }
        const bool crosses = round % 2;
        const MapCell from = anyCell(), to = anyCell();
        const CellPath path = crosses ? paths.FindPathCrossWall(from, to) : paths.FindPath(from, to);
        ASSERT_EQ(path, PlainSearch(Finder(), from, to, crosses)) << round;
    }
}

TEST_F(PathFinderTest, PostsJoinAndPartFromTheirNeighbours) {
    const auto sidesOf = [&](int x, int y) {
        const std::vector<std::pair<int, int>> sides = {{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}};
        return std::ranges::count_if(sides, [&](auto side) { return paths.IsWallByInnerPos(side.first, side.second); });
    };
    paths.AddOneWall(5, 5);
    EXPECT_TRUE(paths.IsWallByInnerPos(10, 10));
    EXPECT_EQ(sidesOf(10, 10), 0);
    paths.AddOneWall(6, 5);
    EXPECT_EQ(sidesOf(10, 10), 1);
    EXPECT_TRUE(paths.IsWallByInnerPos(11, 10));
    paths.RemoveOneWall(6, 5);
    EXPECT_TRUE(paths.IsWallByInnerPos(10, 10) && !paths.IsWallByInnerPos(11, 10) && !paths.IsWallByInnerPos(12, 10));
    EXPECT_THROW(paths.IsWallByInnerPos(136, 0), std::out_of_range);
}

TEST_F(PathFinderTest, CellsRoundABuildingComeInTheirOrder) {
    paths.AddBuildingBlock(10, 10, 3);
    EXPECT_TRUE(paths.GetCell(10, 10)->isBlock && paths.GetCellByInnerPos(24, 24)->isBlock);
    EXPECT_EQ(paths.GetHeroHallPos(10, 10, 3), MapCell(25, 19));
    EXPECT_EQ(paths.GetNearestWalkableCell({22, 21}), MapCell(22, 19));
    EXPECT_EQ(paths.GetCellByLocalPos(MapCell(7, 90).position()), MapCell(7, 90));

    std::vector<MapCell> rim;
    while (const auto cell = paths.GetWalkableCellNearBlock(10, 10, 3)) {
        Finder().AddBlock(cell->x, cell->y, 0);
        rim.push_back(*cell);
    }
    ASSERT_EQ(rim.size(), 23u);
    EXPECT_THAT((std::vector{rim[0], rim[5], rim[6], rim[11], rim[22]}),
                ElementsAre(MapCell(19, 19), MapCell(19, 24), MapCell(20, 19), MapCell(25, 19), MapCell(24, 25)));
    EXPECT_EQ(paths.GetRandomCellNearBlock(10, 10, 3), MapCell(25, 25));
    Finder().AddBlock(25, 25);
    EXPECT_FALSE(paths.GetRandomCellNearBlock(10, 10, 3));
}

TEST_F(PathFinderTest, WithoutAGridMarksDoNothing) {
    PathFinderManager::DestroyInstance();
    PathFinderManager& fresh = PathFinderManager::instance();
    fresh.Initialize(false);
    fresh.AddBuildingBlock(1, 1, 1);
    fresh.AddWallBlock(1, 1, 8, 0);
    EXPECT_FALSE(fresh.GetCell(1, 1));
}

class PathWorkerThreads : public PathFinderTest {
protected:
    Ref<PathAsyncRequest> Ask(std::optional<MapCell> from, MapCell to) {
        const auto request = PathAsyncRequest::Make(from, to, [this](const std::optional<CellPath>& path) {
            answers.push_back(path ? std::ssize(*path) : -1);
        });
        worker.Request(*request);
        return request;
    }
    void AwaitAnswers() {
        ASSERT_TRUE(StepUntil([&] { return worker.Update(), worker.Idle(); }));
    }

    PathFinderProcessor& worker = PathFinderProcessor::instance();
    std::vector<int> answers;  // their lengths
};

TEST_F(PathWorkerThreads, AnswersInOrderAndGoesOnAfterAFailure) {
    std::atomic<int> errors = 0;
    const Subscription listening = OutputLogger::NewEntry.Add([&](const auto&) { ++errors; });
    Ask(MapCell(0, 0), {135, 135});
    Ask(MapCell(0, 0), {500, 0});
    Ask(std::nullopt, {1, 1});
    const auto last = Ask(MapCell(0, 0), {3, 0});
    AwaitAnswers();
    EXPECT_THAT(answers, ElementsAre(135, -1, -1, 3));
    EXPECT_EQ(errors, 1);
    EXPECT_FALSE(worker.Unrequest(*last));

    worker.Stop();
    EXPECT_TRUE(worker.Unrequest(*Ask(MapCell(0, 0), {3, 0})));
}

TEST_F(PathWorkerThreads, MarksAndNewGridsDontDisturbASearch) {
    for (int i = 0; i < 30; ++i) Ask(MapCell(0, i), {135, 100});
    int turn = 0;
    ASSERT_TRUE(StepUntil([&] {
        ++turn;
        if (turn % 20 == 0) paths.Initialize(turn % 40 == 0);
        paths.AddWallBlock(30, turn % 60, 8, 0);
        paths.RemoveBuildingBlock(30, turn * 7 % 60, 4);
        worker.Update();
        return worker.Idle();
    }));
    EXPECT_THAT(answers, testing::AllOf(testing::SizeIs(30), testing::Each(testing::Ge(1))));
}

}  // namespace
}  // namespace game
