#include "config/ClientConfig.h"
#include "config/constants/MapPlaceConfig.h"
#include "config/tables/world/CastleTables.h"
#include "config/tables/world/ResourceTables.h"
#include "config/tables/world/WorldMissionTables.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(WorldTables, CastlesOpenByZoneAndCoverCells) {
    LoadTables(R"([CastleOpen]
        id=1 zoneLevels=3;4;5 allianceMoveCondition=10|3   id=2 zoneLevels=4   id=3 zoneLevels=7
        [CastlePosition]
        id=1 castleSize=2|3)");

    EXPECT_EQ(CastleOpenMeta::GetMetaByzoneLevel(4)->id, "1");
    EXPECT_EQ(CastleOpenMeta::GetMetaByzoneLevel(7)->id, "3");
    EXPECT_EQ(CastleOpenMeta::GetMetaByzoneLevel(6), nullptr);
    EXPECT_EQ(CastleOpenMeta::Get(1)->allianceMoveConditionLevel, 10);
    EXPECT_EQ(CastleOpenMeta::Get(1)->allianceMoveConditionNum, 3);
    EXPECT_EQ(CastlePositionMeta::Get(1)->Size(), (Vector2Int{2, 3}));
    EXPECT_THAT(CastlePositionMeta::Get(1)->grids(), SizeIs(6));
}

TEST(WorldTables, AllianceBuildingsNeedTheFundAndProduce) {
    LoadTables(R"([DBuilding]
        id=1 type=14 condition=1|30,2|1|1,2|50000 needResource=200 produceResourceAlliance1=6|1.5
             produceResourceAlliance2=6|2 produceResourceAlliance3=7 produceResourceAlliance5=9|4
        id=2 type=11)");

    using enum DBuilingConditionType;
    const DBuildingMeta* plant = DBuildingMeta::Get(1);
    const DBuildingMeta* tower = DBuildingMeta::Get(2);
    EXPECT_THAT(plant->conditions, ElementsAre(FieldsAre(allianceMemberCount, 30), FieldsAre(alliancePower, 50000),
                                               FieldsAre(allianceFund, 200)));
    EXPECT_THAT(tower->conditions, ElementsAre(FieldsAre(allianceFund, 0)));
    EXPECT_EQ(plant->GetAllianceResourceProduceSpeed(GameCurrencyEnum::Food), 1.5f);
    EXPECT_EQ(plant->GetAllianceResourceProduceSpeed(GameCurrencyEnum::Wood), 0);
    EXPECT_EQ(plant->GetAllianceResourceProduceSpeed(GameCurrencyEnum::Iron), 4);
    EXPECT_EQ(DBuildingMeta::GetResourceBuildingResInfoId(plant), 9);
    EXPECT_TRUE(DBuildingMeta::IsResourceAllianceBuilding(15) && DBuildingMeta::IsDefenseAllianceBuilding(tower));
    EXPECT_FALSE(DBuildingMeta::IsResourceAllianceBuilding(16) || DBuildingMeta::IsDefenseAllianceBuilding(plant));
}

TEST(WorldTables, KingdomBuildingsAreScaledToTheBlock) {
    LoadTables(R"([WorldBuildingBasicInfo]
        id=1 position=600,300 buildingBuff=2   id=2 position=600 buildingBuff=3
        [Buff_QRV]
        id=2 mainType=2 typePara1=1001:0.5
        [Property_QRV]
        id=1001)");
    MapPlaceConfig::mapBlockGridWidth = 601;  // 300.5 goes to the even side
    MapPlaceConfig::mapBlockGridHeight = 600;
    ClientConfig::mapBlockIndex = 7;

    EXPECT_EQ(KingdomBuildingMeta::Get(1)->blockPos(), (Vector2Int{300, 150}));
    EXPECT_EQ(KingdomBuildingMeta::Get(1)->globaGridPos(), (Vector2Int{901, 1350}));
    EXPECT_EQ(KingdomBuildingMeta::Get(2)->blockPos(), Vector2Int());
    EXPECT_THAT(KingdomBuildingMeta::Get(1)->additionProperty(), Optional(SizeIs(1)));
    EXPECT_FALSE(KingdomBuildingMeta::Get(2)->additionProperty());

    MapPlaceConfig::mapBlockGridWidth = MapPlaceConfig::mapBlockGridHeight = 1200;
    ClientConfig::mapBlockIndex = 0;
    EXPECT_EQ(KingdomBuildingMeta::Get(1)->globaGridPos(), (Vector2Int{901, 1350}));
}

