#include "config/ClientConfig.h"
#include "engine/render/Draw.h"
#include "engine/scene/World.h"
#include "map/MapFixture.h"
#include "map/framework/layout/MapUtils.h"
#include "map/framework/quadtree/DebugViews.h"

namespace game {
namespace {

using testing::ElementsAre;
using LayoutTest = MapFixture;

TEST_F(LayoutTest, BlocksCellsAndIndices) {
    EXPECT_EQ(MapUtils::GlobalGridPosToGlobalIndex(3600, 0), -1);
    EXPECT_EQ(MapUtils::GlobalGridPosToGlobalIndex(-1, 5), -1);
    EXPECT_EQ(MapUtils::GlobalGridPosToGlobalIndex2(3600, 0), 3600);
    EXPECT_EQ(MapUtils::GlobalIndexToGlobalGridPos(-5), (Vector2Int{-1, -1}));
    EXPECT_EQ(MapUtils::GlobalIndexToGlobalGridPos(3602), (Vector2Int{2, 1}));
    EXPECT_EQ(MapUtils::BlockGridPosToGlobalIndex(1, 2, 5), 2401 + 3600 * 1202);
    EXPECT_EQ(MapUtils::GlobalGridPosToBlockGridPos(2399, 3599), (BlockGridPos{7, 1199, 1199}));
    EXPECT_EQ(MapUtils::GlobalGridPosToBlockGridPos(-1, 0), (BlockGridPos{0, -1, 0}));
    EXPECT_EQ(MapUtils::GetParcellevelId(250, 199), 14);
    EXPECT_EQ(MapUtils::GetFieldId(2, -1), 0x2FFFF);
    for (const auto [x, y, ring] : {std::array{600, 600, 1}, {650, 600, 1}, {651, 600, 2}, {600, 449, 3}, {0, 0, 7}}) {
        EXPECT_EQ(MapUtils::GetLandCircle(x, y), ring);
    }
    ClientConfig::serverId = 12;
    EXPECT_EQ(MapUtils::GetSpaceCoordinateString(4, 5, 6), "# 12 X 5  Y 6");
    EXPECT_EQ(MapUtils::GetMapBlockCoordinateString(1205, 2406), "X:5   Y:6");
    EXPECT_THAT(MapUtils::MapProxySort2({5, 1, -1, 3}, {0, 0, 0, 0}, 0, 0), ElementsAre(1, 2, 3, 0));

    MapPlaceConfig::mapBlockGridWidth = 0;
    EXPECT_THROW(MapUtils::GetGlobalGridPosBlockIndex(1, 1), std::domain_error);
}

TEST_F(LayoutTest, TheWorldIsMirroredAndThePlaneIsNot) {
    EXPECT_EQ(MapUtils::GlobalGridPosToWorldPos(10, 10, {3, 3}), (Vector3{-11.5, 11.5, 0}));
    EXPECT_EQ(MapUtils::GlobalGridPosToWorldPos(10, 10, {2, 2}), (Vector3{-11, 11.5, 0}));
    EXPECT_EQ(MapUtils::BlockPosToWorldPos(1, {0, 3, 7}), (Vector3{-1200, 3, 7}));

    MapUtils::userMapCityX = MapUtils::userMapCityY = 1800;
    EXPECT_EQ(MapUtils::GlobalGridPosToWorldPos(1801, 1800), (Vector3{-1.5, 0.5, 0}));
    EXPECT_EQ(MapUtils::WorldPosToGlobalGridPos(-0.5, 0.5), (Vector2Int{1800, 1800}));
    EXPECT_EQ(MapUtils::CalculateGridByCameraPos({-2.5, 0.5, 9}, 3), (Vector2Int{1802, 1803}));
    Vector2 middle;
    MapUtils::GlobalGridToPosition(1801, 1800, middle.x, middle.y);
    EXPECT_EQ(middle, (Vector2{1.5, 0.5}));
    EXPECT_EQ(MapUtils::GlobalGridToPosition(1801, 1800), (Vector3{1, 0, 0}));
    EXPECT_EQ(MapUtils::GlobalToPosition(1801.25, 1800), (Vector3{1.75, 0.5, 0}));

    const auto element = MakeRef<TestElement>(0, middle);
    QuadtreeNodeGizmos::Initialise(*element);
    QuadtreeNodeGizmos::Update();
    ASSERT_EQ(engine::Draw::Lines().size(), 4u);
    EXPECT_EQ(engine::Draw::Lines()[0].from, (Vector3{-1, 0, 0}));
    EXPECT_EQ(engine::Draw::Lines()[1].to, (Vector3{-2, 1, 0}));
}

TEST_F(LayoutTest, ACellIsFoundUnderItsPlaceOnTheScreen) {
    SceneObject* eye = engine::World::Create("LogicMainCamera");
    eye->transform->SetParent(engine::World::Create("CameraContainer")->transform, engine::Keep::LocalPose);
    eye->transform->SetPosition({0, -20, 20});
    eye->transform->LookAt({});
    const engine::Camera& camera = *eye->Add<engine::Camera>();
    MapUtils::userMapCityX = MapUtils::userMapCityY = 600;

    for (const Vector2Int cell : {Vector2Int{600, 600}, {603, 610}, {596, 593}}) {
        const Vector3 pixel = camera.ToScreen(MapUtils::GlobalGridPosToWorldPos(cell.x, cell.y));
        EXPECT_EQ(MapUtils::GetGlobalGridPosFromScreenPos(pixel.XY()), cell);
        EXPECT_TRUE(MapUtils::IsGlobalGridInScreen(cell.x, cell.y, camera));
    }
    EXPECT_FALSE(MapUtils::IsGlobalGridInScreen(640, 600, camera));
    EXPECT_FALSE(MapUtils::IsMapPosInScreen({0, -40, 40}, camera));  // behind it

    EXPECT_FLOAT_EQ(MapUtils::GetMapUIScale(100, 50, 2, 1, 75), 1.5f);
    EXPECT_FLOAT_EQ(MapUtils::GetMapUIScale(10, 0, 3, 1, 5), 2.9f);  // with the first slope
}

TEST_F(LayoutTest, TheBlockFileHasAByteForEachCell) {
    Bytes file(1'440'000, std::byte{'0'});
    file[1201] = std::byte{'3'};
    const std::vector<bool> blocked = MapUtils::ReadMapBytes(file).value();
    EXPECT_EQ(std::ranges::count(blocked, true), 1);
    EXPECT_TRUE(blocked[MapUtils::BlockGridPosToBlockIndex(1, 1)]);
    file.pop_back();
    EXPECT_FALSE(MapUtils::ReadMapBytes(file));
    EXPECT_THAT(log.Lines(), ElementsAre("Map block file is wrong!"));
}

TEST(MapLayout, Directions) {
    struct Case {
        float degrees;
        int ofEight, ofSixteen, hexagonal, animated;
    };
    const Case cases[] = {{0, 2, 4, 2, 2},      {10, 2, 4, 2, 2},    {22.4f, 3, 5, 2, 2}, {22.5f, 3, 5, 2, 3},
                          {29, 3, 5, 2, 3},     {30, 3, 5, 3, 3},    {31, 3, 5, 4, 3},    {80, 4, 8, 4, 4},
                          {90, 4, 8, 4, 4},     {150, 5, 11, 5, 5},  {180, 6, 12, 6, 6},  {190, 6, 12, 6, 6},
                          {200, 7, 13, 6, 6},   {-150, 7, 13, 7, 7}, {-100, 0, 0, 0, 0},  {-90, 0, 0, 0, 0},
                          {-67.5f, 1, 1, 0, 1}, {719, 2, 4, 2, 2}};
    for (const Case& turn : cases) {
        SCOPED_TRACE(turn.degrees);
        const float radians = turn.degrees * engine::DegreesToRadians;
        const Vector2 way = Vector2{std::cos(radians), std::sin(radians)} * 3;
        EXPECT_EQ(MapUtils::GetStateIndex(MapUtils::STATE_TYPE_8, way), turn.ofEight);
        EXPECT_EQ(MapUtils::GetStateIndex(MapUtils::STATE_TYPE_16, way), turn.ofSixteen);
        EXPECT_EQ(MapUtils::GetHexMoveStateIndex(way), turn.hexagonal);
        EXPECT_EQ(Anim2DUtil::GetStateIndex(turn.degrees), turn.animated);
    }
    EXPECT_EQ(MapUtils::GetStateIndex({}), 4);
    EXPECT_EQ(Anim2DUtil::GetStateIndex(-360 * 0x1p80f), 2);
    EXPECT_EQ(MapPlaceConfig::monsterAttackPosMap[2][7], (Vector3{-1, 0.5, 0}));
    EXPECT_EQ(MapUtils::ATTACK_OFFSET_MATRIX_16[4].TransformPoint({1, 0, 0}), (Vector3{0, 1, 0}));
}

TEST(MapLayout, SegmentsMeetAlsoWhereTheyTouch) {
    EXPECT_TRUE(MapUtils::SegmentIntersection({0, 0}, {2, 2}, {0, 2}, {2, 0}));
    EXPECT_TRUE(MapUtils::SegmentIntersection({0, 0}, {1, 0}, {1, 0}, {2, 0}));
    EXPECT_FALSE(MapUtils::SegmentIntersection({0, 0}, {1, 0}, {2, 0}, {3, 0}));
    EXPECT_TRUE(MapUtils::IsRectIntersectionSeg(0, 0, 4, 4, 1, 1, 2, 2));
    EXPECT_TRUE(MapUtils::IsRectIntersectionSeg(0, 0, 4, 4, -1, 2, 1, 2));
    EXPECT_FALSE(MapUtils::IsRectIntersectionSeg(0, 0, 4, 4, -2, 1, 1, -2));
}

TEST(MapLayout, RingsAndLines) {
    std::vector<int> cells{-7};
    for (const auto [x, y, circle, count] :
         {std::array{600, 600, 1, 0}, {600, 600, 2, 8}, {600, 600, 3, 24}, {1199, 0, 3, 8}}) {
        MapUtils::QueryGridsIndexAroundTarget(2, x, y, circle, cells);
        EXPECT_EQ(std::ssize(cells), count);
        EXPECT_EQ(std::ranges::count(cells, -1), 0);
    }
    cells = {3602};
    MapUtils::GetPoints(0, 0, 3, 1, cells);
    EXPECT_THAT(cells, ElementsAre(3602, 0, 3601, 3603));
}

}  // namespace
}  // namespace game
