#include "config/tables/hero/TalentTables.h"

#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(TalentTables, GroupsTalentsAnewOnEachLoad) {
    for (int load = 0; load < 2; ++load) {
        LoadTables("[HeroTalent]\n id=1 talentgroupid=3 button=7  id=2 talentgroupid=4  id=3 talentgroupid=3");
        EXPECT_THAT(HeroTalentMeta::talentGroupList()["3"],
                    ElementsAre(HeroTalentMeta::Get(1), HeroTalentMeta::Get(3)));
        EXPECT_THAT(Ids(HeroTalentMeta::talentGroupList()["4"]), ElementsAre("2"));
    }
    EXPECT_EQ(HeroTalentMeta::Get(1)->postion(), "3|7");
}

TEST(TalentTables, GrantTheirProperties) {
    LoadTables("[Property_QRV]\n id=1001\n[HeroTalent]\n id=1 property=1001:2,1001:3  id=2");
    EXPECT_THAT(HeroTalentMeta::Get(1)->rawProperties(),
                Optional(ElementsAre(Field(&PropertyVO::value, 2),
                                     Property(&PropertyVO::sourceType, PropertySource::Hero_Talent))));
    EXPECT_FALSE(HeroTalentMeta::Get(2)->rawProperties());
}

TEST(TalentTables, OnlyOneIsOpen) {
    LoadTables("[HeroTalentGroup]\n id=1 isopen=1  id=2 isopen=2");
    EXPECT_TRUE(HeroTalentGroupMeta::Get(1)->isopen);
    EXPECT_FALSE(HeroTalentGroupMeta::Get(2)->isopen);
}

TEST(TalentTables, GridCellsOutlastLoads) {
    LoadTables("[TalentGrid_QRVMeta]\n id=1 row=4");
    LoadTables("[TalentGrid_QRVMeta]\n id=2 row=5");
    EXPECT_THAT(Ids(TalentGrid_QRVMeta::array()), ElementsAre("1", "2"));
    EXPECT_EQ(TalentGrid_QRVMeta::Get(2)->id, 2);
    EXPECT_EQ(TalentGrid_QRVMeta::Get(2)->row, 5);
}

}  // namespace
}  // namespace game
