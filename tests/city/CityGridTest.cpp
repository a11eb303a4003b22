#include "city/CityFixture.h"
#include "city/grid/SelfCity.h"
#include "map/framework/layout/MapUtils.h"
#include "support/Tables.h"

namespace game {
namespace {

using CityGridTest = CityFixture;

TEST_F(CityGridTest, TilesHaveTheirIndexAndTheirArea) {
    struct Case {
        Vector2Int tile;
        int index, area;
        bool playable;
    };
    for (const Case& each : {Case{{2, 2}, 138, 0, true},
                             {{9, 9}, 621, 0, true},
                             {{10, 2}, 146, 1, true},
                             {{2, 10}, 682, 8, true},
                             {{65, 65}, 4485, 63, true},
                             {{0, 0}, 0, 0, false},
                             {{66, 2}, 202, 8, false},
                             {{67, 67}, 4623, 72, false},
                             {{68, 0}, 68, 8, false},
                             {{-1, 5}, -1, 0, false}}) {
        const auto [x, y] = each.tile;
        EXPECT_EQ(CityUtils::CityGridPosToIndex(x, y), each.index);
        EXPECT_EQ(CityUtils::GetUnlockStringIdByCoordinate(x, y), std::to_string(each.area)) << each.index;
        EXPECT_EQ(CityUtils::PositonInCityRange(x, y), each.playable) << each.index;
    }
    EXPECT_EQ(CityUtils::UnlockIdToCoordinate(63), Vector2Int(58, 58));
    EXPECT_EQ(CityUtils::UnlockIdToAreaCoord(13), Vector2Int(5, 1));
    EXPECT_EQ(CityUtils::GetClientEntityId(5, 3), 24581);

    CityConst::UNLOCK_AREA_SIZE = 0;
    EXPECT_THROW(CityUtils::GetUnlockIntIdByCoordinate(5, 5), std::domain_error);
}

TEST_F(CityGridTest, NeighboursEndAtTheRim) {
    const int cases[][3] = {{4, 7, -1}, {2, 60, -1}, {6, 3, -1}, {1, 8, -1}, {3, 0, 9},   {5, 8, 1},
                            {9, 5, -1}, {0, 5, -1},  {8, 9, 8},  {7, 9, 0},  {4, -1, -1}, {6, 64, -1}};
    for (const auto& [direction, area, neighbour] : cases) {
        EXPECT_EQ(CityUtils::GetCityUnlockAreaNeighbour(direction, area), neighbour) << direction << " of " << area;
    }
    EXPECT_EQ(CityUtils::GetNextRoadDirection({5, 5}, {4, 5}), 8);
    EXPECT_EQ(CityUtils::GetNextRoadDirection({5, 5}, {5, 6}), 2);
    EXPECT_EQ(CityUtils::GetNextRoadDirection({5, 5}, {6, 6}), 0);
}

TEST_F(CityGridTest, EveryTileComesBackFromTheWorld) {
    MapUtils::userMapCityX = MapUtils::userMapCityY = cityCell;
    const Vector3 pivot = MapUtils::GlobalGridPosToWorldPos(601, 599) + Vector3{0, -0.4808326f, 0};
    for (int index = 0; index < 68 * 68; ++index) {
        const auto [x, y] = CityUtils::IndexToCityGridPos(index);
        const Vector3 corner = pivot + Quaternion::Euler(0, 180, 45) * Vector3{0.01f * x, 0.01f * y, 0};
        ASSERT_EQ(CityUtils::CityGridPosToWorldPos(x, y, 601, 599), corner);
        ASSERT_EQ(CityUtils::ToQuadtreePosition(x, y, 601, 599), Vector3(-corner.x, corner.y, 0));

        const Vector3 local = CityUtils::CityGridPosToLocalPos(x + 0.6f, y + 0.4f, 0);
        const Vector3 world = CityUtils::CityFloatGridPosToWorldPos(local.x, local.y, 601, 599);
        ASSERT_EQ(CityUtils::WorldPostoCityGridPos(world, 601, 599), Vector2Int(x, y));
        ASSERT_EQ(CityUtils::CityNearLocalPosToGridPos(local.x, local.y), Vector2Int(x + 1, y));
    }
}

TEST_F(CityGridTest, TheFogsThreeFormsAgree) {
    const Vector4 expected{0.2f, 0.2f, 0.2f, 0.6f};
    EXPECT_EQ(CityUtils::CityGridPosToFogTilingOffset(10, 26, 0.08f, 0.08f), expected);
    EXPECT_EQ(CityUtils::CityGridPosToFogTilingOffset(14.0f, 30.0f, 4.0f, 4.0f), expected);
    EXPECT_EQ(CityUtils::CityGridPosToFogTilingOffset(14, 30, 4), expected);
}

TEST_F(CityGridTest, LandsAreOrderedByStateGroupAndLevel) {
    const auto land = [](bool unlocked, std::string group, int level, std::string id = "") {
        const auto made = MakeRef<MapLandVO>();
        made->unlocked = unlocked, made->groupId = std::move(group), made->level = level, made->metaId = std::move(id);
        return made;
    };
    const auto open = land(true, "2", 9), shut = land(false, "1", 1), next = land(true, "10", 3),
               bare = land(true, "", 3);
    EXPECT_EQ(CityUtils::LandComparison(*open, *shut), -1);
    EXPECT_EQ(CityUtils::LandComparison(*open, *next), -1) << "groups are numbers";
    EXPECT_EQ(CityUtils::LandComparison(*open, *bare), 6);

    const auto farm = land(true, "", 3, "1010");
    EXPECT_EQ(CityUtils::WorkQueueGuideBuildingCom(*open, *farm), 6);
    EXPECT_EQ(CityUtils::WorkQueueGuideBuildingCom(*farm, *bare), 1010);
}

TEST_F(CityGridTest, OnlyAStoredOneIsTrue) {
    EXPECT_TRUE(CityUtils::GetCityPrefs("7", "10001", true));
    CityUtils::SetCityPrefs("7", "10001", 2);
    EXPECT_FALSE(CityUtils::GetCityPrefs("7", "10001", true));
}

TEST_F(CityGridTest, TheNextAreaIsTheFirstOfTheFollowingOrder) {
    support::LoadTables("[Innermap_QRV]\n id=27 order=1  id=35 order=2  id=28 order=2");
    EXPECT_EQ(SelfCityDataBrdige::DesignateNextUnLockMetaID(), "");
    SelfCityDataBrdige::lastUnlockArea = InnermapMeta::Get("27");
    EXPECT_EQ(SelfCityDataBrdige::DesignateNextUnLockMetaID(), "35");
    SelfCityDataBrdige::lastUnlockArea = InnermapMeta::Get("28");
    EXPECT_EQ(SelfCityDataBrdige::DesignateNextUnLockMetaID(), "");
}

}  // namespace
}  // namespace game
