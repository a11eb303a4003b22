#include "config/ConfigTypes.h"
#include "config/tables/city/BuildingTables.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

using Requirement = BuildingMeta::Requirement;

TEST(BuildingTables, TheFirstRowOfAGroupAndOfALevelHolds) {
    SetTexts("first = First\nsecond = Second");
    LoadTables(R"([Building_QRV]
        id=3 group=a level=3 name=first depotType=6
        id=1 group=a level=1 name=second depotType=7 power=10 icon=hut
        id=2 group=a level=2
        id=9 group=a level=1 power=99 harvestNum=4
        id=4 group=b level=1 depotType=6 levelLimit=5)");

    EXPECT_EQ(BuildingMeta::GetBuildingMinLevel("a"), 1);
    EXPECT_EQ(BuildingMeta::GetBuildingMaxLevel("a"), 3);
    EXPECT_EQ(BuildingMeta::GetBuildingMaxLevel("c"), -1);
    EXPECT_EQ(BuildingMeta::GetMeta("a", 1)->id, "1");
    EXPECT_FALSE(BuildingMeta::HasMeta("a", 4));
    EXPECT_EQ(BuildingMeta::Get(9)->power(), 10);
    EXPECT_EQ(BuildingMeta::Get(9)->harvestNum, 4);
    EXPECT_EQ(BuildingMeta::Get(1)->name(), "Second");
    EXPECT_EQ(BuildingMeta::Get(1)->assetPreview(), "Serialized/BuildingPreview/hut");
    EXPECT_EQ(BuildingMeta::Get(2)->assetPreview(), "");
    EXPECT_EQ(BuildingMeta::Get(2)->levelLimit(), 1);
    EXPECT_EQ(BuildingMeta::GroupMeta::GetMeta("a")->name, "First");
    EXPECT_THAT(BuildingMeta::GetBuildingGroupIdEnumerator(), ElementsAre("a", "b"));
    EXPECT_THAT(BuildingMeta::GetStoreHouseByCurrency(6).value(), ElementsAre("a", "b"));
    EXPECT_FALSE(BuildingMeta::GetStoreHouseByCurrency(7));
}

TEST(BuildingTables, TellsWhatUnlocksWhichCopy) {
    LoadTables(R"([Building_QRV]
        id=1 group=hall level=1 newBuilding=x:1
        id=5 group=hall level=5 newBuilding=y:1|x:2
        id=7 group=lab level=7 newBuilding=x:1
        id=8 group=lab level=5 newBuilding=x:9)");

    for (const auto& [copy, level] : {std::pair(-1, -1), {0, 1}, {1, 5}, {2, 5}, {3, 7}, {4, -1}}) {
        EXPECT_EQ(BuildingMeta::GetBuildingUnlockConditionLevel("x", copy),
                  (Requirement{level, level < 0 ? "" : "hall"}))
            << copy;
    }
    EXPECT_EQ(BuildingMeta::GetMaxBuildLimitFromMeta("x"), 4);
    EXPECT_EQ(BuildingMeta::GetUnlockCityHallLevel("y"), 5);
    EXPECT_EQ(BuildingMeta::GetFirstTimeUnlockCondition("x"), (Requirement{1, "hall"}));
    EXPECT_EQ(BuildingMeta::GetFirstTimeUnlockCondition("10001"), (Requirement{0, "10001"}));
    EXPECT_EQ(BuildingMeta::GetFirstTimeUnlockCondition("z"), Requirement());
    EXPECT_THAT(BuildingMeta::GetHistoryUnlockBuildings("hall", INT32_MAX),
                ElementsAre(FieldsAre("x", 1), FieldsAre("y", 1)));
    EXPECT_THAT(BuildingMeta::GetHistoryUnlockBuildings("hall", 4), ElementsAre(FieldsAre("x", 1)));
    EXPECT_FALSE(BuildingMeta::GetUnlockBuildings("hall", 2));

    const LogCapture log;
    EXPECT_EQ(BuildingMeta::GetBuildingUnlockConditionLevel("", 0), Requirement());
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("groupId")));
}

