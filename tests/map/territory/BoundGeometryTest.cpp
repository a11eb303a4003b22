#include "map/territory/MapBoundComponent.h"

#include <gmock/gmock.h>

#include <random>

namespace game {
namespace {

using Squares = std::vector<BoundPoint>;
using testing::ElementsAre;
using testing::IsSupersetOf;

BoundPoint Square(int x, int y, int r) {
    return {x, y, x + 3600 * y, r};
}

// The turning cells of each loop; that of an open one ends with "open".
std::string Outline(const Squares& squares, Vector2Int anchor) {
    std::string text;
    for (const BoundLoop& loop : MapBoundComponent::Calculate(squares, anchor)) {
        for (const Ref<BoundLine>& line : loop) text += fmt::format("{},{} ", line->start.x, line->start.y);
        text += loop.back()->end == loop.front()->start ? "|" : "open|";
    }
    return text;
}

BoundLoop LoopThrough(const std::vector<Vector3>& corners) {
    BoundLoop loop;
    for (size_t i = 0; i < corners.size(); ++i) {
        loop.push_back(MakeRef<BoundLine>(corners[i], corners[(i + 1) % corners.size()]));
    }
    return loop;
}

Squares Ring(int spacing, int r) {
    Squares ring;
    for (const int dy : {-spacing, 0, spacing}) {
        for (const int dx : {-spacing, 0, spacing}) {
            if (dx != 0 || dy != 0) ring.push_back(Square(100 + dx, 100 + dy, r));
        }
    }
    return ring;
}

TEST(Outline, OfKnownGroups) {
    Squares block = Ring(1, 0);
    block.push_back(Square(100, 100, 0));
    const std::pair<Squares, std::string> groups[] = {
        {{Square(100, 100, 3)}, "3,3 -3,3 -3,-3 3,-3 |"},
        {{Square(100, 100, 2), Square(103, 101, 2)}, "5,3 1,3 1,2 -2,2 -2,-2 2,-2 2,-1 5,-1 |"},
        {{Square(100, 100, 1), Square(103, 100, 1)}, "4,1 -1,1 -1,-1 4,-1 |"},
        {Ring(2, 1), "3,3 -3,3 -3,-3 3,-3 |1,1 1,-1 -1,-1 -1,1 |"},
        {block, "1,1 -1,1 -1,-1 1,-1 |"},
        {{Square(100, 100, 0)}, ""},
        {{}, ""},
    };
    for (const auto& [squares, outline] : groups) EXPECT_EQ(Outline(squares, {100, 100}), outline);
    EXPECT_THROW(Outline({Square(5, 5, 1'000'000)}, {}), std::out_of_range);
}

TEST(Outline, EndsWhereTheEdgeIsTangled) {
    const Squares tangle{Square(1001, 989, 2), Square(1005, 986, 1), Square(994, 994, 5), Square(1007, 990, 2)};
    EXPECT_LT(Outline(tangle, {1000, 990}).size(), 400);
    EXPECT_LT(Outline({Square(1006, 3596, 3), Square(1001, 3599, 1)}, {1006, 3596}).size(), 200);
}

TEST(Outline, OfRandomGroupsIsTheSameAtTheEdgesOfTheMapAndNearlyAlwaysClosed) {
    std::mt19937 random(5);
    const auto between = [&](int low, int high) { return low + static_cast<int>(random() % (high - low + 1)); };
    int open = 0;
    for (int round = 0; round < 400; ++round) {
        Squares group{Square(0, 0, between(1, 5))};
        for (const size_t size = between(2, 6); group.size() < size;) {
            const BoundPoint square = Square(between(-12, 12), between(-12, 12), between(1, 5));
            if (MapBoundComponent::IsIntersectArea(square, group)) group.push_back(square);
        }
        const auto outlineAt = [&](Vector2Int place) {
            Squares moved;
            for (const BoundPoint& square : group)
                moved.push_back(Square(square.x + place.x, square.y + place.y, square.r));
            return Outline(moved, place);
        };
        const std::string inside = outlineAt({1000, 1000});
        ASSERT_NE(inside, "");
        for (const Vector2Int edge : {Vector2Int{0, 0}, {3599, 1000}, {1000, 3599}}) ASSERT_EQ(outlineAt(edge), inside);
        open += inside.find("open") != std::string::npos;
    }
    EXPECT_LE(open, 3);
}

TEST(Clusters, SidesJoinButCornersDont) {
    // The last one bridges two clusters; the third only meets a corner.
    const Squares squares{{0, 0, 1, 1}, {12, 0, 2, 1}, {-3, 3, 3, 1}, {3, 0, 4, 1}, {9, 0, 5, 1}, {6, 0, 6, 1}};
    std::vector<std::vector<int>> clusters;
    for (const auto& [key, cluster] : MapBoundComponent::GetBoundPointListMap(squares)) {
        clusters.emplace_back();
        for (const BoundPoint& square : cluster) clusters.back().push_back(square.index);
    }
    EXPECT_THAT(clusters, ElementsAre(ElementsAre(2, 5, 1, 4, 6), ElementsAre(3)));
}

TEST(BorderMesh, OfASquareHasFourArcsAndFourQuads) {
    const Ref mesh = BoundMesh::CreateLineMeshWithCorner(
        {LoopThrough({{1, 1}, {-1, 1}, {-1, -1}, {1, -1}}), LoopThrough({{5, 5}, {7, 5}, {7, 7}})});
    ASSERT_EQ(mesh->vertices.size(), 60);
    EXPECT_EQ(mesh->uvs.size(), 60);
    EXPECT_EQ(mesh->Triangles().size(), 132);
    EXPECT_THAT(std::span(mesh->vertices).first(2), ElementsAre(Vector3{0, 1}, Vector3{1, 1}));
    EXPECT_THAT(std::span(mesh->vertices).subspan(10, 5),
                ElementsAre(Vector3{0, 2}, Vector3{0, 1}, Vector3{-1, 1}, Vector3{0, 2}, Vector3{-1, 2}));
}

TEST(BorderMesh, WithoutArcsEachSideReachesOverItsNextCorner) {
    const Ref mesh = BoundMesh::CreateLineMesh(LoopThrough({{1, 1}, {-1, 1}, {-1, -1}, {1, -1}}));
    ASSERT_EQ(mesh->vertices.size(), 16);
    EXPECT_THAT(mesh->vertices,
                IsSupersetOf({Vector3{1, 1}, Vector3{-2, 1}, Vector3{-2, 2}, Vector3{1, -1}, Vector3{1, 2}}));
}

TEST(BorderMesh, ItsPiecesMeetInEveryDirection) {
    const std::pair<std::vector<Vector3>, float> shapes[] = {
        // A cross: quads of 1 cell on the arms' eight sides and 3 on their ends, eight narrow and four wide arcs.
        {{{2, 5}, {-2, 5}, {-2, 2}, {-5, 2}, {-5, -2}, {-2, -2}, {-2, -5}, {2, -5}, {2, -2}, {5, -2}, {5, 2}, {2, 2}},
         8 * 1 + 4 * 3 + (8 + 4 * 3) * engine::Pi / 4},
        // A hole of one cell: a ring around it, twice over.
        {{{1, 1}, {1, -1}, {-1, -1}, {-1, 1}}, 2 * (1.5f * 1.5f - 0.5f * 0.5f) * engine::Pi},
    };
    for (const auto& [corners, expectedArea] : shapes) {
        const Ref mesh = BoundMesh::CreateLineMeshWithCorner({LoopThrough(corners)});
        const std::vector<int> triangles = mesh->Triangles();
        float area = 0;
        for (size_t i = 0; i < triangles.size(); i += 3) {
            const auto corner = [&](int k) { return mesh->vertices[triangles[i + k]]; };
            area += Cross(corner(1) - corner(0), corner(2) - corner(0)).Length() / 2;
        }
        EXPECT_NEAR(area, expectedArea, expectedArea * 0.025f);
        EXPECT_EQ(mesh->bounds.centre, (Vector3{-0.5f, 0.5f}));
    }
}

}  // namespace
}  // namespace game
