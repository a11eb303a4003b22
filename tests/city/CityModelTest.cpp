#include "city/CityFixture.h"
#include "city/model/MapCityVOLocal.h"
#include "support/Tables.h"

#include <random>

namespace game {
namespace {

using testing::ElementsAre;

class CityModelTest : public CityFixture {
protected:
    Ref<MapLandVO> Add(std::string group, int level, std::string rebuildId = {}) {
        const auto land = MakeRef<MapLandVO>();
        land->isSelf = true;
        land->groupId = std::move(group);
        land->level = level;
        land->isRebuildBuilding = !rebuildId.empty();
        land->rebuildId = std::move(rebuildId);
        land->buildingId = ++_lastId;
        Report(land, StatisticUpdateOp::ADD);
        return land;
    }
    void Report(const Ref<MapLandVO>& land, int op) { statistics.RefreshBuildingStatistics(land.Get(), op); }

    BuildingStatisticsInfo& statistics = BuildingStatisticsInfo::instance();

private:
    int _lastId = 0;
};

TEST_F(CityModelTest, ABuildingEntersTheTreeAndAnEventWaits) {
    const auto building = MakeRef<MapLandVO>(), event = MakeRef<MapLandVO>();
    building->UpdateFrom(10, 20, cityCell, cityCell, 3, 51, 1, "none", 77);
    EXPECT_EQ(std::tuple(building->centerX, building->centerY, building->index()), std::tuple(11, 21, 1370));
    EXPECT_FLOAT_EQ(building->width(), 3 / 68.0f);
    EXPECT_EQ(building->displayData().signature(), 77);
    EXPECT_EQ(building->displayData().context().If<MapLandVO>(), building.Get());

    event->UpdateFrom(5, 7, cityCell, cityCell, 1, 1, "", "none", 63, 3, "3", 0);
    EXPECT_EQ(event->identity, 25057);
    EXPECT_EQ(event->displayData().type, 0);
    Settle();
    EXPECT_TRUE(building->IsAttached());
}

TEST_F(CityModelTest, ALandReportsRealChangesAndIsMostlyResetByRecycling) {
    const auto land = MakeRef<MapLandVO>();
    Listen(*land);
    land->set_connectivity(true);
    land->set_connectivity(true);
    land->set_addOutLine(false);
    Step();
    EXPECT_THAT(changes, ElementsAre("BuildingConnectivityChange"));

    land->SetWorkersVO("a", 3);
    land->SetWorkersVO("a", 5);
    EXPECT_EQ(land->GetWorkIdByType(3), "a");
    EXPECT_FALSE(land->HasWorker(5));

    land->innermapOrder = land->buildingProduceCurrency = 4;
    land->Recycle();
    EXPECT_EQ(std::tuple(land->innermapOrder, land->buildingProduceCurrency, land->identity), std::tuple(4, -1, -1));
    EXPECT_FALSE(land->HasWorker() || land->connectivity());
    EXPECT_EQ(land->worldPosition, Vector3(0, 0, -1000));
}

TEST_F(CityModelTest, TheWayBackIsKeptByItsEndAndNoRingOutlivesItsHolders) {
    const auto start = MakeRef<CityTileNode>(0, 0, Vector3());
    Ref<CityTileNode> end = start;
    for (int x = 1; x < 4; ++x) {
        const auto next = MakeRef<CityTileNode>(x, 0, Vector3());
        next->SetParent(end.Get());
        end = next;
    }
    EXPECT_EQ(end->Parent()->Parent()->Parent(), start);

    // The same tiles the other way round.
    const Weak<CityTileNode> middle = end->Parent();
    start->SetParent(middle);
    middle->SetParent(end.Get());
    end = nullptr;
    EXPECT_EQ(start->Parent()->Parent()->X, 3);
    start->SetParent(start.Get());
    EXPECT_FALSE(middle);

    CityTileVO::Map tiles = CityTileVO::InitMapCityTiles();
    const Ref<CityTileVO> goal = tiles[1][0];
    goal->SetParent(tiles[0][0].Get());
    tiles.clear();
    EXPECT_EQ(goal->Parent()->index, 0);
}

TEST_F(CityModelTest, TheFirstConditionOfATypeStays) {
    struct Condition : BaseComponentConfig {
        bool IsCompleted() override { return host; }
        void Recycle() override {}
        void Reset(MapElement* node) override { host = node; }
        MapElement* host = nullptr;
    };
    const auto land = MakeRef<MapLandVO>();
    const auto first = MakeRef<Condition>(), second = MakeRef<Condition>();
    for (Condition* condition : {first.Get(), second.Get(), (Condition*)nullptr}) land->AddCondition(condition);
    EXPECT_TRUE(land->IsCompConditionComplete(0, false));
    EXPECT_FALSE(land->IsCompConditionComplete(1, false) || second->host);
    EXPECT_THAT(log.Lines(), ElementsAre(" null "));
}

TEST_F(CityModelTest, TilesAnswerWithinTheBorderUntilTheCityIsRecycled) {
    const auto city = MakeRef<MapCityVOLocal>();
    EXPECT_FALSE(city->GetMapLand(10, 10));
    city->InitCityTileMap();
    EXPECT_EQ(city->tileMap[67][67]->areaId, "72");

    const auto tree = MakeRef<MapLandVO>();
    city->tileMap[1][10]->refNode = city->tileMap[2][10]->refNode = tree;
    EXPECT_EQ(city->GetMapLand(2, 10), tree.Get());
    EXPECT_FALSE(city->GetMapLand(1, 10) || city->GetBuilding(2, 10) || city->HasBuilding("10091"));

    city->roads.Add(1, tree);
    city->SetIntProperty("a", 5);
    city->OnRecycle();
    EXPECT_TRUE(city->HasBuilding("10091"));
    EXPECT_FALSE(city->GetMapLand(2, 10));
    EXPECT_EQ(city->GetIntProperty("a", 7), 7);
}

// Removed lands are added again, and now and then all is reset.
TEST_F(CityModelTest, StatisticsEqualAPlainRecount) {
    std::mt19937 random(3);
    std::vector<Ref<MapLandVO>> lands, standing;
    for (int i = 0; i < 12; ++i) standing.insert(standing.begin(), lands.emplace_back(Add("7", 1)));
    for (int turn = 1; turn < 3000; ++turn) {
        const Ref<MapLandVO> land = lands[random() % lands.size()];
        if (turn % 500 == 0) {
            statistics.Reset();
            standing.clear();
        } else if (!std::ranges::count(standing, land)) {
            land->level = random() % 20 + 1;
            standing.insert(standing.begin(), land);
            Report(land, StatisticUpdateOp::ADD);
        } else if (random() % 2) {
            ++land->level;
            Report(land, StatisticUpdateOp::UPDATE_LEVEL);
        } else {
            std::erase(standing, land);
            Report(land, StatisticUpdateOp::REMOVE);
        }
        if (random() % 3) continue;  // so that marks pile up

        int highest = 0, lowest = std::numeric_limits<int>::max();
        for (const auto& each : standing) {
            highest = std::max(highest, each->level);
            lowest = std::min(lowest, each->level);
        }
        ASSERT_EQ(statistics.GetBuildingsByGroupId("7", true), standing);
        ASSERT_EQ(statistics.GetBuildingCount("7"), std::ssize(standing));
        ASSERT_EQ(statistics.GetBuildingMaxLevel("7"), highest);
        ASSERT_EQ(statistics.GetBuildingMinLevel("7"), lowest);
    }
}

TEST_F(CityModelTest, ARecountPassesOverRebuildLandsAndRoadsNeverCount) {
    const auto older = Add("7", 2), newer = Add("7", 2), low = Add("7", 1), ruin = Add("7", 9, "ruin");
    EXPECT_EQ(statistics.GetBuildingMaxLevel("7"), 9);
    Report(low, StatisticUpdateOp::REMOVE);
    EXPECT_EQ(statistics.GetMaxLevelBuilding("7"), newer.Get());
    EXPECT_THAT(statistics.GetBuildingLandIds("7", false), ElementsAre(2, 1));

    newer->Recycle();
    EXPECT_THAT(statistics.GetBuildingLandIds("7", true), ElementsAre(4, 1));

    Add("10091", 1);
    EXPECT_EQ(statistics.GetBuildingCount("10091"), 0);
    EXPECT_EQ(statistics.GetBuildingMaxLevel("10091"), std::numeric_limits<int>::min());
    EXPECT_EQ(statistics.GetBuildingMinLevel("8"), -1);
}

TEST_F(CityModelTest, LimitsFollowTheHallOnceTheyAreMarked) {
    support::LoadTables(R"([Building_QRV]
        id=101 group=1 level=1 newBuilding=2:1|3:1
        id=102 group=1 level=2 newBuilding=2:2
        [BuildingType]
        id=1 type=1  id=2 type=2  id=3 type=4)");
    const auto hall = Add("1", 1);
    Add("2", 1);
    EXPECT_EQ(statistics.GetBuildingBuildLimit("2"), 0);
    Report(hall, StatisticUpdateOp::INIT_OTHER_BUILDING_LIMIT);
    EXPECT_EQ(statistics.GetBuildingBuildLimit("2"), 1);
    EXPECT_EQ(statistics.GetCategoryUnlockBuildCount(2), 1);
    EXPECT_EQ(statistics.GetTotalCategoryRedPoint(), 0);  // group 3 may be built, but its category is closed

    hall->level = 2;
    Report(hall, StatisticUpdateOp::UPDATE_LEVEL);
    EXPECT_EQ(statistics.GetBuildingBuildLimit("2"), 1);
    Report(hall, StatisticUpdateOp::UPDATE_OTHER_BUILDING_LIMIT);
    statistics.SetBuildingGroupExtraLimit("2", 10);
    statistics.AddBuildingTotalLimit("2", 4);
    EXPECT_EQ(statistics.GetBuildingBuildLimit("2"), 13);
    EXPECT_EQ(statistics.GetBuildingMaxBuildLimit("2"), 14);
    EXPECT_EQ(statistics.GetTotalCategoryRedPoint(), 1);

    statistics.Reset();
    EXPECT_EQ(statistics.GetBuildingBuildLimit("2") + statistics.GetTotalCategoryRedPoint(), 0);
}

}  // namespace
}  // namespace game
