#include "config/tables/science/ScienceTables.h"

#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(ScienceTables, FindsLevelsOfTheLastLoad) {
    const std::string rows =
        "\n id=1 group=12 level=1 type=a  id=2 group=12 level=3 type=a  id=3 group=12 level=2  id=4 group=12 level=2  "
        "id=5 group=13 level=-1\n";
    LoadTables("[Science_QRV]\n id=9 group=12 level=9 type=a\n[AllianceTech]\n id=9 group=12 level=9");
    LoadTables("[Science_QRV]" + rows + "[AllianceTech]" + rows);

    EXPECT_EQ(ScienceMeta::GetMaxLevelByGroupId("12"), 3);
    EXPECT_EQ(ScienceMeta::GetMaxLevelByGroupId("13"), -1);
    EXPECT_EQ(ScienceMeta::GetMetaByGroupAndLevel("12", 2)->id, "3");
    EXPECT_EQ(ScienceMeta::GetMetaByGroupAndLevel("12", 9), nullptr);
    EXPECT_EQ(ScienceMeta::getTotalLevelByType("a"), 2);
    EXPECT_EQ(AllianceTechMeta::GetMaxLevelByGroupId("12"), 3);
    EXPECT_EQ(AllianceTechMeta::GetMaxLevelByGroupId("13"), 0);
    EXPECT_EQ(AllianceTechMeta::GetMetaByGroupAndLevel("12", 2)->id, "3");
    EXPECT_EQ(ScienceMeta::GetNameByID("9"), std::nullopt);
    EXPECT_EQ(ScienceMeta::GetTypeByGroupId("1101"), "11");
    EXPECT_EQ(ScienceMeta::GetTypeByGroupId("110"), std::nullopt);
}

TEST(ScienceTables, ParsesCostsConditionsAndBonuses) {
    SetTexts("blades = Attack {0}");
    LoadTables(R"([Property_QRV]
        id=1001 showType=2
        [Science_QRV]
        id=1 desc=blades property=1001:0.05 Resource=1:100|7|2:50 needItem=2001|3|9 Resource1=6|5000000000
             Resource2=7|1|1 Resource8=8|2 sienceCondition=301:2|302:1|301:4 buildingCondition=10001|5,10002|3
        id=2 desc=blades property=1001:0.05,1001:0.1 buildingCondition=10001|5,10002|3
        [AllianceTech]
        id=1 property1=1001:0.05:7 sienceCondition=101:2|101:3  id=2 sienceCondition=101  id=3)");

    const ScienceMeta& full = *ScienceMeta::Get(1);
    EXPECT_EQ(full.desc(), "Attack +5%");
    EXPECT_THAT(full.listNeedResource, ElementsAre(FieldsAre(1, 100), FieldsAre(2, 50)));
    EXPECT_THAT(full.needItemMap(), ElementsAre(Pair("2001", 3)));
    EXPECT_THAT(full.needResourcesMap(), ElementsAre(Pair(6, 5'000'000'000), Pair(8, 2)));
    EXPECT_THAT(*full.sienceCondition(), ElementsAre(Pair(301, 4), Pair(302, 1)));
    EXPECT_THAT(*full.buildingCondition(), ElementsAre(Pair("10001", 5), Pair("10002", 3)));

    const ScienceMeta& bare = *ScienceMeta::Get(2);
    EXPECT_THAT(bare.propertyVOs(), IsEmpty());  // the cell is one item, commas or not
    EXPECT_EQ(bare.desc(), "Attack {0}");
    EXPECT_THAT(bare.needItemMapKeyList(), IsEmpty());
    EXPECT_EQ(bare.sienceCondition(), nullptr);
    EXPECT_EQ(bare.buildingCondition(), full.buildingCondition());

    EXPECT_EQ(AllianceTechMeta::Get(1)->TryGetProperty("1001", "7")->sourceType(), PropertySource::Tech);
    EXPECT_THAT(AllianceTechMeta::Get(1)->sienceCondition(), Optional(ElementsAre(Pair(101, 2))));
    EXPECT_THAT(AllianceTechMeta::Get(2)->sienceCondition(), Optional(IsEmpty()));
    EXPECT_FALSE(AllianceTechMeta::Get(3)->sienceCondition());
}

TEST(ScienceTables, ListsATreesLinesFromTheTop) {
    LoadTables(
        "[ScienceLayout_QRV]\n id=1 type=a rows=3 col1=A col3=C  id=2 type=a rows=1 col1=A col2=A  id=3 type=b  id=4 "
        "type=a rows=2");

    EXPECT_THAT(Ids(ScienceLayoutMeta::getMetasByGroupId("a")), ElementsAre("2", "4", "1"));
    EXPECT_THAT(ScienceLayoutMeta::Get(1)->col, ElementsAre("A", "", "C"));
    EXPECT_THAT(ScienceLayoutMeta::Get(1)->dicColInfo, ElementsAre(Pair("A", 0), Pair("C", 2)));
    EXPECT_THAT(ScienceLayoutMeta::Get(2)->dicColInfo, ElementsAre(Pair("A", 1)));
}

}  // namespace
}  // namespace game