TEST(BuildingTables, ParsesTheListsOfALevel) {
    LoadTables(R"([Property_QRV]
        id=1001  id=1002
        [Building_QRV]
        id=1 group=a level=1 cost=6|100,7|50,6|30,8 needResource=6:100||6:5000000000|7:20|6:1:2 needItem=i|2,j,i|3
             defaultBuildPosition=10,12|5|20,22 property=1001:0.5|1002:3:7 condition=hall:3|lab:1
        id=2 group=a level=2 condition=hall:3|lab:1
        id=3 group=b level=1 condition=hall:3 cost=6|much)");

    const BuildingMeta& full = *BuildingMeta::Get(1);
    EXPECT_THAT(full.cost(), Optional(ElementsAre(Pair(6, 30), Pair(7, 50))));
    EXPECT_THAT(full.needResourcesMap(), ElementsAre(Pair(6, 5000000100), Pair(7, 20)));
    EXPECT_THAT(full.needItemMap(), Optional(ElementsAre(Pair("i", 5))));
    EXPECT_THAT(full.defaultBuildPos(), Optional(ElementsAre(Vector2Int{10, 12}, Vector2Int{20, 22})));
    EXPECT_EQ(full.TryGetProperty("1002", "7").value().value, 3);
    EXPECT_FALSE(full.TryGetProperty("1002", ""));
    EXPECT_THAT(*full.buildingCondition(), ElementsAre(Pair("hall", 3), Pair("lab", 1)));
    EXPECT_THAT(BuildingMeta::GetPrecondtionUnlockedBuildings("hall", 3).value(), ElementsAre("a", "b"));
    EXPECT_FALSE(BuildingMeta::GetPrecondtionUnlockedBuildings("hall", 2));

    const BuildingMeta& bare = *BuildingMeta::Get(2);
    EXPECT_EQ(bare.buildingCondition(), full.buildingCondition());
    EXPECT_FALSE(bare.cost() || bare.needItemMap() || bare.defaultBuildPos() || bare.properties());
    EXPECT_FALSE(bare.TryGetProperty("1001", ""));
    EXPECT_THROW(BuildingMeta::Get(3)->cost(), std::runtime_error);
}

TEST(BuildingTables, NoLookUpLeadsToARowThatFailed) {
    for (const std::string cell : {"newBuilding=x:1|y", "newBuilding=x:1 condition=hall:high"}) {
        EXPECT_THAT(
            LoadTables("[Building_QRV]\n id=1 group=a level=1  id=2 group=a level=2 " + cell, TableGeneration::Second),
            Not(IsEmpty()));
        EXPECT_TRUE(BuildingMeta::HasMeta("a", 1));
        EXPECT_FALSE(BuildingMeta::HasMeta("a", 2));
        EXPECT_EQ(BuildingMeta::GetBuildLimitByGroupId("x"), nullptr);
    }
}

TEST(BuildingTables, AReloadForgetsTheOldRowsButLeavesThemWhole) {
    LoadTables(R"([Property_QRV]
        id=1001
        [Building_QRV]
        id=1 group=a level=1 newBuilding=x:1 condition=hall:1 depotType=6 property=1001:2)");
    const PropertyVO& shown = BuildingMeta::Get(1)->properties()->at(0);

    LoadTables("[Building_QRV]\n id=2 group=b level=1");
    EXPECT_EQ(shown.value, 2);
    EXPECT_THAT(BuildingMeta::GroupMeta::GetMetaList(), ElementsAre(Field(&BuildingMeta::GroupMeta::id, "b")));
    EXPECT_FALSE(BuildingMeta::HasMeta("a", 1) || BuildingMeta::GetBuildLimitByGroupId("x"));
    EXPECT_FALSE(BuildingMeta::GetPrecondtionUnlockedBuildings("hall", 1) || BuildingMeta::GetStoreHouseByCurrency(6));
    EXPECT_TRUE(BuildingMeta::hasNewBuildingMetas().empty());
}

TEST(BuildingTables, GroupsTypesAndSupplies) {
    LoadTables(R"([BuildingType]
        id=a type=258  id=b type=2
        [BuilderSupplyReward]
        id=1 group=5  id=2 group=4  id=3 group=5)");

    EXPECT_EQ(BuildingTypeMeta::GetBuildingTypeByGroupId("a"), 2);
    EXPECT_EQ(BuildingTypeMeta::GetBuildingTypeByGroupId(""), 0);
    EXPECT_THAT(BuildingTypeMeta::GetGroupsByType(2).value(), ElementsAre("a", "b"));
    EXPECT_THAT(Ids(BuilderSupplyRewardMeta::GetBsRewardInfo()[5]), ElementsAre("1", "3"));
}

TEST(BuildingTables, ScriptsReachTheDefaultCity) {
    LoadDefaultTables();
    AddConfigTypes();
    engine::Domain domain;
    domain.AddListedTypes();
    CompileScript(domain, R"(
        void Run() {
            const BuildingMeta@ hall = BuildingMeta::GetMeta(BuildingMeta::GroupId::City, 2);
            Check(hall is BuildingMeta::GetMeta("1000102") && hall.name() == "City Hall" && hall.level() == 2);
            Check(BuildingMeta::HasMeta("1000102") && !BuildingMeta::HasMeta("10001", 9));
            Check(BuildingMeta::GetBuildingUnlockConditionLevel("10042", 1).level == 3);
            Check(BuildingMeta::GroupMeta::GetMeta("10022").depotType == 6);
            Check(CityWorkQueueMeta::Get(13).groupID == "10009");
            Check(InnermapMeta::GetNextUnlock("27").GetFightPower() == 300);
            Check(DBuildingMeta::IsResourceAllianceBuilding(DBuildingMeta::Get(1201)));
            Check(DBuildingMeta::IsResourceAllianceBuilding(12));
            Check(!DBuildingMeta::IsResourceAllianceBuilding(AllianceBuildingType::AllianceFort));
        })");
    EXPECT_EQ(FailureOf([&] { CallScript(domain, "Run"); }), "");
}

}  // namespace
}  // namespace game
