#include "config/tables/city/CityTables.h"
#include "config/tables/city/CoverTables.h"
#include "config/tables/city/PolicyTables.h"
#include "engine/core/Random.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(CityTables, AQueueFindsItsBuildingInEachFormOfCondition) {
    LoadTables(R"([CityWorkQueue_QRV]
        id=1 type=1 condition=1:10002|2:5   id=2 type=2 condition=1|10040   id=3 type=3 condition=2|10040
        id=4 type=4 condition=1:1008101     id=5 type=5 condition=1:1000901 id=6 type=6 condition=1:a|1:b
        id=7 type=7 condition=2:9           id=8 type=8 condition=1
        id=9 type=1 condition=1|10040 queueIcon=late   id=31 type=31 condition=2:1   id=34 type=34 condition=2:1
        [Building_QRV]
        id=1008101 group=10081  id=1000901 group=10009)");

    const struct {
        int type;
        std::string registered, groupID;
    } cases[] = {{1, "10002", "10002"},   {2, "10040", "10040"}, {3, "", ""}, {4, "10081", "10081"},
                 {5, "1000901", "10009"}, {6, "a", "b"},         {7, "", ""}, {8, "", ""}};
    for (const auto& [type, registered, groupID] : cases) {
        EXPECT_EQ(CityWorkQueueMeta::GetGroupIdByType(type), registered) << type;
        EXPECT_EQ(CityWorkQueueMeta::GetTypeByGroupId(registered), registered.empty() ? 0 : type);
        EXPECT_EQ(CityWorkQueueMeta::Get(type)->groupID, groupID) << type;
    }
    EXPECT_EQ(CityWorkQueueMeta::GetIDByType(1), "1");
    EXPECT_EQ(CityWorkQueueMeta::GetQueueIconByType(1), "");
    EXPECT_THAT(CityWorkQueueMeta::exploreList(), ElementsAre(Pair(CityWorkType::Explore1, "2:1")));

    EXPECT_THAT(LoadTables("[CityWorkQueue_QRV]\n id=1 type=1 condition=1:404"), Contains(HasSubstr("1:404")));
    EXPECT_EQ(CityWorkQueueMeta::GetIdByGroupId("10002"), "");
}

TEST(CityTables, CoversHaveLimitsAndOnlyThoseOfBuildingsAreIndexed) {
    LoadTables(R"([Cover_QRV]
        id=1 event=2 value=a region=r x=3 y=2 buildingModel=ruin plotlimit=2|10005 levelupLimit=10001|5,7,10002|3
        id=2 event=2 value=b region=r x=-1 plotlimit=1
        id=3 event=1 value=a region=r x=4 plotlimit=0
        id=4 event=2 value=c plotlimit=1|2|3)");

    EXPECT_THAT(Ids(CoverMeta::GetBuildingCoversByRegion("r").value()), ElementsAre("1", "2"));
    EXPECT_FALSE(CoverMeta::GetBuildingCoversByRegion(""));
    EXPECT_EQ(CoverMeta::IsBuildingUseCoverModel("a", 139), "ruin");
    EXPECT_FALSE(CoverMeta::IsBuildingUseCoverModel("b", 139) || CoverMeta::IsBuildingUseCoverModel("a", 4));
    EXPECT_EQ(CoverMeta::Get(2)->index(), -1);
    EXPECT_THAT(CoverMeta::Get(1)->preBuilding(), ElementsAre(Pair("10001", 5), Pair("10002", 3)));
    EXPECT_THAT(CoverMeta::Get(1)->limit(), Optional(FieldsAre(PoltLimitType::BuildingGroup, "10005")));
    EXPECT_THAT(CoverMeta::Get(2)->limit(), Optional(FieldsAre(PoltLimitType::Forbidden, "")));
    EXPECT_FALSE(CoverMeta::Get(3)->limit());
    EXPECT_THROW(CoverMeta::Get(4)->limit(), std::runtime_error);
}

TEST(CityTables, ReadsEvents) {
    LoadTables(R"([EventCover_QRV]
        id=1 eventType=1:a|x:a|3|2:b
        [Eventtable_QRV]
        id=1 type=2001 model=a ResourcesPerSecond=1|30,2|40   id=2 type=2001   id=3 type=100   id=4 type=100)");

    EXPECT_THAT(EventCoverMeta::Get(1)->listEventTypeInfo, ElementsAre(FieldsAre(1, "a"), FieldsAre(2, "b")));
    EXPECT_EQ(EventtableMeta::Get(1)->produceSpeed(), 30);
    EXPECT_EQ(EventtableMeta::Get(2)->produceSpeed(), -1);
    EXPECT_EQ(EventtableMeta::Get(2)->resources, -1);
    EXPECT_THAT(EventtableMeta::monsters(), ElementsAre("1"));
    EXPECT_EQ(EventtableMeta::unlockSign()->id, "4");
}