TEST(WorldTables, TheFirstResourceThatNamesAGroupWins) {
    LoadTables("[ResInfo_QRV]\n id=6 building=10042  id=7 building=10042  id=8");

    EXPECT_THAT(ResInfo_QRVMeta::GetProduceBuildingGroup(7), Optional(ElementsAre("10042")));
    EXPECT_FALSE(ResInfo_QRVMeta::GetProduceBuildingGroup(8));
    EXPECT_EQ(ResInfo_QRVMeta::GetProduceCurrencyByBuildingGroup("10042"), 6);
    EXPECT_EQ(ResInfoMeta::GetProduceCurrencyByBuildingGroup("10042"), -1);
    EXPECT_EQ(ResInfo_QRVMeta::Get(6)->building, 10042);
}

TEST(WorldTables, ReadsMissionsAndTheirRewards) {
    SetTexts("a = Text");
    LoadTables(R"([WorldMission]
        id=1 prepareTime=90 videoPic=p videoCoord=1,2|3,4|5,6.5 rollingText=a|b
        [WorldMissionStarReward]
        id=1 maxLevel=10 reward=i|1   id=2 maxLevel=30 reward=i|2   id=3 maxLevel=20 reward=i|3
        id=4 maxLevel=10 reward=i|4)");

    const WorldMissionMeta& mission = *WorldMissionMeta::Get(1);
    EXPECT_EQ(mission.prepareTime, 90000);
    EXPECT_THAT(mission.videoParam, FieldsAre(Vector3{1, 2, 0}, Vector3{3, 4, 0}, Vector3{5, 6.5f, 0},
                                              ElementsAre("UITexture/WorldMissionIcon/p")));
    EXPECT_THAT(mission.scrollingTextArray, Optional(ElementsAre("Text", "b")));
    EXPECT_THAT(WorldMissionMeta::GenStarMission(2, "a", "i|5"), FieldsAre(2, 1, "Text", "i", 5));
    EXPECT_THAT(Ids(WorldMissionStarRewardMeta::GetMetaByCityLevel(10).value()), ElementsAre("1", "4"));
    EXPECT_THAT(Ids(WorldMissionStarRewardMeta::GetMetaByCityLevel(15).value()), ElementsAre("2"));
    EXPECT_FALSE(WorldMissionStarRewardMeta::GetMetaByCityLevel(31));
}

TEST(WorldTables, RefusesBadRows) {
    for (const char* table : {
             "[CastleOpen]\n id=1 openDay=1",
             "[CastleOpen]\n id=1 zoneLevels=1;x",
             "[CastleOpen]\n id=1 zoneLevels=1 allianceMoveCondition=10",
             "[DBuilding]\n id=1 size=a|b",
             "[ResInfo_QRV]\n id=6 building=10041|10042",
             "[WorldMission]\n id=1 videoCoord=1,2,3,4,5,6",
             "[WorldMission]\n id=1 videoPic=p videoCoord=1,2,3,4,5",
             "[WorldMission]\n id=1 videoPic=p videoCoord=1,2,3,4,5,6 prepareTime=9223372036854775807",
             "[WorldMissionStarReward]\n id=1 reward=i",
         }) {
        EXPECT_THAT([&] { LoadTables(table); }, ThrowsMessage<std::exception>(HasSubstr("Meta id "))) << table;
    }
}

}  // namespace
}  // namespace game
