#include "config/tables/city/CitizenTables.h"

#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(CitizenTables, DerivesASoldiersFields) {
    LoadTables("[Soldier_QRV]\n id=1 type=4 asset=a/b/c needResource=6.9:1|7:20|6:100.5 fx=3|4  id=2 type=5 asset=a/b");
    const SoldierMeta &full = *SoldierMeta::Get(1), &bare = *SoldierMeta::Get(2);
    EXPECT_EQ(full.previewAssetPath, "UITexture/SoldierPreview/b");
    EXPECT_THAT(std::tie(full.sortType, full.fx, full.needResourceMap),
                FieldsAre(SoliderCaijiSortType::Vehicle, ElementsAre(3, 4),
                          Optional(ElementsAre(Pair(6, 100.5f), Pair(7, 20)))));
    EXPECT_THAT(std::tie(bare.sortType, bare.fx, bare.needResourceMap),
                FieldsAre(SoliderCaijiSortType{}, ElementsAre(0, 0), std::nullopt));
    EXPECT_THAT(full.AddNeedResource({{6, 1}}, "7|2"), ElementsAre(Pair(6, 1), Pair(7, 2)));
    EXPECT_THAT(full.AddNeedResource({}, "7|2|3"), IsEmpty());
}

TEST(CitizenTables, FindsSoldiersAlsoAfterAReload) {
    for (int load = 0; load < 2; ++load) {
        LoadTables(R"([Soldier_QRV]
            id=1 asset=a/b type=1 era=3 unlockBuild=g|5
            id=2 asset=a/b type=1 era=1 unlockBuild=g|x
            id=3 asset=a/b type=1 era=3 unlockBuild=g|15
            id=4 asset=a/b type=1 era=2 unlockBuild=g|5
            id=5 asset=a/b type=2 era=9)");
    }
    EXPECT_THAT(Ids(SoldierMeta::GetSoldiersByCategory(1).value()), ElementsAre("1", "2", "3", "4"));
    EXPECT_EQ(SoldierMeta::GetMaxLevelData(SoldierMeta::Get(2)), SoldierMeta::Get(1));
    EXPECT_EQ(SoldierMeta::GetPreLevelSoldier(SoldierMeta::Get(3)), SoldierMeta::Get(4));
    EXPECT_EQ(SoldierMeta::GetPreLevelSoldier(SoldierMeta::Get(5)), nullptr);
    EXPECT_EQ(SoldierMeta::GetUnlockSoldierByBuildingLevel("g", 5), SoldierMeta::Get(4));
    EXPECT_THAT(SoldierMeta::GetNextLevelSoldierNeedBuildingLevel("g", 5), FieldsAre(SoldierMeta::Get(3), 15));
    EXPECT_THAT(SoldierMeta::GetNextLevelSoldierNeedBuildingLevel("g", 15), FieldsAre(nullptr, 0));
    EXPECT_THAT(Ids(SoldierMeta::GenerateSoldierMetaList("g")), ElementsAre("3", "2", "4"));
}

TEST(CitizenTables, IndexesJobsByBuildingGroup) {
    LoadTables(R"([Job_QRV]
        id=30 unlockBuildingGroupID=7 stationUnlockCondition2=2 heroExtraProperty=0
        id=31 unlockBuildingGroupID=8 stationUnlockCondition=1001|4 stationShowCondition=2 heroExtraProperty=p|v
        id=40 unlockBuildingGroupID=8 stationUnlockCondition=1002|9
        id=41 unlockBuildingGroupID=9)");
    const JobMeta& job = *JobMeta::GetJobByGroupId("8");
    EXPECT_THAT(std::tie(job.id, job.stationShowCondition, job.heroExtraPropertyID, job.heroExtraPropertyValue),
                FieldsAre("31", 4, "p", "v"));
    EXPECT_THAT(JobMeta::GetBuildingJobUnlockCondition("8"), FieldsAre("1001", 4));
    EXPECT_THAT(JobMeta::GetBuildingJobUnlockCondition("7"), FieldsAre("", -1));
    for (const auto& [group, level] : {std::pair{"7", 2}, {"8", 4}, {"1", -1}})
        EXPECT_EQ(JobMeta::GetJobUnlockLevel(group), level);
    EXPECT_EQ(JobMeta::GetType(8), 31);
    EXPECT_EQ(JobMeta::GetWorkTypeByGroupId("8"), 31);
    EXPECT_EQ(JobMeta::GetGroupIdByWorkType(40), "8");
    EXPECT_THAT(JobMeta::ExploreCampGroupIdList(), ElementsAre("8", "8"));
}

TEST(CitizenTables, ReadsBehaviours) {
    LoadTables("[BehaviorCollect]\n id=1 sequence=1;2;3\n[BehaviorPriority]\n id=1 idleSleep=21|23");
    EXPECT_THAT(BehaviorCollectMeta::Get(1)->workTypeList, Optional(ElementsAre(1, 2, 3)));
    const BehaviorPriorityMeta& day = *BehaviorPriorityMeta::Get(1);
    EXPECT_THAT(std::tie(day.idleEatStart, day.idleEatEnd, day.idleSleepStart, day.idleSleepEnd),
                FieldsAre(0, 0, 21, 23));
}

TEST(CitizenTables, RefusesBadRows) {
    for (const char* table : {
             "[Soldier_QRV]\n id=1 asset=a",
             "[Soldier_QRV]\n id=1 asset=a/b unlockBuild=g",
             "[Soldier_QRV]\n id=1 asset=a/b needResource=6:1|7",
             "[Soldier_QRV]\n id=1 asset=a/b needResource=1e20:1",
             "[Job_QRV]\n id=1",
             "[Job_QRV]\n id=1 unlockBuildingGroupID=7 heroExtraProperty=10",
             "[Job_QRV]\n id=1 unlockBuildingGroupID=7 stationUnlockCondition=7|x",
             "[BehaviorCollect]\n id=1 sequence=1|2",
             "[BehaviorPriority]\n id=1 idleEat=5",
         }) {
        EXPECT_THAT([&] { LoadTables(table); }, ThrowsMessage<std::runtime_error>(HasSubstr("Meta id 1"))) << table;
    }
}

}  // namespace
}  // namespace game