TEST(CityTables, DrawsFromAllModelsAndAllCommonCitizens) {
    engine::Random::Seed(1);
    LoadTables("[CityLiving]\n id=1 role=2");
    EXPECT_EQ(CitizenMeta::GetRandomMeta(), nullptr);

    std::set<std::string> drawn;
    for (int load = 0; load < 20; ++load) {
        LoadTables("[Eventtable_QRV]\n id=1 model=a|b\n[CityLiving]\n id=1 role=1  id=2 role=2  id=3 role=1");
        drawn.insert({EventtableMeta::Get(1)->model, CitizenMeta::GetRandomMeta()->id});
    }
    EXPECT_THAT(drawn, ElementsAre("1", "3", "a", "b"));
}

TEST(CityTables, ReadsTreatmentsAndIcons) {
    LoadTables(R"([Treatmentcenter_QRV]
        id=1 pic=5:1|6|7:2 word=a:b   id=2 word=a
        [CityFashionIcon]
        id=1 bigPicture=a smallPicture=old   id=2 bigPicture=a smallPicture=new   id=3 bigPicture=b   id=4 smallPicture=x)");

    EXPECT_THAT(Treatmentcenter_QRVMeta::Get(1)->dicNeedItemInfo, ElementsAre(Pair("5", "1"), Pair("7", "2")));
    EXPECT_THAT(Treatmentcenter_QRVMeta::Get(1)->listWord, ElementsAre("a", "b"));
    EXPECT_THAT(Treatmentcenter_QRVMeta::Get(2)->listWord, IsEmpty());
    EXPECT_EQ(CityFashionIconMeta::GetSmallIcon("a", "usual"), "new");
    for (const char* sprite : {"b", "c", ""}) EXPECT_EQ(CityFashionIconMeta::GetSmallIcon(sprite, "usual"), "usual");
    EXPECT_ANY_THROW(LoadTables("[Treatmentcenter_QRV]\n id=1 pic=5:1|5:2"));
}

TEST(CityTables, IndexesRuins) {
    LoadTables(R"([Rebuild]
        id=1 unlock=1|20 rebuildGroup=g pos=3|2 needResource=6|10,6|20   id=2 unlock=2|20 rebuildGroup=g pos=3
        id=3 unlock=1)");

    EXPECT_THAT(RebuildMeta::GetRebuildMetaIdsByUnlockId("20").value(), ElementsAre("1"));
    EXPECT_EQ(RebuildMeta::GetRebuildMetaByBuildingId("g")->id, "2");
    EXPECT_EQ(RebuildMeta::Get(1)->index, 139);
    EXPECT_THAT(RebuildMeta::Get(1)->needResource, ElementsAre(Pair(6, 10)));
    EXPECT_EQ(RebuildMeta::Get(2)->index, 0);
    EXPECT_EQ(RebuildMeta::Get(2)->newX, -1);
}

TEST(CityTables, FindsAPolicyByTheLevelInItsBuildingsId) {
    LoadTables(R"([PolicyBuilding]
        id=1 policyId=p buildingId=1006501 propertyShow=a|1,b   id=2 policyId=p buildingId=1006510
        id=3 policyId=p buildingId=100651)");

    EXPECT_EQ(PolicyBuildingMeta::GetPolicyBuildingMeta("p", 1)->id, "1");
    EXPECT_EQ(PolicyBuildingMeta::GetPolicyBuildingMeta("p", 10)->id, "2");
    EXPECT_EQ(PolicyBuildingMeta::GetPolicyBuildingMeta("q", 1), nullptr);
    EXPECT_THAT(Ids(PolicyBuildingMeta::GetPolicyBuildingsByPolicyID("p").value()), ElementsAre("1", "2"));
    EXPECT_THAT(PolicyBuildingMeta::Get(1)->propertyShowMap, ElementsAre(Pair("a", "1")));
    EXPECT_ANY_THROW(LoadTables("[PolicyBuilding]\n id=1 buildingId=10065"));
}

}  // namespace
}  // namespace game
